/*
 * Tests the demon square from its page in the dungeon hub to the screen that ends a fight. Counts
 * of runs come from the server, and the page lets the player merge several into one fight for
 * passes and diamonds. A merge has to be agreed with the server before it counts, so many tests
 * change, refuse or cancel it while a request is under way. Others cover the lock on the entry,
 * lost connections and detours to other screens. The treasure dungeons appear as well, since they
 * keep their runs in the same way.
 */
#include "core/Module.h"
#include "core/eventHub.h"
#include "core/timer.h"
#include "features/trials/square/DemonSquareManager.h"
#include "headless/Battle.h"
#include "headless/Buffs.h"
#include "headless/GameStates.h"
#include "headless/Networker.h"
#include "headless/Screens.h"
#include "headless/Tasks.h"
#include "headless/Widgets.h"
#include "schema/DemonSquareManager.h"
#include "schema/DungeonHubManager.h"
#include "schema/DungeonManager.h"
#include "schema/GameMessageManager.h"
#include "schema/HoardManager.h"
#include "schema/ShopManager.h"
#include "schema/StoryDungeonManager.h"
#include "schema/TaskManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/group/HoardManager.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/player/Currencies.h"
#include "shared/screens/SharedScreens.h"
#include "tests/Game.h"
#include "tests/tapAgain.h"

namespace {

using namespace DemonSquareManager;

constexpr int64_t mainCity = 2000000;

struct Square : InGame {
  explicit Square(int64_t level = 80) : InGame(level) {
    opens({165, 180});
    for (int64_t activity : {154, 58}) ServerSwitchManager::setSwitch(activity, true);
    // A run in the square takes one item 77, and at most 4 runs merge. Among the treasure
    // dungeons, the first needs level 50, the second a win in the first and level 90, the third a
    // win in the second and level 80.
    table(
        "DungeonBaseNew",
        "ID Type MaxTime EntryCond Consume DungeonName\n2370001 25 4 [] [[1,1,77,1],[1,3,23,1]] Square\n"
        "2390001 26 4 [[1,1,50]] [[1,3,23,1]] Hoard\n2390002 26 4 [[1,3,2390001],[1,1,90]] [] Vault\n"
        "2390003 26 4 [[1,3,2390002],[1,1,80]] [] Pit");
    text("DemonSquare_Desc2", "too few");
    text("DemonSquare_Desc24", "none left");
    text("DemonSquare_Desc28", "too dear");
    text("DemonSquare_Desc29", "too many");
    text("DemonSquare_Desc78", "too low");
    text("AutoExport1624", "from {0} on");
  }
  // Tells how many runs the day allows and how many are used. The tick lets the screens react.
  void has(int64_t max, int64_t used = 0) {
    receive(msg::GS2U_DungeonTeamExpInfo{.m_maxFightCount = max, .m_fightCount = used});
    tick();
  }
  // Follows the order of the real exchange: the tab is asked for, the hub learns which tabs it
  // has, and then the runs fill the page.
  void visit(int64_t max) {
    DungeonHubManager::openHubTab(DungeonHubManager::demonSquare);
    tick();
    receive(msg::GS2U_ActiveExtendDungeonInfo{});
    has(max);
  }
  void enter(int64_t map) {
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = map});
    tick(0.5);
  }
  void ends() {
    receive(msg::GS2U_TeamCopyMapSettleAccounts{.m_dungeonType = mapAI, .m_isWin = 1});
    tick();
  }
  // Leads up to the offer to buy a pass: the player has none, a shop sells item 77 as goods 5 for
  // 10 diamonds, and the player owns just that much. The offer appears only after the shop's goods
  // have arrived.
  void offersPass() {
    table("ItemShortcutShop", "ID ShopId\n77 1");
    money(CurrencyType::diamonds, 10);
    visit(5);
    press("DemonSquarePanel", "Btn_Enter");
    const msg::ShopGoodsRecord pass{
        .m_shopDataID = 5,
        .m_item = {.m_itemDataID = 77},
        .m_currency1 = {.m_currencyType = 11, .m_price = 10}};
    receive(msg::GS2U_GetShopDataInfoRet{.m_data_list = {{1, 100, {pass}}}});
    tick();
  }
  // Both take the request out of what was sent, so a later check for nothing sent sees what came
  // after it.
  int64_t merged() { return sent<msg::U2GS_mergeFightCount>().m_mergeTimes; }
  int64_t entered() { return sent<msg::U2GS_enterDungeonTeamExp>().m_mergeTimes; }
};

