/*
 * Plays the dungeon features from the outside: server messages go in through receive, buttons are
 * pressed on named panels, and the requests, texts and screens that follow are checked. One
 * fixture fills small config tables, starts a session and tells a first state of story progress,
 * from which each test sets out. The tests then change that state with further messages, so the
 * order of messages, ticks and presses within a test matters. Story dungeons with their sweeps,
 * resets and ways back take up most of it, followed by elite, team and treasure dungeons and the
 * ways in from other features.
 */
#include "shared/dungeons/story/StoryDungeonManager.h"

#include "core/Module.h"
#include "features/rooms/RoomManager.h"
#include "headless/GameStates.h"
#include "headless/MapTriggers.h"
#include "headless/Networker.h"
#include "headless/Screens.h"
#include "headless/Tasks.h"
#include "schema/DungeonManager.h"
#include "schema/GameMessageManager.h"
#include "schema/ItemBags.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "schema/TreasureDungeons.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/dungeons/DungeonWays/fightNews.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/dungeons/hub/TreasureDungeons.h"
#include "shared/dungeons/story/EliteDungeonManager.h"
#include "shared/items/ItemWayManager.h"
#include "shared/menu/SpotButtonManager.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/gates.h"
#include "shared/start/SessionManager.h"
#include "shared/ways/JumpTarget.h"
#include "tests/Game.h"
#include "tests/wayFrom.h"

using namespace StoryDungeonManager;

namespace {

// The figures below carry through the tests, so changing one cell can break an expectation far
// down. Where a test needs other prices, limits or jumps, it calls table again for itself.
struct Story : Game {
  Story() {
    // In EntryCond, [1,1,60] asks for level 60 and [1,3,1101] for a win in 1101. CleanItem is the
    // price of a sweep: [[7001,1]] means one ticket 7001, [[0,2]] two of the usual ticket. The
    // last number of Consume is the energy, 12 for 9401. Among the story dungeons only 1101 has a
    // Model, on which the choice of the best dungeon depends.
    table(
        "DungeonBaseNew",
        "ID Type Oder MapID MaxTime UnlockTask Model EntryCond Consume DungeonName CleanItem ShowItem\n"
        "1101 1 [1,1,1] 1101 3 0 [[7]] [] [[1,2,0,6]] Gate [[7001,1]] []\n"
        "1102 1 [1,2,1] 1102 3 55 [] [[1,1,60],[1,3,1101],[1,1,50]] [[1,2,0,6]] Mill [[0,2]] []\n"
        "1201 1 [2,1,1] 1201 5 0 [] [] [[1,2,0,8]] Road [] []\n"
        "4001 4 [1,1,0] 4001 3 0 [] [[0,3,1101],[0,1,90]] [[1,3,0,2]] Crypt [] "
        "[[0,1],[1005,2],[0,3],[1005,7001]]\n"
        "4002 4 [1,2,0] 4002 3 0 [] [[0,3,1102]] [] Vault [] []\n"
        "4003 4 [1,3,0] 4003 3 0 [] [[0,3,1201]] [] Cave [] []\n"
        "2310001 23 [1,1,0] 2310001 3 0 [] [] [] Ogre [] []\n"
        "9401 15 [1,1,1] 9401 2 0 [] [] [[1,2,0,12]] Wolf [] []\n"
        "9402 15 [1,2,1] 9402 2 0 [] [] [] Abbot [] []\n"
        "1710001 17 [1,1,1] 1710001 0 0 [] [] [] Urn [] []\n"
        "1710009 17 [1,2,1] 1710009 0 0 [] [] [] Idol [] []\n");
    // Star holds the stars each box asks for, and boxes are counted from 1: in chapter 1 the first
    // needs 2 stars and the second 5. The chapter starts with 5 stars, so both are within reach.
    table(
        "DungeonChapter",
        "Type Chapter MaxOder Star DunInitID\n1 1 2 [2,5] [1101]\n1 2 2 [3] [1201]\n15 1 1 [] [9401]\n");
    table("Mapsetting", "ID MapAi Type\n2000000 999 0\n1101 1 1\n1102 1 1\n9401 15 1\n");
    table("Jump", "ID OpenAction\n3 195\n");
    text("Task55", "Wolves");
    // Task 56 points at 1201 in chapter 2, which the player hasn't reached, so a test can see the
    // pointer held back. Task 55 is the one that 1102 names in UnlockTask.
    table("Task", "ID task_name target_num mapid\n55 Task55 1 0\n56 On 1 1201\n");
    // Row 3 limits the resets of a dungeon in a day. With 2 allowed, no reset made leaves 2, and 3
    // made leave 0 rather than -1.
    table("vipFun", "ID VIP0\n3 2\n");
    // Step is the number of the reset about to be made: the first costs 20 and the second 30. A
    // player who has made one reset therefore pays 30 for the next.
    table("ConsumptionTime", "ID Step CostCurrType CostCurrCons\n1 1 0 20\n1 2 0 30\n");
    // Dun1NumMax gives a story dungeon 3 runs a day; fights are counted against it.
    table("globalSetup", "ID Param\nDun1Diff4 100\nDun1NumMax 3\n");
    callFeature("FBManager.FBInit");
    SessionManager::beginSession();
    receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 60, .m_energy = 20});
    receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{.m_activityID = 106}}});
    opens({9, 43, 56, 195});
    // The player has come as far as 1102 with 1101 behind them, and among the elite dungeons as
    // far as 9401. That is why 1201 and 9402 are still closed at the start of a test.
    receive(msg::GS2U_CopyMapProgress{{{1, 1102, 1101}, {15, 9401, 0}}});
    receive(msg::GS2U_GetMainCopyMapInfo{
        {{.m_chapterID = 2},
         {.m_chapterID = 1,
          .m_starNum = 5,
          .m_dungeonInfoList = {
              {.m_dungeonID = 1102},
              {.m_dungeonID = 1101, .m_bestTime = 40, .m_selfFightCount = 1, .m_starsIndexList = {1, 2}}}}}});
  }
  // Answers the request for the elite list with 9401 alone. The argument is the number of fights
  // already made there today.
  void elites(int64_t fights = 0) {
    receive(
        msg::GS2U_GetExcellenceDungeonInfoResult{{{.m_dungeonID = 9401, .m_selfFightCount = fights}}, {}});
  }
};

