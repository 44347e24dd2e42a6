/*
 * Registers the elite dungeons as a tab of the hub and sets what their maps do on entry and at the
 * end of a fight. Opening the tab and ending a fight both ask CopyMapManager for progress first,
 * and show their screen from the callback. The checks below read that same progress, and nothing
 * of it is stored here.
 */
#include "shared/dungeons/story/EliteCopyManager.h"

#include "config/MapAi.h"
#include "core/Module.h"
#include "core/message.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/dungeons/DungeonWays/battle.h"
#include "shared/dungeons/MapRule.h"
#include "shared/dungeons/hub/AcquireManager/AcquireManager.h"
#include "shared/dungeons/story/CopyMapManager.h"
#include "shared/guides/OpenUI.h"
#include "shared/screens/SharedScreens.h"

namespace layer {
namespace EliteCopyManager {
namespace {

// By the time the answer arrives the player may have closed the hub or changed tabs, so both are
// checked again.
void openInHub() {
  if (AcquireManager::AcquireMainPanel.isOpen() && AcquireManager::chosenTab() == AcquireManager::elite)
    EliteCopyPanel.Open();
}
const AcquireManager::HubTab hubTab{
    {.id = AcquireManager::elite,
     .copyType = AcquireManager::always,
     .nameKey = "Fuben_BaseDesc5",
     .dungeonID = 940001,
     .openId = 43,
     .serviceId = 106,
     .screen = "EliteCopyPanel",
     .open = [](int64_t) { CopyMapManager::askForElites({.then = openInHub}); }}};

void backToHub() {
  OpenUI::leaveFor([] { DungeonWays::openElite(); });
}

// The result shows once the server has told what the fight has changed.
void end(const msg::GS2U_CopyMapSettleAccounts& end) {
  // Copies end, because the callback can run after this handler has returned.
  auto show = [end] {
    DungeonWays::MainLineInfoAndStarPanel.Close();
    CommonNotice::openBattleResult(
        {.m_isWin = end.m_isWin == 1,
         .gains = gains(end),
         .m_dungeonID = end.m_dungeonID,
         .m_btn1CallBack = backToHub,
         .m_hideScene = true});
  };
  // The same closure fills both callbacks, so the result opens whichever of them runs.
  CopyMapManager::askForElites({show, show});
}
const MapRule maps{
    {.ais = {MapAi::eliteDungeon}, .entered = [](int64_t) { DungeonWays::openStoryInfo(); }, .ended = end}};

}  // namespace

bool isUnlocked(int64_t dungeonId) {
  return DungeonWays::isEliteOpen(dungeonId) && CopyMapManager::missingLevels(dungeonId).empty();
}
bool isPassed(int64_t dungeonId) { return CopyMapManager::progress(dungeonId).orEmpty().m_bestTime > 0; }
std::string whyLocked(int64_t dungeonId) {
  // Missing levels take precedence over the general phrase. That phrase also comes back for an
  // unlocked dungeon, so callers have to ask isUnlocked first.
  std::string lacks = CopyMapManager::missingLevels(dungeonId);
  return lacks.empty() ? ScriptCallHost::phrase("NewMiaoShuDesc23") : lacks;
}

void chooseElite(int64_t dungeonId) { CopyMapManager::chosenElite() = dungeonId; }

}  // namespace EliteCopyManager

MODULE("ui/EliteCopyPanel/EliteCopyManager", EliteCopyManager)

}  // namespace layer