TEST_F(Square, OpensOnlyOnItsTab) {
  // Runs that come without the tab being asked for light the red dot but must not open the page.
  has(2);
  EXPECT_FALSE(isOpen("DemonSquarePanel"));
  EXPECT_TRUE(DungeonHubManager::isTabRed(DungeonHubManager::demonSquare));
  visit(2);
  EXPECT_TRUE(isOpen("DemonSquarePanel"));
  has(2, 2);
  EXPECT_FALSE(DungeonHubManager::isTabRed(DungeonHubManager::demonSquare));
  EXPECT_EQ(read("DemonSquarePanel", "Runs"), "<color=#F00000>2/2</color>");
  // One bought run raises the maximum from 2 to 3 without a new count from the server, and the
  // text turns from red to green.
  receive(msg::GS2U_buyDungeonFightCountResult{.m_dungeonID = mapID, .m_times = 1});
  EXPECT_EQ(read("DemonSquarePanel", "Runs"), "<color=#00F000>2/3</color>");
}

TEST_F(Square, ItsLessonIsAStepOnlyOfTheTaskThatLedThere) {
  constexpr int64_t lesson = 2910002;
  auto reported = [] {
    // Counts without demanding a record, since none is expected here. The first report was already
    // taken out by the check before.
    return std::ranges::count(
        headless::net::sentRecords(), msg::U2GS_TaskProgressUpdate::id, &headless::Record::id);
  };
  headless::tasks().main = {.id = 4000000};
  enter(lesson);
  EXPECT_EQ(sent<msg::U2GS_TaskProgressUpdate>().m_taskID, 4000000);
  headless::tasks().main = {.id = 4000001};
  // The player comes back to the lesson through a reconnection while another task is current. That
  // task didn't lead there, so it must not be reported as having moved on.
  headless::scene().reconnected = true;
  enter(lesson);
  EXPECT_EQ(reported(), 0);
}

TEST_F(Square, OffersPassesToWhoComesForThem) {
  enter(mapID);
  ends();
  enter(mainCity);
  // The last argument carries the wish for passes through the replies that follow, so that the
  // ways to get them open without a press.
  DungeonHubManager::openHubTab(DungeonHubManager::demonSquare, {}, 2);
  tick();
  has(2);  // the hub has asked for the runs, for its red dot, before it knows its tabs
  receive(msg::GS2U_ActiveExtendDungeonInfo{});
  has(2);
  tick();
  EXPECT_TRUE(isOpen("GainWayPanel"));
}

