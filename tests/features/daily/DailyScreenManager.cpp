/*
 * Opens the daily screens against small tables and checks what the player reads, what the buttons
 * send and where they lead. A frame with tabs holds the daily page, on top of which a calendar and
 * tips can open; jumps lead to a stand-by target that keeps the way back. Tables are replaced by
 * name, so a test can set its own in place of those from its fixture. The clock stands at 10:00 on
 * a Monday, on which the expected hours and marks rest.
 */
#include "features/daily/DailyScreenManager.h"

#include "core/timer.h"
#include "features/daily/DailyTaskManager/DailyTaskManager.h"
#include "headless/Screens.h"
#include "headless/Widgets.h"
#include "host/GameStates.h"
#include "schema/DungeonManager.h"
#include "schema/PlayerInfo.h"
#include "schema/RechargeRewardsManager.h"
#include "schema/ServerSwitchManager.h"
#include "shared/start/SessionManager.h"
#include "shared/ways/JumpTarget.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"

namespace {

constexpr int64_t day = 24 * 3600, monday = 1704067200;  // 2024-01-01

// Shared by the tests of this file and filled only by a jump to function 9999, so a test has to
// make that jump before it calls this.
Callback<> comeBack;  // leads back from the latest jump
const JumpTarget elsewhere{{9999}, [](const JumpRequest& to) { comeBack = to.back; }};

// The player starts at level 60, one short of the 61 in Rccz_lv, so that a test can raise the
// level by one to see the rewards for a recharge appear. In Jump, row 1 leads to 9999, which
// `open` unlocks, and row 2 to 9998, which stays locked.
struct DailyScreens : Game {
  DailyScreens() {
    timer::setServerTimes([] { return timer::ServerTimes{monday - 49 * day}; });
    timer::set_cur_ser_time(monday + 10 * 3600);
    table("globalSetup", "ID Param\nRccz_vip 3\nRccz_lv 61\n");
    table(
        "Openaction",
        "ID Name Describe2 Describe4\n31 Daily - -\n231 Missed - -\n501 Melee - At_any_level\n"
        "502 Duel Level_70 From_level_70_on\n503 Hunt - -\n504 Den - -\n9999 Elsewhere - -\n");
    table("Jump", "ID OpenAction\n1 9999\n2 9998\n");
    SessionManager::beginSession();
    receive(msg::PlayerBaseInfo{.m_level = 60});
  }