TEST_F(Story, OneChapterIsBroughtUpToDateAndTheOthersStay) {
  // Stars are one more than the indexes listed: {1, 2} gives 3, and {1} further down gives 2. A
  // dungeon without a best time or indexes has 0.
  EXPECT_EQ(starsOf(1101), 3);
  EXPECT_EQ(starsOf(1102), 0);
  EXPECT_EQ(DungeonWays::lastWithAllStars(), 1101);
  // News about one dungeon drops its chapter and asks for that chapter only. Until the answer
  // comes chapter(1) finds nothing, so callers must be ready for a missing chapter, while chapter
  // 2 stays readable.
  receive(msg::GS2U_MainDungeonInfo{1102});
  EXPECT_EQ(sent<msg::U2GS_GetSpecMainCopyMapInfo>().m_chapterIDList, List<int64_t>{1});
  EXPECT_FALSE(chapter(1));
  EXPECT_TRUE(chapter(2));
  receive(msg::GS2U_GetMainCopyMapInfo{
      {{.m_chapterID = 1,
        .m_dungeonInfoList = {
            {.m_dungeonID = 1102,
             .m_selfFightCount = 4,
             .m_resetSelfFightCount = 3,
             .m_starsIndexList = {1}}}}}});
  // Chapter 1 was put back while chapter 2 was there already, and still comes first: the list
  // keeps to the chapter number, not to the order of arrival.
  EXPECT_EQ(allChapters().front().m_chapterID, 1);
  EXPECT_EQ(starsOf(1102), 2);
  // With 4 fights against 3 runs, this count stops at 0 while storyRunsLeft gives the bare
  // difference, 3 - 4 = -1. The two can't be swapped for one another without care.
  EXPECT_EQ(runsLeftToday(1102), 0);
  EXPECT_EQ(DungeonWays::storyRunsLeft(1102), -1);
  EXPECT_EQ(resetsLeftToday(1102), 0);
  EXPECT_EQ(resetsLeftToday(1101), 2);
  constexpr double day = 86400;
  tick(day + 10);  // each day brings new runs
  sent<msg::U2GS_GetMainCopyMapInfo>();
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000000});
  for (int sets = 0; sets < 2; ++sets)  // once for the login, once for a new day
    receive(msg::GS2U_VariantDataSetAll{.m_variant_type = 2});
  sent<msg::U2GS_GetMainCopyMapInfo>();
}

// Levels and locks are told apart. At level 59 the level text speaks up, yet whyLocked finds
// nothing, because progress already reaches 1102. Once that progress is forgotten, the task is
// named first and the fight before it only after the task is done.
TEST_F(Story, ADungeonTellsWhatMustBeDoneFirst) {
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 59});
  EXPECT_EQ(missingLevels(1102), "You need level 60.");
  EXPECT_EQ(missingLevels(1101), "");
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 49});
  // 49 is below both level conditions of 1102, and the texts are joined in the order of the table
  // with nothing in between. At 59 only the one for 60 remains.
  EXPECT_EQ(missingLevels(1102), "You need level 60.You need level 50.");
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 59});
  EXPECT_FALSE(whyLocked(1102));
  DungeonManager::forgetAccount();
  EXPECT_EQ(whyLocked(1102), "After the task [Wolves]");
  receive(msg::GS2U_TaskCompleteList{{55}});
  EXPECT_EQ(whyLocked(1102), "Win the fight before this one first.");
  DungeonManager::forgetAccount();
  EXPECT_EQ(whyLocked(1102), "After the task [Wolves]") << "another account hasn't done it";
}