TEST_F(Square, RunsAreMerged) {
  own(77, 9);
  money(CurrencyType::boundDiamonds, 20);
  visit(5);
  toggle("DemonSquarePanel", "Tog_Merge");
  // The first run is free of diamonds and each further one costs 10: four make 30, three make 20.
  EXPECT_EQ(read("MergeNumberPanel", "Cost"), "30") << "four, as many as the dungeon allows";
  press("MergeNumberPanel", "Btn_More");
  EXPECT_EQ(floatTexts(), "too many");
  press("MergeNumberPanel", "Btn_Less");
  // Three runs need three passes, and the page shows the chosen number before it is confirmed.
  EXPECT_EQ(read("DemonSquarePanel", "Passes"), "<color=#00F000>9/3</color>");
  press("MergeNumberPanel", "Btn_Sure");
  EXPECT_EQ(merged(), 3);
  receive(msg::GS2U_mergeFightCountResult{.m_mergeTimes = 3});
  EXPECT_FALSE(isOpen("MergeNumberPanel"));
  EXPECT_EQ(runs().runsAtOnce(), 3);

  // Three runs would cost 20. With 19 left, entering falls back to a single run instead of
  // failing.
  money(CurrencyType::boundDiamonds, 19);
  press("DemonSquarePanel", "Btn_Enter");
  EXPECT_EQ(entered(), 1) << "it can't be paid any more";
  toggle("DemonSquarePanel", "Tog_Merge");
  receive(msg::GS2U_mergeFightCountResult{.m_mergeTimes = 1});  // the answer to an earlier request
  press("MergeNumberPanel", "Btn_Cancel");
  EXPECT_EQ(runs().runsAtOnce(), 1);
}

TEST_F(Square, WhoeverEntersBeforeTheyAreAskedHowManyRunsOnce) {
  own(77, 9);
  money(CurrencyType::boundDiamonds, 90);
  visit(5);
  // The number dialogue is open but nothing has been agreed, so entering takes one run, and the
  // second tap sends nothing more.
  toggle("DemonSquarePanel", "Tog_Merge");
  tapAgain("DemonSquarePanel", "Btn_Enter");
  EXPECT_EQ(entered(), 1);
}

TEST_F(Square, NoMoreRunsAreMergedThanAreLeft) {
  own(77, 9);
  money(CurrencyType::boundDiamonds, 90);
  visit(5);
  toggle("DemonSquarePanel", "Tog_Merge");
  press("MergeNumberPanel", "Btn_Sure");
  // Five runs are left, but the dungeon table caps a merge at 4.
  EXPECT_EQ(merged(), 4);
  receive(msg::GS2U_mergeFightCountResult{.m_mergeTimes = 4});
  // The agreed merge stays at 4 while just 2 runs are left; the request must carry the smaller
  // number.
  has(2);  // a new day
  press("DemonSquarePanel", "Btn_Enter");
  EXPECT_EQ(entered(), 2);
}

TEST_F(Square, MergedRunsArentForgottenOnADetour) {
  own(77, 9);
  visit(5);
  toggle("DemonSquarePanel", "Tog_Merge");
  press("MergeNumberPanel", "Btn_Less");
  // Wraps an empty detour of its own, so leaving and returning concern just the screens that are
  // open.
  const WayBack way = leavingAll({[] {}, [] {}});
  way.leave();
  way.back();
  EXPECT_EQ(read("MergeNumberPanel", "Btn_Count"), "<color=#00F000>3</color>");
  EXPECT_EQ(runs().runsAtOnce(), 3);
  detours::cover(0);
  // The host closes the dialogue without the player's answer. Unlike on the detour, the chosen
  // number is dropped here.
  ScriptCallHost::TryCloseUIScene("MergeNumberPanel");
  tick();
  EXPECT_EQ(runs().runsAtOnce(), 1) << "nobody has agreed to it";
}

TEST_F(Square, WhoeverLacksPassesThatNoShopSellsReadsThat) {
  visit(5);
  forgetSent();
  // No row of ItemShortcutShop names a shop for the pass, so there is no offer to wait for and the
  // reason is told at once.
  press("DemonSquarePanel", "Btn_Enter");
  tick();
  EXPECT_EQ(floatTexts(), "No shop sells the item 77");
  EXPECT_FALSE(isOpen("GainWayPanel")) << "the player hasn't asked for it";
  EXPECT_TRUE(sentNothing());
}

TEST_F(Square, WhoeverLacksPassesMayBuyThem) {
  offersPass();
  press("NewConfirm", "Buttons/1");
  EXPECT_EQ(sent<msg::U2GS_ShopBuyNew>().m_buy_list[0].m_shopDataID, 5);
  forgetSent();
  // The purchase was made in order to enter, so its acknowledgement sends the entry without
  // another press.
  receive(msg::GS2U_ShopBuyAckNew{});
  EXPECT_EQ(entered(), 1);
}

