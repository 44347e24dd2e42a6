#pragma once
#include <string>

#include "config/Chains.h"
#include "schema/StoryDungeonManager.h"
#include "screens/Screen.h"

// The elite dungeons, which are a tab of the hub. StoryDungeonManager knows how
// far the player has come in them.
namespace layer::EliteDungeonManager {

inline const Screen<> EliteDungeonsPanel{
    .path = "ui/EliteCopyPanel/EliteCopyPanel", .chain = Chains::resourceDungeonScreens + 1};

bool isUnlocked(int64_t dungeonId);
bool isPassed(int64_t dungeonId);
std::string whyLocked(int64_t dungeonId);

void chooseElite(int64_t dungeonId);  // the screen of the elite dungeons will show this one

}  // namespace layer::EliteDungeonManager
