/*
 * Checks the hub that gathers activities by group: its menu buttons, its tabs, the page it opens
 * and the red dots. Opening it asks the server for the group, and it shows only once both lists
 * and the rankings have arrived. A test page and two test kinds stand in for real activities, and
 * other features add entries as guests. The fixture's helpers send the server's messages and then
 * let time pass, so that menu and page can follow before the test reads them.
 */
#include "features/promotions/PromotionHub.h"

#include "core/timer.h"
#include "features/promotions/ActivityPage.h"
#include "features/promotions/PromotionCenterManager.h"
#include "features/promotions/PromotionCenterManagerPrivate.h"
#include "headless/Clock.h"
#include "schema/DungeonManager.h"
#include "schema/GameMessageManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/start/SessionManager.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"
#include "tests/tapAgain.h"

namespace {

using namespace PromotionCenterManager;

constexpr std::string_view hub = "PromotionCenterNewMainPanel", page = "TestedPage";

constexpr Screen<int64_t> TestedPage{.path = "ui/TestedPage", .chain = 197};
Callback<> comeBack;
struct Tested final : ActivityPage {
  // An entry with a VIP limit gets a button without a callback, so it can be read but not pressed.
  List<Line> lines() override {
    List<Line> lines;
    for (const auto& entry : activity().m_activityList)
      lines.push_back(
          {.text = str("Entry ", entry.m_id),
           .progress = str(timesClaimed(player(), entry.m_id)),
           .items = cellsOf(entry),
           .button = {"Take", entry.m_vip_limit ? Callback<>() : actionCallback(Action::claim, entry.m_id)}});
    return lines;
  }
  List<Button> buttons() override {
    // The way back is taken while the page still shows. A press leaves at once and keeps the
    // return for later, so the test decides when the player comes back from the detour.
    return {{.text = "Elsewhere", .press = [way = wayBack()] {
               way.leave();
               comeBack = way.back;
             }}};
  }
};
SCREEN(TestedPage, Tested)

// In an activity of the kind `listed` every entry can be claimed until the player has done so.
List<ActivityKind::Row> rows(const Activity& activity, const Player& player) {
  // A single claim marks a row as done, however many the entry might allow.
  List<ActivityKind::Row> rows;
  for (const auto& entry : activity.m_activityList)
    rows.push_back(
        {timesClaimed(player, entry.m_id) ? ActivityKind::Row::done : ActivityKind::Row::claimable,
         entry.m_id});
  return rows;
}
// The first kind vanishes from the menu when it has no rows. The second has no page, always
// sparkles and refuses to be red merely for being new, which keeps effect and red apart in the
// tests.
const ActivityKind listed{{.type = 901, .rows = rows, .hiddenWithoutRows = true, .page = &TestedPage}},
    sparkling{{.type = 902, .dot = [](const Activity&, const Player& player) {
                 return ActivityKind::Dot{.red = player.m_recharge > 0, .orNew = false, .effect = true};
               }}};

// The function is asked anew for the entries, so a test can change this list at any time.
List<PromotionHubEntry> guests;
const PromotionHubGuests wheels{[] { return guests; }};

constexpr double noon = 1'700'049'600;

struct PromotionHub : InGame {
  PromotionHub() {
    headless::clock::set(noon);
    timer::set_cur_ser_time(noon);
    opens({86});
    ServerSwitchManager::setSwitch(12, true);
    // What the start itself sends is done and forgotten here, so the tests find only their own
    // requests.
    tick(1);
    forgetSent();
  }
  // The guests outlive a single test, so they have to go or the next one would find their buttons.
  ~PromotionHub() override { guests.clear(); }