TEST_F(Square, NobodyBuysAPassThatHasComeMeanwhile) {
  offersPass();
  forgetSent();
  // The pass arrives while the offer is still open. Agreeing then has to look at what the player
  // owns again, and enters without buying.
  own(77, 1);
  press("NewConfirm", "Buttons/1");
  EXPECT_EQ(entered(), 1);
  EXPECT_TRUE(sentNothing());
}

TEST_F(Square, ARefusedMergeIsTakenBackWhateverShows) {
  money(CurrencyType::boundDiamonds, 90);
  visit(5);
  toggle("DemonSquarePanel", "Tog_Merge");
  forgetSent();
  press("MergeNumberPanel", "Btn_Sure");
  // The first press is still unanswered, so the second must not send another request.
  press("MergeNumberPanel", "Btn_Sure");
  EXPECT_EQ(merged(), 4);
  EXPECT_TRUE(sentNothing()) << "it costs diamonds";
  DungeonHubManager::closeHub();
  // The request is still open and the page is closed. The number stays until the refusal below
  // takes it back, with no screen left to do so.
  EXPECT_EQ(runs().runsAtOnce(), 4);
  receive(msg::GS2U_mergeFightCountResult{.m_result = 7, .m_mergeTimes = 4});
  EXPECT_EQ(runs().runsAtOnce(), 1);
}

TEST_F(Square, ARefusedMergeIsNotEnteredWith) {
  own(77, 9);
  money(CurrencyType::boundDiamonds, 90);
  visit(5);
  toggle("DemonSquarePanel", "Tog_Merge");
  press("MergeNumberPanel", "Btn_Sure");
  EXPECT_EQ(merged(), 4);
  // The refusal comes as a general error rather than as the merge's own result. Both have to undo
  // the choice.
  receive(msg::GS2U_GenErrorNotify{7});
  press("MergeNumberPanel", "Btn_Cancel");
  press("DemonSquarePanel", "Btn_Enter");
  EXPECT_EQ(entered(), 1);
}

TEST_F(Square, WhatIsCancelledIsNotMerged) {
  own(77, 9);
  money(CurrencyType::boundDiamonds, 90);
  visit(5);
  toggle("DemonSquarePanel", "Tog_Merge");
  press("MergeNumberPanel", "Btn_Sure");
  EXPECT_EQ(merged(), 4);
  // Choosing another number during an open request changes nothing that was sent. The answer for 4
  // therefore stands, not 3.
  press("MergeNumberPanel", "Btn_Less");
  press("MergeNumberPanel", "Btn_Sure");
  receive(msg::GS2U_mergeFightCountResult{.m_mergeTimes = 4});
  EXPECT_EQ(runs().runsAtOnce(), 4) << "the second press came too early, and ends nothing";
  // Switching the merge off has to be told to the server too, as a merge of 1.
  toggle("DemonSquarePanel", "Tog_Merge");
  EXPECT_EQ(merged(), 1);
  receive(msg::GS2U_mergeFightCountResult{.m_mergeTimes = 1});

  toggle("DemonSquarePanel", "Tog_Merge");
  press("MergeNumberPanel", "Btn_Sure");
  EXPECT_EQ(merged(), 4);
  // The request can't be called back, so when the server agrees after all, a merge of 1 is sent to
  // undo it.
  press("MergeNumberPanel", "Btn_Cancel");
  receive(msg::GS2U_mergeFightCountResult{.m_mergeTimes = 4});
  EXPECT_EQ(merged(), 1) << "the server had agreed";
  receive(msg::GS2U_mergeFightCountResult{.m_mergeTimes = 1});

  toggle("DemonSquarePanel", "Tog_Merge");
  press("MergeNumberPanel", "Btn_Sure");
  receive(msg::GS2U_GenErrorNotify{7});
  // After the refusal the player can no longer pay, so the press sends nothing. Getting the money
  // back later must not revive the merge.
  money(CurrencyType::boundDiamonds, 0);
  press("MergeNumberPanel", "Btn_Sure");  // the player can't pay for it any more
  back();
  money(CurrencyType::boundDiamonds, 90);
  press("DemonSquarePanel", "Btn_Enter");
  EXPECT_EQ(entered(), 1);
}

