#pragma once
#include "schema/DungeonManager.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"

namespace layer {

// What a dungeon's screens say that it gives to a player of this career.
struct DungeonReward {
  ItemCellData item;
  bool isFirst = false;  // only the first run gives it
};
List<DungeonReward> rewardsOf(const DungeonBaseNewRow& dungeon);
List<DungeonReward> rewardsOf(const DungeonBaseNewRow& dungeon, int64_t stars);  // for these stars
List<ItemCellData> shownItems(const DungeonBaseNewRow& dungeon);   // only the items in the column ShowItem
List<ItemCellData> rewardItems(const DungeonBaseNewRow& dungeon);  // the items of rewardsOf(dungeon)

// Puts a cell with each reward into this place; a tap on one tells what the item is.
void showRewards(Node place, const List<DungeonReward>& rewards, const WayBack& way = {});
void showReward(Node place, const DungeonReward& reward, const WayBack& way = {});

}  // namespace layer
