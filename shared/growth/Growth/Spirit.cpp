/*
 * Works out what a companion spirit can do next and what it gives the player. takeNews() stores
 * the latest record, from which the other methods derive their results together with the tables of
 * the spirit's kind. nextRaise() and nextPill() describe possible steps in the same form, so
 * hasRedPoint() only has to ask whether one of them can be taken. The attributes join the row of
 * the level with the effects of the pills eaten.
 */
#include "shared/growth/Growth/Spirit.h"

#include "config/columns.h"
#include "core/textAndNumbers.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/guides/GuideManager.h"
#include "shared/player/Me.h"
#include "shared/screens/gates.h"

namespace layer {

List<Food> foodOf(Table<GrowthExpItemRow, int64_t>& items) {
  List<Food> food;
  for (const auto& row : items.rows()) food.push_back({row.ID, row.Exp});
  return food;
}

void Spirit::takeNews(const msg::SpiritState& state, bool isLogin) {
  // Compares with the old record, so it has to come before the assignment below. Going from level
  // 4 to 5 sets the flag; the next news, still with 5, clears it.
  state_->risen = !isLogin && state.m_lv > state_->record.m_lv;
  state_->record = state;
  state_->isOpen = true;
}

bool Spirit::isUnlocked() const { return state_->isOpen && Gate{kind_.functionId, kind_.switchId}.isOpen(); }

std::string Spirit::whyLocked() const {
  return GuideManager::isLocked(kind_.functionId) ? CommonNotice::unlockText(kind_.functionId, true) : "";
}

Raise Spirit::nextRaise() const {
  const msg::SpiritState& now = state_->record;
  auto row = kind_.levels.Get(now.m_lv);
  // Without a row for its level the spirit counts as fully raised: level and most are equal.
  if (!row) return {.level = now.m_lv, .most = now.m_lv};
  return {
      .level = now.m_lv,
      .most = row->MaxLv,
      .allowed = isUnlocked(),
      .exp = now.m_exp,
      .fullExp = row->Exp,
      .food = foodOf(kind_.expItems),
      .why = whyLocked()};
}

int64_t Spirit::pillsEaten(int64_t type) const {
  const msg::SpiritState& now = state_->record;
  // Types count from 1 to 3; with any other, at() throws.
  return std::array{now.m_pill1, now.m_pill2, now.m_pill3}.at(static_cast<size_t>(type - 1));
}

Raise Spirit::nextPill(int64_t type) const {
  int64_t item = pill(type);
  return {
      .level = pillsEaten(type),
      .most = mostPills(item),
      .allowed = item && isUnlocked(),
      .costs = {{item, 1}},
      .why = whyLocked()};
}

int64_t Spirit::pill(int64_t type) const {
  auto row = kind_.pillAttributes.Get(type);
  return row ? row->ItemID : 0;
}

int64_t Spirit::mostPills(int64_t itemId) const {
  int64_t most = 0;
  // Takes the item's first row whose ID reaches the player's level, so its rows have to be in
  // ascending order. With the IDs 50 and 100, level 60 uses the row of 100. Above the last ID, the
  // last row's Max stays valid; an item without rows gives 0.
  for (const auto& row : kind_.pills.rows()) {
    if (row.ItemID != itemId) continue;
    most = row.Max;
    if (row.ID >= PlayerInfo::me().level) break;
  }
  return most;
}

bool Spirit::hasRedPoint() const {
  if (!isUnlocked()) return false;
  for (int64_t type = 1; type <= pillTypes; ++type)
    if (nextPill(type).can()) return true;
  return nextRaise().can();
}

PropertyList Spirit::attributes(int64_t level) const {
  PropertyList all, flat;
  all.addRows(kind_.levels.Get(level).orEmpty().AttrAdd);
  if (all.empty())  // lists the attributes that the next level brings, as 0
    all.addRows(kind_.levels.Get(level + 1).orEmpty().AttrAdd, 0);
  double factor = 1;
  for (int64_t type = 1; type <= pillTypes; ++type) {
    auto row = kind_.pillAttributes.Get(type);
    if (!pillsEaten(type) || !row) continue;
    for (const auto& [attribute, ofEach] : rowsOf<2>(row->AttrAdd)) {
      const double value = double(ofEach) * double(pillsEaten(type));
      // Percentages are in ten-thousandths and multiply across types: five pills of 100 make 500,
      // a factor of 1.05, and a second type with the same gives 1.1025.
      if (attribute == kind_.percentage) factor *= 1 + value / 10000;
      else flat.add(attribute, value);
    }
  }
  // Flat amounts are added after the factor, so they aren't raised by it. The result lists only
  // the attributes that the level rows name.
  PropertyList raised;
  // Not math::share, which makes 253 of 220 and 15 %: players have 252.
  for (auto [id, value] : all) raised.set(id, value * factor + flat[id]);
  return raised;
}

int64_t Spirit::scoreOfPills() const {
  int64_t score = 0;
  for (int64_t type = 1; type <= pillTypes; ++type)
    score =
        math::sum(score, math::product(pillsEaten(type), kind_.pillAttributes.Get(type).orEmpty().Evaluate));
  return score;
}

// What pills give of attribute 85 is added point for point to the value that BattleValueManager
// works out from the attributes.
int64_t Spirit::battleValue() const {
  constexpr int64_t fixed = 85;
  double pills = 0;
  for (int64_t type = 1; type <= pillTypes; ++type)
    if (auto row = kind_.pillAttributes.Get(type))
      for (const auto& [attribute, ofEach] : rowsOf<2>(row->AttrAdd))
        if (attribute == fixed) pills += double(ofEach) * double(pillsEaten(type));
  return math::sum(BattleValueManager::battleValue(attributes()), math::floor(pills));
}

}  // namespace layer
