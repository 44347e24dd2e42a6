/*
 * Sorts items into the market's categories and finds what can be sold or asked for in them. The
 * rows of ItemTradeData become rules on first use, and belongs and categoryOrSays match items
 * against these. On top of that, sellable goes through the player's bags, while requestable goes
 * through all items and compares them with a query. The filters table ties each list of options to
 * its columns in a row and to the query field that takes the choice, so optionsOf needs no code
 * for each filter, apart from limits by season and order.
 */
#include "features/exchange/Categories.h"

#include <unordered_map>

#include "config/ItemType.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "features/constellations/ConstellationManager.h"
#include "features/exchange/Goods.h"
#include "features/ornaments/OrnamentManager.h"
#include "features/wars/border/BorderInvasionManager.h"
#include "host/Texts.h"
#include "shared/bag/selling.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/notices/say.h"

namespace layer::MarketManager {
namespace {

struct Rule {  // an item belongs to the category if all values of the row fit
  Category category;
  // Points into ItemTradeData, so the kept rules rely on its rows staying where they are.
  const ItemTradeRow* row;
  bool fits(const ItemRow& item) const {
    auto fits = [](int64_t wanted, int64_t value) { return wanted == any || wanted == value; };
    return fits(row->ItemType, item.ItemType) && fits(row->DetailedType, item.DetailedType) &&
           fits(row->DetailedType2, item.DetailedType2) && fits(row->DetailedType3, item.DetailedType3) &&
           fits(row->UseType, item.UseType) && fits(row->UseParam1, item.UseParam1) &&
           fits(row->UseParam2, item.UseParam2) && fits(row->UseParam3, item.UseParam3);
  }
};
struct Rules {
  std::vector<Rule> all;
  std::unordered_map<int64_t, std::vector<Rule>> byType;  // by type of item; `any`: rules for all types
  int64_t tops = 0;                                       // how many top categories there are
};
ModuleState<std::optional<Rules>> state;

// Part1, the top category, and Part2, a part of it, are numbered without gaps. Part3 counts the rules of that
// part, of which some may be missing.
Rules readRules() {
  Rules rules;
  auto row = [](int64_t top, int64_t sub, int64_t entry) { return ItemTradeData.Get(key(top, sub, entry)); };
  // Stops at the first top category that lacks its entry 1 of part 1, so a gap in the numbers
  // would hide all later ones.
  while (row(rules.tops + 1, 1, 1)) {
    const int64_t top = ++rules.tops;
    // The first row of a part tells how many entries to try. The clamp tries at least entry 1 if
    // Part2Max is 0, and at most 1000 if it is huge. Parts start at 1, so rows with Part2 0, which
    // stand for a whole top category, never become rules.
    for (int64_t sub = 1; auto first = row(top, sub, 1); ++sub)
      for (int64_t entry = 1, last = std::clamp<int64_t>(first->Part2Max, 1, 1000); entry <= last; ++entry)
        if (auto found = row(top, sub, entry)) rules.all.push_back({{top, sub}, &*found});
  }
  for (const Rule& rule : rules.all) rules.byType[rule.row->ItemType].push_back(rule);
  return rules;
}
const Rules& rules() {
  // Built on the first call and then kept, so ItemTradeData has to be loaded by then.
  if (!*state) *state = readRules();
  return **state;
}

}  // namespace

List<Category> categories() {
  List<Category> all;
  // Relies on rows in ascending order, as only a number above the last one starts something new.
  // Rows with Part1 and Part2 of 1/0, 1/1, 1/1, 1/2 and 2/0 give {1, 0}, {1, 1}, {1, 2} and {2,
  // 0}.
  for (const ItemTradeRow& row : ItemTradeData.rows()) {
    const Category last = all.empty() ? Category{0, 0} : all.back();
    if (row.Part1 > last.top) all.push_back({row.Part1, 0});
    else if (row.Part2 > last.sub) all.push_back({last.top, row.Part2});
  }
  return all;
}
const ItemTradeRow& rowOf(Category category) {
  // Entry 1 speaks for its category. With sub 0 this is the row of the whole top category, not
  // that of its first part; a category without a row gets an empty one.
  return ItemTradeData.Get(key(category.top, category.sub, 1)).orEmpty();
}

bool belongs(const ItemRow& item, Category category) {
  const auto& byType = rules().byType;
  // Tries the rules for the item's own type, then those for all types. Looking under one key alone
  // would miss the others.
  for (int64_t type : {item.ItemType, any}) {
    const auto found = lookUp(byType, type);
    if (!found) continue;
    for (const Rule& rule : *found) {
      const bool isAsked = (!category.top || category.top == rule.category.top) &&
                           (!category.sub || category.sub == rule.category.sub);
      if (isAsked && rule.fits(item)) return true;
    }
  }
  return false;
}

Category categoryOrSays(int64_t itemId) {
  const auto item = ItemData.Get(itemId);
  // Goes through the rules in the order of the table instead of by type, so if several fit, the
  // earliest category wins. An item without a price counts as not traded, even if a rule fits it.
  if (item && hasPrice(*item))
    for (const Rule& rule : rules().all)
      if (rule.fits(*item)) return rule.category;
  say(!itemId ? "查找信息错误" : !item ? "道具信息错误" : "您想查找的道具不存在");
  return {};
}

// What is for sale

namespace {
bool isSellable(const msg::BagItemRecord& stack, const ItemRow& item, int64_t bag) {
  constexpr int64_t ornaments = 22;
  if (ItemBags::isInUse(stack.m_id)) return false;
  if (bag == ornaments) {
    const auto piece = OrnamentManager::pieces().find(stack.m_id);
    if (!piece || piece->m_level) return false;  // the levels of a strengthened one would be lost
  }
  // The price of equipment depends on the quality and star of the single piece, so its record is
  // needed; for other items the id is enough.
  if (item.ItemType != ItemType::equipment) return priceOf(item.ID).has_value();
  const auto piece = EquipManager::pieceOf(stack.m_id);
  return piece && priceOf(item.ID, piece->m_character, piece->m_star);
}
}  // namespace

List<ForSale> sellable(const msg::GS2U_item_bag_list& bags, int64_t top) {
  struct SellableStack {
    int64_t quality, bag;
    // Points into the bags passed in, so sorting moves small entries and each record is copied
    // only once, into the result.
    const msg::BagItemRecord* stack;
  };
  std::vector<SellableStack> found;
  for (const auto& bag : bags.m_bag_list)
    for (const auto& stack : bag.m_item_list)
      if (const auto item = ItemData.Get(stack.m_cfg_id);
          item && isSellable(stack, *item, bag.m_bag_type) && belongs(*item, {top}))
        found.push_back({item->Character, bag.m_bag_type, &stack});
  // Stable, so stacks of equal quality keep the order of the bags: qualities 3, 5, 3 become 5, 3,
  // 3 with the same 3 still ahead.
  std::ranges::stable_sort(found, std::greater(), &SellableStack::quality);
  List<ForSale> all;
  all.reserve(std::ssize(found));
  for (const SellableStack& sellable : found) all.push_back({*sellable.stack, sellable.bag});
  return all;
}

// Filters

using Query = msg::U2GS_GetConsignmentInfo;
using Row = ItemTradeRow;
// clang-format off
const std::vector<Filter> filters{
    {"Star",          &Row::EquipStar,         &Row::Script1, &Query::m_star, true},
    {"Quality",       &Row::EquipCharacter,    &Row::Script2, &Query::m_equipCharacter, true},
    {"Type",          &Row::ItemTypeFind,      &Row::Script3, &Query::m_itemType},
    {"DetailedType",  &Row::DetailedTypeFind,  &Row::Script4, &Query::m_detailedTypeFind},
    {"DetailedType2", &Row::DetailedType2Find, &Row::Script5, &Query::m_detailedType2Find},
    {"Career",        &Row::DetailedType3Find, &Row::Script6, &Query::m_detailedType3Find, true},
    {"ItemQuality",   &Row::CharacterFind,     &Row::Script7, &Query::m_character},
    {"Order",         &Row::Order,             &Row::Script8, &Query::m_oder, true},
};
// clang-format on

namespace {
constexpr std::string_view seasonCategory = "13_1_1", soulCategory = "13_2_1",
                           seasonAndSoulCategory = "13_0_1";
constexpr int64_t seasonItemType = 48, beforeSeasons = 1930200;
}  // namespace

bool isOfConstellations(Category category) {
  return contains(std::array{seasonCategory, soulCategory, seasonAndSoulCategory}, rowOf(category).Index);
}

std::vector<std::string> optionsOf(const ItemTradeRow& row, const Filter& filter) {
  // Only the first inner list is read. Its values and the labels belong together by position, so
  // labels beyond the last value are dropped.
  const auto& rows = row.*filter.values;
  if (rows.empty()) return {};
  const List<int64_t>& values = rows[0];
  const std::string labels = ScriptCallHost::phrase(row.*filter.labels);
  std::vector<std::string> options;
  for (std::string_view label : split(labels, ",")) {
    const int64_t place = std::ssize(options);
    if (place >= values.size()) break;
    // With a highest order of 3, places 0 to 4 stay, which is five options including the first one
    // for any.
    if (filter.field == &Query::m_oder && row.Index == soulCategory &&
        place >= ConstellationManager::highestOrder() + 2)
      break;
    // Hides seasons still to come, but never the first two options. In season 2 the values -1, 0,
    // 1, 2, 3 keep four options. It ends the list instead of skipping one, which would shift later
    // labels away from their values.
    if (filter.field == &Query::m_detailedTypeFind && row.Index == seasonCategory && place >= 2 &&
        values[place] > BorderInvasionManager::seasonNumber())
      break;
    options.emplace_back(label);
  }
  return options;
}

// Requests

static std::string lower(std::string_view text) {
  std::string all(text);
  // Changes only the letters A to Z; the bytes of other characters in UTF-8 lie outside that range
  // and stay whole.
  for (char& letter : all)
    if ('A' <= letter && letter <= 'Z') letter = static_cast<char>(letter - 'A' + 'a');
  return all;
}
static bool isNamed(const ItemRow& item, const std::string& words) {
  return lower(item.Name).find(words) != std::string::npos;
}
// Empty words are found in each name, so they give the ids of all items.
List<int64_t> itemsNamed(std::string_view words) {
  const std::string searched = lower(words);
  List<int64_t> ids;
  for (const ItemRow& item : ItemData.rows())
    if (isNamed(item, searched)) ids.push_back(item.ID);
  return ids;
}

static bool isReached(const ItemRow& item, std::string_view category) {
  // The joint category holds items of both kinds, so there the item's type decides which limit
  // applies; in the other two the category alone does.
  const bool bySeason =
      category == seasonCategory || (category == seasonAndSoulCategory && item.ItemType == seasonItemType);
  const bool byOrder =
      category == soulCategory || (category == seasonAndSoulCategory && item.ItemType == ItemType::starSoul);
  // UseParam2 has the season counted on from beforeSeasons: 1930203 is season 3, reached once
  // seasonNumber is at least 3.
  return (!bySeason || item.UseParam2 - beforeSeasons <= BorderInvasionManager::seasonNumber()) &&
         (!byOrder || item.Order <= ConstellationManager::highestOrder());
}
List<RequestableItem> requestable(const Query& query, std::string_view words) {
  const Category category{query.m_part1, query.m_part2};
  const std::string& index = rowOf(category).Index;
  const std::string searched = lower(words);
  auto fits = [](int64_t wanted, int64_t value) { return wanted == any || wanted == value; };
  List<RequestableItem> all;
  for (const ItemRow& item : ItemData.rows()) {
    // Only -1 leaves a field open; a 0 in the query asks for items whose value is exactly 0.
    const bool isAsked = fits(query.m_itemType, item.ItemType) &&
                         fits(query.m_detailedTypeFind, item.DetailedType) &&
                         fits(query.m_detailedType2Find, item.DetailedType2) &&
                         fits(query.m_detailedType3Find, item.DetailedType3) &&
                         fits(query.m_character, item.Character) && fits(query.m_oder, item.Order);
    if (!isAsked || !belongs(item, category) || !hasPrice(item) || !isReached(item, index) ||
        !isNamed(item, searched))
      continue;
    // Quality and star of the query narrow equipment only. Other items are listed once whatever
    // these say, and keep place -1.
    if (item.ItemType != ItemType::equipment) {
      all.push_back({item.ID});
      continue;
    }
    const auto& trade = *EquipTradeData.Get(item.ID);
    // ChaStar and PriceType run side by side, and the shorter one sets the end. If ChaStar is {{4,
    // 1}, {5, 2}} and only the second price is above 0, the piece is listed once, with place 1,
    // quality 5 and star 2.
    for (int64_t place = 0; place < std::min(trade.ChaStar.size(), trade.PriceType.size()); ++place) {
      const auto& pair = trade.ChaStar[place];
      if (pair.size() >= 2 && Price::of(trade.PriceType[place]).usual > 0 &&
          fits(query.m_equipCharacter, pair[0]) && fits(query.m_star, pair[1]))
        all.push_back({item.ID, place, pair[0], pair[1]});
    }
  }
  return all;
}

}  // namespace layer::MarketManager
