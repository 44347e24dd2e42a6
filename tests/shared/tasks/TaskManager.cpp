/*
 * Drives the task screens as a player would: a test fills tables, changes the state behind tasks()
 * or receives server messages, lets time pass, then presses buttons and reads the labels or the
 * requests that go out. State written directly through tasks() reaches an open screen after
 * TaskManager::changed or a similar notice, so several tests emit it by hand. Many requests and
 * screens follow a tick later, which makes the ticks between steps part of the order. The cases
 * cover guild stages and their rewards, bounties, red marks, chapters, flights, the folded strip
 * and equipment that is turned in.
 */
#include "shared/tasks/TaskManager.h"

#include "core/eventHub.h"
#include "core/timer.h"
#include "headless/GameStates.h"
#include "headless/Tasks.h"
#include "schema/EquipManager.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerValueManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "tests/Game.h"
#include "tests/tapAgain.h"

namespace {

using headless::tasks;
using TaskManager::GuildTasks;

// The tables that most cases share. A test that calls table() again for the same name works with
// its own rows from then on, as the equipment cases do with Task.
struct TaskTest : InGame {
  TaskTest() : InGame(80, [] { table("globalSetup", "ID Param\nSellWarning 4\n"); }) {
    table(
        "Task",
        "ID task_name Desc type target_num reward_chapter target_type ItemAward exp GuildExp\n"
        "1 Wolves About1 0 3 [[4,9,9]] 0 [[0,1,500,1,2],[7,1,501,0,1],[0,2,11,1,30]] [[1,70]] 5\n"
        "2 Bears About2 0 3 [[4,8,9]] 0 [] [] 0\n"
        "7 Wood About7 7 1 [] 74 [] [] 0\n");
    table("TaskChapter", "ID chaptername chapterslogan\n5 Chapter5 Motto5");
    // The prices of the first two parts are powers of two, so a sum shows which tasks went into
    // it: 6 can be made of 2 and 4 alone.
    table(
        "GuildTaskNew",
        "ID Part NeedYB\n1 1 1\n2 1 2\n3 1 4\n4 2 8\n5 2 16\n6 2 32\n7 3 1\n8 3 1\n9 3 1\n10 3 1\n");
  }
};

TEST_F(TaskTest, TheGuildsTasksComeInStages) {
  // The schedule is the ID of the task that is due, and 0 counts like 1. At 2, tasks 2 and 3 of
  // the part are left, for 2 + 4 = 6. At 4 the second part begins, with three tasks for 8 + 16 +
  // 32 = 56, and its first ID is 4. At 11 the ten tasks are done: nothing is left, and the part
  // reads 4, one past the last.
  const std::pair<int64_t, GuildTasks> cases[] = {
      {0, {3, 7, 1, 3, 1, 3, 1}},   {2, {2, 6, 1, 3, 1, 3, 2}},  {4, {3, 56, 4, 3, 2, 3, 4}},
      {10, {1, 1, 7, 4, 3, 3, 10}}, {11, {0, 0, 0, 0, 4, 3, 1}},
  };
  for (const auto& [schedule, stage] : cases) {
    tasks().guildSchedule = schedule;
    EXPECT_EQ(TaskManager::guildTaskStage(), stage) << schedule;
  }

  // The loop has left the schedule at 11, so the three parts are complete. Their rewards keep the
  // mark red until the IDs of all three stand among those taken.
  opens({168});
  ServerSwitchManager::setSwitch(65, true);
  EXPECT_TRUE(TaskManager::guildTasksAreRed());
  tasks().partRewards = {1, 2, 3};
  EXPECT_FALSE(TaskManager::guildTasksAreRed());
}

TEST_F(TaskTest, TheLastOfAStageOffersItsReward) {
  receive(msg::PlayerBasePropertyChanged{.m_index = 47, .m_value = 7});  // a member of a guild
  forgetSent();
  table("GuildTaskPart", "ID\n1\n2\n");
  opens({168});
  // Task 2 isn't the last of its part, so completing one here must not ask anything. With the
  // schedule at 3, the end of part 1, the same call brings up the question.
  tasks().guildSchedule = 2;
  headless::completeTask(7);
  tick(2);
  EXPECT_FALSE(isOpen("NewConfirm"));
  tasks().guildSchedule = 3;
  headless::completeTask(7);
  tick(2);
  press("NewConfirm", "OK");
  tick();
  press("TaskChapterPanel", "Parts/0/Btn_Take");
  EXPECT_EQ(sent<msg::U2GS_GetGuildTaskPartReward>().m_part_id, 1);
  receive(msg::GS2U_GetGuildTaskPartRewardRet{});

  // With the schedule at 3 one task of the part is left, and its NeedYB of 4 is the whole price.
  money(11, 4);
  press("TaskChapterPanel", "Btn_Quit");
  tasks().guild = {.id = 7};
  TaskManager::openChapters(3);
  EXPECT_EQ(read("TaskChapterPanel", "Btn_FinishAll"), "Finish the whole part (4 diamonds)");
  money(11, 400);
  // The price rises from 4 to 1 + 2 + 4 = 7 just before the tap. The money would be enough, so it
  // is the new price that has to hold the request back.
  tasks().guildSchedule = 1;  // all three tasks of the part are left again
  eventHub::emit(TaskManager::changed);
  tapAgain("TaskChapterPanel", "Guild/Btn_FinishAll");
  EXPECT_TRUE(sentNothing()) << "it costs more, which nobody has read yet";
  // Back at the price that was on the button before, one press is enough, and the request names
  // the schedule, 3.
  tasks().guildSchedule = 3;
  eventHub::emit(TaskManager::changed);
  press("TaskChapterPanel", "Finish at once (4 diamonds)");
  EXPECT_EQ(sent<msg::U2GS_QuickCompleteGuildTask>().m_cur_rid, 3);

  ServerSwitchManager::setSwitch(65, true);
  // Server time moves on by 86400 seconds, one day, and the panel isn't opened anew. The mark for
  // a first visit of the day must stay away all the same.
  timer::set_cur_ser_time(timer::time());
  tick();
  timer::set_cur_ser_time(timer::time() + 86400);
  tick(2);
  EXPECT_FALSE(TaskManager::guildTasksAreRed()) << "the player has spent the night there";
}

TEST_F(TaskTest, WhoeverHasNoGuildHasNoTaskToTakeThere) {
  opens({168});
  TaskManager::openChapters(TaskManager::guildPage);
  // The page is already open when the guild changes, so the button has to follow the property,
  // both on joining (7) and on leaving (0).
  for (const int64_t guild : {7, 0}) {
    receive(msg::PlayerBasePropertyChanged{.m_index = 47, .m_value = guild});
    tick(1);
    EXPECT_EQ(sees("TaskChapterPanel", "Guild/Btn_Accept"), guild != 0);
  }
}

TEST_F(TaskTest, PlayersReadTheTextsThatATaskNames) {
  // Row 1 of Task holds the keys Wolves and About1. The page must show what the text table has
  // under them and not the keys.
  text("Wolves", "Drive them away");
  text("About1", "Wolves are at the gate.");
  opens({178});
  tasks().bounty = {.id = 1};
  TaskManager::openChapters(2);
  tick();
  EXPECT_EQ(read("TaskChapterPanel", "Tasks/0/Name"), "Drive them away");
  EXPECT_EQ(read("TaskChapterPanel", "Tasks/0/Desc"), "Wolves are at the gate.");
}

TEST_F(TaskTest, EachFiveBountiesHaveAReward) {
  table("Item", "ID Name\n501 Cheese\n502 Wine\n");
  table("BountyTaskPart", "ID ItemAward\n1 [[1,99,0,1,501,0,1]]\n2 [[1,99,0,1,502,0,1]]\n");
  opens({178});
  TaskManager::openChapters(2);
  // Variant 78 is the number of the bounty under way, so one less is done, though not below 0.
  // Number 5 still belongs to the first five and their Cheese; number 6 means that 5 are done, and
  // the reward of the second row shows.
  for (auto [current, done, reward] : {std::tuple(0, "0", "Cheese"), {5, "4", "Cheese"}, {6, "5", "Wine"}}) {
    receive(msg::GS2U_VariantDataSet{2, {{78, int64_t(current)}}});
    eventHub::emit(TaskManager::changed);
    EXPECT_EQ(read("TaskChapterPanel", "Bounties/Done"), done);
    EXPECT_NE(headless::show().find(reward), std::string::npos) << current;
  }

  tasks().bounty = {.id = 9};
  // The price is 150 and the player has 149 bound diamonds, so the last one has to come from the
  // other currency, of which there is exactly 1. That needs the player's consent first.
  money(0, 149);
  money(11, 1);
  eventHub::emit(TaskManager::changed);
  press("TaskChapterPanel", "Finish them all (150 bound diamonds)");
  tick();
  // Whatever went out up to here is dropped, so the request found below is known to come from the
  // OK.
  forgetSent();
  press("NewConfirm", "OK");  // a diamond stands in
  EXPECT_EQ(sent<msg::U2GS_BountyTaskFastFinish>(), (msg::U2GS_BountyTaskFastFinish{1, 9}));
}

TEST_F(TaskTest, WhatWasEarnedIsSeenOnTheWayToIt) {
  receive(msg::PlayerBasePropertyChanged{.m_index = 47, .m_value = 7});  // a member of a guild
  table("GuildTaskNew", "ID Part NeedYB\n1 1 1\n2 1 1\n3 2 1\n");
  table("GuildTaskPart", "ID\n1\n2\n");
  opens({168, 178});
  ServerSwitchManager::setSwitch(65, true);
  // Gives 0 to 2: one for the mark on the button that leads to all tasks, one for the mark on the
  // page's own button. The tick comes first so that the screens have redrawn.
  auto reds = [this](std::string_view page) {
    tick(1);
    const std::string shown = headless::show();
    return std::ranges::count_if(
        std::array{str("[All tasks] (!)"), str("[ ] ", page, " (!)")},
        [&](auto button) { return shown.find(button) != std::string::npos; });
  };
  TaskManager::openChapters(TaskManager::guildPage);  // for the first time today
  press("TaskChapterPanel", "Story");
  EXPECT_EQ(reds("Bounties"), 0);
  receive(msg::GS2U_VariantDataSet{2, {{79, 1}}});
  EXPECT_EQ(reds("Bounties"), 2);
  // This clears the mark on the button to all tasks too; otherwise the counts for the guild below
  // would start from 1 and not from 0.
  receive(msg::GS2U_VariantDataSet{2, {{79, 0}}});

  // Part 1 has two tasks here. While its second one is still under way the reward isn't earned;
  // with no task under way it is, and both marks show until part 1 stands among those taken.
  tasks().guildSchedule = 2;
  tasks().guild = {.id = 9};
  EXPECT_EQ(reds("Guild"), 0);
  tasks().guild.reset();  // the last of its part is done
  EXPECT_EQ(reds("Guild"), 2);
  tasks().partRewards = {1};
  EXPECT_EQ(reds("Guild"), 0);
}

TEST_F(TaskTest, ChaptersAreAnnounced) {
  text("Chapter5", "The harbour");
  // Task 2 carries [[4,8,9]] and task 1 [[4,9,9]]. Only the one whose last two numbers agree
  // completes chapter 4, and so the name of chapter 5 appears.
  headless::completeTask(2);
  tick(1);
  EXPECT_FALSE(isOpen("TaskChapterAnim"));
  headless::completeTask(1);
  tick(1);
  EXPECT_EQ(read("TaskChapterAnim", "text_Title"), "The harbour");
  tick(5);
  EXPECT_FALSE(isOpen("TaskChapterAnim"));
}

TEST_F(TaskTest, RewardsAreThoseOfThePlayer) {
  // Writes each cell as item, x and number, with a b if it is bound, so one comparison covers
  // content, order and binding.
  auto told = [](const List<ItemCellData>& cells) {
    std::string all;
    for (const auto& cell : cells)
      all += str(cell.m_itemId, "x", cell.m_itemNum, cell.m_bind.value_or(0) ? "b " : " ");
    return all;
  };
  // Of ItemAward, the entry that starts with 7 isn't for this player. The entry with a 2 in second
  // place turns 11 into item 1011. The 70 of exp follows as item 100 and the 5 of GuildExp as item
  // 108.
  EXPECT_EQ(told(TaskManager::rewards(*TaskData.Get(1))), "500x2b 1011x30 100x70 108x5 ");
  table("GuildTaskPart", "ID ItemAward GuildExp\n1 [[1,50,0,1,500,0,1],[51,99,0,1,501,0,1]] 7\n");
  const auto part = GuildTaskPartData.Get(1);
  // An entry begins with a range: 80 lies in 51 to 99 and not in 1 to 50, hence 501 alone. Passing
  // true leaves out the guild's experience, item 108.
  EXPECT_EQ(told(TaskManager::rewards(*part)), "501x1 108x7 ");
  EXPECT_EQ(told(TaskManager::rewards(*part, true)), "501x1 ");
}

TEST_F(TaskTest, AFlightEndsWhereTheTaskGoesOn) {
  bool arrived = false;
  // The callback must wait: the server's reply alone doesn't run it, but half a second later it
  // has run.
  TaskManager::setFlight(7, false, [&] { arrived = true; });
  receive(msg::GS2U_TaskFlyToDestRet{});
  EXPECT_FALSE(arrived);
  tick(0.5);
  EXPECT_TRUE(arrived);
  // With true in second place the reply itself turns automatic on, without a tick, and the scene
  // is told about the task.
  TaskManager::setFlight(7, true);
  receive(msg::GS2U_TaskFlyToDestRet{});
  EXPECT_TRUE(tasks().automatic);
  EXPECT_EQ(headless::scene().hostRequests.back(), "last task type 7");
}

TEST_F(TaskTest, AGuideAboutATaskUnfoldsTheStrip) {
  table("Guide", "ID change_ui\n5 6");
  tasks().main = {.id = 1};
  TaskManager::TaskStripPanel.Open(true);
  EXPECT_FALSE(sees("MainMenutaskPanel", "Tasks/0"));
  callFeature("GuideTask.OnShowGuide", {5});
  EXPECT_TRUE(sees("MainMenutaskPanel", "Tasks/0"));
}

TEST_F(TaskTest, TheStripStaysUnfoldedOnTheNextMap) {
  tasks().main = {.id = 1};
  TaskManager::TaskStripPanel.Open(true);
  // One press unfolds the strip, the next folds it. After each, the panel is closed and opened
  // again, and the new one must look like the old.
  for (bool unfolded : {true, false}) {
    press("MainMenutaskPanel", "Btn_Open");
    TaskManager::TaskStripPanel.Close();
    TaskManager::TaskStripPanel.Open(true);
    EXPECT_EQ(sees("MainMenutaskPanel", "Tasks/0"), unfolded);
  }
}

TEST_F(TaskTest, OneLeadsToWhatThePlayerWears) {
  table("Task", "ID type target_type\n4 0 64");
  own(801);
  TaskManager::openTarget(4);
  tick();
  EXPECT_TRUE(isOpen("PlayerMainPanel"));
}

TEST_F(TaskTest, EquipmentIsTurnedIn) {
  table("Task", "ID type target_num target_type\n7 7 1 74\n8 6 1 74\n");
  // Row 7 has type 7 and row 8 has type 6; the button to buy the way out belongs to the first
  // alone.
  for (auto [task, canPay] : {std::pair(7, true), {8, false}}) {  // a task of the guild, and a bounty
    tasks().guild = {.id = 7};
    HostTaskManager::DealTask(task);
    tick();
    EXPECT_TRUE(sees("TurnInEquipmentPanel", "NotHavePanel"));
    EXPECT_EQ(sees("TurnInEquipmentPanel", "NotHavePanel/Btn_Buy"), canPay);
    // The panel still shows task 7, but the guild's current task is now 9. A purchase would count
    // for that one, so the button has to go while the panel stays open.
    tasks().guild = {.id = 9};
    headless::tellTasksChanged();
    tick();
    EXPECT_FALSE(sees("TurnInEquipmentPanel", "NotHavePanel/Btn_Buy")) << "the next one would be paid for";
    press("TurnInEquipmentPanel", "Btn_Quit");
  }
}

TEST_F(TaskTest, APreciousPieceIsTurnedInOnlyOnceThePlayerIsSure) {
  table(
      "Item",
      "ID Name ItemType DetailedType Order BagType Character\n901 Axe 8 1 5 1 2\n902 Sword 8 1 5 1 2\n");
  table("EquipBase", "ID Order\n901 5\n902 5\n");
  HostTaskManager::DealTask(7);
  tick();
  EXPECT_TRUE(sees("TurnInEquipmentPanel", "NotHavePanel"));
  const int64_t sword = own(902), axe = own(901);  // the player has bought them meanwhile
  // The two pieces have the same Order, so it is m_character, 5 against 3, that makes the sword
  // the more precious one: it stands second and asks before it goes.
  receive(msg::GS2U_EqUpdate{
      {{.m_equid = sword, .m_cfg_id = 902, .m_character = 5},
       {.m_equid = axe, .m_cfg_id = 901, .m_character = 3}}});
  tick();
  // In the first round the sword moves from bag 1 to bag 9, where worn pieces lie, between the
  // question and the OK, so nothing may be sent. The check for silence in the second round proves
  // that too. The sword is back by then, and this OK sends it.
  for (bool isWorn : {true, false}) {  // by the time the player agrees
    press("TurnInEquipmentPanel", "Pieces/1/Btn_Give");
    tick();
    if (isWorn) receive(msg::GS2U_item_bag_transfer{0, 1, {sword}, 9});
    EXPECT_TRUE(sentNothing());
    press("NewConfirm", "OK");
    if (isWorn) receive(msg::GS2U_item_bag_transfer{0, 9, {sword}, 1});
    tick();
  }
  EXPECT_EQ(sent<msg::U2GS_TaskTurnInEquipment>().m_equipID, sword);
  // The axe stands first and goes without a question.
  HostTaskManager::DealTask(7);
  tick();
  press("TurnInEquipmentPanel", "Pieces/0/Btn_Give");
  EXPECT_EQ(sent<msg::U2GS_TaskTurnInEquipment>().m_equipID, axe) << "the least precious stands first";
}

// The way out of the panel runs from the missing item 1011 through its GetWay 7 to row 7 of Jump,
// which opens function 182.
TEST_F(TaskTest, WhoeverCantPayForItsEndComesBackToATask) {
  table("Item", "ID Name GetWay\n1011 Diamonds [7]\n");
  table("Jump", "ID OpenAction\n7 182\n");
  opens({182});
  tasks().guild = {.id = 7};
  tasks().guildSchedule = 3;
  HostTaskManager::DealTask(7);
  tick();
  press("TurnInEquipmentPanel", "Btn_Buy");
  tick();
  press("GainWayPanel", "Btn_Go");
  tick();
  EXPECT_FALSE(isOpen("TurnInEquipmentPanel"));
  press("PlayerBasePanel", "Btn_Quit");
  tick();
  EXPECT_FALSE(isOpen("TaskChapterPanel"));
  // The panel must be a working one after the way back: with enough money the same button now
  // sends the request and closes it.
  money(11, 400);
  press("TurnInEquipmentPanel", "Btn_Buy");
  sent<msg::U2GS_QuickCompleteGuildTask>();
  EXPECT_FALSE(isOpen("TurnInEquipmentPanel"));
}

}  // namespace
