#include "shared/growth/Growth/Growth.h"

#include "app/NewsEntry.h"
#include "app/RecordNotation.h"
#include "app/rules/Rule.h"
#include "core/lookUp.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "schema/MountGrowthManager.h"
#include "schema/OlderPieces.h"
#include "schema/WingManager.h"
#include "shared/gains/CardEffect.h"
#include "shared/growth/Growable.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"

namespace layer {
namespace {

using Record = Character::Record;

// The key of the row that says what a level costs, without the level. It is the key of what grows, unless the
// rule names a field, a number or a list of numbers instead.
std::vector<int64_t> keyOf(const NewsEntry& grown, const RuleArguments& arguments, size_t index) {
  const std::string_view begins = arguments[index];
  if (begins.empty()) return grown.key();
  if (grown.entry().shape.find(begins)) return {grown[begins]};
  if (!begins.starts_with('[')) return {arguments.number(index)};
  const auto written = arguments.ids(index);
  return {written.begin(), written.end()};
}

// Raises a field by one, for the price in that table: grow(GS2U_PetUpdate(...), m_star, PetStar.NeedItem).
// The price stands in the row of the new level, with -1 behind the key in that of the level before. Without
// such a row the top is reached.
void grow(Character& who, const RuleArguments& arguments, const Record&) {
  const NewsEntry grown(who, arguments.at(0), arguments.at(1));
  int64_t& level = grown[arguments.at(1)];
  ++level;
  auto key = keyOf(grown, arguments, 3);
  key.push_back(level + arguments.number(4));
  const std::string costs = recordNotation::cell(arguments.at(2), key);
  if (costs.empty()) return;
  who.pay(goodsIn(costsFor(who, costs)));
  who.tell(grown.packed());
}

// A card raises something at once to the card's level and stars; what is higher already stays. What the
// card's notice lists comes back:
// lift(1100003, GS2U_PetUpdate(m_pets [(m_pet_id 1290101)]))
void lift(Character& who, const RuleArguments& arguments, const Record&) {
  const ItemRow& card = ItemData.Get(arguments.number(0)).orEmpty();
  const CardTarget target = Growable::ofCard(card.UseType).cardTarget(card.UseParam1);
  const NewsEntry lifted(who, arguments.at(1));
  auto raise = [&](std::string_view field, int64_t to) { lifted[field] = std::max(lifted[field], to); };
  raise("m_pet_lv", card.UseParam2);
  raise("m_star", card.UseParam3);
  const auto band =
      std::ranges::find_if(target.bands, [&](const auto& band) { return band.maxLevel >= card.UseParam2; });
  if (band != target.bands.end()) raise("m_break_lv", band->breakLevel);
  who.tell(lifted.packed());
  who.gain(goodsIn(effectOf(target, card).returned));
}

// Raises the level as far as the experience goes, and uses that up. LongyanEquipStr(2).NeedExp gives the
// first number of the row's key in brackets.
void fillLevels(int64_t& level, int64_t& exp, std::string_view table, const std::vector<int64_t>& entry) {
  if (table.empty()) return;
  int64_t key = table.find('*') == table.npos ? entry[0] : entry.back();
  std::string column(table);
  if (const size_t open = column.find('('), close = column.find(')', open); close != column.npos) {
    key = numberIn(std::string_view(column).substr(open + 1, close - open - 1));
    column.erase(open, close + 1 - open);
  }
  for (int64_t full; (full = numberAt(column, {key, level})) > 0 && exp >= full; ++level) exp -= full;
}
// The same for experience that levels don't use up: what they need is summed up.
int64_t levelFor(int64_t exp, std::string_view column) {
  int64_t level = 0;
  for (int64_t all = 0, full;
       (full = numberAt(column, {level + 1})) > 0 && exp >= (all = math::sum(all, full));)
    ++level;
  return level;
}

struct FedItems {
  List<Cost> food;
  List<int64_t> pieces;  // these are used up whole
};
FedItems mealOf(const Character& who, const Record& request) {
  FedItems meal;
  for (const Value& eaten : EditableRecord(request).firstList())
    if (eaten.isList()) meal.food.push_back({eaten.list()[0].whole(), eaten.list()[1].whole()});
    else if (const auto* piece = who.findStack(eaten.whole())) {
      meal.pieces.push_back(piece->m_id);
      meal.food.push_back({piece->m_cfg_id, piece->m_amount});
    }
  return meal;
}

// What the player lacks of the food is bought: this takes it off the list, and returns its price in bound
// diamonds, which that column says.
Cost priceOfMissing(const Character& who, List<Cost>& food, std::string_view column) {
  Cost price{CurrencyItem::boundDiamonds};
  for (Cost& item : food)
    if (const int64_t each = numberAt(column, {item.item}); each > 0) {
      const int64_t lacking = std::max<int64_t>(item.count - who.count(item.item), 0);
      item.count -= lacking;
      price.count = math::sum(price.count, math::product(lacking, each));
    }
  return price;
}

// Food gives experience, as the last table says, and that fills the levels of the table before:
// feed(GS2U_PetUpdate(...), m_pet_lv, m_pet_exp, PetLevel.Exp, PetExpItem.Exp)
// app/servers/README.md lists the words that may follow.
void feed(Character& who, const RuleArguments& arguments, const Record& request) {
  const std::string_view levels = arguments[3], worth = arguments[4];
  const NewsEntry fed(who, arguments.at(0), arguments.at(1));
  const auto counters = split(arguments.at(2), " ");  // levels never use up the second one
  int64_t &level = fed[arguments.at(1)], &exp = fed[counters[0]];

  FedItems meal;
  if (const auto eats = arguments.named("eats")) meal.food = goodsIn(*eats);
  else if (!worth.empty()) meal = mealOf(who, request);
  const Rows fixed = worth.starts_with('[') ? rowsIn(worth) : Rows();
  auto worthOf = [&](int64_t item) {
    if (!worth.starts_with('[')) return numberAt(worth, {fed.key()[0], item});
    const auto row = lookUpIf(fixed, [=](const auto& row) { return row[0] == item; });
    return row ? (*row)[1] : 0;
  };
  int64_t gained = 0;
  for (const Cost& item : meal.food)
    gained = math::sum(gained, math::product(item.count, worthOf(item.item)));

  if (arguments.named("whole") && gained > 0) {
    const int64_t times = math::howMany(numberAt(levels, {level}) - exp, gained);
    for (Cost& item : meal.food) item.count = math::product(item.count, times);
    gained = math::product(gained, times);
  }
  if (const auto twice = arguments.named("twice")) {
    const auto price = rowsIn(*twice)[0];  // {currency, price, for how much experience}
    who.pay({{price[0], math::howMany(math::product(gained, price[1]), price[2])}});
    gained = math::sum(gained, gained);
  }
  if (const auto column = arguments.named("buys")) who.pay({priceOfMissing(who, meal.food, *column)});

  for (const auto counter : counters) fed[counter] = math::sum(fed[counter], gained);
  if (arguments.named("sum")) level = levelFor(exp, levels);
  else fillLevels(level, exp, levels, fed.key());
  for (int64_t piece : meal.pieces) who.dropStack(piece);
  if (meal.pieces.empty()) who.pay(meal.food);
  who.tell(fed.packed());
}

// Sets a place of an artifact's list, counted from 0, without telling the player. A gem that was there comes
// back as it is:
// inlay({artifact}, m_gemList, 0, (m_itemDataID 8200001, m_level 1))
void inlay(Character& who, const RuleArguments& arguments, const Record&) {
  const bool isGem = arguments.at(1) == "m_gemList";
  const int64_t place = std::clamp<int64_t>(arguments.number(2), 0, 9);
  auto entryIn = [&](const NewsEntry& artifact) {
    const EditableRecord::Entry& whole = artifact.entry();
    const Field* list = whole.shape.find(arguments[1]);
    if (!list || !list->list || !list->item->record)
      throw std::invalid_argument(str("there is no list ", arguments[1]));
    char* at = whole.at + list->offset;
    const int64_t count = std::max(list->list->size(at), place + 1);
    return EditableRecord::Entry{
        *list->item->record, static_cast<char*>(list->list->resize(at, count)) + place * list->list->stride};
  };
  if (const NewsEntry before(who, arguments.at(0)); isGem && entryIn(before).id()) {
    const auto gem = entryIn(before);
    who.gain({{gem.id(), 1}});
    auto all = who.latest<msg::GS2U_EquipmentList>();
    msg::EquipmentRecord& loose = all.m_gemList.back();
    loose.m_level = gem["m_level"];
    loose.m_exp = gem["m_exp"];
    who.hear(all);
    constexpr int64_t gems = 13;
    who.tell(msg::GS2U_EquipmentUpdate{gems, loose});
  }
  const NewsEntry artifact(who, arguments[0]);
  const auto entry = entryIn(artifact);
  if (std::string error; !read(str(entry.shape.name, arguments.at(3)), entry.shape, entry.at, error))
    throw std::invalid_argument(error);
  who.hear(artifact.packed());
}

// Fills the places of a spirit's forge, but for closed and locked ones, with skills that companions have
// learnt by awakening. Each skill comes once: forge()
template <class Ask, class Answer, class Places, class Spirit, class Companions>
void forge(Character& who, const Record& request) {
  Ask asked;
  decode(request.bytes, asked);
  const auto before = who.latest<Places>();
  const auto spirit = who.latest<Spirit>();
  List<msg::GrowthEntry> free = who.latest<Companions>().m_list;
  erase_if(free, [&](const auto& companion) {
    const auto held = lookUp(before.m_skills, companion.m_id, &msg::ForgeSlot::m_id);
    return !companion.m_awaken_lv || (held && contains(asked.m_lock_index, held->m_pos));
  });
  Places news;
  Answer answer;
  for (int64_t place = 1; place <= Growth::forgeCount; ++place) {
    if (!(spirit.m_spirit.m_skill_t_mask >> place & 1) || contains(asked.m_lock_index, place)) continue;
    const auto held = lookUp(before.m_skills, place, &msg::ForgeSlot::m_pos);
    auto next = std::ranges::find_if(
        free, [&](const auto& companion) { return !held || companion.m_id != held->m_id; });
    if (next == free.end()) next = free.begin();
    ++(free.empty() ? answer.m_fail_times : answer.m_success_times);
    news.m_skills.push_back({.m_pos = place, .m_id = free.empty() ? 0 : next->m_id});
    if (!free.empty()) free.erase(next);
  }
  who.tell(news);
  who.tell(answer);
}
void forge(Character& who, const RuleArguments&, const Record& request) {
  using namespace msg;
  if (request.id == U2GS_ShoulingSkill_T_Make::id)
    forge<
        U2GS_ShoulingSkill_T_Make, GS2U_ShoulingSkill_T_MakeRet, GS2U_ShoulingTSkillUpdate,
        GS2U_ShoulingUpdate, GS2U_MountNewUpdate>(who, request);
  else
    forge<
        U2GS_YilingSkill_T_Make, GS2U_YilingSkill_T_MakeRet, GS2U_YilingTSkillUpdate, GS2U_YilingUpdate,
        GS2U_WingNewUpdate>(who, request);
}

const Rules rules{{"grow", grow}, {"lift", lift}, {"feed", feed}, {"inlay", inlay}, {"forge", forge}};

}  // namespace
}  // namespace layer