  // The first line of the description becomes the name of the tab and page, the rest its rules.
  // Every activity made here ends one hour after noon.
  static Activity activity(int64_t id, int64_t group, int64_t type = 901) {
    Activity told{
        .m_id = id,
        .m_type = type,
        .m_teamType = group,
        .m_teamName = str("Group ", id),
        .m_describe = str("Activity ", id, "\nIts rules"),
        .m_endTime = int64_t(noon) + 3600};
    told.m_activityList = {{.m_id = 4, .m_itemList = {{1100300, 3, 1}}}, {.m_id = 6, .m_vip_limit = 1}};
    return told;
  }
  // Group 0 replaces all activities of this side, so leaving one out ends it. With another group
  // the list only adds or updates.
  void tells(const List<Activity>& activities, int64_t group = 0) {
    receive(msg::GS2U_sendActivityBaseListEx{group, activities});
    tick(1);
  }
  // The list with the activities comes last, so the hub has them by the time the third answer
  // opens it.
  void answer(const List<Activity>& activities, int64_t group) {
    receive(msg::GS2U_sendActivityBaseList{group, {}});
    receive(msg::GS2U_sendTop_activityInfo{});
    tells(activities, group);
  }
  std::string menu() { return column("MainMenuPanelDy", "Entries", "Text"); }
  std::string tabs() { return column(hub, "Tabs", "Text"); }
};

TEST_F(PromotionHub, EachGroupHasAButtonNamedAfterItsLatestActivity) {
  // In group 7 activity 5 is later than 3 and gives the name. In group 2 activity 9 would be the
  // later one, but its kind has its own screen, so 4 names the button.
  tells({activity(3, 7), activity(5, 7), activity(4, 2), activity(8, 0), activity(9, 2, 111)});
  EXPECT_EQ(menu(), "Group 4|Group 5") << "without a group, or with a screen of its own, it has none";

  // A guest competes by its id: 6 beats activity 5 and renames group 7, while group 9 exists
  // through its guest alone.
  guests = {
      {.id = 6, .group = 7, .title = "Wheel", .groupName = "The wheel"},
      {.id = 1, .group = 9, .groupName = "Fair"}};
  tick(1);
  EXPECT_EQ(menu(), "Group 4|The wheel|Fair");

  ServerSwitchManager::setSwitch(12, false);
  tick(1);
  EXPECT_EQ(menu(), "The wheel|Fair") << "wheels have a switch of their own";
}

TEST_F(PromotionHub, ARankingOfNoActivityStandsInItsGroup) {
  // Ranking 30 belongs to no activity and gets a tab of its own. Ranking 3 has the id of an
  // activity, so it adds no second tab.
  const msg::GS2U_sendTop_activityInfo rankings{
      {{.m_id = 30, .m_teamType = 7, .m_my_rank = 4},
       {.m_id = 31, .m_teamType = 8},
       {.m_id = 3, .m_teamType = 7}}};
  receive(rankings);
  tells({activity(3, 7)});
  EXPECT_EQ(menu(), "Group 3") << "a group of rankings alone has no button";
  openHub(7);
  receive(msg::GS2U_sendActivityBaseList{7, {}});
  receive(rankings);
  tells({activity(3, 7)}, 7);
  EXPECT_EQ(tabs(), "Ranking|Activity 3");
  EXPECT_FALSE(sees("PromotionNew_Rank", "Over"));
  press(hub, "Activity 3");
  // Group 9 has nothing to show. The hub must then close the page of group 7 rather than leave it
  // under empty tabs.
  openHub(9);
  answer({}, 9);
  EXPECT_EQ(tabs(), "");
  EXPECT_FALSE(isOpen(page)) << "nothing of the other group stays";
}

TEST_F(PromotionHub, BearsTheNameOfItsButton) {
  Activity nameless = activity(5, 7);
  // Activity 5 is the latest but has no group name, so menu and hub both fall back to that of
  // activity 3.
  nameless.m_teamName = {};
  tells({activity(3, 7), nameless});
  openHub(7);
  answer({activity(3, 7), nameless}, 7);
  EXPECT_EQ(read(hub, "Name"), "Group 3");
}

TEST_F(PromotionHub, AnActivityWithoutRowsShowsAgainOnceItHasSome) {
  Activity empty = activity(3, 7);
  empty.m_activityList = {};
  tells({empty});
  EXPECT_EQ(menu().find("Group 3"), std::string::npos);
  tells({activity(3, 7)}, 7);
  EXPECT_NE(menu().find("Group 3"), std::string::npos);
}

TEST_F(PromotionHub, OpensAtAnActivityOnceThreeAnswersHaveCome) {
  tells({activity(3, 7), activity(5, 7), activity(4, 2)});
  // Without a group the hub finds it through the activity: 3 belongs to group 7, and both lists
  // are asked for it.
  openHub(0, 3);
  EXPECT_EQ(sent<msg::U2GS_requestActivityBaseinfo>().m_teamType, 7);
  EXPECT_EQ(sent<msg::U2GS_requestActivityBaseinfoEx>().m_teamType, 7);
  // The player's progress isn't one of the three answers, so the hub is still closed after these
  // messages.
  receive(msg::GS2U_sendActivityPlayerList{});
  receive(msg::GS2U_sendActivityBaseList{7, {}});
  receive(msg::GS2U_sendTop_activityInfo{});
  EXPECT_FALSE(isOpen(hub));
  tells({activity(3, 7), activity(5, 7)}, 7);
  // The latest activity has the first tab, yet the page is the one that was asked for.
  EXPECT_EQ(tabs(), "Activity 5|Activity 3");
  EXPECT_EQ(read(page, "Name"), "Activity 3");

  forgetSent();
  openHub(7, 5);  // the hub is open at this group already
  EXPECT_TRUE(sentNothing());
  EXPECT_EQ(read(page, "Name"), "Activity 5");
  press(hub, "Btn_Quit");
  EXPECT_FALSE(isOpen(hub) || isOpen(page));
}

TEST_F(PromotionHub, WhatWasAskedForOpensAlsoIfSomethingHasCoveredItMeanwhile) {
  tells({activity(3, 7), activity(4, 2)});
  openHub(7);
  answer({activity(3, 7)}, 7);
  openHub(2);
  // Something covers the screen between request and answer. This must not cancel the opening,
  // unlike the player's own leaving.
  unseen([] {});
  answer({activity(4, 2)}, 2);
  EXPECT_EQ(read(page, "Name"), "Activity 4");
}

TEST_F(PromotionHub, ALostAnswerKeepsNobodyOut) {
  tells({activity(3, 7), activity(4, 2)});
  openHub(7);
  // Only one of three answers has come for group 7. The next request starts a new wait, which the
  // full answer for group 2 ends.
  receive(msg::GS2U_sendTop_activityInfo{});
  openHub(0, 4);  // the other answers for group 7 never came
  answer({activity(4, 2)}, 2);
  EXPECT_EQ(read(page, "Name"), "Activity 4");

  openHub(7);
  back();
  EXPECT_FALSE(isOpen(hub) || isOpen(page)) << "the back key leaves both";
  answer({activity(3, 7)}, 7);
  EXPECT_FALSE(isOpen(hub)) << "the player has left";

  bool isBack = false;
  openHub(7, 0, [&] { isBack = true; });
  // An error from the server ends the wait and sends the player back, so answers that come later
  // open nothing.
  receive(msg::GS2U_GenErrorNotify{.m_errorCode = 7});
  answer({activity(3, 7)}, 7);
  EXPECT_FALSE(isOpen(hub)) << "the server has refused it";
  EXPECT_TRUE(isBack);

  isBack = false;
  openHub(7, 0, [&] { isBack = true; });
  tells({activity(3, 7)}, 7);  // the other answers never come
  // After ten seconds without the missing answers the hub gives up and runs the way back. The
  // answers below come too late.
  tick(10);
  EXPECT_TRUE(isBack);
  answer({activity(3, 7)}, 7);
  EXPECT_FALSE(isOpen(hub));

  isBack = false;
  openHub(7, 0, [&] { isBack = true; });
  // Entering a map drops the request without the way back, which would otherwise bring up a screen
  // during the fight.
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2370001});
  answer({activity(3, 7)}, 7);
  tick(10);
  EXPECT_FALSE(isOpen(hub) || isBack) << "they fight by now";

  openHub(7);
  // A request must not outlive its session, since the lists of the next login look just like its
  // answers.
  SessionManager::endSession();  // the next login brings the same lists
  SessionManager::beginSession();
  answer({activity(3, 7)}, 7);
  EXPECT_FALSE(isOpen(hub));
}

