#pragma once
#include <string>

#include "config/Chains.h"
#include "schema/StoryDungeonManager.h"
#include "screens/Screen.h"

// The elite dungeons: a tab of the hub. How far the player has come in them stands in StoryDungeonManager.
namespace layer::EliteDungeonManager {

inline const Screen<> EliteDungeonsPanel{
    .path = "ui/EliteCopyPanel/EliteCopyPanel", .chain = Chains::resourceDungeonScreens + 1};

bool isUnlocked(int64_t dungeonId);
bool isPassed(int64_t dungeonId);
std::string whyLocked(int64_t dungeonId);

void chooseElite(int64_t dungeonId);  // its screen opens on that one

}  // namespace layer::EliteDungeonManager
