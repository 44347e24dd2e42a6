/*
 * Works out what an activity sells or exchanges: which goods are listed, how many the player can
 * still get, and what they can pay for. The three kinds share leftFirst, which picks the countLeft
 * overload for their type of goods and puts sold-out rows last. Limits come from the activity and
 * past purchases from the player, so the count left is worked out anew on each call. Throughout,
 * `plenty` stands for no limit, which lets limits be combined with a plain minimum. Exchanges are
 * also bound by the player's bags, through affordable.
 */
#include "features/promotions/activityGoods.h"

#include "config/ItemType.h"
#include "core/lookUp.h"
#include "features/astrolabes/AstrolabeManager.h"
#include "features/gods/DragonGodManager.h"
#include "features/ornaments/OrnamentManager.h"
#include "features/promotions/ActivityPage.h"
#include "features/promotions/PromotionCenterManagerPrivate.h"
#include "features/promotions/activityEntries.h"
#include "features/souls/RuneManager.h"
#include "features/souls/SoulManager.h"
#include "host/Items.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/growth/Growth/addCost.h"
#include "shared/player/DayMarks.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"

namespace layer::PromotionCenterManager {
namespace {

// Rows for things that are sold, those that are sold out behind all others.
template <class Things>
List<Row> leftFirst(const Things& things, const Player& player) {
  List<Row> rows;
  for (int64_t i = 0; i < things.size(); ++i)
    rows.push_back({countLeft(things[i], player) > 0 ? Row::open : Row::done, i});
  // Relies on open having a lower number than done in Row::State.
  std::ranges::stable_sort(rows, {}, &Row::state);
  return rows;
}

std::string purchaseMark(int64_t id) { return str("PromotionVipBuy_", id); }  // holds a day of the month
const ActivityKind bundleKind{
    {.type = bundles,
     .rows = [](const Activity& activity,
                const Player& player) { return leftFirst(activity.m_shop_list, player); },
     .dot =
         [](const Activity& activity, const Player&) {
           // Asks only whether the player has looked on this day of the month, not whether a
           // bundle is left.
           return ActivityKind::Dot{.red = ServerValueManager::isNewDayOfMonth(purchaseMark(activity.m_id))};
         },
     .page = &PromotionListPanel,
     .sells =
         [](const Activity& activity, const msg::ActivityAction& purchase) {
           const auto& all = activity.m_shop_list;
           const auto bundle = lookUp(all, purchase.m_index, &Bundle::m_shopID);
           // An id that isn't in the list gives no cells.
           return bundle ? itemsOf(*bundle) : List<ItemCellData>();
         },
     .looked = [](int64_t id) { ServerValueManager::markDayOfMonth(purchaseMark(id)); }}};

const ActivityKind exchangeKind{
    {.type = exchanges,
     .rows = [](const Activity& activity,
                const Player& player) { return leftFirst(activity.m_exchange_list, player); },
     .page = &PromotionListPanel,
     .sells =
         [](const Activity& activity, const msg::ActivityAction& purchase) {
           const auto& all = activity.m_exchange_list;
           const auto found = lookUp(all, purchase.m_index, &Exchange::m_changeID);
           return found ? cellsOf(found->m_get_list) : List<ItemCellData>();
         }}};

List<Row> goodsRows(const Activity& activity, const Player& player) {
  const List<Goods>& goods = activity.m_dcs_shop;
  List<Row> rows;
  // Filtering rows, not goods, keeps each index valid for m_dcs_shop.
  for (const Row& row : leftFirst(goods, player))
    if (isShown(goods[row.index])) rows.push_back(row);
  // The state has to lead the key, or a sold-out item with a low m_sort_id would move ahead of
  // items still on sale.
  std::ranges::stable_sort(
      rows, {}, [&](const Row& row) { return std::pair(row.state, goods[row.index].m_sort_id); });
  return rows;
}
const ActivityKind discountKind{
    {.type = discounts,
     .rows = goodsRows,
     .dot =
         [](const Activity& activity, const Player& player) {
           // Open rows come first, so if the first one is sold out, all are, and the dot stays
           // away.
           const List<Row> rows = goodsRows(activity, player);
           return ActivityKind::Dot{
               .red = !rows.empty() && rows[0].state == Row::open &&
                      ServerValueManager::isNewDayFor(dayMark(activity.m_id))};
         },
     .page = &PromotionListPanel,
     .sells =
         [](const Activity& activity, const msg::ActivityAction& purchase) {
           // Goods are told apart by shop and goods id together; m_list of the purchase carries
           // the shop.
           List<ItemCellData> cells;
           for (const Goods& goods : activity.m_dcs_shop)
             if (goods.m_goods_id == purchase.m_index && goods.m_shop_id == purchase.m_list)
               cells.push_back(cellOf(goods));
           return cells;
         },
     .looked = markSeenToday}};

// How many of these goods the player can buy in all; 0: any number. The item's own limit holds for each
// purchase, so what was bought before doesn't count against it.
int64_t mostOf(const Goods& goods, int64_t bought) {
  enum Rule : int64_t { itemsOwn, fixed };
  std::optional<int64_t> most;
  for (const auto& [rule, count] : goods.m_limit) {
    // Of several fixed limits the smallest holds.
    if (rule == fixed) most = std::min(most.value_or(count), count);
    if (rule != itemsOwn) continue;
    const int64_t own = ScriptCallHost::GetItemMaxBuyLimit(cellOf(goods).m_itemId);
    // Adding what was bought makes up for countLeft taking it off again: an own limit of 10 after
    // 4 purchases gives 14, and 14 - 4 leaves 10.
    most = own > 0 ? std::optional(own + bought) : std::nullopt;
  }
  return most.value_or(0);
}

bool isSpare(int64_t type, int64_t uid) {
  switch (type) {
    case ItemType::soul: return SoulManager::isNeverRaised(uid);
    case ItemType::rune: return RuneManager::isNeverRaised(uid);
    case ItemType::holyEquipment: return AstrolabeManager::isUntouchedSpare(uid);
    // exchangeableCount sends only ornaments here besides the types above. A piece that isn't
    // found is not spare.
    default: {
      const auto piece = OrnamentManager::pieces().find(uid);
      return piece && !piece->m_isEquipOn && piece->m_level <= 0;
    }
  }
}

}  // namespace

List<ItemCellData> itemsOf(const Bundle& bundle) {
  List<ItemCellData> cells;
  for (const auto& item : bundle.m_buyItem_list)
    cells.push_back({.m_itemId = item.m_itemID, .m_itemNum = item.m_count, .m_bind = item.m_bind});
  return cells;
}
int64_t countLeft(const Bundle& bundle, const Player& player) {
  // The limit is kept with the items but holds for the whole bundle; if several items have one,
  // the last counts.
  int64_t most = 0, bought = 0;
  for (const auto& item : bundle.m_buyItem_list)
    if (item.m_limit.size() > 1) most = item.m_limit[1];
  // No positive limit means that the bundle never sells out.
  if (most <= 0) return plenty;
  for (const auto& shop : player.m_shop_list)
    if (shop.m_shopID == bundle.m_shopID && !shop.m_buy_list.empty()) bought = shop.m_buy_list[0].m_buyTimes;
  return most - bought;
}
int64_t countLeft(const Exchange& exchange, const Player& player) {
  const Limit limit = limitOf(exchange.m_limit);
  int64_t own = 0, all = 0;
  for (const auto& made : player.m_change_list)
    if (made.m_changeID == exchange.m_changeID) {
      own = made.m_changeTimes;
      all = made.m_serverTimes;
    }
  // The tighter of both limits decides. With 5 for the player and 100 for all, 2 own exchanges and
  // 99 by everyone leave min(3, 1) = 1.
  return std::min(limit.kind ? limit.count - own : plenty, limit.shared > 0 ? limit.shared - all : plenty);
}
int64_t countLeft(const Goods& goods, const Player& player) {
  const auto bought = lookUpIf(player.m_dcs_shop, [&](const auto& purchase) {
    return purchase.m_shop_id == goods.m_shop_id && purchase.m_goods_id == goods.m_goods_id;
  });
  const int64_t count = bought ? bought->m_buy_count : 0;
  // mostOf needs the count too, since an item's own limit is raised by it.
  const int64_t most = mostOf(goods, count);
  return most > 0 ? most - count : plenty;
}

bool isShown(const Goods& goods) {
  // These numbers are compared with the server's m_show_type, so they can't be renumbered. A type
  // not listed here hides the goods.
  enum Condition : int64_t { always, level, vip, god = 12, worldLevel = 14 };
  // A minimum for levels and VIP, but the id of a god for `god`.
  const int64_t needs = goods.m_show_param1;
  switch (goods.m_show_type) {
    case always: return true;
    case level: return PlayerInfo::myLevel() >= needs;
    case vip: return PlayerInfo::me().vip >= needs;
    case god: return DragonGodManager::ownsGod(needs);
    case worldLevel: return ServerValueManager::info().worldLevel >= needs;
    default: return false;
  }
}

ItemCellData cellOf(const Goods& goods) {
  // One item of goods gives one cell: an item goes before a currency, and that before equipment.
  // If none is set, the cell is empty.
  if (goods.m_item.m_count > 0)
    return {
        .m_itemId = goods.m_item.m_item_id, .m_itemNum = goods.m_item.m_count, .m_bind = goods.m_item.m_bind};
  if (goods.m_coin.m_count > 0) return currencyCell(goods.m_coin.m_type, goods.m_coin.m_count);
  // The cellOf functions of this namespace hide the outer one from plain lookup, hence the
  // qualified name.
  return goods.m_eq.empty() ? ItemCellData() : layer::cellOf(goods.m_eq[0]);
}

int64_t exchangeableCount(int64_t itemId) {
  const int64_t type = ScriptCallHost::GetItemType(itemId);
  const bool isFirst = ScriptCallHost::GetItemDetailedType(itemId) == 1;
  const bool canBeStrengthened = ((type == ItemType::soul || type == ItemType::rune) && isFirst) ||
                                 (type == ItemType::holyEquipment && !isFirst) || type == ItemType::ornament;
  // Other items have no pieces to spare or keep, so the whole count in the bag can be used.
  if (!canBeStrengthened) return ItemBags::countInOwnBag(itemId, ItemBags::looseBag(itemId));
  // Pieces that were raised or are worn don't count: of three ornaments, one worn and one at level
  // 2, a single one is left to exchange.
  int64_t count = 0;
  for (const auto& item : ItemBags::stacksInOwnBag(itemId))
    if (isSpare(type, item.m_id)) count += item.m_amount;
  return count;
}
List<Cost> costsOf(const Exchange& exchange) {
  // Counts of 0 or less are dropped, which affordable needs because it divides by the count.
  List<Cost> costs;
  for (const auto& [item, count] : exchange.m_cost_list)
    if (count > 0) addCost(costs, {item, count});
  return costs;
}
int64_t affordable(const Exchange& exchange) {
  // The scarcest item decides: 7 pieces at 2 each and 10 at 5 each allow min(3, 2) = 2 exchanges.
  // Without costs the answer stays plenty; once it is 0, no further bags are counted.
  int64_t times = plenty;
  for (const Cost& cost : costsOf(exchange))
    if (times > 0) times = std::min(times, exchangeableCount(cost.item) / cost.count);
  return times;
}

}  // namespace layer::PromotionCenterManager