TEST_F(Square, OnlyMoreThanEverIsARecord) {
  // Whether the record shows is read before going back to the city, since the result closes with
  // the map. Only a value above the best so far counts: 100, then not 80, then 101.
  auto isRecord = [&](int64_t exp) {
    enter(mapID);
    receive(msg::GS2U_TeamCopyMapSettleAccounts{.m_dungeonType = mapAI, .m_isWin = 1, .m_exp = exp});
    tick();
    const bool shows = sees("DemonSquareSettlePanel", "Record");
    const Node screen = headless::findScreen("DemonSquareSettlePanel");
    // Depth decides what is drawn on top; an effect with the higher value would hide the title.
    EXPECT_GT(
        headless::widget(screen.child("Title")).depth,
        headless::widget(screen.child("Effect").children().at(0)).depth)
        << "the title stands over its effect";
    enter(mainCity);
    return shows;
  };
  EXPECT_TRUE(isRecord(100));
  EXPECT_FALSE(isRecord(80));
  EXPECT_TRUE(isRecord(101));
}

TEST_F(Square, TellsWhyRunsCantBeMerged) {
  const auto check = [] { return runs().canMergeOrSays(true); };
  // Merging takes at least two runs, so a single one is refused for its number, before its price
  // matters.
  has(1);
  EXPECT_FALSE(check());
  EXPECT_EQ(floatTexts(), "too few");
  has(2);
  runs().merge = MergeableRuns::chosen;
  EXPECT_FALSE(check());
  EXPECT_EQ(floatTexts(), "too dear");
  // Plain diamonds stand in for missing bound ones: the second run costs 10, which they cover.
  money(CurrencyType::diamonds, 10);
  EXPECT_TRUE(check());
}

// The same fixture for a player of level 40, below the level from which runs can be merged.
struct Beginner : Square {
  Beginner() : Square(40) {}
};
TEST_F(Beginner, IsToldFromWhenOnRunsAreMerged) {
  has(5);
  EXPECT_FALSE(runs().canMergeOrSays(true));
  tick();
  EXPECT_TRUE(isOpen("NewConfirm"));
}

