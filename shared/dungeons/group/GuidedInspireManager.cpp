/*
 * Counts how often the player was inspired and revived in the guided fight, and turns that into a
 * damage percentage. The counts share one State, which reset() empties before a new fight; without
 * that, the strength of the last fight would carry over.
 */
#include "shared/dungeons/group/GuidedInspireManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "host/Setup.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"

namespace layer {
namespace GuidedInspireManager {
namespace {

struct State {
  std::array<int64_t, 2> inspired = {};
  int64_t revived = 0;
  bool knowsButton = false;
};
AccountState<State> state;

}  // namespace

void reset() { *state = {}; }

bool isHere() {
  constexpr int64_t guidedFight = 2910004;
  return DungeonManager::map().id == guidedFight;
}

// Columns count from 1 and the array from 0. Any column but 1 or 2 makes at() throw.
int64_t timesInspired(int64_t column) { return state->inspired.at(static_cast<size_t>(column - 1)); }
void inspire(int64_t column) { ++state->inspired.at(static_cast<size_t>(column - 1)); }

void countRevival() {
  // Revivals on other maps neither count nor send events.
  if (!isHere()) return;
  ++state->revived;
  eventHub::emit(revivalsChanged);
  eventHub::emit("YanmoBattlePanel_Guide_ActiveDeadReCall");
}
int64_t revivals() { return state->revived; }
void markButtonSeen() { state->knowsButton = true; }

int64_t damagePercent() {
  const int64_t least = state->knowsButton ? 5 : 0;  // whoever knows the button counts as inspired so often
  // The minimum holds for column 1 alone. With the button known, column 1 taken 3 times, column 2
  // twice and one revival, this gives 100 + (5 + 2) * Playerguwu + 1 * Playerfuhuoguwu.
  return 100 +
         (std::max(timesInspired(1), least) + timesInspired(2)) *
             ScriptCallHost::GetGlobalSetupParam("Playerguwu") +
         revivals() * ScriptCallHost::GetGlobalSetupParam("Playerfuhuoguwu");
}

}  // namespace GuidedInspireManager

namespace LocalModeInspireManager = GuidedInspireManager;  // its name outside the layer
MODULE(
    "manager/LocalModeInspireManager", LocalModeInspireManager, knownAs("InitDefaultData", reset),
    knownAs("AddPlayerDeadNum", countRevival), knownAs("SetAlreadyShowGuwuBtn", markButtonSeen),
    knownAs("GetPlayerDeadReNum", revivals), knownAs("GetAddDamage", damagePercent))

}  // namespace layer
