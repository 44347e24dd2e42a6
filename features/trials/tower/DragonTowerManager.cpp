/*
 * Runs the dragon tower from the choice of the next floor to the end of a fight. Progress comes
 * from one server value, the dungeon id of the last floor passed, and the table's OpenNext column
 * links a floor to the one above. The map rule opens the fight panels on entry and calls showEnd
 * when the fight is over. After a victory showEnd either climbs on at once or shows the result,
 * preceded by the unlock screen where the floor unlocks something.
 */
#include "features/trials/tower/DragonTowerManager.h"

#include "config/MapAi.h"
#include "core/Module.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/gods/DragonGodManager.h"
#include "host/GameSceneManager.h"
#include "host/Notices.h"
#include "host/PlayerPrefs.h"
#include "schema/DragonTowerManager.h"
#include "shared/dungeons/DungeonEnd.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/dungeons/showsAgain.h"
#include "shared/guides/FeatureWays.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValue.h"
#include "shared/screens/SharedScreens.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace DragonTowerManager {
namespace {

constexpr ServerValue lastFloor{valueOfPlayer, 119};

constexpr Gate gate{.functionId = 138};
const MainMenuEntry entry{{.name = "DragonTowerBtn", .gate = gate, .area = MainMenuEntry::dungeons}};

constexpr int64_t groundDungeonId = 840000;  // floor n is the dungeon ground + n

int64_t lastFloorPassed() { return lastFloor(); }
// Here 0 stands for an empty column, and callers treat it as no dungeon.
int64_t firstOf(const List<int64_t>& column) { return column.empty() ? 0 : column[0]; }
// The player's id is part of the key, so characters on one device keep separate settings.
std::string climbingKey() { return str(PlayerInfo::me().id, "DragonTowerAutoNextLevel"); }

}  // namespace

List<LookupResult<DungeonBaseNewRow>> allFloors() {
  List<LookupResult<DungeonBaseNewRow>> floors;
  for (const auto& dungeon : DungeonBaseNewData.rows())
    if (dungeon.Type == MapAi::dragonTower) floors.push_back(&dungeon);
  return floors;
}

int64_t nextFloor() {
  // With no floor passed yet there is no row to follow, so the start comes from the first chapter
  // of the tower.
  if (!lastFloorPassed())
    return firstOf(DungeonChapterData.Get(key(MapAi::dragonTower, 1)).orEmpty().DunInitID);
  const auto& next = DungeonBaseNewData.Get(lastFloorPassed()).orEmpty().OpenNext;
  return next.empty() ? lastFloorPassed() : next[0];
}
// If the last floor passed is dungeon 840005, the next number is 840005 - 840000 + 1 = 6. With
// none passed it is 1.
int64_t nextFloorNumber() { return lastFloorPassed() ? lastFloorPassed() - groundDungeonId + 1 : 1; }

void enterFloor(int64_t dungeonId) { send(msg::U2GS_EnterRuneTower{.m_dungeonID = dungeonId}); }
// Callers test the result to learn whether there is a floor above. Whether the player may enter is
// checked when the callback runs, not when it is made.
Callback<> climbFrom(int64_t dungeonId) {
  const int64_t next = firstOf(DungeonBaseNewData.Get(dungeonId).orEmpty().OpenNext);
  if (!next) return {};
  return [next] {
    if (DungeonManager::canEnterMapOrSays(next)) enterFloor(next);
  };
}

// Any stored value other than 1 counts as off.
bool climbsOn() { return PlayerPrefs::GetInt(climbingKey()) == 1; }
void setClimbsOn(bool on) { PlayerPrefs::SetInt(climbingKey(), on); }

void openTower(Callback<> back) {
  DungeonHubManager::setCanSwitchTabs(false);  // until it has opened
  DragonTowerPanel.Open(std::move(back));
}