TEST_F(PromotionHub, ADetourLeadsBackToThePageAndToWhereThePlayerCameFrom) {
  int left = 0;
  tells({activity(3, 7), activity(5, 7)});
  openHub(7, 5, [&] { ++left; });
  answer({activity(3, 7), activity(5, 7)}, 7);
  press(hub, "Activity 3");
  press(page, "Elsewhere");
  // The callback for leaving must not run yet, as the player is only away for a while.
  EXPECT_FALSE(isOpen(hub) || isOpen(page) || left);
  std::exchange(comeBack, {})();
  // The return leads to activity 3, which was chosen last, not to 5, with which the hub was
  // opened. The later step back then runs the first caller's callback once.
  EXPECT_EQ(read(page, "Name"), "Activity 3");
  back();
  EXPECT_EQ(left, 1);
}

TEST_F(PromotionHub, AButtonIsRedWhileSomethingWaitsOrIsNewToday) {
  auto promotion = [this] {
    tick(1);
    const auto& all = MainMenuEntry::all();
    const auto entry =
        std::ranges::find(all, "Promotion", [](const MainMenuEntry* one) { return one->definition.name; });
    const auto buttons = (*entry)->buttons();
    return std::pair(buttons[0].red, buttons[0].effect);
  };
  Activity plain = activity(3, 7), other = activity(4, 7, 902);
  // Only the entry that can be claimed stays, so one claim leaves nothing waiting.
  plain.m_activityList.pop_back();
  // 13 hours before noon is 23:00 of the day before, 11 hours before it is 01:00 of today. Only
  // the second start makes an activity new.
  plain.m_startTime = int64_t(noon) - 13 * 3600;  // yesterday
  other.m_startTime = int64_t(noon) - 11 * 3600;
  tells({plain});
  EXPECT_EQ(promotion(), std::pair(true, false)) << "a reward waits";
  receive(msg::GS2U_sendActivityPlayerList{{{.m_id = 3, .m_reached_list = {{4, 1}}}}});
  EXPECT_EQ(promotion(), std::pair(false, false));

  tells({plain, other});
  EXPECT_EQ(promotion(), std::pair(false, true)) << "that kind isn't red for being new";
  plain.m_startTime = int64_t(noon) - 11 * 3600;
  tells({plain});
  EXPECT_EQ(promotion(), std::pair(true, false)) << "it is new";
  // Opening the page is what counts as having looked; the activity then stays quiet although its
  // start is still today.
  openHub(7, 3);
  answer({plain}, 7);
  EXPECT_EQ(promotion(), std::pair(false, false)) << "the player has looked";
}

