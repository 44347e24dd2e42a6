#pragma once

#include "core/Function.h"
#include "features/bosses/BossHuntManager.h"
#include "screens/Screen.h"

namespace layer::BossHuntManager {

// Brings a boss back to life, with an item from the bag.
struct BossRespawn {
  int64_t id = 0;  // of the item
  Function<std::optional<List<MapBoss>>()> bosses = bossesHere;
};
inline const Screen<BossRespawn> BossRespawnPanel{
    .path = "ui/Common/BossRebornByUseItemPanel", .chain = 2000, .layer = 1, .later = true};

}  // namespace layer::BossHuntManager
