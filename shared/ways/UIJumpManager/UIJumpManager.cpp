/*
 * Takes the player from a jump id or a function id to the screen of a feature. jumpTo() reads the
 * jump's row, tests locks and switches, and passes a JumpRequest to the JumpTarget of the row's
 * function; rows without a function end in openByJump(). jumpToFunction() goes to the target
 * directly. `leave` closes the caller's screen and `back` opens it again, so jumpNow() and
 * openFunction() make their own refusals before they run `leave`.
 */
#include "shared/ways/UIJumpManager/UIJumpManager.h"

#include "core/Module.h"
#include "core/StoredCall.h"
#include "core/print.h"
#include "core/str.h"
#include "host/Notices.h"
#include "host/Screens.h"
#include "host/Texts.h"
#include "schema/UIJumpManager.h"
#include "screens/PanelScript.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/bag/BagMainPanel.h"
#include "shared/careers/CareerStageManager/CareerStageManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/AssistantActivity.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/ServerValue.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/SharedScreens.h"
#include "shared/tasks/TaskManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::phrase;
using ScriptCallHost::UIIsOpenByName;

namespace UIJumpManager {
namespace {

// A window on the same chain as the screen doesn't count as above it.
List<UIScene> windowsAbove(UIScene screen) {
  List<UIScene> above;
  for (const PanelScript* panel : PanelScript::showing())
    if (panel->isWindow() && panel->scene().chain() > screen.chain()) above.push_back(panel->scene());
  return above;
}
void closeAbove(std::string_view screen) {
  // The windows are gathered in a list of their own first, as closing one may change what
  // showing() returns.
  for (const UIScene window : windowsAbove(ScriptCallHost::FindUISceneByName(screen))) detours::close(window);
}
// An active screen with a window above it isn't in front, and neither is one that isn't active.
bool isInFront(std::string_view screen) {
  const UIScene scene = ScriptCallHost::OnlyFindActiveUIScene(screen);
  return scene && windowsAbove(scene).empty();
}

// Both parameters are copies, as the guild's pages change them.
void openFunction(JumpRequest to, Callback<> leave) {
  constexpr int64_t guildPages[] = {166, 167, 170, 171};
  if (contains(guildPages, to.functionId) && UIIsOpenByName("GuildBasePanel")) {
    leave = [] { closeAbove("GuildBasePanel"); };  // which stays, and the page opens on it
    // The guild's screen hasn't closed, so there is nothing to open again after the page.
    to.back = {};
  }
  const auto target = JumpTarget::of(to.functionId);
  if (!target) return refuseJump(str("按功能开放跳转未定义：", to.functionId));
  leave();
  target->open(to);
}

// Jumps whose row names no function.
void openByJump(int64_t jumpId, const Callback<>& leave, const Callback<>& back) {
  constexpr ServerValue lifeCard{valueOfPlayer, 14, 16, 19};
  constexpr int64_t bigLifeCard = 5;  // a page of the VIP screen
  switch (jumpId) {
    case 54:
    case 55: leave(); return BagMainPanel.Open(1, back);
    case 99: leave(); return TaskManager::openChapters(TaskManager::storyPage, back);
    // Leaves although the page doesn't exist, because refuse() runs `back`, which opens the
    // caller's screen again.
    case 100: leave(); return JumpRequest{.back = back}.refuse();
    case 102: leave(); return TaskManager::openChapters(TaskManager::othersPage, back);
    // `leave` is handed over here and not run first, so that openPromotion() has the say over it.
    case 144: return CareerStageManager::openPromotion(back, leave);
    case 164: leave(); return CommonUI::openGuild(back);
    case 533:
      if (lifeCard()) leadTo("VipMainManager.RequestOpenVipMainPanel", {bigLifeCard}, leave);
      else say("HQTJ_Text1");
      return;
    default: refuseJump(str("按Jump ID跳转未定义：", jumpId));
  }
}

// Some jumps do something else while a certain screen is open, or before a reward was claimed.
bool actsInstead(int64_t jumpId) {
  // True means that the jump is over, without `leave`. With the chapters in front, jumps 99 to 102
  // just turn the page: 101 gives 101 - 99 + 1 = 3.
  constexpr int64_t market = 162, chapters = 99, firstRecharge = 288, dailyRecharges[] = {129, 334, 335};
  if ((jumpId == market && UIIsOpenByName("BoursePanel")) ||
      (contains(dailyRecharges, jumpId) && UIIsOpenByName("DayRechargePanel")))
    say("已在目标界面！");
  else if (chapters <= jumpId && jumpId < chapters + 4 && isInFront("TaskChapterPanel"))
    TaskManager::openChapters(jumpId - chapters + 1);
  else if (jumpId == firstRecharge && !ServerSwitchManager::isFirstRechargeRewardTaken())
    say("AutoExport1611");
  else return false;
  return true;
}

// The function that keeps another one locked; 0: none. Parts of the war between servers need that war first.
int64_t lockOf(int64_t functionId) {
  // The war is tested before the part itself, so that the player reads about what comes first: for
  // 228 the result is 226 while the war is locked, even if 228 is locked as well.
  constexpr int64_t crossServerWar = 226, parts[] = {227, 228, 229, 247};
  if (contains(parts, functionId) && GuideManager::isLocked(crossServerWar)) return crossServerWar;
  return GuideManager::isLocked(functionId) ? functionId : 0;
}

Verdict verdictOnRow(const JumpRow& jump) {
  constexpr int64_t firstSwitch = 80;
  // The lock is tested before the switch, so a row that fails both counts as locked. 0 or less in
  // either column sets no condition.
  if (jump.OpenAction > 0 && lockOf(jump.OpenAction)) return locked;
  // The column counts from 80: a FunctionSwitch of 83 asks for activity 3.
  if (jump.FunctionSwitch > 0 && !ServerSwitchManager::activityIsOpen(jump.FunctionSwitch - firstSwitch))
    return switchedOff;
  return goes;
}

void jumpNow(int64_t jumpId, const Callback<>& leave, const JumpRequest& to) {
  constexpr int64_t allRecharges = 255, shops = 70, anyItem = 9999;
  // Comes before the row is read, so these cases hold whatever the table says.
  if (actsInstead(jumpId)) return;
  // This jump goes straight to function 260, without its row or a verdict. Just `back` is passed
  // on, not the extras or the item.
  if (jumpId == allRecharges) {
    if (callFeature("TotalRechargeManager.ShowTotalRechargeBtn").truth())
      return openFunction({.functionId = 260, .back = to.back}, leave);
    return ScriptCallHost::ShowFloatText(phrase("AutoExport1611"));
  }

  auto jump = JumpData.Get(jumpId);
  // Applies only while the table has no row for this id; a row would be followed like each other
  // one.
  if (!jump && jumpId == anyItem) {
    leave();
    return CommonNotice::TesterToolsPanel.Open({to.back, to.itemId});
  }
  if (!jump) return refuseJump(str("错误的跳转,无法查询到ID", jumpId ? str(jumpId) : "nil"));
  if (jump->OpenAction <= 0) return openByJump(jumpId, leave, to.back);
  // If the shop isn't there for this player, ShopManager tells them why.
  constexpr std::string_view shopShows = "ShopManager.CheckShopShowByShopId";
  // If no feature offers the test, the jump goes on without it.
  if (jump->OpenAction == shops && findFunction(shopShows) &&
      !callFeature(shopShows, {jump->Pram1, true}).truth())
    return;
  // The verdict doesn't say which function holds the lock, so lockOf() is asked again. It may name
  // the war and not the row's own function; for a row that is just switched off it gives 0.
  if (verdictOnRow(*jump) != goes) {
    // Functions that wait for a day or a switch have no text that says why.
    if (!GuideManager::showWhyLocked(lockOf(jump->OpenAction))) say("AutoExport613");
    return;
  }
  // Filled by position, so the values must keep the order of the fields in JumpRequest. p1 to p4
  // come from the row, the rest from the caller.
  openFunction(
      {jump->OpenAction, jump->Pram1, jump->Pram2, jump->Pram3, jump->Pram4, to.extra1, to.extra2, to.back,
       to.itemId},
      leave);
}

}  // namespace

// The reason goes to the log; the player reads the same general text whatever it is.
void refuseJump(std::string_view reason) {
  print(reason);
  say("AutoExport613");
}

// False tells the caller that nothing was opened; FindWayManager then ends its stored way.
bool leadTo(std::string_view function, std::initializer_list<Value> arguments, const Callback<>& leave) {
  if (!findFunction(function)) {
    refuseJump(str("按功能开放跳转未定义：", function));
    return false;
  }
  leave();
  callFeature(function, arguments);
  return true;
}

void jumpTo(int64_t jumpId, const WayBack& around, int64_t extra1, int64_t extra2, int64_t soughtItem) {
  const WayBack way = leavingAll(around);
  // The whole jump is handed over, with copies of what it needs, so no screen closes before
  // askToStopFor() runs it.
  AssistantManager::askToStopFor([=] {
    // Without a `leave` no screen of the caller's closes, so leadOn() gets no `back` to run.
    leadOn(
        [=] {
          jumpNow(
              jumpId, way.leave,
              {.extra1 = extra1, .extra2 = extra2, .back = way.back, .itemId = soughtItem});
        },
        way.leave ? way.back : nullptr);
  });
}

// Reads no row, so neither actsInstead() nor a verdict stands in the way; whoever calls this tests
// the locks if they matter.
static void jumpToFunction(JumpRequest to, const WayBack& around) {
  const WayBack way = leavingAll(around);
  to.back = way.back;
  leadOn([=] { openFunction(to, way.leave); }, way.leave ? way.back : nullptr);
}
void jumpToFunction(int64_t functionId, const WayBack& around, int64_t extra) {
  jumpToFunction({.functionId = functionId, .extra1 = extra}, around);
}

// 0 means that there is no jump, and nothing holds it up. Another id without a row is logged and
// gives `unknown`.
Verdict verdictOn(int64_t jumpId) {
  if (jumpId == 0) return goes;
  if (auto jump = JumpData.Get(jumpId)) return verdictOnRow(*jump);
  print(str("jumpData is nil :", jumpId));
  return unknown;
}

namespace byName {
// Callers by name pass the extras before p3 and p4; JumpRequest has them after, so they change
// places here.
static void JumpUI(
    int64_t functionId, const WayBack& way, int64_t p1, int64_t p2, int64_t extra1, int64_t extra2,
    int64_t p3, int64_t p4) {
  jumpToFunction({functionId, p1, p2, p3, p4, extra1, extra2}, way);
}
}  // namespace byName

}  // namespace UIJumpManager

// Unlike refuseJump(), this is for use after `leave`, as it brings the caller's screen back.
void JumpRequest::refuse() const {
  say("AutoExport613");
  back();
}

MODULE(
    "manager/UIJumpManager", UIJumpManager, knownAs("Jump", jumpTo), byName::JumpUI,
    knownAs("SpecialJump", jumpToSpecial), knownAs("CheckJump", verdictOn))

}  // namespace layer