TEST_F(PromotionHub, NothingIsRedThatLeadsNowhere) {
  auto isRed = [this](int64_t id) {
    tick(1);
    const auto all = hubEntries();
    return std::ranges::find(all, id, &PromotionHubEntry::id)->red;
  };
  Activity bare = activity(4, 7, 8);  // a kind without a page
  bare.m_startTime = int64_t(noon) - 3600;
  Activity ended = activity(3, 7);
  // It stays listed for an hour after its end, so the check at the bottom still finds its entry
  // and can see that it isn't red.
  ended.m_showEndTime = int64_t(noon) + 7200;
  tells({ended, bare});
  EXPECT_TRUE(isRed(3) && isRed(4));
  openHub(7, 4);
  answer({ended, bare}, 7);
  EXPECT_EQ(read(hub, "Rules"), "Its rules");
  EXPECT_FALSE(isRed(4)) << "the player has looked";

  headless::clock::set(noon + 3600);
  timer::set_cur_ser_time(noon + 3600);
  EXPECT_FALSE(isRed(3)) << "it has ended, and its reward can't be claimed any more";
}

TEST_F(PromotionHub, WithoutAnyActivityThePlayerHearsSoAndGoesBack) {
  text("Jump_YYHD", "Nothing runs");
  bool back = false;
  // Nothing is asked of the server here. The way back runs within the call, with no wait for an
  // answer.
  openHub(0, 3, [&] { back = true; });
  EXPECT_TRUE(back && sentNothing());
  EXPECT_EQ(floatTexts(), "Nothing runs");
}

