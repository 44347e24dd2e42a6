#pragma once
#include "schema/DungeonManager.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"

namespace layer {

// What a dungeon gives to a player of this career, as its screens show it.
struct DungeonReward {
  ItemCellData item;
  bool isFirst = false;  // only the first run gives it
};
List<DungeonReward> rewardsOf(const DungeonBaseNewRow& dungeon);
List<DungeonReward> rewardsOf(const DungeonBaseNewRow& dungeon, int64_t stars);
List<ItemCellData> shownItems(const DungeonBaseNewRow& dungeon);   // ShowItem alone
List<ItemCellData> rewardItems(const DungeonBaseNewRow& dungeon);  // all of them, as plain cells

// In a cell from the host's pool; a tap tells what it is.
void showReward(Node place, const DungeonReward& reward, const WayBack& way = {});

}  // namespace layer
