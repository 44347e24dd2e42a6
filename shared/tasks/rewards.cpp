/*
 * Turns the award columns of a task or a part into item cells for this player. Both overloads of
 * rewards() first pick the rows that fit the player, then add coins and experience through one
 * shared helper, and at the end drop the cells without an item id.
 */
#include "config/columns.h"
#include "core/textAndNumbers.h"
#include "host/Setup.h"
#include "schema/PlayerInfo.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/Me.h"
#include "shared/player/VipManager.h"
#include "shared/player/forMe.h"
#include "shared/tasks/TaskManager.h"
#include "shared/tasks/TaskManagerPrivate.h"

// What tasks give.
namespace layer::TaskManager {
namespace {

using PlayerInfo::me;

constexpr int64_t timesLevelKind = 2, guildExperienceItem = 108;

// Beginning with `first`, a row holds the kind of an item, its id, whether it is bound, and the count.
ItemCellData itemOf(const List<int64_t>& row, int64_t first) {
  // With `first` at 3, the kind, id, bound flag and count are row[3] to row[6]. Any kind but these
  // two gives the id 0, which rewards() erases later. A currency's bound flag isn't passed on.
  enum Kind { item = 1, currency };
  int64_t kind = row[first], id = row[first + 1], count = row[first + 3];
  if (kind == currency) return {.m_itemId = CurrencyType::asItem(id), .m_itemNum = count};
  return {.m_itemId = kind == item ? id : 0, .m_itemNum = count, .m_bind = row[first + 2]};
}

// Amounts of timesLevelKind are multiplied by the standard for the player's level, others are
// taken as they are. An amount of 50 with a standard of 300 and `more` at 2000 gives 50 * 300 *
// 12000 / 10000 = 18000. Only experience gets this bonus, never coins.
template <class Row>
void addCoinsAndExperience(List<ItemCellData>& cells, const Row& row, bool ofBounties) {
  auto level = ExpDistributionData.Get(me().level);
  auto add = [&](int64_t item, const auto& entries, int64_t standard, int64_t more = 0) {
    for (const auto& [kind, amount] : rowsOf<2>(entries))
      cells.push_back(
          {.m_itemId = item,
           .m_itemNum =
               math::floor(math::share(amount * (kind == timesLevelKind ? standard : 1), 10000 + more))});
  };
  add(CurrencyItem::coins, row.CoinNew, level.orEmpty().StandardMoney);
  int64_t more = 0;  // in 1/10000
  if (ofBounties && VipManager::levelInForce() >= ScriptCallHost::GetGlobalSetupParam("Bountytask_VIP"))
    if (const auto& bonus = ScriptCallHost::GetGlobalSetupTextParam2("BountyVipExpAcc"); !bonus.empty())
      more = bonus[0][1];
  add(CurrencyItem::experience, row.exp, level.orEmpty().StandardEXP, more);
  if (row.GuildExp > 0) cells.push_back({.m_itemId = guildExperienceItem, .m_itemNum = row.GuildExp});
}

}  // namespace

List<ItemCellData> rewards(const TaskRow& task) {
  List<ItemCellData> cells;
  for (const auto& [career, piece, quality, stars, isBound] : rowsOf<5>(task.EquipShow))
    if (isForMe(career))
      cells.push_back({.m_itemId = piece, .m_bind = isBound, .quality = quality, .m_star = stars});
  // The career comes first in the row, so the item begins at column 1.
  for (const auto& row : task.ItemAward)
    if (isForMe(row[0])) cells.push_back(itemOf(row, 1));
  addCoinsAndExperience(cells, task, task.type == bounty);
  erase_if(cells, [](const ItemCellData& cell) { return !cell.m_itemId; });
  return cells;
}

List<ItemCellData> rewards(const PartAwardRow& part, bool ofBounties) {
  List<ItemCellData> cells;
  for (const auto& row : part.ItemAward) {
    // Both ends of the range count: a row for levels 10 to 20 fits at 10 and at 20. The item
    // follows these three columns, hence the 3.
    const auto [fromLevel, toLevel, career] = columns<3>(row);
    if (fromLevel <= me().level && me().level <= toLevel && isForMe(career)) cells.push_back(itemOf(row, 3));
  }
  addCoinsAndExperience(cells, part, ofBounties);
  // For bounties, guild experience is taken out again, whether the helper or ItemAward brought it
  // in.
  erase_if(cells, [=](const ItemCellData& cell) {
    return !cell.m_itemId || (ofBounties && cell.m_itemId == guildExperienceItem);
  });
  return cells;
}

}  // namespace layer::TaskManager
