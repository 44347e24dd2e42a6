#pragma once

#include "core/Function.h"
#include "features/bosses/BossHuntManager.h"
#include "screens/Screen.h"

namespace layer::BossHuntManager {

// The player chooses the boss that an item of their bag brings back.
struct BossRespawn {
  int64_t id = 0;  // the item's own id in the bag
  Function<std::optional<List<MapBoss>>()> bosses = bossesHere;
};
inline const Screen<BossRespawn> BossRespawnPanel{
    .path = "ui/Common/BossRebornByUseItemPanel", .chain = 2000, .layer = 1, .later = true};

}  // namespace layer::BossHuntManager