void openUnlocked(int64_t dungeonId, Callback<> then, bool autoClose) {
  // The wait cover stays up until the posted call runs, which removes it just before the panel
  // opens.
  ScriptCallHost::ShowWait4Click();
  ScriptCallHost::PostCallScriptFunction(
      [=] {
        ScriptCallHost::CloseSampleWait();
        RuneUnlockedPanel.Open({dungeonId, then, autoClose});
      },
      3);
}

void openFight(int64_t dungeonId) {
  MainMenuManager::BattleTeamPanel.Hide();
  DragonTowerFloorPanel.Open(dungeonId);
}
void openGodOffer() {
  if (DragonTowerGodPanel.isOpen()) return;
  const int64_t god = DungeonBaseNewData.Get(nextFloor()).orEmpty().RecommendGod;
  // A RecommendGod of 0 means that the floor has no god to offer.
  if (god && god != DragonGodManager::battleGod()) DragonTowerGodPanel.Open(god);
}

namespace {

void backToTower() {
  FeatureWays::leaveFor([] { openTower(); });
}
void showEnd(const msg::GS2U_CopyMapSettleAccounts& end) {
  CommonNotice::BattleResult settle{
      .isWon = end.m_isWin == 1,
      .gains = end.m_isWin ? gains(end) : Gains(),
      .dungeonId = end.m_dungeonID,
      .leave = backToTower,
      .hidesBattleScreens = true};
  // A defeat ends the fight and shows its result at once, with no way to the next floor.
  if (!end.m_isWin) {
    DungeonEnd::endFight(end.m_isWin, end.m_settleType);
    CommonNotice::openBattleResult(settle);
  } else {
    settle.closingText = "";
    if (const Callback<> climb = climbFrom(end.m_dungeonID)) {
      // With the setting on, the player goes straight to the next floor. The result is passed to
      // goOn as a callback, marked as waiting and with the climb on its third button.
      if (climbsOn())
        return DungeonManager::goOn(climb, [settle, climb]() mutable {
          settle.waits = true;
          settle.pressThird = climb;
          CommonNotice::openBattleResult(settle);
        });
      settle.closingText = ScriptCallHost::phrase("（{0}秒后自动进入下一关）");
      // One callback serves both the third button and the timed close, so waiting and pressing
      // lead to the same floor.
      settle.closedByItself = settle.pressThird = climb;
    }
    // show runs later, after a delay or the unlock screen. It compares the map with the one where
    // the fight ended, so the result doesn't appear after the player has moved to another map.
    auto show = [settle, floor = DungeonManager::map().id] {
      if (DungeonManager::map().id == floor) CommonNotice::openBattleResult(settle);
    };
    const bool unlocks = !DungeonBaseNewData.Get(end.m_dungeonID).orEmpty().Unlock.empty();
    showsAgain(show);
    // The unlock screen takes show as its next step, so the result follows it instead of competing
    // with it.
    if (unlocks) openUnlocked(end.m_dungeonID, show, true);
    else timer::delay(0.5, show);
  }
  DragonTowerFloorPanel.Close();
}
// Ties the tower's maps to this code: entering one opens the fight panels and then switches the
// controller to fighting by itself.
const MapRule floors{
    {.ais = {MapAi::dragonTower},
     .entered =
         [](int64_t dungeonId) {
           openFight(dungeonId);
           openGodOffer();
           constexpr int64_t fightsByItself = 2;
           GameSceneManager::SetControllerAIControl(fightsByItself);
         },
     .ended = showEnd}};

// Called by name at login and logout. There is nothing to do.
void reg() {}
void unreg() {}
}  // namespace

const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) { openTower(to.back); }};

}  // namespace DragonTowerManager

MODULE(
    "manager/DragonTowerManager", DragonTowerManager, reg, unreg, knownAs("OpenDragonTowerPanel", openTower),
    knownAs("GetCurrentDungeonIndex", nextFloorNumber), floorsPassed)

}  // namespace layer
