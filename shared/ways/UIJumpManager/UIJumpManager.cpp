#include "shared/ways/UIJumpManager/UIJumpManager.h"

#include "core/Module.h"
#include "core/print.h"
#include "core/str.h"
#include "host/Notices.h"
#include "host/Screens.h"
#include "host/Texts.h"
#include "schema/UIJumpManager.h"
#include "shared/activities/BenefitManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/items/GetItemWayManger.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/Hosting.h"
#include "shared/notices/say.h"
#include "shared/screens/SharedScreens.h"
#include "shared/tasks/TaskManager.h"
#include "shared/ways/JumpTarget.h"
#include "shared/ways/UIJumpManager/Actions.h"

using ScriptCallHost::phrase;
using ScriptCallHost::UIIsOpenByName;

namespace UIJumpManager {
namespace {

Given given(const JumpRow& row, const Callback<>& back, int64_t extra1, int64_t extra2) {
  return {{row.Pram1, row.Pram2, row.Pram3, row.Pram4, extra1, extra2, asValue(back)}};
}

void openFunction(
    const JumpRow& row, Callback<> leave, Callback<> back, int64_t extra1, int64_t extra2,
    int64_t soughtItem = 0) {
  constexpr int64_t guildPages[] = {166, 167, 170, 171};
  if (contains(guildPages, row.OpenAction) && UIIsOpenByName("GuildBasePanel")) {
    leave = back = {};  // the guild's screen stays, and the page opens above it
    GetItemWayManger::GainWayPanel.Close();
  }
  if (auto target = JumpTarget::of(row.OpenAction)) {
    leave();
    return target->open(
        {row.OpenAction, row.Pram1, row.Pram2, row.Pram3, row.Pram4, extra1, extra2, back, soughtItem});
  }
  if (!Action::open(byFunction(), row.OpenAction, given(row, back, extra1, extra2), leave))
    leadsNowhere(str("按功能开放跳转未定义：", row.OpenAction));
}

// Some ids mean something else while a certain screen shows, or before a reward was taken.
bool isHere(int64_t jumpId) {
  constexpr int64_t market = 162, chapters = 99, firstRecharge = 288, dailyRecharges[] = {129, 334, 335};
  if ((jumpId == market && UIIsOpenByName("BoursePanel")) ||
      (contains(dailyRecharges, jumpId) && UIIsOpenByName("DayRechargePanel")))
    say("已在目标界面！");
  else if (chapters <= jumpId && jumpId < chapters + 4 && TaskManager::TaskChapterPanel.isOpen())
    TaskManager::OpenTaskChapterPanel(jumpId - chapters + 1);
  else if (jumpId == firstRecharge && !BenefitManager::firstRechargeRewardGot()) say("AutoExport1611");
  else return false;
  return true;
}

// The war between servers comes ahead of what it leads to.
int64_t lockOf(int64_t functionId) {
  constexpr int64_t crossServerWar = 226, parts[] = {227, 228, 229, 247};
  if (contains(parts, functionId) && GuideManager::IsLock(crossServerWar)) return crossServerWar;
  return GuideManager::IsLock(functionId) ? functionId : 0;
}

Verdict check(const JumpRow& jump) {
  constexpr int64_t firstSwitch = 80;
  if (jump.OpenAction > 0 && lockOf(jump.OpenAction)) return locked;
  if (jump.FunctionSwitch > 0 && !BenefitManager::ActivityIsOpen(jump.FunctionSwitch - firstSwitch))
    return switchedOff;
  return goes;
}

void jumpNow(
    int64_t jumpId, const Callback<>& leave, const Callback<>& back, int64_t extra1, int64_t extra2,
    int64_t soughtItem) {
  constexpr int64_t allRecharges = 255, shops = 70, anyItem = 9999;
  if (isHere(jumpId)) return;
  if (jumpId == allRecharges) {
    if (callFeature("TotalRechargeManager.ShowTotalRechargeBtn").truth())
      return openFunction({.OpenAction = 260}, leave, back, 0, 0);
    return ScriptCallHost::ShowFloatText(phrase("AutoExport1611"));
  }

  auto jump = JumpData.Get(jumpId);
  if (!jump && jumpId == anyItem) {
    leave();
    return CommonNotice::GetItemPanel.Open({back, soughtItem});
  }
  if (!jump) return leadsNowhere(str("错误的跳转,无法查询到ID", jumpId ? str(jumpId) : "nil"));
  if (jump->OpenAction <= 0) {
    if (!Action::open(byJump(), jumpId, given(*jump, back, extra1, extra2), leave))
      leadsNowhere(str("按Jump ID跳转未定义：", jumpId));
    return;
  }
  // A shop that doesn't show says so by itself.
  constexpr std::string_view shopShows = "ShopManager.CheckShopShowByShopId";
  if (jump->OpenAction == shops && findFunction(shopShows) &&
      !callFeature(shopShows, {jump->Pram1, true}).truth())
    return;
  if (check(*jump) != goes) {
    // What waits for a day or a switch has no text of its own.
    if (!GuideManager::ShowLocked2(lockOf(jump->OpenAction))) say("AutoExport613");
    return;
  }
  openFunction(*jump, leave, back, extra1, extra2, soughtItem);
}

}  // namespace

void Jump(
    int64_t jumpId, Callback<> leave, Callback<> back, int64_t extra1, int64_t extra2, int64_t soughtItem) {
  const WayBack way = leavingAll({std::move(leave), std::move(back)});
  AiFridayMgr::Confirm([=] {
    leadOn(
        [=] { jumpNow(jumpId, way.leave, way.back, extra1, extra2, soughtItem); },
        way.leave ? way.back : nullptr);
  });
}

void JumpUI(int64_t functionId, Callback<> leave, Callback<> back, int64_t extra) {
  const WayBack way = leavingAll({std::move(leave), std::move(back)});
  leadOn(
      [=] { openFunction({.OpenAction = functionId}, way.leave, way.back, extra, 0); },
      way.leave ? way.back : nullptr);
}

Verdict CheckJump(int64_t jumpId) {
  if (jumpId == 0) return goes;
  if (auto jump = JumpData.Get(jumpId)) return check(*jump);
  print(str("jumpData is nil :", jumpId));
  return unknown;
}

}  // namespace UIJumpManager

void Jumped::toNothing() const {
  say("AutoExport613");
  back();
}

MODULE("manager/UIJumpManager", UIJumpManager, Jump, JumpUI, SpecialJump, CheckJump)
