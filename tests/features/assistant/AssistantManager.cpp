/*
 * Plays the assistant in a headless game: its icon, window, red dots, stored settings, and its
 * bounty and guild jobs. Messages go in through receive, seconds pass through tick, and the checks
 * read open screens, sent messages, PlayerPrefs and the tasks that headless::tasks() holds. Those
 * tasks are shared with the running job, so a test changes them first and ticks afterwards to let
 * the job notice. forgetSent comes before a check of sentNothing wherever setting up may have sent
 * something itself.
 */
#include "features/assistant/AssistantManager.h"

#include "core/Module.h"
#include "core/StoredCall.h"
#include "core/timer.h"
#include "features/assistant/AssistantJob.h"
#include "headless/Tasks.h"
#include "host/PlayerPrefs.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "schema/TaskManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/player/Me.h"
#include "shared/start/TimeManager.h"
#include "tests/Game.h"

using namespace AssistantManager;

namespace {

// The last column of the first table is whether a job is played by default: 1 for bounties, 0 for
// the guild. The pairs before it are the defaults of a job's options, so [2,0] is option 2,
// switched off.
struct Assistant : InGame {
  Assistant() {
    table(
        "HelperTrusteeshipNew",
        "ID Describe Order Selec Set\n1 Bounties 1 1 [[1,1],[2,0]]\n2 Guild 2 0 [[3,0]]\n22 Dungeons 3 0 "
        "[[8,1]]\n");
    table("HelperSetNew", "Page ID Selec\n4 1 1\n4 2 0\n");
    opens({311});
    receive(msg::GS2U_ActivityOpenList{{{255}}});
    tick();
    forgetSent();
  }
  void value(int64_t type, int64_t index, int64_t value) {
    receive(msg::GS2U_VariantDataSet{.m_variant_type = type, .m_info_list = {{index, value}}});
  }
};

TEST_F(Assistant, ItsIconComesAndGoesWithTheServersSwitch) {
  EXPECT_TRUE(isOpen("AiFridayIcon"));
  ServerSwitchManager::setSwitch(255, false);
  tick();
  EXPECT_FALSE(isOpen("AiFridayIcon"));
  ServerSwitchManager::setSwitch(255, true);
  tick();
  EXPECT_TRUE(isOpen("AiFridayIcon"));
}

TEST_F(Assistant, ItsIconIsBackInTheCityAfterAWedding) {
  ScriptCallHost::TryCloseUIScene("AiFridayIcon");  // as the wedding hall does
  tick();
  ASSERT_FALSE(isOpen("AiFridayIcon"));
  // A tick alone doesn't bring the icon back; it takes the signal that the main menu shows again.
  eventHub::emit(MainMenuManager::shown);
  tick();
  EXPECT_TRUE(isOpen("AiFridayIcon"));
}

TEST_F(Assistant, OthersOpenItsWindowByName) {
  bool closed = false;
  // The first argument picks the page: 2 opens AiFridayLogicB, and without arguments
  // AiFridayLogicA comes up. The second one is called when the window is closed, not when the
  // preview in front of it is.
  callByPath("AiFridayMgr.OpenMainPanel", std::array{Value(2), asValue([&] { closed = true; })});
  tick();
  EXPECT_TRUE(isOpen("AiFridayLogicB"));
  press("AiFridayPreview", "Btn_Quit");
  eventHub::emit(TimeManager::newDay);
  tick();
  EXPECT_FALSE(isOpen("AiFridayPreview"));
  press("AiFridayBase", "Btn_Quit");
  EXPECT_TRUE(closed);
  callByPath("AiFridayMgr.OpenMainPanel");
  tick();
  EXPECT_TRUE(isOpen("AiFridayLogicA"));
}

TEST_F(Assistant, DotsTellOfTheOfferAndOfTodaysReward) {
  EXPECT_TRUE(offerIsRed());
  markOfferSeen();
  EXPECT_FALSE(offerIsRed());
  const auto now = static_cast<int64_t>(timer::time());
  value(1, 181, now + 90);
  EXPECT_TRUE(timeRuns());
  // A second of tolerance, as the clock may move on between the two readings.
  EXPECT_NEAR(double(secondsLeft()), 90, 1);
  EXPECT_TRUE(rewardIsRed());
  EXPECT_TRUE(daySweepIsRed());
  // Bit 3 of value 26 clears the reward's dot. The dot of the day sweep is separate and stays
  // until it is marked as seen.
  value(2, 26, 1 << 3);
  EXPECT_FALSE(rewardIsRed());
  markDaySweepSeen();
  EXPECT_FALSE(daySweepIsRed());
  // An end that is exactly now counts as over.
  value(1, 181, now);
  EXPECT_FALSE(timeRuns());
  EXPECT_EQ(secondsLeft(), 0);
}

TEST_F(Assistant, SettingsAreKeptForEachPlayer) {
  EXPECT_TRUE(jobPlayed(1).isOn());
  EXPECT_FALSE(jobPlayed(2).isOn());
  EXPECT_TRUE(generalSetting(timeLimitedFirst).isOn());
  EXPECT_FALSE(generalSetting(mainTaskFirst).isOn());
  generalSetting(mainTaskFirst).set(true);
  jobPlayed(1).set(false);
  const std::string me = std::to_string(PlayerInfo::me().id);
  // Keys end in the player's ID, which keeps players on one device apart. The fallback of -1 shows
  // that a value was really written, as both 0 and 1 are valid settings.
  EXPECT_EQ(PlayerPrefs::GetInt("AILD_2" + me, -1), 1);
  EXPECT_EQ(PlayerPrefs::GetInt("AILDList_1" + me, -1), 0);
  options(1)[1].setting.set(true);
  options(22, 4)[0].setting.set(false);
  // The key is made of the job and the option, here 1 and 2. Where a second argument is given it
  // goes between them: 22, 4 and 8. The same option under 5 therefore keeps its default, on.
  EXPECT_EQ(PlayerPrefs::GetInt("AILDDungeon_1_2" + me, -1), 1);
  EXPECT_EQ(PlayerPrefs::GetInt("AILDDungeon_22_4_8" + me, -1), 0);
  EXPECT_TRUE(options(22, 5)[0].setting.isOn());

  EXPECT_FALSE(chosenTargets(5)) << "all";
  // Parts that are empty or no numbers are skipped when the list is read.
  PlayerPrefs::SetString("AILDDungeonList_5" + me, "3|12||x");
  EXPECT_EQ(chosenTargets(5), (List<int64_t>{3, 12}));
  chooseTargets(5, {});
  // An empty choice is stored as "0", since an absent entry already means that everything is
  // chosen.
  EXPECT_EQ(PlayerPrefs::GetString("AILDDungeonList_5" + me), "0");
  EXPECT_EQ(chosenTargets(5), List<int64_t>{}) << "none";
}

TEST_F(Assistant, BountiesAreHandedToTheHostWhileAnyAreLeft) {
  auto& tasks = headless::tasks();
  tasks.bounty = HostTaskManager::Task{61};
  value(2, 78, 20);
  startJobs({{1, true}});
  tick(1), tick(1);
  EXPECT_EQ(tasks.working, 61);
  // At 20 the rest still costs 10. At 21 nothing is left to pay for, and the next tick ends the
  // job.
  EXPECT_EQ(AssistantJob::find(1)->definition.restCosts(), (Cost{1000, 10}));
  value(2, 78, 21);
  EXPECT_EQ(AssistantJob::find(1)->definition.restCosts(), (Cost{1000, 0}));
  tick(1);
  EXPECT_EQ(JobRunner::job(), 0);
}

TEST_F(Assistant, GuildTasksAreTakenWorkedOnAndTheirRewardsClaimed) {
  table("GuildTaskNew", "ID Part NeedYB\n1 1 5\n2 1 6\n3 2 7\n");
  auto& tasks = headless::tasks();
  startJobs({{2, true}});
  tick(1), tick(1);
  EXPECT_TRUE(sentNothing()) << "without a guild";
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_career = 1004, .m_level = 80, .m_guildID = 7});
  forgetSent();
  startJobs({{2, true}});
  tick(1), tick(1), tick(1);
  sent<msg::U2GS_AcceptGuildTask>();
  EXPECT_TRUE(sentNothing()) << "one, until its answer has come";
  receive(msg::GS2U_AcceptGuildTaskRet{});
  tasks.guildSchedule = 1, tasks.guild = HostTaskManager::Task{71};
  tick(1);
  EXPECT_EQ(tasks.working, 71);
  // The schedule is one past the three tasks, so all are done. Part 1 has been claimed already,
  // which leaves part 2 to ask for.
  tasks.guildSchedule = 4, tasks.guild.reset(), tasks.partRewards = {1};
  tick(1);
  EXPECT_EQ(sent<msg::U2GS_GetGuildTaskPartReward>().m_part_id, 2);
  tasks.partRewards = {1, 2};
  receive(msg::GS2U_GetGuildTaskPartRewardRet{});
  tick(1);
  EXPECT_EQ(JobRunner::job(), 0);
}