TEST_F(Story, BoxesWaitUntilTheyAreTaken) {
  receive(msg::GS2U_MainCopyMapTip{{{.m_chapterID = 1, .m_isConqRed = 1}, {.m_chapterID = 2, .m_isRed = 1}}});
  // A tip changes only the chapters it names. Chapter 2 comes without its mark and loses it, while
  // chapter 1 isn't mentioned and keeps its conquest reward.
  receive(msg::GS2U_MainCopyMapTip{{{.m_chapterID = 2}}});
  EXPECT_EQ(chaptersWithConquestReward(), List<int64_t>{1});
  EXPECT_TRUE(chaptersWithBox().empty());

  DungeonWays::openStoryBox();  // the second one of the first chapter
  tick();
  EXPECT_EQ(read("FBRewardPanel", "Text"), "For 5★");
  press("FBRewardPanel", "Btn_Get");
  EXPECT_EQ(sent<msg::U2GS_OpenChapterBox>().m_index, 2);
  press("FBRewardPanel", "Btn_Quit");  // the player doesn't wait for the answer
  // The answer has to count even though the panel that asked is closed. It doesn't carry the new
  // state itself, so the chapter is asked for again and the game goes on waiting until that
  // arrives.
  receive(msg::GS2U_OpenChapterBoxResult{});
  EXPECT_EQ(sent<msg::U2GS_GetSpecMainCopyMapInfo>().m_chapterIDList, List<int64_t>{1});
  EXPECT_TRUE(headless::net::isWaiting()) << "until the new state is there";
  receive(msg::GS2U_GetMainCopyMapInfo{{{.m_chapterID = 1, .m_starNum = 5, .m_boxIndexList = {2}}}});
  DungeonWays::StoryBoxPanel.Open({1, 2});
  EXPECT_TRUE(sees("FBRewardPanel", "Taken"));
  EXPECT_EQ(DungeonWays::chapterWithBox(), 0);
}

TEST_F(Story, TheScreensPointAtWhatWasAskedForAndAtTheTask) {
  int returned = 0;
  // With 0 the list of chapters opens. The callback belongs to that outer screen: leaving a
  // chapter only uncovers the list, and leaving the list calls back.
  DungeonWays::openMainStory(0, [&] { ++returned; });
  tick();
  press("PlotMainPanel", "List/0");
  tick();
  press("MainLineMainPanel", "Btn_Quit");
  EXPECT_EQ(returned, 0);
  press("PlotMainPanel", "Btn_Quit");
  EXPECT_EQ(returned, 1);

  headless::tasks().main = HostTaskManager::Task{56};
  // The same argument takes a dungeon or a chapter. 1102 leads to chapter 1 and is remembered as
  // the dungeon asked for; 2 below is a chapter and clears that memory to 0.
  DungeonWays::openMainStory(1102);
  EXPECT_EQ(DungeonManager::marks().lastChapter, 1);
  EXPECT_EQ(DungeonWays::pointedDungeons().askedDungeon, 1102);
  EXPECT_EQ(DungeonWays::pointedDungeons().dungeonOfTask, 1102) << "no further than the player has come";
  DungeonWays::openMainStory(2);
  EXPECT_EQ(DungeonManager::marks().lastChapter, 2);
  EXPECT_EQ(DungeonWays::pointedDungeons().askedDungeon, 0);

  EXPECT_EQ(DungeonWays::bestDungeon(), 1101);  // it shows a model, others don't
  DungeonWays::openBestDungeon();
  tick();
  EXPECT_EQ(read("MainLineChallagePanel", "Dungeon/Name"), "Gate");
}

TEST_F(Story, NothingLeadsToTheBestDungeonBeforeThereIsOne) {
  DungeonWays::openMainStory(0);
  tick();
  EXPECT_TRUE(sees("PlotMainPanel", "Btn_Best"));
  // Takes the progress back and tells 1101 without a best time or stars, so no dungeon qualifies
  // any more. The button has to vanish while the screen stays open.
  receive(msg::GS2U_CopyMapProgress{{{1, 0, 0}}});
  receive(msg::GS2U_GetMainCopyMapInfo{{{.m_chapterID = 1, .m_dungeonInfoList = {{.m_dungeonID = 1101}}}}});
  tick();
  EXPECT_FALSE(sees("PlotMainPanel", "Btn_Best"));
}

