#include "shared/guides/GuideManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/handler.h"
#include "core/timer.h"
#include "host/HostGuideManager.h"
#include "schema/GuideManager.h"
#include "screens/detours.h"
#include "shared/guides/GuideManagerPrivate.h"
#include "shared/guides/GuideTask.h"
#include "shared/menu/MainMenuManager.h"

// Guides. Which functions are open stands in openFunctions.cpp.
namespace GuideManager {
namespace {

struct State {
  std::set<int64_t> finished;
  List<int64_t> waiting;  // until the one that runs has ended
  int64_t unlock = 0;     // a function that the main menu has yet to show
  bool conquered = false;
};
AccountState<State> state;

ModuleState<bool> hides;  // all guides, for testers

void GS2U_sendGuideList_netcallback(const msg::GS2U_sendGuideList& list) {
  state->finished.insert(list.m_guideID_list.begin(), list.m_guideID_list.end());
}
void MainCopyMapForGuide(const msg::GS2U_MainCopyMapForGuide& news) {
  constexpr int64_t conquered = 2;
  state->conquered = news.m_conqState >= conquered;
}
bool m_conqState() { return state->conquered; }

bool Show(int64_t guideId) {
  if (guideId) ExecGuide(guideId);
  return guideId;
}
bool SaveGuideProgress(int64_t guideId) { return Show(guideId); }
bool InitGuideProgress(int64_t guideId) { return Show(guideId); }

void SetUnLockId(int64_t functionId) { state->unlock = functionId; }
bool CheckTask(int64_t /*taskId*/) {
  if (!state->unlock || !MainMenuManager::panel.tell(&MainMenuManager::Panel::ShowLocked, state->unlock))
    return false;
  state->unlock = 0;
  return true;
}

void CheckFinishTask(int64_t guideId) {
  if (!guideId) return;
  state->finished.insert(guideId);
  GuideTask::finishByGuide(guideId);
}

void CheckOpenUIByName(std::string_view screenKey) {
  constexpr std::pair<std::string_view, int64_t> guides[] = {{"tcfb", 1011}, {"dkfp", 1010}};
  for (auto [key, guide] : guides)  // each has the number of the function that it shows
    if (key == screenKey && !IsLock(guide)) Show(guide);
}

void showSkills() {
  detours::cover(101, "GuidePanel");
  MainMenuManager::panel.tell(&MainMenuManager::Panel::SwitchSkillPanel);
}

void CheckGuideByMapId(int64_t mapId) {
  if (mapId == 2910001) ExecGuide(1610);
  if (mapId != 101101 || !MainMenuManager::isUp()) return;
  showSkills();  // its guide points at them
  GuideTask::GuideFromServer(1700);
}

const Handlers handlers{GS2U_sendGuideList_netcallback, MainCopyMapForGuide};

void InitMsg() { handlers.reg(); }  // they stay bound after a logout
void Init() {
  InitData();
  HostGuideManager::RigistCallBack();
  HostGuideManager::HidePanel();
}
void OnLoad() {
  InitMsg();
  Init();
}
void FinishId(int64_t guideId) { HostGuideManager::FinishId(guideId); }
int64_t GetGuideId() { return HostGuideManager::GetGuideId(); }

}  // namespace

void ExecGuide(int64_t guideId) {
  if (*hides) return detours::uncover();  // what made room for it
  HostGuideManager::ShowGuide(guideId);
}
void execInTurn(int64_t guideId) {
  auto endOf = [](int64_t step) {
    const auto guide = GuideData.Get(step);
    return guide && guide->last_ID ? guide->last_ID : step;
  };
  if (!HostGuideManager::OnGuide() || endOf(HostGuideManager::GetGuideId()) == endOf(guideId))
    ExecGuide(guideId);
  else if (!contains(state->waiting, guideId)) state->waiting.push_back(guideId);
}
void DelayExecGuide(int64_t guideId, double seconds) {
  if (!*hides) HostGuideManager::DelayShowGuide(guideId, seconds);
}

void CallAction(int64_t functionId) {
  constexpr int64_t functionOpens = 4;
  if (!MainMenuManager::isUp()) return;
  int64_t guide = 0;
  for (const auto& row : GuideData.rows())
    if (row.trigger == functionOpens && row.trigger_openfun == functionId) guide = row.ID;
  // While another runs its task would never end, and it may point at a button that is covered.
  const bool waits = HostGuideManager::OnGuide() || !MainMenuManager::NewMainMenuPanel.isOpen();
  if (guide && waits) state->waiting.push_back(guide);
  else Show(guide);
}
void goOnWithGuides() {
  if (state->waiting.empty() || HostGuideManager::OnGuide()) return;
  const int64_t next = state->waiting[0];
  state->waiting.erase(state->waiting.begin());
  Show(next);
}

void ShowSkillTableGuide(int64_t guideId, bool atOnce) {
  showSkills();
  constexpr double untilTheyShow = 2.5;
  if (atOnce) ExecGuide(guideId);
  else
    timer::Delay(
        untilTheyShow, [guideId] { ExecGuide(guideId); }, "ShowSkillTableGuide");
}

bool FinishedInServer(int64_t guideId) { return state->finished.contains(guideId); }
void FinishiCur() { HostGuideManager::FinishCur(); }
bool OnGuide() { return HostGuideManager::OnGuide(); }
bool IsSpeaking() { return HostGuideManager::IsSpeaking(); }
bool Hide() { return *hides; }
void ChangeHide(bool state) {
  *hides = state;
  if (state) FinishiCur();
}

}  // namespace GuideManager

MODULE(
    "manager/GuideManager", GuideManager, OnLoad, InitMsg, Init, ExecGuide, DelayExecGuide, Show,
    SaveGuideProgress, InitGuideProgress, CallAction, SetUnLockId, CheckTask, CheckFinishTask,
    CheckOpenUIByName, CheckGuideByMapId, ShowSkillTableGuide, FinishiCur, FinishId, GetGuideId,
    FinishedInServer, OnGuide, IsSpeaking, Hide, ChangeHide, m_conqState)