  // `opens` adds to the functions that are open already: a test that unlocks 231 first keeps its
  // second tab. Functions 502 and 504 stay locked. The tick lets the page inside the frame appear.
  void open(Callback<> back = {}) {
    opens({31, 501, 503, 9999});
    DailyScreenManager::openScreen(back);
    tick(0.1);
  }
  // One sign for each screen, in the order frame, daily page, calendar, tips: "++--" is the frame
  // with the daily page and nothing on top.
  std::string shown() {
    std::string all;
    for (auto name : {"DailyTaskMainPanel", "DailyTaskPanel", "DailyTaskCalendarPanel", "DailyTaskTipsPanel"})
      all += isOpen(name) ? '+' : '-';
    return all;
  }
};

TEST_F(DailyScreens, TheFrameKeepsItsTabAndItsOpenerUntilThePlayerQuits) {
  opens({231});
  receive(msg::GS2U_ActivityOpenList{{{90}}});
  int64_t came = 0;
  open([&] { ++came; });
  EXPECT_EQ(shown(), "++--");
  EXPECT_EQ(read("DailyTaskMainPanel", "Title"), "Daily");
  press("DailyTaskMainPanel", "Tabs/btn_2");
  tick(0.1);
  EXPECT_EQ(shown(), "+---");
  EXPECT_EQ(read("DailyTaskMainPanel", "Title"), "Missed");
  EXPECT_FALSE(sees("DailyTaskMainPanel", "Btn_Help"));

  // Leaving this way closes the screens without calling the opener, and coming back restores the
  // second tab. The opener is called only once the player quits, so `came` stays 0 until then.
  const WayBack way = DailyScreenManager::wayBackHere();
  way.leave();
  EXPECT_EQ(shown(), "----");
  way.back();
  tick();
  EXPECT_EQ(read("DailyTaskMainPanel", "Title"), "Missed");
  EXPECT_EQ(came, 0);
  press("DailyTaskMainPanel", "Btn_Quit");
  EXPECT_EQ(came, 1);
  open();
  EXPECT_EQ(shown(), "++--");
  back();
  EXPECT_EQ(shown(), "----");
  EXPECT_EQ(came, 1);

  // After `dismiss` the opener is forgotten. If it were kept, the next `open`, which names none,
  // would call it on quitting and `came` would be 2.
  open([&] { ++came; });
  DailyScreenManager::dismiss();
  open();
  press("DailyTaskMainPanel", "Btn_Quit");
  EXPECT_EQ(came, 1) << "nobody is waiting any more";
}

TEST_F(DailyScreens, AClosedTabGivesWayToTheFirst) {
  opens({31});
  // Asks for the second tab while its function 231 is locked.
  DailyScreenManager::openScreen({}, DailyScreenManager::RetrieveResources);
  tick(0.1);
  EXPECT_EQ(shown(), "++--");
  EXPECT_FALSE(sees("DailyTaskMainPanel", "Tabs/btn_2"));
  EXPECT_EQ(read("DailyTaskMainPanel", "Title"), "Daily");
}

// ---- activities ----

struct DailyActivities : DailyScreens {
  DailyActivities() {
    // The rows differ in what the cells must tell: Hunt has no maximum, Melee keeps hours, Duel
    // belongs to the locked function 502 and gives its points from VIP 2 on, and Mill jumps by way
    // of row 2, which is closed. Type 2 has no row at all.
    table(
        "DailyActivityNew",
        "ID Type Turn Name ActiveMAX ActiveVal VIPActiveVal Openaction TimeType JumpId AwardEXP RedPoint\n"
        "1 1 1 Cats 2 5 0 0 0 1 [[1,500]] 1\n2 1 2 Mill 3 10 0 0 0 2 [] 0\n3 1 3 Hunt 0 0 0 503 0 1 [] 0\n"
        "4 1 4 Melee 1 20 0 501 1 1 [] 0\n5 1 5 Duel 1 20 2 502 0 1 [] 0\n36 1 6 Vault 2 7 0 0 0 1 [] 0\n"
        "9 1 7 Moor 1 7 0 0 0 1 [] 0\n8 1 8 Den 1 7 0 0 0 1 [] 0\n17 3 1 Sleep 0 0 0 0 0 1 [] 0\n");
    // 72000 and 75600 seconds are 20:00 and 21:00 on Mondays, so at 10:00 Melee is not open yet.
    table("FunctionFore", "ID Oder TimeStart TimeEnd Week Show\n501 1 72000 75600 [1] [0,1]\n");
  }
  std::string cells(std::string_view node) { return column("DailyTaskPanel", "Activities", node); }
};

TEST_F(DailyActivities, CellsTellWhatThereIsToDo) {
  // The first list holds progress by ID, the second the IDs whose reward was taken. Cats has 2 of
  // 2 and its reward waits, so it comes first; Den is taken and stands behind Melee; Duel is
  // locked and comes last.
  receive(msg::GS2U_DailyTaskSync{{{1, 2}, {2, 1}, {36, 2}, {9, 3}, {8, 1}}, {36, 9, 8}});
  // Den's maximum in the table is 1, and one bought attempt makes its count 1/2. Its points still
  // read 7/7, as the bought attempt gives none.
  receive(msg::GS2U_ActionInfoSync{{8, 0, 1}});
  open();
  EXPECT_EQ(cells("Name"), "Cats|Mill|Hunt|Vault|Moor|Melee|Den|Duel");
  EXPECT_EQ(
      cells("Count"),
      "Done: <color=#00F000>2/2</color>|Done: 1/3||Done: <color=#00F000>2/2</color>|As often as you like|"
      "Done: 0/1|Done: <color=#00F000>1/2</color>|Done: 0/1");
  EXPECT_EQ(
      cells("Points"),
      "Points: <color=#00F000>10/10</color>|Points: 10/30||Points: <color=#00F000>14/14</color>||"
      "Points: 0/20|Points: <color=#00F000>7/7</color>|Gives points from VIP 2 on");
  EXPECT_EQ(cells("Condition"), "|||||Each Mon 20:00 (not open now)||Level_70");
  EXPECT_EQ(cells("Btn/Text"), "Take|Go there|Go there|Go there|Go there|||");
  EXPECT_EQ(cells("Finished/Text"), "||||||Done|");
}

TEST_F(DailyActivities, ButtonsDoWhatTheySay) {
  table("DungeonBaseNew", "ID Consume\n700 [[0,3,8,1]]\n");
  receive(msg::GS2U_DailyTaskSync{{{1, 2}}});
  open();
  press("DailyTaskPanel", "Activities/0/Btn");
  EXPECT_EQ(sent<msg::U2GS_DailyTaskComplete>().m_task_id, 1);
  // Cats is now taken but stays in the first place while the page is open, so that nothing moves
  // under the player's finger. When the page is opened again it has moved behind Melee.
  receive(msg::GS2U_DailyTaskUpdate{{}, {1}});
  receive(msg::GS2U_DailyTaskCompleteRet{.m_task_id = 1});
  EXPECT_TRUE(sees("DailyTaskPanel", "Activities/0/Finished")) << "it keeps its place";

  // Mill's jump goes to the locked function 9998, so the screens stay; Hunt's goes to 9999, which
  // closes them and hands over the way back.
  press("DailyTaskPanel", "Activities/1/Btn");
  EXPECT_EQ(shown(), "++--") << "the way is closed";
  press("DailyTaskPanel", "Activities/2/Btn");
  EXPECT_EQ(shown(), "----");
  comeBack();
  tick(0.1);
  EXPECT_EQ(shown(), "++--");
  EXPECT_EQ(cells("Name"), "Mill|Hunt|Vault|Moor|Den|Melee|Cats|Duel");
}

TEST_F(DailyActivities, TypesThatHaveActivitiesHaveATab) {
  receive(msg::GS2U_DailyTaskSync{{{1, 2}}});
  open();
  EXPECT_EQ(column("DailyTaskPanel", "Types", "Text"), "Chores|Dungeons");
  // The number is the place among the tabs, not the type: with no tab for type 2, the second tab
  // is type 3. The choice outlasts closing the screen.
  press("DailyTaskPanel", "Types/1");
  EXPECT_EQ(cells("Name"), "Sleep");
  EXPECT_EQ(cells("Count"), "Time left while you are away");
  EXPECT_EQ(cells("Time"), "00:00:00");
  EXPECT_EQ(cells("Btn/Text"), "Settings");
  press("DailyTaskMainPanel", "Btn_Quit");
  open();
  EXPECT_EQ(cells("Name"), "Sleep");
}

TEST_F(DailyActivities, TipsTellAllOfAnActivity) {
  table(
      "DailyActivityNew",
      "ID Type Turn Name ActiveMAX NeedLevel Openaction TimeType JumpId AwardEXP AwardItem ShowLv ShowAward\n"
      "1 1 1 Cats 2 60 0 0 1 [[1,50],[2,2]] [[20001,3,1]] [[1,1],[50,2],[61,3]] "
      "[[1,0,30001,0],[2,0,30002,1],[2,9,30003,0]]\n"
      "2 1 2 Mill 0 61 0 0 1 [] [] [[61,1]] [[1,0,30001,0]]\n3 1 3 Melee 0 0 501 1 1 [] [] [] []\n"
      "4 1 4 Duel 0 0 502 0 1 [] [] [] []\n");
  table("ExpDistribution", "ID StandardEXP\n60 100\n");
  open();
  // Opens the tips of the activity at that place and joins hours, condition and "goes" if there is
  // a button to go there. It leaves the tips open, so each call is followed by one of the ways to
  // close them.
  auto tips = [this](int64_t place) {
    press("DailyTaskPanel", str("Activities/", place));
    const std::string all = read("DailyTaskTipsPanel", "Time") + "|" +
                            read("DailyTaskTipsPanel", "Condition") +
                            (sees("DailyTaskTipsPanel", "Btn_Go") ? "|goes" : "|");
    return all;
  };
  EXPECT_EQ(tips(0), "Open: all day|Condition: <color=#00F000>60 or a higher level</color>|goes");
  // At level 60 ShowLv gives band 2, the one that begins at 50. Of its two entries in ShowAward
  // the one with 9 is left out; two items would read "|".
  EXPECT_EQ(column("DailyTaskTipsPanel", "Rewards/Shown/Items", "Count"), "");
  // The item comes three times, and the experience is 50 plus 2 times the 100 that ExpDistribution
  // has for level 60, which makes 250.
  EXPECT_EQ(column("DailyTaskTipsPanel", "Rewards/Given/Items", "Count"), "3|250");
  press("DailyTaskTipsPanel", "Btn_Quit");
  EXPECT_EQ(tips(2), "Open: Each Mon 20:00-21:00|Condition: <color=#00F000>At_any_level</color>|goes");
  EXPECT_FALSE(sees("DailyTaskTipsPanel", "Rewards/Given") || sees("DailyTaskTipsPanel", "Rewards/Shown"));
  press("DailyTaskTipsPanel", "Mask");
  EXPECT_EQ(tips(1), "Open: all day|Condition: <color=#F00000>61 or a higher level</color>|");
  back();
  EXPECT_EQ(tips(3), "Open: all day|Condition: <color=#F00000>From_level_70_on</color>|");
  back();
  tips(0);
  const std::string before = read("DailyTaskTipsPanel", "Count");
  // News from the server must reach tips that are already open.
  unseen([&] { receive(msg::GS2U_DailyTaskSync{{{1, 1}}}); });
  EXPECT_NE(read("DailyTaskTipsPanel", "Count"), before);
  press("DailyTaskTipsPanel", "Btn_Go");
  EXPECT_EQ(shown(), "----");
}

TEST_F(DailyActivities, DotsForADaysFirstLookStayUntilThePlayerLeaves) {
  // Opens the screen and reads the dots of both types and of the first activity. Looking is itself
  // what uses a dot up, though only once the player leaves, so the first call still sees "+++".
  const auto dots = [this] {
    std::string all;
    open();
    for (auto path : {"Types/0", "Types/1", "Activities/0"})
      all += headless::widget(headless::findScreen("DailyTaskPanel").child(path)).redPoint ? '+' : '-';
    return all;
  };
  table("DailyActivityNew", "ID Type Turn Name ActiveMAX RedPoint\n37 1 1 Letters 4 1\n17 2 1 Sleep 0 0\n");
  const auto logIn = [this] {
    GameStates::LoggedIn();
    receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 60});
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000000});
    tick(1);
  };
  logIn();
  EXPECT_EQ(dots(), "+++");
  GameStates::BackToLogin();
  tick();
  logIn();
  // Going back to the login counted as leaving the first type, and that is remembered over the new
  // login. The second type was never opened, so its dot is still there.
  EXPECT_EQ(dots(), "-+-");
  press("DailyTaskPanel", "Types/1");
  press("DailyTaskMainPanel", "Btn_Quit");
  EXPECT_EQ(dots(), "---");
}