TEST_F(Assistant, GuildTasksAreFinishedAtOnceOnceThereIsOne) {
  table("GuildTaskNew", "ID Part NeedYB\n1 1 5\n2 1 6\n3 2 7\n");
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_career = 1004, .m_level = 80, .m_guildID = 7});
  forgetSent();
  const auto finish = AssistantJob::find(2)->definition.finishRest;
  // An answer that no request of finishRest led to. The task it announces isn't in the schedule
  // yet, so asking for another has to wait; after eleven seconds without it the wait is given up.
  receive(msg::GS2U_AcceptGuildTaskRet{});
  finish();
  EXPECT_TRUE(sentNothing()) << "one that was accepted on the page of all tasks is still to come";
  tick(11);
  finish();
  sent<msg::U2GS_AcceptGuildTask>();
  tick(1);
  receive(msg::GS2U_AcceptGuildTaskRet{.m_err_code = 5});
  tick(1);
  EXPECT_TRUE(sentNothing()) << "none was given";
  finish();
  sent<msg::U2GS_AcceptGuildTask>();
  tick(1);
  EXPECT_TRUE(sentNothing()) << "the server still works on it";
  receive(msg::GS2U_AcceptGuildTaskRet{});
  tick(0.3);
  finish();
  tick(1);
  EXPECT_TRUE(sentNothing()) << "it hasn't come yet";
  // The task shows up only now, and the finish that was asked for before goes out with its number.
  headless::tasks().guildSchedule = 1;
  tick(1);
  EXPECT_EQ(sent<msg::U2GS_QuickCompleteGuildTask>().m_cur_rid, 1);
}

