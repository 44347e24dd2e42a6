/*
 * Keeps what the player has of one collection and works out costs, album progress, attributes and
 * the red dot from it. News and answers from the server change the state first and then emit
 * events, so listeners read the new values. The items are reached through state(), which fills
 * them on first use; worn, level and exp need no filling and are read from state_ directly.
 */
#include "shared/looks/DressCollection.h"

#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "shared/items/PushItemManager/PushItemManager.h"
#include "shared/notices/say.h"
#include "shared/player/DayMarks.h"
#include "shared/screens/GrowthLight.h"

namespace layer {

DressCollection::State::State() = default;

DressCollection::State& DressCollection::state() const {
  // Enters each row of the table as locked, so that items the server never names are known too.
  // This has to happen before news is stored, or it would lock those items again.
  if (!std::exchange(state_->isBuilt, true))
    for (const DressBaseRow& row : kind.base.rows())
      state_->items[row.ID] = known({.id = row.ID, .isOpen = row.Open == 1});
  return *state_;
}

// The result is kept, so a changed star or unlocking must be stored through this method again, or
// the step and isFull would be out of date.
DressCollection::Known DressCollection::known(const Item& item) const {
  const DressBaseRow& row = kind.base.Get(item.id).orEmpty();
  const Raise next = this->nextRaise(item);
  return {
      item, next.isFull(), item.isOpen && !row.Character, next.costs.empty() ? Cost() : next.costs[0],
      row.ItemId.empty() ? 0 : flatCost(row.ItemId).item};
}

void DressCollection::takeNews(const msg::DressNews& news) {
  // Replaces just the items named in the news. Being named means unlocked, whatever the table's
  // Open says.
  for (const msg::DressEntry& entry : news.m_items)
    state().items[entry.m_id] = known({entry.m_id, entry.m_star, true, true});
  state_->worn = news.m_worn;
  eventHub::emit(event);
}
void DressCollection::takeNews(const msg::AlbumNews& news) {
  for (const msg::AlbumEntry& entry : news.m_albums) {
    state_->level = entry.m_level;
    state_->exp = entry.m_exp;
  }
  eventHub::emit(event);
}

void DressCollection::applyStar(const msg::DressAnswer& answer) {
  const bool well =
      succeeded(answer.m_err_code, {}, answer.m_star ? "*yangchengshengxin" : "*yangchengjihuo");
  // Stored before the events below. A refused request changes nothing here, but the screens and
  // the pushes are still told to look again.
  if (well) state().items[answer.m_id] = known({answer.m_id, answer.m_star, true, true});
  eventHub::emit(event);
  if (well) eventHub::emit(GrowthLight::risen);
  eventHub::emit(PushItemManager::showFirst);
}
void DressCollection::applyFeeding(const msg::DressAnswer& answer) {
  if (refused(answer.m_err_code)) return;
  // The answer brings new totals, not gains: exp counts from the album's start, across its levels.
  state_->level = answer.m_level;
  state_->exp = answer.m_exp;
  eventHub::emit(event);
}
void DressCollection::applyWear(const msg::DressAnswer& answer) {
  if (!succeeded(answer.m_err_code, state_->putsOn ? kind.putOn : kind.takenOff)) return;
  // The answer is read by what the last request was for, as putsOn alone tells wearing from taking
  // off.
  state_->worn = state_->putsOn ? answer.m_id : 0;
  eventHub::emit(event);
  if (!kind.changed.empty()) eventHub::emit(kind.changed);
}

void DressCollection::wear(int64_t id, bool on) {
  // Changed only if the request went out, so a failed one can't alter the meaning of an answer
  // still to come.
  if (kind.wear({.m_id = id})) state_->putsOn = on;
}

LookupResult<DressCollection::Item> DressCollection::find(int64_t id) const {
  const auto& items = state().items;
  return lookUp(items, id);
}

List<DressCollection::Item> DressCollection::shown() const {
  List<Item> all;
  // The worn one is shown even if it isn't listed, and the loop skips it so that it doesn't appear
  // twice.
  if (auto worn = find(state_->worn)) all.push_back(*worn);
  for (bool active : {true, false})
    for (const auto& [id, item] : state().items)
      if (item.isActive == active && item.isListed && id != state_->worn) all.push_back(item);
  return all;
}

Raise DressCollection::nextRaise(const Item& item) const {
  auto row = kind.stars.Get(key(item.id, item.star));
  Raise next{.level = item.star, .most = row ? row->StarMax : item.star, .allowed = bool(row)};
  // What never gains stars can still be unlocked.
  if (row && !item.isActive) next.most = std::max(next.most, item.star + 1);
  if (next.isFull()) return next;
  // Unlocking is paid by the base table, a star by the row of the present star. A locked item with
  // star 0 and StarMax 0 gets a most of 1, and so still has this step.
  const List<int64_t>& cost = item.isActive ? row->ItemId : kind.base.Get(item.id).orEmpty().ItemId;
  if (!cost.empty()) next.costs = {flatCost(cost)};
  return next;
}

// ---- the album ----

int64_t DressCollection::albumExpOf(const Cost& item) const {
  return math::product(
      PHeadItemExpData.Get(key(item.item, int64_t{kind.page})).orEmpty().ItemExp, item.count);
}

int64_t DressCollection::highestAlbumLevel() const {
  // The first row is level 0, so 11 rows give 10; an empty table gives 0 instead of -1.
  return std::max<int64_t>(kind.albums.rows().size() - 1, 0);
}

List<Cost> DressCollection::spareItems() const {
  List<Cost> all;
  if (state_->level >= highestAlbumLevel()) return all;
  for (const auto& [id, item] : state().items) {
    if (!item.isListed || !item.isActive || !item.isFull || !item.food)
      continue;  // its item is still needed to unlock or raise it
    Cost food{item.food};
    // Two items can share one food. Its count is the whole stock, so it may be entered only once.
    if (lookUp(all, food.item, &Cost::item)) continue;
    food.count = food.held();
    if (food.count > 0 && albumExpOf({food.item, 1}) > 0) all.push_back(food);
  }
  return all;
}

Raise DressCollection::nextAlbum() const {
  Raise next{.level = state_->level, .most = highestAlbumLevel()};
  int64_t before = 0;
  for (const DressAlbumRow& row : kind.albums.rows())
    if (row.ID <= next.level) before += row.Star;
  // Leaves the progress within the level. With Star 0, 100 and 200 for levels 0 to 2, level 1 and
  // 130 exp give 130 - 100 = 30 of 200.
  next.exp = state_->exp - before;
  next.fullExp = kind.albums.Get(next.level + 1).orEmpty().Star;
  next.allowed = !next.isFull();
  for (const Cost& item : spareItems()) next.food.push_back({item.item, albumExpOf({item.item, 1})});
  return next;
}

bool DressCollection::overflows() const {
  int64_t all = 0, gained = state_->exp;
  for (const DressAlbumRow& row : kind.albums.rows()) all += row.Star;
  for (const Cost& item : spareItems()) gained = math::sum(gained, albumExpOf(item));
  // With 300 in all levels and 250 gained, three items of 20 make 310 and overflow; exactly 300
  // wouldn't.
  return gained > all;
}

void DressCollection::feed() {
  msg::DressAsk ask;
  for (const Cost& item : spareItems()) ask.m_costs.push_back({item.item, item.count});
  // Nothing is sent without spare items. Level and exp stay as they are until applyFeeding().
  if (!ask.m_costs.empty()) kind.feed(ask);
}

// ---- attributes ----

PropertyList DressCollection::attributes(const Item& item) const {
  PropertyList sum;
  if (!item.isActive) return sum;
  sum.addRows(kind.stars.Get(key(item.id, item.star)).orEmpty().Attribute);
  sum.addRows(kind.base.Get(item.id).orEmpty().Attribute);
  return sum;
}
PropertyList DressCollection::attributes() const {
  PropertyList sum, raised;
  for (const auto& [id, item] : state().items) sum.add(attributes(item));
  const DressAlbumRow& album = kind.albums.Get(state_->level).orEmpty();
  // Not math::share, which makes 253 of 220 and 15 %: players have 252.
  for (auto [id, value] : sum) raised.set(id, value * (1 + double(album.AttrIncrease) / 10000));
  // Added after the raise, so the album's own attributes aren't multiplied. An AttrIncrease of
  // 1500 is 15 %.
  raised.addRows(album.Attribute);
  return raised;
}

bool DressCollection::isOpen() const { return kind.gate.isOpen(); }

bool DressCollection::hasRedPoint() const {
  if (!isOpen()) return false;
  for (const auto& [id, item] : state().items)
    if ((item.isListed || id == state_->worn) && !item.isFull && item.step.enough()) return true;
  // Spare items alone light the dot just until the player has seen them that day; a step that can
  // be paid, checked above, lights it regardless of the day.
  return ServerValueManager::isNewDayFor(kind.mark) && !spareItems().empty();
}

}  // namespace layer