// ---- the week ----

TEST_F(DailyActivities, TheCalendarLeadsToWhatRuns) {
  // At 10:00 on Monday Melee is running and Hunt, from 12:00, comes next. Melee on Wednesday bears
  // no mark, as only today's entries have one. A window from 0 to 2700 reads "all day", one from 0
  // to 3600 is given with its hours.
  table(
      "FunctionFore",
      "ID Oder TimeStart TimeEnd Week Show JumpId\n501 1 36000 39600 [1,3] [0,1] 0\n503 1 43200 86400 [1] "
      "[0,1] 1\n"
      "502 1 0 2700 [2] [0,1] 0\n504 1 0 3600 [7] [0,1] 0\n");
  open();
  press("DailyTaskPanel", "Btn_Calendar");
  tick(0.1);
  EXPECT_EQ(shown(), "+++-");
  EXPECT_EQ(column("DailyTaskCalendarPanel", "Week/Day1/Entries", "Name"), "Melee|Hunt");
  EXPECT_EQ(column("DailyTaskCalendarPanel", "Week/Day1/Entries", "Time"), "10:00~11:00|12:00~24:00");
  EXPECT_EQ(column("DailyTaskCalendarPanel", "Week/Day2/Entries", "Time"), "all day");
  EXPECT_EQ(column("DailyTaskCalendarPanel", "Week/Day3/Entries", "Name"), "Melee");
  EXPECT_EQ(column("DailyTaskCalendarPanel", "Week/Day7/Entries", "Time"), "00:00~01:00");
  EXPECT_TRUE(sees("DailyTaskCalendarPanel", "Week/Day1/Entries/0/Fx_ui_zhouli_biankuang")) << "runs";
  EXPECT_TRUE(sees("DailyTaskCalendarPanel", "Week/Day1/Entries/1/Fx_ui_zhouli_biankuang_low"))
      << "comes next";
  EXPECT_FALSE(sees("DailyTaskCalendarPanel", "Week/Day3/Entries/0/Fx_ui_zhouli_biankuang"));
  // No row of DailyActivityNew has function 504, so there is nothing to show but a message. Melee
  // has a row and opens its tips. Hunt has one too, but its schedule names a jump, and that is
  // followed at once.
  press("DailyTaskCalendarPanel", "Week/Day7/Entries/0");
  EXPECT_NE(floatTexts(), "") << "no activity belongs to it";
  press("DailyTaskCalendarPanel", "Week/Day1/Entries/0");
  EXPECT_EQ(read("DailyTaskTipsPanel", "Name"), "Melee");
  press("DailyTaskTipsPanel", "Btn_Quit");
  press("DailyTaskCalendarPanel", "Week/Day1/Entries/1");
  EXPECT_EQ(shown(), "----");
  comeBack();
  tick(0.1);
  EXPECT_EQ(shown(), "++--");
}

