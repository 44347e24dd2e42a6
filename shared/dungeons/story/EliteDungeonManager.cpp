/*
 * Ties the elite dungeons into the hub and into the handling of maps, through two constant objects
 * that carry callbacks. The tab waits for progress from StoryDungeonManager before its screen
 * opens, and a finished fight does the same before its result shows. The remaining functions
 * answer whether a dungeon is open or passed, and record the player's choice, all on state that
 * StoryDungeonManager holds.
 */
#include "shared/dungeons/story/EliteDungeonManager.h"

#include "config/MapAi.h"
#include "core/Module.h"
#include "core/message.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/dungeons/DungeonWays/fightNews.h"
#include "shared/dungeons/MapRule.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/guides/FeatureWays.h"
#include "shared/screens/SharedScreens.h"

namespace layer {
namespace EliteDungeonManager {
namespace {

// Runs as a callback, when the hub may be closed or on another tab. Without these checks the panel
// would open over whatever the player went on to.
void openInHub() {
  if (DungeonHubManager::DungeonHubPanel.isOpen() &&
      DungeonHubManager::chosenTab() == DungeonHubManager::elite)
    EliteDungeonsPanel.Open();
}
const DungeonHubManager::HubTab hubTab{
    {.id = DungeonHubManager::elite,
     .tabGroup = DungeonHubManager::always,
     .nameKey = "Fuben_BaseDesc5",
     .dungeonID = 940001,
     .tabFunctionId = 43,
     .tabSwitchId = 106,
     .screen = "EliteCopyPanel",
     .open = [](int64_t) { StoryDungeonManager::askForElites({.then = openInHub}); }}};

void returnToHub() {
  FeatureWays::leaveFor([] { DungeonWays::openElite(); });
}

// The result shows once the server has told anew how far the player has come, or hasn't answered.
void showEnd(const msg::GS2U_CopyMapSettleAccounts& end) {
  // The message is captured by value, as it is needed after showEnd has returned.
  auto show = [end] {
    DungeonWays::StoryInfoPanel.Close();
    CommonNotice::openBattleResult(
        {.isWon = end.m_isWin == 1,
         .gains = gains(end),
         .dungeonId = end.m_dungeonID,
         .leave = returnToHub,
         .hidesBattleScreens = true});
  };
  StoryDungeonManager::askForElites({show, show});
}
const MapRule maps{
    {.ais = {MapAi::eliteDungeon},
     .entered = [](int64_t) { DungeonWays::openStoryInfo(); },
     .ended = showEnd}};

}  // namespace

bool isUnlocked(int64_t dungeonId) {
  // Both must hold: the dungeon is open by DungeonWays, and the player lacks no levels for it.
  return DungeonWays::isEliteOpen(dungeonId) && StoryDungeonManager::missingLevels(dungeonId).empty();
}
bool isPassed(int64_t dungeonId) { return StoryDungeonManager::progress(dungeonId).orEmpty().m_bestTime > 0; }
std::string whyLocked(int64_t dungeonId) {
  // Levels that are missing are named first, and the general phrase is for every other case, even
  // an unlocked dungeon. It is therefore no test of the lock.
  std::string lacks = StoryDungeonManager::missingLevels(dungeonId);
  return lacks.empty() ? ScriptCallHost::phrase("NewMiaoShuDesc23") : lacks;
}

void chooseElite(int64_t dungeonId) { StoryDungeonManager::chosenElite() = dungeonId; }

}  // namespace EliteDungeonManager

namespace EliteCopyManager = EliteDungeonManager;  // its name outside the layer
// MODULE is given the alias, so the alias has to be declared above it.
MODULE("ui/EliteCopyPanel/EliteCopyManager", EliteCopyManager)

}  // namespace layer
