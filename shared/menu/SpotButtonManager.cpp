/*
 * Offers a button on the main screen while the player stands at a place whose kind has a MapSpot.
 * showInMainMenu() finds the spot, stores its kind in the state and tells the spot of the arrival.
 * A press looks the spot up again by that kind, and hideInMainMenu() takes the button away and
 * tells the spot of the departure.
 */
#include "shared/menu/SpotButtonManager.h"

#include <algorithm>

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/Subscription.h"
#include "host/MapTriggers.h"
#include "screens/detours.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/menu/MapSpot.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {
namespace SpotButtonManager {
namespace {

using UIJumpManager::leadTo;

struct State {
  int64_t kind = 0;  // the kind of the last place that had a button
  bool shows = false;
  Subscription stands = {};  // its end tells the spot that the player has left
};
MapState<State> state;

const MainMenuEntry entry{
    {.name = "TriggerBtn",
     .area = MainMenuEntry::strip,
     .shows = [] { return state->shows; },
     .press = pressSpotButton,
     .textKey = "MainMenu_Trigger"}};

constexpr int64_t dungeonGate = 1;

const Callback<> reopenDungeons = [] { DungeonWays::openExperience(); };

// The spot doesn't hold the dungeon's id. It is read from GameSceneManager at the press, and
// hideInMainMenu() has it forgotten.
void openStoryAtSpot() {
  const WayBack way = leavingAll({[] {}, [] {}});
  way.leave();
  DungeonWays::openMainStory(GameSceneManager::m_TriggerMainDungeonID(), way.back);
}

// The places that lead to screens of dungeons, arenas, bosses and the guild. Features declare further ones.
const MapSpot spots[]{
    MapSpot{{.kind = dungeonGate, .press = openStoryAtSpot}},
    MapSpot{{.kind = 2, .press = [] { DungeonWays::openArtifacts(reopenDungeons); }}},
    MapSpot{{.kind = 3, .press = [] { DungeonWays::openTeamDungeons(0, reopenDungeons); }}},
    MapSpot{{.kind = 4, .press = [] { DungeonWays::openWorldBosses(0, reopenDungeons); }}},
    MapSpot{{.kind = 16, .press = [] { CommonUI::openGuild(); }}},
    MapSpot{{.kind = 20, .press = [] { DungeonWays::openHavoc(reopenDungeons); }}},
    MapSpot{{.kind = 21, .press = [] { DungeonWays::openArena(0, reopenDungeons); }}},
    MapSpot{{.kind = 23, .press = DungeonWays::openElite}},
};
// The first spot with the kind wins, so a second one for the same kind would not be reached. Null
// means that the place has no button.
const MapSpot::Definition* spotOf(int64_t kind) {
  for (const MapSpot* spot : MapSpot::all())
    if (spot->definition.kind == kind) return &spot->definition;
  return nullptr;
}

}  // namespace

void showInMainMenu(int64_t kind) {
  const MapSpot::Definition* spot = spotOf(kind);
  // A spot without isOpen counts as open. On this return the state stays as it was.
  if (!spot || (spot->isOpen && !spot->isOpen())) return;
  *state = {kind, MainMenuManager::isUp()};
  if (!spot->stands) return;
  // The spot hears of the arrival even if the main menu isn't up and the button therefore doesn't
  // show.
  spot->stands(true);
  state->stands = Subscription([stands = spot->stands] { stands(false); });
}

void hideInMainMenu() {
  state->shows = false;
  // Has to come before kind is cleared, since the kind tells whether the place was a gate.
  if (state->kind == dungeonGate) GameSceneManager::forgetTriggerMainDungeon();
  if (!state->stands) return;
  state->kind = 0;
  state->stands.end();
}

void pressSpotButton() {
  if (auto spot = spotOf(state->kind); spot && spot->press) spot->press();
}

}  // namespace SpotButtonManager

namespace UITriggerManager = SpotButtonManager;  // its name outside the layer
// Outside the layer pressSpotButton is known as onClickTriggerButton, so that string must stay if
// the function is renamed.
MODULE(
    "manager/UITriggerManager", UITriggerManager, showInMainMenu, hideInMainMenu,
    knownAs("onClickTriggerButton", pressSpotButton))

}  // namespace layer