// ---- points ----

struct DailyPoints : DailyScreens {
  DailyPoints() {
    // Grade turns the level into a band, and the first number of an award is the band it is for.
    // At level 60 the first tier is in band 2 and gives 100; the 9 items of band 1 and the entry
    // with a 9 are left out.
    table(
        "DailyRewardNew",
        "ID ActiveVal Grade VipGrade Award MoneyAward MoneyCost\n"
        "1 30 [[1,1],[60,2]] [[0,1]] [[1,1,0,1,30001,9,0],[2,1,0,2,1,100,0],[2,1,9,1,30001,8,0]] "
        "[[2,1,0,1,30002,2,1]] 60\n"
        "2 60 [[1,1]] [[0,1]] [[1,1,0,1,30011,3,1]] [[1,1,0,1,30012,20,0]] 0\n"
        "3 90 [[1,1]] [[0,1]] [[1,1,0,2,1,300,0]] [[1,1,0,1,30013,7,0]] 0\n"
        "4 0 [[1,1]] [[0,1]] [[1,1,0,2,0,50,0]] [[1,1,0,2,0,80,0]] 300\n");
  }
  std::string tiers(std::string_view node) { return column("DailyTaskPanel", "Points/Tiers", node); }
};

TEST_F(DailyPoints, ATiersRewardsAreThoseOfThePlayersBand) {
  receive(msg::GS2U_ActivityTaskSync{{1, 2, 3, 4}, {}, 45});
  open();
  EXPECT_EQ(tiers("Points"), "30|60|90");
  EXPECT_EQ(tiers("Normal/Items/UIItem/Count"), "100|3|300");
  EXPECT_EQ(tiers("Recharge/Items/UIItem/Count"), "||");
  EXPECT_EQ(read("DailyTaskPanel", "Points/Hint"), "Points give rewards.");

  // Property 6 is the level. With 61 the rewards for a recharge appear, and with them the fourth
  // tier, which has no points in the table and is placed at 140.
  receive(msg::PlayerBasePropertyChanged{.m_index = 6, .m_value = 61});
  EXPECT_EQ(tiers("Points"), "30|60|90|140");
  EXPECT_EQ(tiers("Normal/Items/UIItem/Count"), "100|3|300|");
  // The third tier shows 50, the Award of row 4, instead of the 7 in its own MoneyAward. The
  // fourth shows its own 80 and has no normal reward left.
  EXPECT_EQ(tiers("Recharge/Items/UIItem/Count"), "2|20|50|80")
      << "for a recharge, the last tier but one gives the last one's normal reward";
}