TEST_F(Story, ADungeonIsFoughtSweptAndResetWhenThePlayerCan) {
  constexpr auto panel = "MainLineChallagePanel";
  DungeonWays::openStoryDungeon(1201);  // not reached yet
  tick();
  EXPECT_FALSE(isOpen(panel));
  DungeonWays::openStoryDungeon(1102);
  tick();
  // 1102 has no stars, so a sweep is refused before tickets matter. Fighting it is allowed all the
  // same.
  press(panel, "Btn_Sweep");
  EXPECT_EQ(floatTexts(), "Only three stars let you sweep it.");
  press(panel, "Btn_Challenge");
  EXPECT_EQ(sent<msg::U2GS_EnterCopyMap>().m_dungeonID, 1102);
  DungeonWays::openStoryDungeon(1101);
  tick();
  press(panel, "Btn_Sweep");
  EXPECT_EQ(floatTexts(), "You lack sweep tickets.");
  ItemWayManager::go({.jumpId = 3});
  EXPECT_FALSE(isOpen(panel)) << "the way leads past it";
  DungeonWays::openStoryDungeon(1101);
  tick();
  // Exactly the one ticket 7001 that a sweep of 1101 costs. The second press comes before any
  // answer, when the bag still shows the ticket, so the sweep under way is what must hold it back.
  receive(msg::GS2U_item_bag_change{1, 100, 0, {{.m_id = 9, .m_cfg_id = 7001, .m_amount = 1}}, {}});
  forgetSent();
  press(panel, "Btn_Sweep");
  press(panel, "Btn_Sweep");
  EXPECT_EQ(sent<msg::U2GS_MopUpCopyMap>().m_dungeonID, 1101);
  EXPECT_TRUE(sentNothing()) << "tickets are paid once";
  receive(msg::GS2U_MopUpCopyMapResult{.m_dungeonID = 1101, .m_exp = 5});
  press("ChallengeNormalSettlePanel", "Btn_1");
  receive(msg::GS2U_GainConqAwardResult{.m_index = 1, .m_dungeonID = 1101});
  EXPECT_EQ(floatTexts(), "The reward is yours.");
  EXPECT_EQ(sent<msg::U2GS_GetSpecMainCopyMapInfo>().m_chapterIDList, List<int64_t>{1});

  // All 3 runs are used and one reset is made. The reset doesn't raise the limit: 3 fights still
  // leave 0 runs. The next reset is the second, priced at 30, which is just what the player gets
  // below.
  receive(msg::GS2U_GetMainCopyMapInfo{
      {{.m_chapterID = 1,
        .m_dungeonInfoList = {{.m_dungeonID = 1101, .m_selfFightCount = 3, .m_resetSelfFightCount = 1}}}}});
  press(panel, "Btn_Challenge");
  EXPECT_EQ(floatTexts(), "You have no runs left today.");
  receive(msg::GS2U_currency_list{{{0, 30}}});
  press(panel, "Btn_Reset");
  tick();
  press("NewConfirm", "Buttons/1");
  EXPECT_EQ(sent<msg::U2GS_ResetMainFightCount>().m_dungeonID, 1101);
}

// The player agrees to a price, and the reset may only go out if that price still holds. Holding 5
// of currency 0 against a price of 20, they are asked twice, first about the reset and then about
// diamonds, and the state can change in between.
TEST_F(Story, AResetCostsWhatThePlayerWasTold) {
  table("vipFun", "ID VIP0\n3 5\n");
  table("ConsumptionTime", "ID Step CostCurrType CostCurrCons\n1 1 0 20\n1 2 0 300\n");
  receive(msg::GS2U_currency_list{{{0, 5}, {11, 900}}});
  auto tell = [this](int64_t resets) {
    receive(msg::GS2U_GetMainCopyMapInfo{
        {{.m_chapterID = 1,
          .m_dungeonInfoList = {
              {.m_dungeonID = 1101, .m_selfFightCount = 3, .m_resetSelfFightCount = resets}}}}});
    tick();
  };
  tell(0);
  DungeonWays::openStoryDungeon(1101);
  // With 1, a reset made elsewhere lifts the price from 20 to 300 before the second answer, so
  // nothing may be sent. With 0 the price is unchanged and the request goes out.
  for (const int64_t resets : {1, 0}) {  // made elsewhere before the player agrees
    tell(0);
    press("MainLineChallagePanel", "Btn_Reset");
    for (int i = 0; i < 2; ++i) {  // first the reset, then paying with diamonds
      tick();
      if (i) tell(resets);
      forgetSent();
      press("NewConfirm", "Buttons/1");
    }
    EXPECT_EQ(sentNothing(), resets == 1);
  }
}

// The table ends at step 2 while 5 resets are allowed. With 3 made, the fourth has no row of its
// own and costs what step 2 does, 30 of currency 11: 29 are too few, 30 are enough.
TEST_F(Story, ResetsBeyondTheLastPriceCostAsMuchAsThatOne) {
  table("vipFun", "ID VIP0\n3 5\n");
  table("ConsumptionTime", "ID Step CostCurrType CostCurrCons\n1 1 0 20\n1 2 11 30\n");
  receive(msg::GS2U_GetMainCopyMapInfo{
      {{.m_chapterID = 1,
        .m_dungeonInfoList = {{.m_dungeonID = 1101, .m_selfFightCount = 3, .m_resetSelfFightCount = 3}}}}});
  DungeonWays::openStoryDungeon(1101);
  tick();
  const auto resets = [&](int64_t diamonds) {
    receive(msg::GS2U_currency_list{{{0, 90}, {11, diamonds}}});
    forgetSent();
    press("MainLineChallagePanel", "Btn_Reset");
    tick();
    press("NewConfirm", "Buttons/1");
  };
  resets(29);
  EXPECT_TRUE(sentNothing());
  EXPECT_EQ(floatTexts(), "You don't have enough of it.");
  tick();
  back();
  resets(30);
  EXPECT_EQ(sent<msg::U2GS_ResetMainFightCount>().m_dungeonID, 1101);
  // A refused reset leaves the count at 3. Only an answer without an error raises it, as the end
  // of this test shows with 4.
  receive(msg::GS2U_ResetMainFightCountResult{7});
  EXPECT_EQ(resetsMade(1101), 3);
  tick(3);
  floatTexts();
  press("MainLineChallagePanel", "Btn_Reset");
  tick();
  // Arrives while the question is open and tells 1101 without any fights. Agreeing now would pay
  // for runs the player already has, so the state is looked at again on the press.
  receive(msg::GS2U_GetMainCopyMapInfo{{{.m_chapterID = 1, .m_dungeonInfoList = {{.m_dungeonID = 1101}}}}});
  forgetSent();
  press("NewConfirm", "Buttons/1");
  EXPECT_TRUE(sentNothing()) << "all runs are there again";

  receive(msg::GS2U_GetMainCopyMapInfo{
      {{.m_chapterID = 1,
        .m_dungeonInfoList = {{.m_dungeonID = 1101, .m_selfFightCount = 3, .m_resetSelfFightCount = 3}}}}});
  resets(30);
  receive(msg::GS2U_ResetMainFightCountResult{});
  EXPECT_EQ(resetsMade(1101), 4);
  EXPECT_FALSE(sees("MainLineChallagePanel", "Btn_Reset"))
      << "its runs are there, before the chapter is told anew";
}