TEST_F(Square, ItsEntryIsLockedForAWhile) {
  text("DemonSquare_Desc5", "Pay");
  own(77, 9);
  money(CurrencyType::boundDiamonds, 5);
  visit(2);
  EXPECT_FALSE(sees("DemonSquarePanel", "Lock"));
  // The entry is locked for 60 seconds from the time given here; 10 of them are gone, so 50
  // remain.
  receive(msg::GS2U_DungeonTeamExpInfo{
      .m_maxFightCount = 2, .m_dungeon_list = {{mapID, int64_t(timer::time()) - 10}}});
  EXPECT_TRUE(sees("DemonSquarePanel", "Lock"));
  EXPECT_EQ(secondsLocked(), 50);
  // Asks to unlock, lets time pass while the question is open, then agrees. What was sent before
  // the agreement is dropped.
  auto pay = [this](double after) {
    press("DemonSquarePanel", "Lock/Btn_Unlock");
    tick(after);
    forgetSent();
    press("NewConfirm", "Pay");
  };
  pay(51);
  EXPECT_TRUE(sentNothing()) << "time has done it";
  EXPECT_EQ(floatTexts(), "You are rested.");
  receive(msg::GS2U_DungeonTeamExpInfo{
      .m_maxFightCount = 2, .m_dungeon_list = {{mapID, int64_t(timer::time()) - 10}}});
  money(CurrencyType::boundDiamonds, 0);
  money(CurrencyType::diamonds, 10);
  pay(0);
  // The lock runs out during the second question, the one about diamonds in place of bound ones,
  // so that answer must check the lock again.
  tick(51);
  press("NewConfirm", "Buttons/1");  // agrees to pay with diamonds in place of bound ones
  EXPECT_TRUE(sentNothing());
  EXPECT_EQ(floatTexts(), "You are rested.");
  money(CurrencyType::boundDiamonds, 5);
  receive(msg::GS2U_DungeonTeamExpInfo{
      .m_maxFightCount = 2, .m_dungeon_list = {{mapID, int64_t(timer::time()) - 10}}});
  pay(0);
  // Repeats the steps by hand, since pay would drop the request that the first payment has just
  // sent.
  press("DemonSquarePanel", "Lock/Btn_Unlock");
  tick();
  press("NewConfirm", "Pay");
  sent<msg::U2GS_clearEnterMapTime>();
  EXPECT_TRUE(sentNothing()) << "it is paid once";
  receive(msg::GS2U_clearEnterMapTimeResult{});
  EXPECT_FALSE(sees("DemonSquarePanel", "Lock"));
  press("DemonSquarePanel", "Btn_Enter");
  EXPECT_EQ(entered(), 1);
}

TEST_F(Square, AnItemGivesMoreRuns) {
  // Both items would add two runs, but just the one whose UseParam1 is 23 counts here: 1 + 2 makes
  // 3.
  table("Item", "ID UseParam1 UseParam2\n701 23 2\n702 24 2");
  has(1);
  callFeature("DemonSquareManager.RecvUseAddCountItem", {701});
  callFeature("DemonSquareManager.RecvUseAddCountItem", {702});
  EXPECT_EQ(counts().m_maxFightCount, 3);
}

TEST_F(Square, TheWishToLeaveIsRepeatedInThatVisit) {
  // Tells whether the client sends anything when the connection's heartbeat resumes, which is when
  // an unanswered wish to leave is sent again.
  const auto resumes = [&] {
    forgetSent();
    eventHub::emit("OnHeartResume");
    return !sentNothing();
  };
  enter(mapID);
  receive(msg::GS2U_MonsterTotalWave{4});
  receive(msg::GS2U_dungeons_round{3});
  currentRun().killCount = 9;
  ends();
  headless::loseConnection();
  enter(mapID);
  for (int frame = 0; frame < 3; ++frame) tick();
  EXPECT_FALSE(resumes()) << "the player still reads how it ended";
  press("DemonSquareSettlePanel", "Btn_Close");
  EXPECT_FALSE(resumes()) << "it is on its way";
  // Eleven seconds without an answer count as a lost request. It is then repeated once, and the
  // waiting starts over.
  tick(11);
  EXPECT_TRUE(resumes());
  EXPECT_FALSE(resumes());
  ends();
  enter(mainCity);  // the time is up, and the result closes with the map
  EXPECT_FALSE(resumes());
  // A fresh visit has to start from zero. The nine kills, the wave and the wish to leave all
  // belong to the former one.
  enter(mapID);
  EXPECT_EQ(read("DemonSquareBattleInfoPanel", "Info/Kills"), "0");
  EXPECT_EQ(currentRun().currentWave, 0);
  EXPECT_FALSE(resumes()) << "a new fight goes on";
}

TEST_F(Square, APotionAddsAsMuchAsItsTableTells) {
  // The value is in hundredths of a percent: 2900 becomes 29%.
  table("BuffBase", "ID AttrPara\n77 [[301,0,2900]]");
  text("DemonSquare_Desc37", "{0}");
  headless::addBuff(77, 600);
  enter(mapID);
  EXPECT_EQ(read("DemonSquareBattleInfoPanel", "Info/Medicine"), Markup::inGreen("+29%"));
}

