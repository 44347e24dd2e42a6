#include "core/Call.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/handler.h"
#include "core/lookUp.h"
#include "core/print.h"
#include "core/timer.h"
#include "host/InputPanel.h"
#include "host/Texts.h"
#include "schema/GuideManager.h"
#include "shared/activities/BenefitManager.h"
#include "shared/activities/Clash.h"
#include "shared/activities/OpenWindow.h"
#include "shared/activities/Schedule.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/GuideManagerPrivate.h"
#include "shared/menu/FunOpenAdvanceNoticeManager.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/SkillManager.h"
#include "shared/player/VariantDataSetInfo.h"
#include "shared/tasks/TaskManager.h"

namespace layer {

// Which functions of the game are open to the player.
namespace GuideManager {
namespace {

struct State {
  // The functions that the server has opened. True: the feature still hides its entrance (see owners).
  std::unordered_map<int64_t, bool> locked;
  List<int64_t> delayed;
  std::map<int64_t, int64_t> waitsForDay;
  int64_t day = 0;
};
AccountState<State> state;

// Functions that need something special when they open.
enum Function : int64_t {
  nextDayAward = 73,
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

// Features that decide themselves whether the entrance of their function shows.
constexpr std::pair<int64_t, std::string_view> owners[] = {
    {dailyRecharge, "FirstOrDayRechargeManager.CheckHide"},
    {dailyOffers, "RechargerManager.CheckHide"},
    {freePurchase, "ZeroRMBBuyManager.CheckHide"},
    {prizeDraw, "CloudManager.CheckHide"},
    {luckyDraw, "CloudNewManager.CheckHide"},
};
bool ownerHides(int64_t functionId) {
  auto owner = std::ranges::find(owners, functionId, [](const auto& one) { return one.first; });
  if (owner == std::end(owners)) return false;
  // Marked first, as the feature may ask whether its function is open.
  state->locked.try_emplace(functionId, true);
  return callFeature(owner->second).truth();
}

// Whether the player reads that a function is locked. Functions without a row in the table are never mentioned.
bool isMarkedLocked(int64_t functionId) {
  auto told = lookUp(state->locked, functionId);
  return told ? *told : bool(OpenactionData.Get(functionId));
}

// What else happens when a function opens.
struct Effect {
  int64_t functionId;
  List<Call> calls;
  double later = 0;  // seconds
};
const Effect unlocked[] = {
    {horcruxes, {{"HorcruxManager.RefreshAllRedPoint"}}, 1},
    {holyShield, {{"HolyShieldManager.RefreshAllRedPoint"}}, 1},
    {assistant, {{"AiFridayMgr.UnLock", {int64_t{assistant}}}}},
};

void OnUnlockMsg(int64_t functionId) {
  using BenefitManager::ActivityIsOpen, BenefitManager::knowsSwitches;
  constexpr int64_t switchOfNextDay = 18;
  const bool isSwitchedOff =
      functionId == nextDayAward && knowsSwitches() && !ActivityIsOpen(switchOfNextDay);
  // The main menu has no button to announce.
  if (functionId == timedBattle || isSwitchedOff) return MarkOpen(functionId);
  auto row = OpenactionData.Get(functionId);
  if (!row) return print_e(str("功能开放的id错误：", functionId));
  MarkOpen(functionId);
  if (!DayIsOpen(functionId)) return;  // CheckDayLock announces it on its day
  if (row->photoy) state->delayed.push_back(functionId);
  else if (MainMenuManager::panel.tell(&MainMenuManager::Panel::ShowLocked, functionId))
    CallAction(functionId);
  else return;
  SkillManager::checkMainMenuTip();

  if (functionId == mounts) InputPanel::ResetMountButton();
  if (functionId == guildTeams) GuildTeamMainPanel.Open();
  for (const Effect& effect : unlocked) {
    if (effect.functionId != functionId) continue;
    auto run = [&effect] {
      for (const Call& call : effect.calls) call();
    };
    if (effect.later) timer::Delay(effect.later, run);
    else run();
  }
}

// The list of the login. It locks nothing that was opened before.
void LockedList(const msg::GS2U_sendCloseFuncIDList& open) {
  if (OpenactionData.Keys().empty()) print_e("没有加载配置档：Openaction");
  for (int64_t id : open.m_funcID_list) state->locked[id] = ownerHides(id);
  if (MainMenuManager::panel.tell(&MainMenuManager::Panel::HideLocked)) {
    OpenWindow::armAll();
    SkillManager::checkMainMenuTip();
    FunOpenAdvanceNoticeManager::CheckWillOpenFun(
        true);  // functions that are open by now needn't be announced
  }
  iochandler::emit(opened);
}

void GS2U_openFunction_netcallback(const msg::GS2U_openFunction& opened) {
  const int64_t id = opened.m_funcID;
  if (id == dailyRecharge || !ownerHides(id)) OnUnlockMsg(id);

  constexpr int64_t switchOfGuardians = 186;
  if (id == guildHall) iochandler::emit("ShowUnLockGuild");
  if (id == guardianGrowth && BenefitManager::ActivityIsOpen(switchOfGuardians))
    iochandler::emit("RefreshGuardAdvanceBtnShow", true);
  if (id == stormDragonCity)
    for (auto function : {"StormDCManager.ReqMainPanelInfo", "StormDCManager.ReqStatueInfo"})
      callFeature(function);
  FunOpenAdvanceNoticeManager::checkFunction(id);
  iochandler::emit(GuideManager::opened, id);
}

void CheckDayLock() {
  for (auto waiting = state->waitsForDay.begin(); waiting != state->waitsForDay.end();) {
    auto [id, day] = *waiting;
    if (day > timer::ServerDay() || isMarkedLocked(id)) {
      ++waiting;
      continue;
    }
    waiting = state->waitsForDay.erase(waiting);
    guarded([id] { OnUnlockMsg(id); });
  }
}

// Called several times a second. Functions that open raise an event; only a new day has to be noticed here.
void UpdataOpenFunShow() {
  if (std::exchange(state->day, timer::ServerDay()) == timer::ServerDay()) return;
  CheckDayLock();
}

bool isOnlyAboutLevel(const OpenactionRow& row) {
  return row.level && !row.Day && !row.WorldLevel && row.Type1.empty();
}
bool ShowText(int64_t functionId, std::string (*textOf)(const OpenactionRow&)) {
  if (!isMarkedLocked(functionId)) return false;
  auto row = OpenactionData.Get(functionId);
  // The level is reached: something else is missing, which the text doesn't name.
  if (row && isOnlyAboutLevel(*row) && row->level <= PlayerInfo::getLevel()) say("AutoExport613");
  else if (row) CommonNotice::UpFloatText(textOf(*row));
  return true;
}

const Handlers handlers{GS2U_openFunction_netcallback, LockedList};
void OnLoad() { handlers.reg(); }  // they stay bound after a logout

}  // namespace

void InitData() { state->locked.clear(); }

bool IsLock(int64_t functionId) {
  if (!functionId) {
    print_e("检查功能开放 id 为空");
    return true;
  }
  using DailyTaskManager::cityWar, DailyTaskManager::ringFight;
  if (functionId == cityWar && CommonUI::cityWarFirstDay() > timer::JointServerDay()) return true;
  if (functionId == ringFight && CommonUI::ringFightFirstDay() > timer::JointServerDay()) return true;
  auto told = lookUp(state->locked, functionId);
  return !told || *told;
}

bool ShowLocked(int64_t functionId) {
  return ShowText(functionId, [](const OpenactionRow& row) { return row.Describe + row.Name; });
}
bool ShowLocked2(int64_t functionId) {
  return ShowText(functionId, [](const OpenactionRow& row) {
    bool keyed = !row.Describe3.empty() && row.Describe3 != "0";
    return keyed ? ScriptCallHost::phrase(row.Describe3) : row.Describe4;
  });
}
std::string GetLocked2String(int64_t functionId) {
  auto row = OpenactionData.Get(functionId);
  return row ? row->Describe2 : ScriptCallHost::phrase("未知功能ID:{0}", functionId);
}

bool isServerOpen(int64_t functionId) { return state->locked.contains(functionId); }

void MarkOpen(int64_t functionId) {
  state->locked[functionId] = false;
  if (functionId == TaskManager::guildTasks.functionId || functionId == TaskManager::bounties.functionId)
    TaskManager::RefreshAllTask();
  if (MainMenuManager::isUp()) OpenWindow::armAll();  // its activity may begin today
}

// Only the first condition counts here, and only when it is a day.
bool DayIsOpen(int64_t functionId) {
  constexpr int64_t serverDay = 5;
  auto row = OpenactionData.Get(functionId);
  if (!row || row->Type1.empty() || row->Type1[0].empty() || row->Type1[0][0] != serverDay) return true;
  int64_t day = row->Type1[0][1];
  if (!VariantDataSetInfo::info().Service_State_Time || day <= timer::ServerDay()) return true;
  state->waitsForDay[functionId] = day;
  return false;
}

const List<int64_t>& GetDelayList() { return state->delayed; }
void DoneDelay(int64_t functionId) {
  erase_if(state->delayed, [=](int64_t id) { return id == functionId; });
  MarkOpen(functionId);
  CallAction(functionId);
}

}  // namespace GuideManager

MODULE(
    "manager/GuideManager", GuideManager, OnLoad, InitData, IsLock, ShowLocked, ShowLocked2, ShowLocked3,
    GetLocked2String, MarkOpen, DayIsOpen, CheckDayLock, DoneDelay, UpdataOpenFunShow)

}  // namespace layer