// 1102 names its ticket as [0,2], where 0 stands for item 1100029 and 2 is the amount. Three stars
// are given first, as otherwise the sweep would fail before the tickets are counted.
TEST_F(Story, ATicketWithoutANumberIsTheUsualOne) {
  constexpr auto panel = "MainLineChallagePanel";
  receive(msg::GS2U_GetMainCopyMapInfo{
      {{.m_chapterID = 1,
        .m_dungeonInfoList = {{.m_dungeonID = 1102, .m_bestTime = 40, .m_starsIndexList = {1, 2}}}}}});
  for (const int64_t tickets : {1, 2}) {
    DungeonWays::openStoryDungeon(1102);
    receive(
        msg::GS2U_item_bag_change{1, 100, 0, {{.m_id = 9, .m_cfg_id = 1100029, .m_amount = tickets}}, {}});
    tick();
    forgetSent();
    press(panel, "Btn_Sweep");
    EXPECT_EQ(sentNothing(), tickets == 1);
    tick();
    if (tickets == 1) back(), tick();
  }
}

// Holds the way back of the latest jump to 9990, so that a test can return from there whenever it
// likes. Each further jump replaces it.
Callback<> fromElsewhere;
const JumpTarget elsewhere{{9990}, [](const JumpRequest& to) { fromElsewhere = to.back; }};

TEST_F(Story, WhereverThePlayerLooksForTicketsTheyStillComeBackToWhereTheyBegan) {
  constexpr auto panel = "MainLineChallagePanel";
  table("Jump", "ID OpenAction\n4 9990\n");
  opens({56, 9990});
  int returned = 0;
  // Presses sweep without tickets, jumps away through row 4 and comes back. The dungeon panel must
  // be closed during the trip, or the return would prove nothing.
  const auto looksForTickets = [&] {
    press(panel, "Btn_Sweep");
    ItemWayManager::go({.jumpId = 4});
    EXPECT_FALSE(isOpen(panel));
    fromElsewhere();
    tick();
  };
  DungeonWays::openStoryDungeon(1101, [&] { ++returned; });
  tick();
  // The dungeon was opened directly here, so the return may bring back only the dungeon and must
  // keep its callback. In the second half the list and the chapter lay below, and they have to be
  // there again, with the callback still tied to the list.
  looksForTickets();
  EXPECT_FALSE(isOpen("MainLineMainPanel")) << "it didn't lie below";
  press(panel, "Btn_Quit");
  EXPECT_EQ(returned, 1);

  DungeonWays::openMainStory(0, [&] { ++returned; });
  tick();
  press("PlotMainPanel", "Btn_Best");
  tick();
  looksForTickets();
  press(panel, "Btn_Quit");
  tick();
  press("MainLineMainPanel", "Btn_Quit");
  EXPECT_EQ(returned, 1);
  press("PlotMainPanel", "Btn_Quit");
  EXPECT_EQ(returned, 2);
}

// The refusal carries no dungeon number, so it has to be matched to the sweep that was asked for.
// Two types of dungeon are tried, 1 and 23.
TEST_F(Story, ARefusedSweepSaysWhyEvenIfTheAnswerNamesNoDungeon) {
  table("ErrorMessage", "ID ErrorString\n7 closed");
  for (int64_t dungeon : {1101, 2310001}) {
    sweepDungeon(dungeon);
    receive(msg::GS2U_MopUpCopyMapResult{.m_result = 7});
    EXPECT_EQ(floatTexts(), "closed") << dungeon;
  }
}

