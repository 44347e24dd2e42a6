/*
 * Tests the page on which longer jobs are chosen, set up and started. Four small jobs are defined
 * here, with IDs that match rows of the fixture's table, so the page lists them like any others
 * and their callbacks can be steered through price and finished. The page sorts its list anew as
 * it learns what is done, and many tests check that a choice sticks to its job and not to its
 * place in the list. open leaves the page ready and sorted.
 */
#include "core/timer.h"
#include "features/assistant/AssistantJob.h"
#include "features/assistant/AssistantManager.h"
#include "headless/Networker.h"
#include "schema/BossHuntManager.h"
#include "schema/DungeonHubManager.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "screens/detours.h"
#include "shared/player/ServerValueManager.h"
#include "tests/Game.h"

using namespace AssistantManager;

namespace {

using Target = AssistantJob::Target;

const AssistantJob fishing{
    {.id = 921,
     .done = [] { return AssistantJob::yes; },
     .targets = [] { return List<Target>{{.id = 5, .text = "Carp"}, {.id = 8, .text = "Pike"}}; }}};
// Shared by all tests in this file. mining counts as done once price is 0, so a test that changes
// it has to set it back.
int64_t price = 30, finished = 0;
const AssistantJob mining{
    {.id = 922,
     .done = [] { return price ? AssistantJob::no : AssistantJob::yes; },
     .restCosts = [] { return Cost{1000, price}; },
     .finishRest = [] { ++finished; }}};
// Time-limited jobs get no line of their own in the list; they appear as the targets of Hours.
const AssistantJob singing{{.id = 923, .timeLimited = true, .done = [] { return AssistantJob::no; }}};
const AssistantJob dancing{{.id = 924, .timeLimited = true}};

struct JobPage : InGame {
  static constexpr auto page = "AiFridayLogicD", ticks = "AiFridayLogicCSelect";
  JobPage() {
    table(
        "HelperTrusteeshipNew",
        "ID Describe Order Selec Set\n921 Fish 1 1 [[9,1],[3,0]]\n922 Mine 2 0 []\n23 Hours 3 0 []\n"
        "923 Sing 4 0 [[30,1]]\n924 Dance 5 0 [[31,0]]\n");
    table(
        "HelperSetNew",
        "Page ID Describe Selec\n3 9 Nine 0\n3 3 Three 0\n3 30 Thirty 0\n3 31 More 0\n4 2 Two 1\n");
    opens({311});
    receive(msg::GS2U_ActivityOpenList{{{255}}});
  }
  void active() {
    receive(
        msg::GS2U_VariantDataSet{.m_variant_type = 1, .m_info_list = {{181, int64_t(timer::time()) + 1000}}});
  }
  void open() {
    openScreen(4);
    tick(1);
    // The preview comes up only at times, so it is closed only if it is there.
    if (isOpen("AiFridayPreview")) press("AiFridayPreview", "Btn_Quit");
    tick(1);
  }
};

TEST_F(JobPage, WhatIsDoneTodayComesLast) {
  open();
  // Fish has the lowest Order but is done, so it goes behind the two that aren't.
  EXPECT_EQ(column(page, "Jobs", "Name"), "Mine|Hours|Fish");
  press(page, "Jobs/0");
  // A job without targets shows its own name in their place and offers no choice.
  EXPECT_EQ(column(page, "Targets", "Text"), "Mine");
  EXPECT_TRUE(sees(page, "Targets/0/Rest"));
  EXPECT_FALSE(sees(page, "Btn_Choose"));
}

TEST_F(JobPage, WhatWasFinishedAtOnceIsDoneOnceTheServerTells) {
  open();
  // Neither 29 nor 9 pays the 30 alone, together they do, so the player has to confirm first.
  money(0, 29), money(11, 9);
  finished = 0;
  press(page, "Rest/Btn_Finish");
  tick();
  EXPECT_EQ(finished, 0) << "a diamond has to stand in";
  press("NewConfirm", "Buttons/1");
  EXPECT_EQ(finished, 1);
  // finishRest has run, but the page goes by what done says, and that stays at no while price is
  // 30.
  tick(5);
  EXPECT_TRUE(sees(page, "Targets/0/Rest"));
  price = 0;
  tick(1);
  // Set back for the other tests. The page hasn't been ticked since, so it still shows the job as
  // done.
  price = 30;
  EXPECT_EQ(column(page, "Jobs", "Name"), "Hours|Fish|Mine");
  EXPECT_FALSE(sees(page, "Targets/0/Rest"));
}

TEST_F(JobPage, ThePlayersChoiceStaysWhenTheListIsSortedAnew) {
  openScreen(4);
  tick();
  press("AiFridayPreview", "Btn_Quit");
  // Before the first sorting, place 2 is Hours. A second later Fish stands there and Hours has
  // moved to place 1, yet the targets of Hours must stay in view.
  press(page, "Jobs/2");
  tick(1);
  EXPECT_EQ(column(page, "Targets", "Text"), "Sing|Dance");
}

TEST_F(JobPage, TicksAreKeptForTheJobTheyWereMadeFor) {
  openScreen(4);
  tick();
  press("AiFridayPreview", "Btn_Quit");
  EXPECT_EQ(column(page, "Targets", "Text"), "Carp|Pike");
  press(page, "Btn_Choose");
  // Mine takes the first place while the ticks are open. Saving by place would give Fish's ticks
  // to job 922.
  tick(1);  // meanwhile the list of jobs is sorted anew
  toggle(ticks, "Rows/0/Toggle");
  press(ticks, "Btn_Sure");
  tick();
  EXPECT_EQ(column(page, "Targets", "Text"), "Pike");
  EXPECT_EQ(chosenTargets(921), List<int64_t>{8});
  EXPECT_FALSE(chosenTargets(922));
}

TEST_F(JobPage, WhatIsDoneIsAskedForAnewAtEachLook) {
  table(
      "HelperTrusteeshipNew",
      "ID Describe Order Selec Set\n4 Lairs 1 1 []\n5 Demons 2 0 []\n22 Dungeons 3 0 []\n");
  // In both rounds each request must go out again. An answer kept from the first look would leave
  // sent with nothing to find, and it throws.
  for (int64_t taken : {3, 1}) {
    open();
    sent<msg::U2GS_GetArtiDungeonInfo>();
    receive(msg::GS2U_GetArtiDungeonInfoResult{.m_enterCount = taken == 3 ? 0 : 1});
    tick(10);
    sent<msg::U2GS_getDemonsMsg>();
    receive(msg::GS2U_sendDemonsMsg{.m_fatigue = taken});
    sent<msg::U2GS_ActiveExtendDungeonInfo>();
    receive(msg::GS2U_ActiveExtendDungeonInfo{});
    if (taken == 1) {
      detours::cover(100);
      // Cleared while covered, so the request found below is a new one, made on the event or on
      // uncovering.
      forgetSent();
      eventHub::emit(ServerValueManager::settled);
      detours::uncover();
      sent<msg::U2GS_GetArtiDungeonInfo>();
    }
    press("AiFridayBase", "Btn_Quit");
    tick(11);
  }
}

TEST_F(JobPage, WhatNobodyAnswersIsAskedLessAndLess) {
  table("HelperTrusteeshipNew", "ID Describe Order Selec Set\n5 Hunt 1 1 []\n");
  open();
  forgetSent();
  int64_t asked = 0;
  for (int64_t second = 0; second < 600; ++second) {
    tick(1);
    // The records are emptied every second, so no request is counted twice. At a steady ten
    // seconds there would be 60 in this time.
    asked += std::ssize(std::exchange(headless::net::sentRecords(), {}));
  }
  EXPECT_GE(asked, 3);
  EXPECT_LE(asked, 6);
}

TEST_F(JobPage, TargetsAreChosenForEachJob) {
  open();
  press(page, "Jobs/2");
  EXPECT_EQ(column(page, "Targets", "Text"), "Carp|Pike");
  EXPECT_EQ(column(page, "Options", "Text"), "Nine|Three");
  press(page, "Targets/0/Btn_Remove");
  EXPECT_EQ(column(page, "Targets", "Text"), "Pike");
  press(page, "Btn_Choose");
  tick();
  press(ticks, "Btn_Clear");
  press(ticks, "Btn_Sure");
  // Leaving a job with no target at all has to be confirmed, so until then the old choice stays.
  tick();
  EXPECT_EQ(column(page, "Targets", "Text"), "Pike") << "asks first";
  press("NewConfirm", "Buttons/1");
  tick();
  EXPECT_EQ(column(page, "Targets", "Text"), "");
}

TEST_F(JobPage, JobsOfAnHourHaveSettingsOfTheirOwn) {
  open();
  press(page, "Jobs/1");
  EXPECT_EQ(column(page, "Targets", "Text"), "Sing|Dance");
  EXPECT_EQ(column(page, "Options", "Text"), "Thirty");
  press(page, "Targets/1");
  EXPECT_EQ(column(page, "Options", "Text"), "More");
  toggle(page, "Options/0/Toggle");
  EXPECT_TRUE(options(924)[0].setting.isOn());
  press(page, "Btn_Default");
  EXPECT_FALSE(options(924)[0].setting.isOn());
  press("AiFridayBase", "Btn_Quit");
  tick(1);
  open();
  press(page, "Jobs/1");
  EXPECT_EQ(column(page, "Options", "Text"), "More") << "the next time as well";
  // With Sing removed, Dance moves up to place 0 and is chosen there. Once Sing is back, place 0
  // is Sing again, so a choice kept by place would show the wrong options.
  press(page, "Targets/0/Btn_Remove");
  press(page, "Targets/0");
  press(page, "Btn_Choose");
  tick();
  toggle(ticks, "Rows/0/Toggle");
  press(ticks, "Btn_Sure");
  tick();
  EXPECT_EQ(column(page, "Targets", "Text"), "Sing|Dance");
  EXPECT_EQ(column(page, "Options", "Text"), "More") << "another one has come ahead of the chosen one";
}

TEST_F(JobPage, StartsWhatIsSwitchedOn) {
  open();
  floatTexts();
  press(page, "Btn_Start");
  EXPECT_FALSE(assistantIsPlaying()) << "its time is over";
  active();
  // Fish is the only job that is on from the start, so switching it off leaves nothing to play.
  toggle(page, "Jobs/2/Toggle");
  press(page, "Btn_Start");
  EXPECT_FALSE(assistantIsPlaying()) << "nothing is switched on";
  toggle(page, "Jobs/0/Toggle");
  press(page, "Btn_Start");
  EXPECT_TRUE(assistantIsPlaying());
  tick();
  EXPECT_FALSE(isOpen(page));
}

TEST_F(JobPage, GeneralSettingsAreKeptOnceConfirmed) {
  open();
  press(page, "Btn_General");
  tick();
  toggle(ticks, "Rows/1/Toggle");
  // The toggle changes only the open window; the setting itself follows with Btn_Sure.
  EXPECT_TRUE(generalSetting(mainTaskFirst).isOn());
  press(ticks, "Btn_Sure");
  EXPECT_FALSE(generalSetting(mainTaskFirst).isOn());
}

}  // namespace
