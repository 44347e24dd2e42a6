/*
 * Turns the reward columns of a dungeon's row into cells for the player. The readers go through
 * the rows, keep those for the player's career and build a DungeonReward from each; shownItems
 * serves both as a list of its own and as the last part of rewardsOf. showRewards then fills a
 * place with these cells and decides what a tap on each one opens.
 */
#include "shared/dungeons/DungeonRewards.h"

#include "config/columns.h"
#include "screens/RowCells.h"
#include "shared/player/Currencies.h"
#include "shared/player/forMe.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/tips/Tips.h"

namespace layer {
namespace {

using Rows = List<List<int64_t>>;

// Adds the rewards for the player's career. Each row tells at the index `careerAt` which career it is for.
template <class Make>
void addRewards(List<DungeonReward>& rewards, const Rows& rows, size_t careerAt, Make make) {
  for (const auto& row : rows)
    guarded([&] {
      if (isForMe(row[careerAt])) rewards.push_back(make(row));
    });
}

// Reads a piece of equipment: a row has its id at the index `pieceAt`, then its quality and its stars.
auto equipment(int64_t pieceAt, bool isFirst = false) {
  // With pieceAt 1, the row {career, 5001, 4, 3} becomes item 5001 of quality 4 with 3 stars.
  return [=](const List<int64_t>& row) {
    return DungeonReward{
        {.m_itemId = row[pieceAt], .quality = row[pieceAt + 1], .m_star = row[pieceAt + 2]}, isFirst};
  };
}

}  // namespace

List<ItemCellData> shownItems(const DungeonBaseNewRow& dungeon) {
  List<ItemCellData> items;
  for (const auto& row : dungeon.ShowItem)
    guarded([&] {
      const auto [career, item] = columns<2>(row);
      // This column holds currencies, so the id is converted to the item that stands for the
      // currency.
      if (isForMe(career)) items.push_back({.m_itemId = CurrencyType::asItem(item)});
    });
  return items;
}
// The order of the result is the order on the screen: equipment and items of the first run, then
// the usual equipment and items. Only the first two groups have isFirst set.
List<DungeonReward> rewardsOf(const DungeonBaseNewRow& dungeon) {
  List<DungeonReward> all;
  addRewards(all, dungeon.FirstEquip, 0, equipment(1, true));
  for (const auto& item : CommonUI::rewards(dungeon.FirstItem)) all.push_back({item, true});
  addRewards(all, dungeon.ShowEquip, 0, equipment(1));
  for (const auto& item : shownItems(dungeon)) all.push_back({item});
  return all;
}

List<ItemCellData> rewardItems(const DungeonBaseNewRow& dungeon) {
  List<ItemCellData> items;
  for (const auto& reward : rewardsOf(dungeon)) items.push_back(reward.item);
  return items;
}
List<DungeonReward> rewardsOf(const DungeonBaseNewRow& dungeon, int64_t stars) {
  // The first value of these rows is the number of stars, which moves the others by one: the
  // career is at 1 and the piece at 2. Empty rows are dropped before that value is read.
  auto ofStars = [stars](const Rows& rows) {
    Rows some;
    for (const auto& row : rows)
      if (!row.empty() && row[0] == stars) some.push_back(row);
    return some;
  };
  List<DungeonReward> all;
  addRewards(all, ofStars(dungeon.ShowEquipStar), 1, equipment(2));
  addRewards(all, ofStars(dungeon.ShowItemStar), 1, [](auto& row) {
    constexpr int64_t currency = 2;
    const auto [stars, career, kind, id] = columns<4>(row);
    // An id of the kind `currency` has to be converted to an item; with other kinds it is used as
    // the item's id directly.
    return DungeonReward{{.m_itemId = kind == currency ? CurrencyType::asItem(id) : id}};
  });
  return all;
}

static void addCell(Node place, const ItemCellData& item, const WayBack& way) {
  Node frame = ItemDisplay::showItem(place, item).frame;
  // A quality marks equipment, which gets a preview instead of the plain tip. The preview reads
  // m_star as well, so whoever sets quality must set both, as equipment() does.
  if (!item.quality) return Tips::reg(frame, item, way);
  frame.onPress([=] { Tips::showEquipPreview(item.m_itemId, *item.quality, *item.m_star); });
}
void showRewards(Node place, const List<DungeonReward>& rewards, const WayBack& way) {
  // Cells from an earlier call go first, so calling this again replaces the rewards instead of
  // adding to them.
  clearCells(place);
  for (const auto& reward : rewards) guarded([&] { addCell(place, reward.item, way); });
}
void showReward(Node place, const DungeonReward& reward, const WayBack& way) {
  showRewards(place, {reward}, way);
}

}  // namespace layer