TEST_F(Story, EliteDungeonsShowInTheHubWhenTheyWereAskedFor) {
  constexpr auto panel = "EliteCopyPanel";
  // A quiet request only refreshes the data: its answer must not open a screen. One whose answer
  // is lost must not silence the later answer for the hub either.
  askForElitesQuietly();
  elites();
  EXPECT_FALSE(isOpen(panel));
  elites();  // the player has closed the hub
  EXPECT_FALSE(isOpen(panel));
  askForElitesQuietly();  // its answer is lost
  DungeonHubManager::openHubTab(DungeonHubManager::elite);
  tick();
  receive(msg::GS2U_ActiveExtendDungeonInfo{});
  elites();
  EXPECT_TRUE(isOpen(panel));
  EXPECT_EQ(read(panel, "Dungeon/Name"), "Wolf");
  EXPECT_EQ(read(panel, "Dungeon/Energy"), "Costs 12 of 20 energy");
  press(panel, "List/1/9402/Image");
  EXPECT_FALSE(sees(panel, "Dungeon/Energy")) << "it costs none";
  press(panel, "Btn_Challenge");
  EXPECT_EQ(floatTexts(), "Win the one before it first.");
  press(panel, "List/0/9401/Image");
  // The key tells whether the cell is still the same one. A change event may refresh its content
  // but must not build it anew, or a press begun on it would be lost.
  auto cell = [=] { return headless::findScreen(panel).child("List/0/9401").key(); };
  const auto before = cell();
  eventHub::emit(StoryDungeonManager::changed);
  EXPECT_EQ(cell(), before) << "a finger may rest on it";
  press(panel, "Btn_Challenge");
  EXPECT_EQ(sent<msg::U2GS_EnterExceCopyMap>().m_dungeonID, 9401);

  // An answer counts for the dungeon of its request, even if another one is chosen by now.
  receive(msg::GS2U_MopUpCopyMapResult{.m_dungeonID = 9401});
  // Two sweeps use up the two runs of an elite dungeon. The answers count for 9401 by the number
  // they carry.
  receive(msg::GS2U_MopUpCopyMapResult{.m_dungeonID = 9401});
  EXPECT_EQ(runsLeftToday(9401), 0);
  EXPECT_EQ(resetPrice(9401), (PriceLadder::Costs{{1000, 20}}));
  // The answer to a reset names no dungeon, so the request has to remember 9401 while the choice
  // moves on to 9402. Once it is counted, the two runs are back and the price goes from the first
  // step, 20, to the second, 30.
  resetRuns(9401);
  EliteDungeonManager::chooseElite(9402);
  receive(msg::GS2U_ResetMainFightCountResult{});
  EXPECT_EQ(resetsMade(9402), 0);
  EXPECT_EQ(runsLeftToday(9401), 2);
  EXPECT_EQ(resetPrice(9401), (PriceLadder::Costs{{1000, 30}}));
}

TEST_F(Story, TheBestEliteDungeonIsTheLastWithRunsLeft) {
  constexpr auto panel = "EliteCopyPanel";
  DungeonHubManager::openHubTab(DungeonHubManager::elite);
  tick();
  receive(msg::GS2U_ActiveExtendDungeonInfo{});
  elites();
  auto reach = [&](int64_t id) { receive(msg::GS2U_CopyMapProgress{{{15, id, 0}}}); };
  // The button is pressed before the counts arrive, so the choice has to rest on the fresh list.
  // With two runs each, (0, 1) leaves one in 9402, which wins once it is reached; (1, 2) leaves
  // none there and falls back to 9401.
  auto best = [&](int64_t firstRuns, int64_t secondRuns) {
    press(panel, "Btn_Best");
    receive(msg::GS2U_GetExcellenceDungeonInfoResult{
        {{.m_dungeonID = 9401, .m_selfFightCount = firstRuns},
         {.m_dungeonID = 9402, .m_selfFightCount = secondRuns}},
        {}});
    return read(panel, "Dungeon/Name");
  };
  EXPECT_EQ(best(0, 1), "Wolf") << "the other one isn't open yet";
  reach(9402);
  EXPECT_EQ(best(0, 1), "Abbot");
  EXPECT_EQ(best(1, 2), "Wolf");
}

TEST_F(Story, AnEliteDungeonIsSweptSeveralTimesInOneGo) {
  constexpr std::string_view panel = "EliteCopyPanel", sweep = "ECSweepPanel";
  DungeonHubManager::openHubTab(DungeonHubManager::elite);
  tick();
  receive(msg::GS2U_ActiveExtendDungeonInfo{});
  // Sets the energy and tells 9401 as won, then presses sweep. At 12 energy a run, 23 pays for
  // one, which is requested at once; 24 pays for two, which opens the panel and sends nothing yet.
  const auto opens = [&](int64_t energy) {
    receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 60, .m_energy = energy});
    receive(msg::GS2U_GetExcellenceDungeonInfoResult{{{.m_dungeonID = 9401, .m_bestTime = 9}}, {}});
    forgetSent();
    press(panel, "Btn_Sweep");
  };
  opens(23);  // enough for one run
  EXPECT_EQ(sent<msg::U2GS_MopUpCopyMap>().m_dungeonID, 9401);
  receive(msg::GS2U_MopUpCopyMapResult{.m_result = 7});
  opens(24);
  tick();
  EXPECT_TRUE(sentNothing());
  // One round of the series: a request must be out, its answer is given, and the ticks let the
  // next one start. Runs go out one after another, each waiting for the answer before it.
  const auto run = [&](const msg::GS2U_MopUpCopyMapResult& reply) {
    EXPECT_EQ(sent<msg::U2GS_MopUpCopyMap>().m_dungeonID, 9401);
    receive(reply);
    tick(4);
  };
  press(sweep, "Btn_Sweep");
  run({.m_result = 7});
  EXPECT_TRUE(sentNothing()) << "a refusal ends it";
  press(sweep, "Btn_Sweep");
  run({.m_dungeonID = 9401, .m_exp = 5});
  run({.m_dungeonID = 9401, .m_exp = 6});
  EXPECT_TRUE(sentNothing());
  EXPECT_EQ(column(sweep, "Runs", "Name"), "Run 1|Run 2");
  EXPECT_FALSE(sees(sweep, "Btn_Sweep"));
  EXPECT_FALSE(isOpen("ChallengeNormalSettlePanel"));

  press(sweep, "Btn_Quit");
  opens(24);
  tick();
  press(sweep, "Btn_Sweep");
  // The first request is already on its way when the player stops. Its answer still counts as one
  // run, but no second request follows.
  press(sweep, "Btn_Stop");
  run({.m_dungeonID = 9401, .m_exp = 5});
  EXPECT_TRUE(sentNothing()) << "the player has stopped it";
  EXPECT_EQ(read(sweep, "Count/Text"), "1");
}