TEST_F(Square, TheFightGoesOnAfterALostConnection) {
  enterAlone();
  enter(mapID);
  receive(msg::GS2U_MonsterTotalWave{4});
  receive(msg::GS2U_dungeons_round{3});
  currentRun().killCount = 9;
  headless::fight().gainExp = 500;
  // Entering the same map after a lost connection continues the fight, so wave, kills, experience
  // and the mark for being alone are kept.
  headless::loseConnection();
  enter(mapID);
  EXPECT_EQ(currentRun().currentWave, 3);
  EXPECT_EQ(read("DemonSquareBattleInfoPanel", "Info/Kills"), "9");
  EXPECT_EQ(read("DemonSquareBattleInfoPanel", "Info/Exp"), "500");
  EXPECT_TRUE(currentRun().alone);
  // A refused lone entry can be told in two ways, by a general error or by the map's own result.
  // Both must clear the mark, or the next fight with a team would count as one fought alone.
  for (bool generally : {false, true}) {
    enter(mainCity);
    enterAlone();
    if (generally) receive(msg::GS2U_GenErrorNotify{7});
    else receive(msg::GS2U_RequestEnterMapResult{.m_result = 7, .m_mapDataID = mapID});
    enter(mapID);  // this time the player comes with a team
    EXPECT_FALSE(currentRun().alone);
  }
}

TEST_F(Square, ADetourKeepsWhereThePlayerCameFrom) {
  int64_t quits = 0;
  DungeonHubManager::openHubTab(DungeonHubManager::demonSquare, [&] { ++quits; });
  tick();
  // The hub is closed and opened again, yet its quit button must still call what was given when it
  // was first opened.
  const WayBack hub = runs().around();
  hub.leave();
  EXPECT_FALSE(isOpen("AcquireMainPanel"));
  hub.back();
  tick();
  press("AcquireMainPanel", "Btn_Quit");
  EXPECT_EQ(quits, 1);

  HoardManager::openHoards([&] { ++quits; });
  receive(msg::GS2U_DungeonPreDepositsInfo{});
  const WayBack treasure = HoardManager::hoardOf(HoardManager::dwarf).runs.around();
  treasure.leave();
  treasure.back();
  // The treasure page waits for its runs when it is reopened, just as it does the first time, so
  // they are sent again.
  receive(msg::GS2U_DungeonPreDepositsInfo{});
  press("GroupCopyMainPanel", "Btn_Close");
  EXPECT_EQ(quits, 2);
}

TEST_F(Square, AnEndThatComesLateLeadsToItsPage) {
  // The settlement arrives while the player is in the city. The result still shows, but closing it
  // leads to the hub page instead of asking to leave a map.
  ends();
  EXPECT_FALSE(contains(headless::scene().hostRequests, "UnloadFollowObject")) << "in the city they stay";
  forgetSent();
  press("DemonSquareSettlePanel", "Btn_Close");
  tick();
  EXPECT_FALSE(message::awaitsReply(msg::GS2U_RequestEnterMapResult::id)) << "there is no map to leave";
  EXPECT_TRUE(isOpen("AcquireMainPanel"));
}

TEST_F(Square, ItsGuideEndsAsItDoes) {
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = mapID});
  tick(0.5);
  headless::scene().demonSquareGuide = true;
  // The guided fight is settled by the message for main dungeons, and it has to end on the same
  // screen with the win noted.
  receive(msg::GS2U_MainCopyMapSettleAccounts{.m_dungeonType = 1, .m_isWin = 1});
  tick();
  EXPECT_TRUE(isOpen("DemonSquareSettlePanel"));
  EXPECT_TRUE(isWon());
}

