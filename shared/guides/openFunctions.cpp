#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/StoredCall.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/print.h"
#include "core/timer.h"
#include "host/InputPanel.h"
#include "host/Texts.h"
#include "schema/GuideManager.h"
#include "shared/activities/OpenWindow.h"
#include "shared/activities/Schedule.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/activities/WeeklyActivities.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/GuideManagerPrivate.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/menu/NextFunctionManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"
#include "shared/player/SkillManager.h"
#include "shared/tasks/TaskManager.h"

namespace layer {

// Which functions of the game are open to the player.
namespace GuideManager {
namespace {

struct State {
  // Has an entry for each function that the server has opened. True: it counts as locked all the same, as its
  // feature still hides the entrance (see owners).
  std::unordered_map<int64_t, bool> locked;
  List<int64_t> delayed;                   // for functionsToShow()
  std::map<int64_t, int64_t> waitsForDay;  // function -> the day of the server on which it opens
  int64_t day = 0;                         // when noticeNewDay last ran
};
AccountState<State> state;

// Functions that need something special when they open.
enum Function : int64_t {
  nextDayReward = 73,
  mounts = 82,
  dailyOffers = 91,
  dailyRecharge = 94,
  guildTeams = 99,
  timedBattle = 100,
  guildHall = 166,
  guardianGrowth = 220,
  freePurchase = 235,
  prizeDraw = 258,
  luckyDraw = 268,
  horcruxes = 273,
  holyShield = 308,
  assistant = 311,
  stormDragonCity = 319,
};

// Functions of the features that decide themselves whether the entrance shows, and what tells that
// it is hidden.
constexpr std::pair<int64_t, std::string_view> owners[] = {
    {dailyRecharge, "FirstOrDayRechargeManager.CheckHide"},
    {dailyOffers, "RechargerManager.CheckHide"},
    {freePurchase, "ZeroRMBBuyManager.CheckHide"},
    {prizeDraw, "CloudManager.CheckHide"},
    {luckyDraw, "CloudNewManager.CheckHide"},
};
bool ownerHides(int64_t functionId) {
  auto owner = std::ranges::find(owners, functionId, [](const auto& owner) { return owner.first; });
  if (owner == std::end(owners)) return false;
  // First marked as opened by the server, as the feature may ask for that.
  state->locked.try_emplace(functionId, true);
  return callFeature(owner->second).truth();
}

// Whether the player reads that a function is locked. Functions without a row in the table are never
// mentioned.
bool isMarkedLocked(int64_t functionId) {
  auto isHidden = lookUp(state->locked, functionId);
  return isHidden ? *isHidden : bool(OpenactionData.Get(functionId));
}

// Calls to other features when a function opens.
struct Effect {
  int64_t functionId;
  List<StoredCall> calls;
  double later = 0;  // seconds
};
const Effect unlockEffects[] = {
    {horcruxes, {{"HorcruxManager.RefreshAllRedPoint"}}, 1},
    {holyShield, {{"HolyShieldManager.RefreshAllRedPoint"}}, 1},
    {assistant, {{"AiFridayMgr.UnLock", {int64_t{assistant}}}}},
};

void unlock(int64_t functionId) {
  using ServerSwitchManager::activityIsOpen, ServerSwitchManager::knowsSwitches;
  constexpr int64_t switchOfNextDay = 18;
  const bool isSwitchedOff =
      functionId == nextDayReward && knowsSwitches() && !activityIsOpen(switchOfNextDay);
  // These have no button in the main menu that could be announced.
  if (functionId == timedBattle || isSwitchedOff) return markOpen(functionId);
  auto row = OpenactionData.Get(functionId);
  if (!row) return printError(str("功能开放的id错误：", functionId));
  markOpen(functionId);
  if (!dayHasComeOrWaits(functionId)) return;  // unlockDue announces it on its day
  if (row->photoy) state->delayed.push_back(functionId);
  else if (MainMenuManager::panel.tell(&MainMenuManager::Panel::functionOpened, functionId))
    introduce(functionId);
  else return;
  SkillManager::updateMainMenuTip();

  if (functionId == mounts) InputPanel::ResetMountButton();
  if (functionId == guildTeams) GuildTeamMainPanel.Open();
  for (const Effect& effect : unlockEffects) {
    if (effect.functionId != functionId) continue;
    auto run = [&effect] {
      for (const StoredCall& call : effect.calls) call();
    };
    if (effect.later) timer::delay(effect.later, run);
    else run();
  }
}

// The list that comes with the login. Functions that were opened before stay open even if it lacks them.
void setOpenFunctions(const msg::GS2U_sendCloseFuncIDList& open) {
  if (OpenactionData.keys().empty()) printError("没有加载配置档：Openaction");
  for (int64_t id : open.m_funcID_list) state->locked[id] = ownerHides(id);
  if (MainMenuManager::panel.tell(&MainMenuManager::Panel::hideLocked)) {
    OpenWindow::armAll();
    SkillManager::updateMainMenuTip();
    NextFunctionManager::updateNotices(true);  // functions that are open by now needn't be announced
  }
  eventHub::emit(opened);
}

void GS2U_openFunction_netcallback(const msg::GS2U_openFunction& opened) {
  const int64_t id = opened.m_funcID;
  if (id == dailyRecharge || !ownerHides(id)) unlock(id);

  constexpr int64_t switchOfGuardians = 186;
  if (id == guildHall) eventHub::emit("ShowUnLockGuild");
  if (id == guardianGrowth && ServerSwitchManager::activityIsOpen(switchOfGuardians))
    eventHub::emit("RefreshGuardAdvanceBtnShow", true);
  if (id == stormDragonCity)
    for (auto function : {"StormDCManager.ReqMainPanelInfo", "StormDCManager.ReqStatueInfo"})
      callFeature(function);
  NextFunctionManager::checkFunction(id);
  eventHub::emit(GuideManager::opened, id);
}

void unlockDue() {
  for (auto waiting = state->waitsForDay.begin(); waiting != state->waitsForDay.end();) {
    auto [id, day] = *waiting;
    if (day > timer::daysSinceOpening() || isMarkedLocked(id)) {
      ++waiting;
      continue;
    }
    waiting = state->waitsForDay.erase(waiting);
    guarded([id] { unlock(id); });
  }
}

// Called several times a second. Functions that open raise an event; only a new day has to be noticed here.
void noticeNewDay() {
  if (std::exchange(state->day, timer::daysSinceOpening()) == timer::daysSinceOpening()) return;
  unlockDue();
}

bool isOnlyAboutLevel(const OpenactionRow& row) {
  return row.level && !row.Day && !row.WorldLevel && row.Type1.empty();
}
bool sayIfLocked(int64_t functionId, std::string (*textOf)(const OpenactionRow&)) {
  if (!isMarkedLocked(functionId)) return false;
  auto row = OpenactionData.Get(functionId);
  // The level is reached: something else is missing, which the text doesn't name.
  if (row && isOnlyAboutLevel(*row) && row->level <= PlayerInfo::myLevel()) say("AutoExport613");
  else if (row) CommonNotice::floatText(textOf(*row));
  return true;
}

const Handlers handlers{GS2U_openFunction_netcallback, setOpenFunctions};
void onLoad() { handlers.reg(); }  // for good: they stay registered after a logout

}  // namespace

void lockAll() { state->locked.clear(); }

bool isLocked(int64_t functionId) {
  if (!functionId) {
    printError("检查功能开放 id 为空");
    return true;
  }
  using DailyTaskManager::cityWar, DailyTaskManager::ringFight;
  if (functionId == cityWar && CommonUI::cityWarFirstDay() > timer::daysSinceMerger()) return true;
  if (functionId == ringFight && CommonUI::ringFightFirstDay() > timer::daysSinceMerger()) return true;
  auto isHidden = lookUp(state->locked, functionId);
  return !isHidden || *isHidden;
}

bool showLocked(int64_t functionId) {
  return sayIfLocked(functionId, [](const OpenactionRow& row) { return row.Describe + row.Name; });
}
bool showWhyLocked(int64_t functionId) {
  return sayIfLocked(functionId, [](const OpenactionRow& row) {
    bool keyed = !row.Describe3.empty() && row.Describe3 != "0";
    return keyed ? ScriptCallHost::phrase(row.Describe3) : row.Describe4;
  });
}
std::string lockText(int64_t functionId) {
  auto row = OpenactionData.Get(functionId);
  return row ? row->Describe2 : ScriptCallHost::phrase("未知功能ID:{0}", functionId);
}

bool isServerOpen(int64_t functionId) { return state->locked.contains(functionId); }

void markOpen(int64_t functionId) {
  state->locked[functionId] = false;
  if (functionId == TaskManager::guildTasks.functionId || functionId == TaskManager::bounties.functionId)
    TaskManager::refreshTasks();
  if (MainMenuManager::isUp()) OpenWindow::armAll();  // its activity may begin today
}

// Only the first condition is looked at, and only if its kind is a day of the server.
bool dayHasComeOrWaits(int64_t functionId) {
  constexpr int64_t serverDay = 5;
  auto row = OpenactionData.Get(functionId);
  if (!row || row->Type1.empty() || row->Type1[0].empty() || row->Type1[0][0] != serverDay) return true;
  int64_t day = row->Type1[0][1];
  if (!ServerValueManager::info().serverOpenedAt || day <= timer::daysSinceOpening()) return true;
  state->waitsForDay[functionId] = day;
  return false;
}

const List<int64_t>& functionsToShow() { return state->delayed; }
void markShown(int64_t functionId) {
  erase_if(state->delayed, [=](int64_t id) { return id == functionId; });
  markOpen(functionId);
  introduce(functionId);
}

}  // namespace GuideManager

MODULE(
    "manager/GuideManager", GuideManager, onLoad, knownAs("InitData", lockAll), knownAs("IsLock", isLocked),
    showLocked, knownAs("ShowLocked2", showWhyLocked), knownAs("ShowLocked3", showWhyLocked),
    knownAs("GetLocked2String", lockText), markOpen, knownAs("DayIsOpen", dayHasComeOrWaits),
    knownAs("CheckDayLock", unlockDue), knownAs("DoneDelay", markShown),
    knownAs("UpdataOpenFunShow", noticeNewDay))

}  // namespace layer
