#include "shared/guides/GuideManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/arrival.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/timer.h"
#include "host/HostGuideManager.h"
#include "host/Screens.h"
#include "schema/DungeonManager.h"
#include "schema/GuideManager.h"
#include "screens/PanelScript.h"
#include "screens/detours.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/guides/GuideManagerPrivate.h"
#include "shared/guides/GuideTask.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/PopupManager.h"

namespace layer {

// This source holds the guides. openFunctions.cpp holds which functions are open.
namespace GuideManager {
namespace {

struct Turn {  // a guide that waits until no other runs and nothing lies above the main menu
  int64_t guide = 0;
  int64_t functionId = 0;  // the function that has opened, if the guide shows one
  // It follows news of the server. Unlike after a press, the player can't ask for it again.
  bool isNews = false;
  bool isLast = false;     // a new map has cut it short once; it gets one more turn, in a city
  Callback<> starts = {};  // runs instead of the guide alone
};
using Turns = std::vector<Turn>;

struct State {
  std::set<int64_t> finished;
  Turns waiting;
  Turn news;           // the last guide that started because of news
  int64_t unlock = 0;  // a function that the main menu has yet to show
  bool conquered = false;
};
AccountState<State> state;
MapState<Turns> waitingHere;  // for guides that point at what is on this map

ModuleState<bool> hidesGuides;  // all guides, for testers

int64_t endOf(int64_t step) {
  const auto guide = GuideData.Get(step);
  return guide && guide->last_ID ? guide->last_ID : step;
}

// The server names whole guides. An engine names steps that were followed: the last one ends its guide.
void GS2U_sendGuideList_netcallback(const msg::GS2U_sendGuideList& list) {
  for (const int64_t guide : list.m_guideID_list) state->finished.insert({guide, endOf(guide)});
}
void setConquered(const msg::GS2U_MainCopyMapForGuide& news) {
  constexpr int64_t conquered = 2;
  state->conquered = news.m_conqState >= conquered;
}
bool m_conqState() { return state->conquered; }

bool runs(int64_t guideId) {
  return HostGuideManager::OnGuide() && endOf(HostGuideManager::GetGuideId()) == endOf(guideId);
}
void queueTurn(Turns& waiting, Turn turn) {
  if (!lookUp(waiting, turn.guide, &Turn::guide)) waiting.push_back(std::move(turn));
}

// Starts the guide in the next frame at the earliest: screens that open with the same news, such as a new
// level, come first.
void queueForMenu(Turn turn) {
  turn.isNews = true;
  queueTurn(state->waiting, std::move(turn));
  ScriptCallHost::PostCallScriptFunction([] {
    if (MainMenuManager::MainScreenPanel.isOpen()) goOnWithGuides();
  });
}

// Whether the main menu has a button for the function by now. True for functions that never have one.
bool canBeSeen(int64_t functionId) {
  const auto isIts = [=](const MainMenuEntry* entry) {
    return entry->definition.gate.functionId == functionId;
  };
  auto entries = MainMenuEntry::all() | std::views::filter(isIts);
  return entries.empty() || std::ranges::any_of(entries, [](const MainMenuEntry* entry) {
           return guarded([&] { return !entry->buttons().empty(); });
         });
}
bool isWantedOrSkips(const Turn& turn) {
  return !GuideTask::skipIfLearned(turn.guide) &&
         !(turn.functionId && state->finished.contains(endOf(turn.guide)));
}
bool hasToWait(const Turn& turn) {
  return (turn.functionId && !canBeSeen(turn.functionId)) || (turn.isLast && !DungeonManager::isCity());
}
bool startFirst(Turns& waiting) {
  for (size_t place = 0; place < waiting.size();) {
    if (hasToWait(waiting[place])) {
      ++place;
      continue;
    }
    const Turn turn = std::move(waiting[place]);
    waiting.erase(waiting.begin() + place);
    if (!isWantedOrSkips(turn)) continue;
    if (turn.isNews) state->news = turn;
    if (turn.starts) turn.starts();
    else execGuide(turn.guide);
    return true;
  }
  return false;
}

// A new map ends the guide that runs. If it had started because of news and wasn't followed to its end, it
// gets one more turn. A map that loads again after a lost connection doesn't count.
void GS2U_RequestEnterMapResult(const msg::GS2U_RequestEnterMapResult& reply) {
  if (reply.m_result) return;
  Turn last = std::exchange(state->news, {});
  const bool hasTurn = message::tellsMissed() || !std::exchange(last.isLast, true);
  if (last.guide && hasTurn && !state->finished.contains(endOf(last.guide)))
    queueTurn(state->waiting, std::move(last));
}

bool Show(int64_t guideId) {
  if (guideId) execGuide(guideId);
  return guideId;
}
bool advanceGuide(int64_t guideId) { return Show(guideId); }
bool resumeGuide(int64_t guideId) { return Show(guideId); }

void setNewFunction(int64_t functionId) { state->unlock = functionId; }
bool showNewFunction(int64_t /*taskId*/) {
  if (!state->unlock || !MainMenuManager::panel.tell(&MainMenuManager::Panel::functionOpened, state->unlock))
    return false;
  state->unlock = 0;
  return true;
}

void markFinished(int64_t guideId) {
  if (!guideId) return;
  state->finished.insert(guideId);
  GuideTask::finishByGuide(guideId);
}

void execForScreen(std::string_view screenKey) {
  constexpr std::pair<std::string_view, int64_t> guides[] = {{"tcfb", 1011}, {"dkfp", 1010}};
  for (auto [key, guide] : guides)  // guide and function have the same id
    if (key == screenKey && !isLocked(guide)) execInTurn(guide);
}

void showSkills() {
  detours::cover(101, "GuidePanel");
  MainMenuManager::panel.tell(&MainMenuManager::Panel::uncoverSkills);
}

void execForMap(int64_t mapId) {
  if (mapId == 2910001) execGuide(1610);
  if (mapId != 101101 || !MainMenuManager::isUp()) return;
  showSkills();  // guide 1700 points at them
  GuideTask::askForGuide(1700);
}

const Handlers handlers{GS2U_sendGuideList_netcallback, setConquered, GS2U_RequestEnterMapResult};

void listenToServer() { handlers.reg(); }  // for good: they stay registered after a logout
void init() {
  lockAll();
  HostGuideManager::RigistCallBack();
  HostGuideManager::HidePanel();
}
void onLoad() {
  listenToServer();
  init();
}
void endGuide(int64_t guideId) { HostGuideManager::FinishId(guideId); }
int64_t currentGuide() { return HostGuideManager::GetGuideId(); }

}  // namespace

void execGuide(int64_t guideId) {
  if (*hidesGuides) return detours::uncover();  // shows the screens that were hidden for the guide
  HostGuideManager::ShowGuide(guideId);
}
void execInTurn(int64_t guideId) {
  if (!HostGuideManager::OnGuide() || runs(guideId)) execGuide(guideId);
  else queueTurn(state->waiting, {guideId});
}
void execHereInTurn(int64_t guideId, Callback<> starts) {
  if (!starts) starts = [guideId] { execGuide(guideId); };
  if (!HostGuideManager::OnGuide() || runs(guideId)) starts();
  else queueTurn(*waitingHere, {.guide = guideId, .starts = std::move(starts)});
}
void execLater(int64_t guideId, double seconds) {
  if (!*hidesGuides) HostGuideManager::DelayShowGuide(guideId, seconds);
}

void introduce(int64_t functionId) {
  constexpr int64_t functionOpens = 4;
  if (!MainMenuManager::isUp()) return;
  int64_t guide = 0;
  for (const auto& row : GuideData.rows())
    if (row.trigger == functionOpens && row.trigger_openfun == functionId) guide = row.ID;
  if (guide && !runs(guide)) queueForMenu({.guide = guide, .functionId = functionId});
}
void execOnMenu(int64_t guideId) { queueForMenu({guideId}); }
void goOnWithGuides() {
  if (HostGuideManager::OnGuide() || (state->waiting.empty() && waitingHere->empty())) return;
  const bool isCovered =
      !PopupManager::isIdle() || std::ranges::any_of(PanelScript::showing(), &PanelScript::isWindow);
  if (!isCovered && !startFirst(*waitingHere)) startFirst(state->waiting);
}

void execOnSkills(int64_t guideId, bool atOnce) {
  constexpr double untilTheyShow = 2.5;
  execHereInTurn(guideId, [=] {
    showSkills();
    if (atOnce) return execGuide(guideId);
    timer::delay(untilTheyShow, [guideId] { execHereInTurn(guideId); }, "ShowSkillTableGuide");
  });
}

bool isFinished(int64_t guideId) { return state->finished.contains(guideId); }
void finishCurrent() {
  state->news = {};
  HostGuideManager::FinishCur();
}
bool isGuiding() { return HostGuideManager::OnGuide(); }
bool isSpeaking() { return HostGuideManager::IsSpeaking(); }
bool areHidden() { return *hidesGuides; }
void setHidden(bool state) {
  *hidesGuides = state;
  if (state) finishCurrent();
}

}  // namespace GuideManager

MODULE(
    "manager/GuideManager", GuideManager, onLoad, knownAs("InitMsg", listenToServer), init, execGuide,
    knownAs("DelayExecGuide", execLater), Show, knownAs("SaveGuideProgress", advanceGuide),
    knownAs("InitGuideProgress", resumeGuide), knownAs("CallAction", introduce),
    knownAs("SetUnLockId", setNewFunction), knownAs("CheckTask", showNewFunction),
    knownAs("CheckFinishTask", markFinished), knownAs("CheckOpenUIByName", execForScreen),
    knownAs("CheckGuideByMapId", execForMap), knownAs("ShowSkillTableGuide", execOnSkills),
    knownAs("FinishiCur", finishCurrent), knownAs("FinishId", endGuide), knownAs("GetGuideId", currentGuide),
    knownAs("FinishedInServer", isFinished), knownAs("OnGuide", isGuiding), isSpeaking,
    knownAs("Hide", areHidden), knownAs("ChangeHide", setHidden), m_conqState)

}  // namespace layer