TEST_F(DailyPoints, TiersAreClaimedAndAskForARecharge) {
  // The question may open a frame after its cause, so one frame passes before looking.
  auto asks = [this] {
    tick();
    return isOpen("NewConfirm");
  };
  receive(msg::GS2U_ActivityTaskSync{{1, 2, 3, 4}, {}, 29});
  receive(msg::PlayerBasePropertyChanged{.m_index = 6, .m_value = 61});
  open();
  EXPECT_FALSE(sees("DailyTaskPanel", "Points/Btn_All"));
  receive(msg::GS2U_ActivityTaskUpdate{{}, 30});
  press("DailyTaskPanel", "Points/Btn_All");
  EXPECT_EQ(sent<msg::U2GS_ActivityTaskComplete>().m_task_id, 0);
  // The failed answer ends the claim for everything, after which a single tier can be claimed.
  receive(msg::GS2U_ActivityTaskCompleteRet{.m_err_code = 5});
  press("DailyTaskPanel", "Points/Tiers/0/Normal");
  EXPECT_EQ(sent<msg::U2GS_ActivityTaskComplete>().m_task_id, 1);
  EXPECT_FALSE(asks());

  // The update comes before the answer, so that on the answer the tier already counts as half
  // taken and the question about the other half can follow.
  receive(msg::GS2U_ActivityTaskUpdate{{1, true, false}, 30});
  receive(msg::GS2U_ActivityTaskCompleteRet{.m_task_id = 1});
  EXPECT_TRUE(asks()) << "the other half needs a recharge";
  press("NewConfirm", "Cancel");
  EXPECT_FALSE(asks());
  press("DailyTaskPanel", "Points/Btn_All");
  EXPECT_TRUE(asks());
  press("NewConfirm", "OK");
  EXPECT_TRUE(isOpen("RechargePanel"));
  press("VipMainPanel", "Btn_Quit");
  tick(0.1);
  EXPECT_EQ(shown(), "++--");
  forgetSent();
  // Tier 1 costs 60 in MoneyCost: 59 still brings up the question, 60 sends the claim, with type 1
  // for the half that needs a recharge.
  receive(msg::GS2U_recharge_total{.m_daily_recharge = 59});  // the news of the recharge comes later
  press("DailyTaskPanel", "Points/Tiers/0/Recharge");
  EXPECT_TRUE(asks());
  press("NewConfirm", "Cancel");
  receive(msg::GS2U_recharge_total{.m_daily_recharge = 60});
  press("DailyTaskPanel", "Points/Tiers/0/Recharge");
  EXPECT_EQ(sent<msg::U2GS_ActivityTaskComplete>().m_type, 1);

  receive(msg::GS2U_ActivityTaskUpdate{{1, true, true}, 30});
  EXPECT_FALSE(sees("DailyTaskPanel", "Points/Btn_All"));
  press("DailyTaskMainPanel", "Btn_Quit");
  receive(msg::GS2U_ActivityTaskUpdate{{1, true, false}, 30});
  receive(msg::GS2U_ActivityTaskCompleteRet{.m_task_id = 1});
  EXPECT_FALSE(asks()) << "the screen is gone";
}

}  // namespace