TEST_F(PromotionHub, ARewardIsClaimedOnceAndItsDotGoes) {
  tells({activity(3, 7), activity(5, 7)});
  openHub(7, 5);
  answer({activity(3, 7), activity(5, 7)}, 7);
  forgetSent();
  press(page, "Lines/0/Button");
  // The second press falls into the wait for the answer and must not send the claim twice.
  press(page, "Lines/0/Button");
  EXPECT_EQ(sent<msg::U2GS_activityAction>(), (msg::U2GS_activityAction{{5, Action::claim, 4, 1}}));
  EXPECT_TRUE(sentNothing());

  press(hub, "Activity 3");  // the answer is for the other one
  // The answer names activity 5 while the page shows 3. The new counts have to go to 5, so this
  // page still reads 0 and 0.
  receive(msg::GS2U_activityActionRet{{5, Action::claim, 4, 1}, 0});
  EXPECT_EQ(sent<msg::U2GS_getPlayerActivityData>().m_id, 5);
  msg::GS2U_updatePlayerActivityData news;
  news.m_id = 5, news.m_reached_list = {{4, 1}, {6, 1}};
  receive(news);
  EXPECT_EQ(column(page, "Lines", "Progress"), "0|0");
  // The window with the gains has to appear and be closed before the tabs can be pressed again.
  tick(3);
  press("CommonAnim", "BG");
  press(hub, "Activity 5");
  EXPECT_EQ(column(page, "Lines", "Progress"), "1|1");
}

TEST_F(PromotionHub, WhoeverTurnsToAnotherTabClaimsThereAtOnce) {
  Activity other = activity(5, 7);
  // The items differ, so the lines change with the tab. A tap an eighth of a second later must
  // still count, because the player chose this tab.
  other.m_activityList[0].m_itemList = {{1100300, 8, 1}};
  tells({activity(3, 7), other});
  openHub(7, 5);
  answer({activity(3, 7), other}, 7);
  for (int64_t id : {3, 5}) {
    headless::tapAgain(headless::meantControls(str("Activity ", id), headless::ControlUse::press)[0].node);
    tick(0.125);
    forgetSent();
    tapAgain(page, "Lines/0/Button");
    EXPECT_EQ(sent<msg::U2GS_activityAction>().m_id, id);
    receive(msg::GS2U_activityActionRet{{id, Action::claim, 4, 1}, 7});
    floatTexts();
  }
}

TEST_F(PromotionHub, WhatHasEndedSaysSoAndTakesNoPress) {
  text("PromotionPage_Over", "Over");
  tells({activity(3, 7), activity(5, 7)});
  openHub(7, 5);
  answer({activity(3, 7), activity(5, 7)}, 7);
  EXPECT_FALSE(sees(page, "Over"));
  // Activity 5 is left out of the full list and so has ended. Its tab goes at once, but the page
  // isn't taken from under the reader; it only says that it is over.
  tells({activity(3, 7)});
  EXPECT_EQ(tabs(), "Activity 3");
  EXPECT_EQ(read(page, "Name"), "Activity 5") << "it stays until the player chooses";
  EXPECT_TRUE(sees(page, "Over"));

  press(hub, "Activity 3");
  EXPECT_FALSE(sees(page, "Over"));
  // Now the time alone ends activity 3, without any message. At exactly its end time it already
  // counts as over.
  headless::clock::set(noon + 3600);
  timer::set_cur_ser_time(noon + 3600);
  tick(1);
  EXPECT_TRUE(sees(page, "Over"));
}

}  // namespace
