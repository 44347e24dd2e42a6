/*
 * Ties places on the map to one button in the push area of the main screen. The kind of the place
 * is the key to everything: showInMainMenu() stores it, the press finds the matching Spot by it,
 * and hideInMainMenu() uses it to see whether a gate was left. Spots with a stands callback hear
 * true on arrival and false when the stored subscription ends.
 */
#include "shared/menu/UITriggerManager.h"

#include <algorithm>

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/Subscription.h"
#include "host/MapTriggers.h"
#include "screens/detours.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/menu/Spot.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {
namespace UITriggerManager {
namespace {

using UIJumpManager::leadTo;

struct State {
  int64_t kind = 0;  // of the last place that had a button
  bool shows = false;
  Subscription stands = {};  // there, if anybody hears of it
};
MapState<State> state;

// The entry holds no data of its own; it reads shows from the state, which the two functions for
// coming and leaving set.
const MainMenuEntry entry{
    {.name = "TriggerBtn",
     .area = MainMenuEntry::push,
     .shows = [] { return state->shows; },
     .press = onClickTriggerButton,
     .textKey = "MainMenu_Trigger"}};

constexpr int64_t dungeonGate = 1;

const Callback<> dungeonsAgain = [] { DungeonWays::openExperience(); };

// The dungeon's id is fetched only at the press, and way.back is handed on so that the story
// screen can lead back.
void openMainLine() {
  const WayBack way = leavingAll({[] {}, [] {}});
  way.leave();
  DungeonWays::openMainStory(GameSceneManager::m_TriggerMainDungeonID(), way.back);
}

// Those of the ground.
const Spot spots[]{
    Spot{{.kind = dungeonGate, .press = openMainLine}},
    Spot{{.kind = 2, .press = [] { DungeonWays::openArtifacts(0, dungeonsAgain); }}},
    Spot{{.kind = 3, .press = [] { DungeonWays::openTeams(0, dungeonsAgain); }}},
    Spot{{.kind = 4, .press = [] { DungeonWays::openWorldBosses(0, dungeonsAgain); }}},
    Spot{{.kind = 16, .press = [] { DungeonWays::openGuild(0); }}},
    Spot{{.kind = 20, .press = [] { DungeonWays::openHavoc(0, dungeonsAgain); }}},
    Spot{{.kind = 21, .press = [] { DungeonWays::openArena(0, dungeonsAgain); }}},
    Spot{{.kind = 23, .press = [] { DungeonWays::openElite(0, dungeonsAgain); }}},
};
// Searches the listed spots in order and returns the first match, or null for a kind that nobody
// has declared.
const Spot::Told* spotOf(int64_t kind) {
  for (const Spot* spot : Spot::all())
    if (spot->told.kind == kind) return &spot->told;
  return nullptr;
}

}  // namespace

void showInMainMenu(int64_t kind) {
  const Spot::Told* spot = spotOf(kind);
  // Unknown kinds and spots that are closed at this moment end here, before the state is touched.
  if (!spot || (spot->isOpen && !spot->isOpen())) return;
  *state = {kind, MainMenuManager::isUp()};
  if (!spot->stands) return;
  spot->stands(true);
  state->stands = Subscription([stands = spot->stands] { stands(false); });
}

void hideInMainMenu() {
  state->shows = false;
  if (state->kind == dungeonGate) GameSceneManager::forgetTriggerMainDungeon();
  // Spots without a stands callback have no subscription and are done here; their kind stays in
  // the state.
  if (!state->stands) return;
  state->kind = 0;
  state->stands.end();
}

void onClickTriggerButton() {
  if (auto spot = spotOf(state->kind); spot && spot->press) spot->press();
}

}  // namespace UITriggerManager

MODULE("manager/UITriggerManager", UITriggerManager, showInMainMenu, hideInMainMenu, onClickTriggerButton)

}  // namespace layer