// The result of an elite fight is held until the elite list has been refreshed. Losing the
// connection doesn't drop it: back on the map the list is asked for again, and its arrival shows
// the victory.
TEST_F(Story, AnEliteFightEndsOnceItsListHasCome) {
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 9401});
  tick();
  receive(
      msg::GS2U_CopyMapSettleAccounts{.m_dungeonType = 15, .m_dungeonID = 9401, .m_isWin = 1, .m_exp = 5});
  EXPECT_FALSE(isOpen("ChallengeNormalSettlePanel"));
  sent<msg::U2GS_GetExcellenceDungeonInfo>();
  headless::loseConnection();
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 9401});
  tick();
  sent<msg::U2GS_GetExcellenceDungeonInfo>();
  elites(1);
  EXPECT_EQ(read("ChallengeNormalSettlePanel", "Title"), "Victory");

  receive(msg::GS2U_CopyMapSettleAccounts{.m_dungeonType = 15, .m_dungeonID = 9401});
  // Leaving the map this way gives up the held result. Otherwise the list of a later fight would
  // bring up the outcome of this one.
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000000});  // before the list of elite dungeons
  tick();
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 9401});
  tick();
  elites(1);
  EXPECT_FALSE(isOpen("ChallengeNormalSettlePanel")) << "that was another fight";
  receive(msg::GS2U_CopyMapSettleAccounts{.m_dungeonType = 15, .m_dungeonID = 9401});
  // An error in place of the list must release the result too, or the player would wait for a
  // panel that never comes.
  receive(msg::GS2U_GenErrorNotify{7});
  EXPECT_EQ(read("ChallengeNormalSettlePanel", "Title"), "Defeat") << "the list was refused";
}

TEST_F(Story, WhoCallsOthersByTheChatGoesThereThemselves) {
  constexpr auto panel = "TeamChallPanel";
  int64_t left = 0, back = 0;
  const WayBack way{[&] { ++left; }, [&] { ++back; }};
  receive(msg::GS2U_CopyMapFightCount{.m_enterCount = 1});
  forgetSent();
  // Without runs the call ends at once: no request goes out and the screen beneath isn't left. The
  // check comes before the way is used.
  DungeonWays::callTeamByChat(4001, way);
  EXPECT_EQ(floatTexts(), "You have no runs left there.");
  EXPECT_TRUE(left == 0 && sentNothing());
  receive(msg::GS2U_CopyMapFightCount{.m_enterCount = 2});
  DungeonWays::callTeamByChat(4001, way);
  receive(msg::GS2U_GetTeamCopyMapInfoResult{});
  EXPECT_EQ(sent<msg::U2GS_TeamCopyMapInvite>().m_inviteType, 3);
  EXPECT_TRUE(isOpen(panel));
  EXPECT_TRUE(sees(panel, "Btn_Rooms"));
  press(panel, "Btn_Quit");
  EXPECT_TRUE(left == 1 && back == 1);
  // 4003 needs 1201, which isn't won, so there is no call for a team, yet the team list is still
  // asked for. When that is refused as well, the way back has to run.
  DungeonWays::callTeamByChat(4003, way);
  EXPECT_EQ(floatTexts(), "Another dungeon comes first.");
  sent<msg::U2GS_GetTeamCopyMapInfo>();
  receive(msg::GS2U_GenErrorNotify{7});
  EXPECT_EQ(back, 2) << "whoever is refused isn't left without a screen";
}

TEST_F(Story, TeamDungeonsTellWhetherTheyAreOpen) {
  constexpr auto panel = "TeamChallPanel";
  DungeonWays::openTeamDungeons(0);
  sent<msg::U2GS_GetTeamCopyMapInfo>();
  receive(msg::GS2U_GetTeamCopyMapInfoResult{});
  RoomManager::openRooms(4001);
  tick();
  EXPECT_TRUE(isOpen("SquardListPanel")) << "also before the player has won one";
  receive(msg::GS2U_GetTeamCopyMapInfoResult{{{.m_dungeonID = 4002, .m_bestTime = 9}}});
  EXPECT_EQ(read(panel, "List/0/grade/Text"), "From level 90 on");
  EXPECT_TRUE(sees(panel, "List/0/lock"));
  // ShowItem of 4001 has four entries, two marked 0 and two marked 1005. Only the two for the
  // player's career may show.
  EXPECT_EQ(headless::findScreen(panel).child("List/0/drop").children().size(), 2u)
      << "what this career gets";
  EXPECT_FALSE(sees(panel, "List/0/passed"));
  EXPECT_TRUE(sees(panel, "List/1/passed"));
  back();
  press(panel, "List/1/Button");
  EXPECT_EQ(DungeonManager::marks().lastTeamDungeon, 4002);
}

