/*
 * Drives one button of the main menu that opens whatever belongs to the place where the player
 * stands. showInMainMenu() stores the kind of the place and whether the button shows; the menu
 * entry reads that state. A press looks the kind up in the table of places and runs its steps or
 * its call. hideInMainMenu() takes the button away and tells some features that the player has
 * left.
 */
#include "features/menu/UITriggerManager.h"

#include <algorithm>

#include "core/Call.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "features/dungeons/FBProg.h"
#include "features/menu/MainMenuEntry.h"
#include "features/menu/MainMenuManager.h"
#include "host/MapTriggers.h"
#include "host/Screens.h"
#include "host/UIManager.h"
#include "shared/activities/BenefitManager.h"

namespace UITriggerManager {
namespace {

struct State {
  int64_t kind = 0;  // of the last place that had a button
  // Goes false on hiding while kind mostly stays. onClickTriggerButton() looks only at kind, not
  // at this.
  bool shows = false;
};
AccountState<State> state;

// Its shows reads the state whenever it is asked, so both functions that write the state call
// refresh() after the write.
const MainMenuEntry entry{
    {.name = "TriggerBtn",
     .area = MainMenuEntry::push,
     .shows = [] { return state->shows; },
     .press = onClickTriggerButton,
     .textKey = "MainMenu_Trigger"}};

const Callback<> dungeonsAgain = [] { FBProg::BackCall(); };

void openMainLine() {
  UIManager::HideTopScene(101, "PlotMainPanel|GuidePanel");
  // The id has to be handed over before the next line forgets it.
  FBProg::MainLine_(GameSceneManager::m_TriggerMainDungeonID());
  GameSceneManager::forgetTriggerMainDungeon();
}
void openRanking() {
  constexpr int64_t ranking = 10;
  // The callback is set before the ranking is asked for, so that it is in place when the panel is
  // due.
  callFeature(
      "GameRankingManager.SetRefreshDataCallBack",
      {ranking, asValue([] { callFeature("GameRankingPanel.OpenPanel", {0}); })});
  callFeature("GameRankingManager.OpenGameRankingPanel");
}
void openEscort() {
  callFeature("FourSeaEscortManager.OpenEscortPanel");
  // hideInMainMenu() sets this status back to false for the same kind.
  callFeature("FourSeaEscortManager.RefreshWildUITriggerStatus", {true});
}

bool isTrue(const char* question) { return callFeature(question).truth(); }
bool seaFightIsOn() {
  // The server id is asked for only when both features say that they are open.
  return isTrue("SeaFightManager.WorldSeverIsOpen") && isTrue("StormDCManager.isOpen") &&
         BenefitManager::ActivityIsOpen(callFeature("SeaFightManager.serveId").whole());
}
bool loveTaskShows() {  // its last step is being celebrated
  return isTrue("ProposeAllLifeManager.PlayCinematicIng") ||
         ScriptCallHost::UIIsOpenByName("ProposeAllLifeVFXPanel") ||
         ScriptCallHost::UIIsOpenByName("MarryComplete");
}

bool couplesAreOpen() { return isTrue("CouplingManager.IsOpen"); }

// A row gives its action as opens, a call by name, or as steps, a function. A press tries steps
// first, and a row may have neither.
struct Place {
  int64_t kind;
  Call opens = {};
  bool coversScreens = false;           // what shows above the main screen hides first
  bool (*isOpen)() = nullptr;           // else there is no button
  const char* tellsPresence = nullptr;  // the feature knows whether the player stands there
  void (*steps)() = nullptr;            // in place of the call
};
// Kinds may have gaps, but each should stand here once, since placeOf() takes the first match.
const Place places[] = {
    {.kind = 1, .steps = openMainLine},
    {.kind = 2, .steps = [] { FBProg::Artifact_(0, dungeonsAgain); }},
    {.kind = 3, .steps = [] { FBProg::Team_(0, dungeonsAgain); }},
    {.kind = 4, .steps = [] { FBProg::Boss(0, dungeonsAgain); }},
    {16, {"FBProg.Guild", {0}}},
    {.kind = 20, .steps = [] { FBProg::Havo_(0, dungeonsAgain); }},
    {21, {"FBProg.Arena", {0, asValue(dungeonsAgain)}}},
    {.kind = 22, .steps = openRanking},
    {.kind = 23, .steps = [] { FBProg::Elite(0, dungeonsAgain); }},
    {.kind = 24, .steps = openEscort},
    {25, {"CPDateManager.DatingDialoguePanel"}, true, couplesAreOpen},
    {26, {"ProposeMarryManager.openPMPannelFromNpc"}, true, couplesAreOpen},
    {27, {"ProposeAllLifeManager.openProposeAllLifeTaskPanel", {1}}, true, couplesAreOpen},
    {28, {"ProposeAllLifeManager.openProposeAllLifeTaskPanel", {2}}, true, couplesAreOpen},
    {29, {"ProposeAllLifeManager.openProposeAllLifeTaskPanel", {3}}, true, couplesAreOpen},
    {30, {"ProposeMarryManager.openCelebrationPannelFromNpc"}, true, couplesAreOpen},
    {.kind = 31, .isOpen = couplesAreOpen},
    {32, {"TheSeaOfDemonsManager.OpenGoNextDialoguePanel"}, true, {}, "TheSeaOfDemonsManager.IsEnterTrigger"},
    {33,
     {"StormDCManager.ReqStatueInfo", {true}},
     true,
     [] { return isTrue("StormDCManager.isOpenPraise"); }},
    {34, {"SeaFightManager.OpenMainPanel"}, true, seaFightIsOn},
    {35, {"ColdWindForestManager.OpenGoNextDialoguePanel"}, true, {}, "ColdWindForestManager.IsEnterTrigger"},
};
const Place* placeOf(int64_t kind) {
  auto place = std::ranges::find(places, kind, &Place::kind);
  // No row has kind 0, so a state whose kind was set back to 0 finds no place, just like an
  // unknown kind.
  return place == std::end(places) ? nullptr : place;
}

}  // namespace

void showInMainMenu(int64_t kind) {
  const Place* place = placeOf(kind);
  constexpr int64_t firstOfCouples = 25;
  // A kind without a row still gets a button: 40 would ask couplesAreOpen(), while 10 would ask
  // nothing. A row without isOpen is not tested either.
  const auto isOpen = place ? place->isOpen : kind >= firstOfCouples ? couplesAreOpen : nullptr;
  // A refusal leaves the state as it was, so a button that already shows stays.
  if (isOpen && !isOpen()) return;
  if (place && place->tellsPresence) callFeature(place->tellsPresence, {true});
  *state = {kind, MainMenuManager::panel.taken()};
  entry.refresh();
}

void hideInMainMenu() {
  state->shows = false;
  entry.refresh();
  constexpr int64_t escort = 24, statue = 33;
  const Place* place = placeOf(state->kind);
  if (!place) return;
  if (place->kind == escort) callFeature("FourSeaEscortManager.RefreshWildUITriggerStatus", {false});
  if (place->tellsPresence) callFeature(place->tellsPresence, {false});
  // Once the kind is forgotten, a repeated hide does not tell the feature again, and a press finds
  // no place. Other places keep their kind.
  if (place->kind == escort || place->kind == statue || place->tellsPresence) state->kind = 0;
}

void onClickTriggerButton() {
  const Place* place = placeOf(state->kind);
  if (!place) return;
  constexpr int64_t firstLoveTask = 27, lastLoveTask = 29;
  if (firstLoveTask <= place->kind && place->kind <= lastLoveTask && loveTaskShows()) return;
  // Has to come before the place opens its screen, which might otherwise be hidden as well.
  if (place->coversScreens) UIManager::HideTopScene(103);
  if (place->steps) place->steps();
  else if (place->opens) place->opens();
}

}  // namespace UITriggerManager

MODULE("manager/UITriggerManager", UITriggerManager, showInMainMenu, hideInMainMenu, onClickTriggerButton)