TEST_F(Square, OtherFightsEndOnItsScreenToo) {
  int again = 0;
  CommonNotice::DemonSquareResult info{
      .firstLabel = "Time",
      .firstValue = "90",
      .secondLabel = "Coins",
      .secondValue = "7",
      .closesByItself = false};
  info.again = [&] { ++again; };
  CommonNotice::openDemonSquareResult(info);
  // Far longer than the time after which a result closes by itself, which shows that the setting
  // is obeyed.
  tick(30);
  EXPECT_EQ(read("DemonSquareSettlePanel", "Row2/Value"), "7");
  // Two pairs of labels and values were given, so the third row stays hidden.
  EXPECT_FALSE(sees("DemonSquareSettlePanel", "Row3"));
  EXPECT_FALSE(sees("DemonSquareSettlePanel", "Btn_Next"));
  press("DemonSquareSettlePanel", "Btn_Again");
  EXPECT_EQ(again, 1);
  EXPECT_TRUE(sentNothing());

  enter(mapID);
  info.closesByItself = true;
  CommonNotice::openDemonSquareResult(info);
  tick(11);
  EXPECT_FALSE(isOpen("DemonSquareSettlePanel"));
  // Closing by time asks to leave with map number 0, as a press on the button does.
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 0) << "time closes it like its button";
}

TEST_F(Square, TheTreasureDungeonOpensWhenAskedFor) {
  const auto& runs = HoardManager::hoardOf(HoardManager::dwarf).runs;
  // The message gives just the total. With 2 runs free each day, 5 allowed means that 3 were
  // bought.
  receive(msg::GS2U_DungeonPreDepositsInfo{.m_maxFightCount = 5, .m_dungeon_list = {{2390001}}});
  EXPECT_EQ(runs.today.m_buyFightCountDay, 3) << "all beyond the two that each day gives were bought";
  const msg::GS2U_DungeonPreDepositsInfo info{.m_maxFightCount = 2, .m_dungeon_list = {{2390001}}};
  receive(info);
  EXPECT_FALSE(isOpen("GroupCopyMainPanel"));
  HoardManager::openHoards();
  sent<msg::U2GS_DungeonPreDepositsInfo>();
  receive(info);
  tick();
  EXPECT_EQ(read("DwarfDungeonPanel", "Text_Name"), "Hoard");
  toggle("DwarfDungeonPanel", "Tog_Merge");
  press("MergeNumberPanel", "Btn_Cancel");
  // Four bought runs raise the most from 2 to 6. The total that the server sends next agrees with
  // this: 6 - 2 is 4.
  receive(msg::GS2U_buyDungeonFightCountResult{.m_dungeonID = 2390001, .m_times = 4});
  EXPECT_EQ(runs.most(), 6);
  receive(msg::GS2U_DungeonPreDepositsInfo{.m_maxFightCount = 6, .m_dungeon_list = {{2390001}}});
  EXPECT_EQ(runs.today.m_buyFightCountDay, 4);
  receive(info);
  EXPECT_EQ(runs.today.m_buyFightCountDay, 0) << "a new day";
  // An empty list means that none of the treasure dungeons is open, so entering answers with the
  // first one's level.
  receive(msg::GS2U_DungeonPreDepositsInfo{.m_maxFightCount = 2});
  press("DwarfDungeonPanel", "Btn_Enter");
  EXPECT_EQ(floatTexts(), "The purchase is made.|from 50 on") << "none is open yet";
  receive(info);
  // The player's level of 80 falls short of the 90 that this one needs, and the level is told
  // before the missing win.
  press("DwarfDungeonPanel", "Dungeons/1");
  EXPECT_EQ(floatTexts(), "from 90 on");
  // Level 80 is enough here, so what remains is the win in the dungeon before it.
  press("DwarfDungeonPanel", "Dungeons/2");
  EXPECT_EQ(floatTexts(), "Win the fight before this one first.");
  press("GroupCopyMainPanel", "Btn_Close");
  EXPECT_FALSE(isOpen("DwarfDungeonPanel"));
  opens({181});
  HoardManager::openHoards();
  EXPECT_TRUE(sentNothing()) << "the elves' dungeon is switched off";
}

}  // namespace
