/*
 * Decides what happens when the player sets out for the team's target. goToTarget() finds the
 * function that the target's goal row belongs to and takes one of three ways: a vote of the whole
 * team, the boss screen, or a page of the world server's screen. The ways with a vote are for the
 * leader and end in startVoteFor(), which checks entry to the map first. The other two open a
 * screen for any member, after leaving the present one through the WayBack.
 */
#include "config/MapAi.h"
#include "core/Module.h"
#include "features/bosses/BossHuntManager.h"
#include "features/couples/trial/CoupleTrialManager.h"
#include "features/teams/TeamManager.h"
#include "features/teams/teamScreens.h"
#include "features/trials/square/DemonSquareManager.h"
#include "features/wars/WorldServerManager.h"
#include "features/wars/relics/HolyWarRelicsManager.h"
#include "features/wars/ruins/StarrySkyRuinsManager.h"
#include "host/Texts.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/group/HoardManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/notices/unlessChanged.h"
#include "shared/screens/gates.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using ScriptCallHost::phrase;

// The button to set out. Each target belongs to a function of the game, which decides what the button does.
namespace TeamManager {
namespace {

// Taken from the gates' constants so that a switch can use them. Two equal ids would fail to
// compile there as duplicate cases.
enum Function : int64_t {
  demonSquare = DemonSquareManager::gate.functionId,
  dwarfDungeon = HoardManager::dwarfGate.functionId,
  spriteDungeon = HoardManager::elfGate.functionId,
  couples = CoupleTrialManager::gate.functionId
};
constexpr int64_t bossFunctions[] = {125, 126, 133, 160};

// Functions on the world server, and the page of WorldServerManager's screen from where each is entered.
bool isFarSteppeOpen() { return !GuideManager::isLocked(293); }
// A row joins a function's id, the test whether it is open now, and the page to show. Functions
// may share a page, as two do with page 4.
constexpr struct {
  int64_t function;
  bool (*isOpen)();
  int64_t page;
} worldServer[] = {
    {293, isFarSteppeOpen, 2},
    {WorldServerManager::islandsGate.functionId, isFarSteppeOpen, 4},
    {HolyWarRelicsManager::gate.functionId, HolyWarRelicsManager::isOpen, 8},
    {StarrySkyRuinsManager::gate.functionId, StarrySkyRuinsManager::ruinsAreOpen, 4},
};

// Targets are maps, or up to 1000 a map's AI code.
void startVoteFor(int64_t target) {
  if (DungeonManager::canEnterMapOrSays(target)) startVote();
}
void enter(int64_t target) {
  // Only a team of exactly one member is asked to confirm going alone. The confirmed vote starts
  // only if the player's standing in the team is still the same.
  if (team().members.size() != 1) return startVoteFor(target);
  CommonNotice::confirmOnceADay(
      "TeamEnterGame", {.content = phrase("organize_team88"), .buttons = cancelOrSure()},
      unlessChanged(standing, [=] { startVoteFor(target); }));
}
void enterHoard() {
  // The dungeon open at this moment decides, not the map in the team's target, so a target chosen
  // earlier still leads to the open one.
  switch (HoardManager::whichIsOpen()) {
    case HoardManager::dwarf: return enter(MapAi::dwarfDungeon);
    case HoardManager::elf: return enter(MapAi::elfDungeon);
    default: say("TeamAuto10");
  }
}
void enterAsCouple() {
  // The level is tested before the number, so the player hears of one obstacle at a time. The
  // number must be exactly two: a team of three is turned away as well.
  if (!hasLevelFor(CoupleTrialManager::mapID)) say("TeamAuto11");
  else if (team().members.size() != 2) say("TeamAuto13");
  else startVoteFor(CoupleTrialManager::mapAI);
}

}  // namespace

bool isEnteredTogether() {
  // These four have to match the cases of the switch in goToTarget(), or a member who doesn't lead
  // could start a vote there.
  const int64_t function = goalRow().orEmpty().System;
  return function == demonSquare || function == dwarfDungeon || function == spriteDungeon ||
         function == couples;
}

void goToTarget(const WayBack& around) {
  if (isEnteredTogether() && !isLeader()) return promptLeader();
  const int64_t function = goalRow().orEmpty().System;
  // A copy of the target, so changes to the team while the screens switch don't reach the calls
  // below.
  const auto [map, boss] = team().target;
  switch (function) {
    case demonSquare: return enter(map);
    case dwarfDungeon:
    case spriteDungeon: return enterHoard();
    case couples: return enterAsCouple();
  }
  if (std::ranges::count(bossFunctions, function)) {
    around.leave();
    BossHuntManager::openAt(map, boss, around.back);
  }
  for (const auto& [ofTarget, isOpen, page] : worldServer) {
    if (function != ofTarget) continue;
    // Tested before leave(), so that a closed function leaves the player on the present screen
    // with a message.
    if (!isOpen()) return say("AutoExport1780");
    around.leave();
    WorldServerManager::openScreen(page, map, boss, around.back);
  }
}

}  // namespace TeamManager
}  // namespace layer
