#pragma once
#include "manager/AcquireManager.h"

// What shows in the dungeons of the hub, for those of its tabs that have such dungeons.
namespace AcquireManager {

inline constexpr std::string_view wavesChanged = "AcquireBattleInfoPanelRefreshWave";

inline const Screen<int64_t> AcquireBattleInfoPanel{.path = "ui/AcquirePanel/AcquireBattleInfoPanel",
                                                    .chain = UISceneChainDef::BattleInfoChain};
inline const Screen<int64_t> StorehouseBattleInfoPanel{.path = "ui/AcquirePanel/StorehouseBattleInfoPanel",
                                                       .chain = UISceneChainDef::BattleInfoChain};

void leaveBattle();           // before the result shows
void backToHub(int64_t tab);  // after it; who quits the hub then leaves the dungeon

}  // namespace AcquireManager