TEST_F(Assistant, GuildTasksThatAreRefusedLetOtherJobsPlay) {
  table("GuildTaskNew", "ID Part NeedYB\n1 1 5\n2 1 6\n");
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_career = 1004, .m_level = 80, .m_guildID = 7});
  headless::tasks().bounty = HostTaskManager::Task{61};
  value(2, 78, 20);
  startJobs({{2, true}, {1, true}});
  forgetSent();
  for (int64_t second = 0; second < 12; ++second) {
    tick(1);
    // Answers only while the guild job plays, so that a refusal can't reach the bounties. After
    // repeated refusals the runner has to move on within twelve seconds.
    if (JobRunner::job() == 2) receive(msg::GS2U_AcceptGuildTaskRet{.m_err_code = 5});
  }
  EXPECT_EQ(JobRunner::job(), 1);

  headless::tasks().guildSchedule = 3;  // both tasks are done, and the reward of their part waits
  startJobs({{2, true}, {1, true}});
  forgetSent();
  // The claim is answered without an error, but partRewards never gains the part. Without a limit
  // the job would claim the same reward over and over.
  for (int64_t second = 0; second < 12; ++second) {
    tick(1);
    receive(msg::GS2U_GetGuildTaskPartRewardRet{});
  }
  EXPECT_EQ(JobRunner::job(), 1) << "the server gives none";
}

}  // namespace