TEST_F(Story, TreasureDungeonsOpenOneAfterTheOther) {
  int returned = 0;
  TreasureDungeons::openScreen([&] { ++returned; });
  // Opening the screen again without a callback must not wipe out the first one, which is still
  // expected to run once at the end.
  TreasureDungeons::openScreen({}, 1710001);
  receive(msg::GS2U_GetFabaoDungeonInfoResult{});
  press("FaBaoFB", "List/1");
  EXPECT_EQ(floatTexts(), "Win the one before it first.");
  // The numbers come in falling order, but the second place in the list still belongs to 1710009.
  receive(msg::GS2U_GetFabaoDungeonInfoResult{.m_dungeon_list = {1710009, 1710001}});
  press("FaBaoFB", "List/1");
  EXPECT_EQ(sent<msg::U2GS_EnterCopyMap>().m_dungeonID, 1710009);
  press("FaBaoFB", "Btn_Quit");
  EXPECT_EQ(returned, 1);
  DungeonManager::forgetAccount();
  receive(msg::GS2U_GetFabaoDungeonInfoResult{});
  press("FaBaoFB", "List/1");
  EXPECT_EQ(floatTexts(), "Win the one before it first.");
}

// Other features open these screens by number, by a task or by an item.
TEST_F(Story, EveryWayInLeadsToItsScreen) {
  table("Item", "ID Name GetWay\n2001 Herb [10001,10002]\n");
  table(
      "SpecialJump",
      "ID Type OpenAction Parm\n10001 1 56 [[1101,0],[1102,0]]\n10002 2 43 [[9402,0],[9401,0]]\n");
  ItemWayManager::show(2001);
  tick();
  // The table names 9402 before 9401, yet Wolf is listed ahead of Abbot. The press on the third
  // way below relies on this order.
  EXPECT_EQ(
      column("GainWayPanel", "Ways", "Desc"),
      "Dungeon: Gate|Dungeon: Mill|Elite dungeon: Wolf|Elite dungeon: Abbot");
  press("GainWayPanel", "Ways/0/Btn_Go");
  tick();
  EXPECT_EQ(read("MainLineChallagePanel", "Dungeon/Name"), "Gate");
  press("MainLineChallagePanel", "Btn_Quit");
  ItemWayManager::show(2001);
  tick();
  press("GainWayPanel", "Ways/2/Btn_Go");
  tick();
  EXPECT_TRUE(isOpen("AcquireMainPanel"));
  EXPECT_EQ(chosenElite(), 9401);
  press("AcquireMainPanel", "Btn_Quit");

  // This picks 1102, the furthest one reached, and not 1101, which is the best dungeon by virtue
  // of its model.
  CommonUI::openWayIn(202);  // the highest dungeon, with potions for energy
  tick();
  EXPECT_EQ(read("MainLineChallagePanel", "Dungeon/Name"), "Mill");
  EXPECT_TRUE(isOpen("QuickUseVitPanel"));

  const std::pair<int64_t, const char*> places[] = {
      {2, "ArtifactFB"}, {20, "HavoFB"}, {23, "AcquireMainPanel"}};
  for (auto [kind, screen] : places) {
    headless::standAt(kind);
    SpotButtonManager::pressSpotButton();
    tick();
    EXPECT_TRUE(isOpen(screen)) << kind;
  }
  for (int i = 0; i < 5; ++i) back();  // closes the potions, the dungeon, its chapter, the story and the hub
  press("HavoFB", "Btn_Quit");
  EXPECT_TRUE(isOpen("ExperiencePanel"));
  headless::standAt(1, 1101);  // the gate of a dungeon
  SpotButtonManager::pressSpotButton();
  tick();
  tick();
  EXPECT_EQ(read("MainLineChallagePanel", "Dungeon/Name"), "Gate");
}

TEST_F(Story, AFightLeadsBackToTheChapterThatShowsAgain) {
  DungeonWays::openMainStory(1);
  tick();
  DungeonWays::openStoryDungeon(1102);
  tick();
  // Takes the way out of the open dungeon, as a fight would, and hands its back to another
  // chapter. Showing chapter 2 overwrites the last chapter, so going back must restore the mark
  // and the title along with the panel.
  const WayBack way = wayFrom("MainLineChallagePanel");
  way.leave();
  DungeonWays::openMainStory(2, way.back);
  tick();
  press("MainLineMainPanel", "Btn_Quit");
  tick();
  EXPECT_TRUE(isOpen("MainLineChallagePanel"));
  EXPECT_EQ(DungeonManager::marks().lastChapter, 1);
  EXPECT_EQ(read("MainLineMainPanel", "Title"), "Chapter 1");
}

}  // namespace
