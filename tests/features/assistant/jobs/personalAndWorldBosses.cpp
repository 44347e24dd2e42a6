/*
 * Plays five of the assistant's jobs against a scripted server: 5 hunts bosses on shared maps, 7
 * does so in a cursed land, 4 fights personal bosses, 11 world bosses, and 3 runs the demon
 * square. Tables set the rules, begin() logs in and starts a job, and then receive() speaks for
 * the server while seconds() gives the job time to act. What it did is read from the sent
 * messages, the scene's host requests, the floating texts and JobRunner::job(), which is 0 once no
 * job runs. Messages pile up until a test reads or forgets them, so the place of forgetSent()
 * decides what an expectation covers.
 */
#include "core/Module.h"
#include "core/timer.h"
#include "features/assistant/AssistantJob.h"
#include "features/assistant/AssistantManager.h"
#include "features/trials/square/DemonSquareManager.h"
#include "headless/Battle.h"
#include "headless/GameStates.h"
#include "headless/SceneObjects.h"
#include "host/Screens.h"
#include "schema/BossHuntManager.h"
#include "schema/DemonSquareManager.h"
#include "schema/DungeonManager.h"
#include "schema/ItemBagMessage.h"
#include "schema/ItemBags.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "schema/ShopManager.h"
#include "schema/StoryDungeonManager.h"
#include "shared/player/ServerValueManager.h"
#include "tests/LoggedIn.h"

namespace {

// Each id has its row in Mapsetting and in the table of its kind: Demon for meadow, WildBossNew
// for ridge, DungeonBaseNew for lair and square.
constexpr int64_t meadow = 3100001, lair = 1400001, ridge = 3200001, square = 2370001;

// The rows give just enough of the game's rules for the tests. A test that needs others calls
// table() again before begin(). Set lists a job's options as pairs of number and state, so row 5
// has option 9 off and option 10 on.
struct Hunting : LoggedIn {
  Hunting() {
    table(
        "HelperTrusteeshipNew", "ID Set\n3 [[3,0],[4,0]]\n4 [[4,0]]\n5 [[9,0],[10,1]]\n7 [[25,0]]\n11 []\n");
    table(
        "Mapsetting",
        "ID MapAi Level_min ReviveID\n2000000 999 1 []\n3100001 110 50 [6,7,8]\n3100002 110 90 []\n1400001 "
        "23 "
        "1 []\n"
        "3200001 101 1 []\n2370001 25 1 []\n3110001 112 55 []\n");
    // Ways 6 and 8 are free, while 5 and 7 cost 40 and 50 diamonds. The tests about dying rest on
    // these prices.
    table("Revive", "ID ReviveType ReviveConsume\n5 2 [0,0,40]\n6 3 []\n7 2 [0,0,50]\n8 3 []\n");
    // The last number of a MonsterAttr entry is the boss's level, here 50, 55 and 60. The limit of
    // 79 for 9003 and the entry level of 90 for the second map keep 9003 and 9009 out of the
    // targets that the first test expects.
    table(
        "Demon",
        "ID OpenControl MapType Entry TimePrize MonsterBorn MonsterAttr LvLimit\n"
        "3100001 1 [1] [[1,50]] [3] [[1,9001],[2,9002],[3,9003]] "
        "[[1,0,0,0,0,50],[2,0,0,0,0,55],[3,0,0,0,0,60]] "
        "[200,200,79]\n"
        "3100002 1 [1] [[1,90]] [3] [[1,9009]] [[1,0,0,0,0,90]] []\n");
    table("WildBossNew", "ID NeedLevel ServerType BossrId OpenControl\n3200001 50 1 [9101] 1\n");
    table(
        "DungeonBaseNew",
        "ID Type Oder MaxDiff MonsterShow Consume EntryCond\n1400001 23 [1,1,1] 9 [9201] "
        "[[0,1,7005,2],[0,6,0,30]] []\n"
        "1400002 23 [1,2,1] 9 [9202] [] [[0,1,81],[0,1,50]]\n"
        "2370001 25 [] 0 [] [[0,1,7006,1]] []\n");
  }
  // The job is started as one the player has chosen. Forgetting comes last, so the messages of the
  // login don't count, and no time passes after the start: a test can still change the bag, money
  // or settings before the job's next turn.
  void begin(int64_t job) {
    logIn();
    opens({311});
    receive(msg::GS2U_ActivityOpenList{{{255}}});
    tick();
    AssistantManager::startJobs({{job, true}});
    forgetSent();
  }
  // Time passes in steps of one second, not in one long tick, because a job that asks, waits and
  // acts needs several turns to get anywhere.
  void seconds(int64_t count) {
    for (; count > 0; --count) tick(1);
  }
  // A death time of 0 means that the boss lives. The rewards taken count against the 3 of
  // TimePrize, so 3 leaves none and 2 leaves one.
  void tell(int64_t firstDied, int64_t secondDied, int64_t taken = 0) {
    receive(msg::GS2U_sendDemonsMsg{
        .m_fatigue = taken,
        .m_demon_list = {
            {meadow,
             {{.m_bossID = 9001, .m_deadTime = firstDied}, {.m_bossID = 9002, .m_deadTime = secondDied}}}}});
  }
};

// Follows a hunt from the first question to its end. 9002 is stronger but has died, so the job
// must aim at 9001, come back to life for free, fetch the loot and go home when the rewards are
// used up.
TEST_F(Hunting, TheStrongestBossThatLivesComesFirst) {
  begin(5);
  seconds(1);
  EXPECT_EQ(sent<msg::U2GS_getDemonsMsg>().m_type, 1);
  std::string names;
  for (const auto& boss : AssistantJob::find(5)->definition.targets()) names += str(boss.id, ' ');
  EXPECT_EQ(names, "9002 9001 ") << "one is for weaker players, another map for stronger ones";
  tell(0, 100);
  seconds(6);
  EXPECT_EQ(sent<msg::U2GS_EnterDemonMap>().m_mapDataID, meadow);
  EXPECT_TRUE(sentNothing());
  enter(meadow);
  // Requests from the way in are dropped, so index 0 below is the first thing that the job asks of
  // the host inside the map.
  headless::scene().hostRequests.clear();
  seconds(2);
  ASSERT_FALSE(headless::scene().hostRequests.empty());
  EXPECT_EQ(headless::scene().hostRequests[0], "SetLocalMoveTarget 9001");
  forgetSent();
  // Of the meadow's ways 6, 7 and 8 only 7 costs something. The job takes 8, and asks for it just
  // once in the nine seconds.
  headless::fight().playerIsDead = true;
  seconds(9);
  EXPECT_EQ(sent<msg::U2GS_PlayerReborn>().m_reviveID, 8) << "it isn't to cost anything";
  EXPECT_TRUE(sentNothing());
  headless::fight().playerIsDead = false;
  // The first item belongs to player 3 and the second to nobody, so the walk has to lead to 40,
  // 50. Nothing here really picks it up, which is why the list is emptied by hand later.
  headless::fallen() = {{.playerId = 3, .place = {90, 90}}, {.place = {40, 50}}};
  headless::scene().hostRequests.clear();
  receive(msg::GS2U_demonBossDead{9001, 500});
  seconds(12);
  EXPECT_TRUE(contains(headless::scene().hostRequests, "MoveTo 40.0 50.0")) << "somebody else's stays there";
  headless::fallen().clear();
  EXPECT_EQ(JobRunner::job(), 5) << "what it dropped is picked up";
  // Both bosses are dead now and 3 of 3 rewards are taken. The job leaves the map, but it has
  // ended only when the player is back in the city.
  tell(500, 100, 3);
  seconds(4);
  sent<msg::U2GS_getDemonsMsg>();
  sent<msg::U2GS_RequestEnterMap>();
  enter(city);
  seconds(6);
  EXPECT_EQ(JobRunner::job(), 0) << "no reward is left today";
}

// The name in the target panel tells the job what is being fought. While it shows Wyrm, the name
// of 9001, the job must not aim again; with Wolf it must. The 61 seconds give even a check made
// once a minute its turn.
TEST_F(Hunting, WhoeverFightsTheBossIsLeftAlone) {
  table("MonsterBase", "ID Name\n9001 Wyrm\n");
  begin(5);
  seconds(1);
  tell(0, 100);
  seconds(6);
  enter(meadow);
  seconds(2);
  const Node name = ScriptCallHost::TryOpenUIScene("TargetUIPanel", 1, "").child("Panel/bossUI/BossText");
  for (std::string_view target : {"Wyrm", "Wolf"}) {
    name.setText(target);
    headless::scene().hostRequests.clear();
    seconds(61);
    EXPECT_EQ(contains(headless::scene().hostRequests, "SetLocalMoveTarget 9001"), target == "Wolf");
  }
}

// Job 5 has option 10 on and finds both bosses dead, so it gives way to job 11, whose boss on the
// ridge lives. The text is compared whole: an announcement of the skipped hunt would make it
// longer.
TEST_F(Hunting, WhereNoBossLivesTheNextJobFollowsAtOnce) {
  begin(5);
  AssistantManager::startJobs({{5, true}, {11, true}});
  seconds(1);
  receive(msg::GS2U_GetBossWorldInfoResult{.m_gets = {1, 0}, .m_info = {{.m_map_id = ridge}}});
  tell(100, 200);
  // Reading empties the texts, so the comparison below sees those of the change alone.
  floatTexts();
  seconds(12);
  EXPECT_EQ(JobRunner::job(), 11);
  EXPECT_EQ(floatTexts(), "The assistant begins: ") << "a hunt would begin with a card used in vain";
}

// The general setting to leave maps without a boss needs the job's own option as well: with it alone the
// player waits there for a boss to return.
TEST_F(Hunting, WhoWaitsForADeadBossStaysThereAndUsesNoCards) {
  // Option 10, to leave when no boss lives, is off, and option 11, to use cards, is on. With nine
  // cards in the bag, five silent minutes show that waiting uses none.
  table("HelperTrusteeshipNew", "ID NumberItem Set\n5 7040 [[10,0],[11,1]]\n");
  table("Item", "ID Type\n7040 1\n");
  for (const bool leavesDeadBosses : {false, true}) {
    SCOPED_TRACE(leavesDeadBosses);
    begin(5);
    AssistantManager::generalSetting(AssistantManager::leavesDeadBosses).set(leavesDeadBosses);
    // Without names, the fields are the bag's type, its capacity, a number that stays 0 in these
    // tests, the stacks that changed and the ids of those that are gone.
    receive(msg::GS2U_item_bag_change{1, 100, 0, {{.m_id = 9, .m_cfg_id = 7040, .m_amount = 9}}, {}});
    seconds(1);
    tell(100, 200);
    seconds(6);
    EXPECT_EQ(sent<msg::U2GS_EnterDemonMap>().m_mapDataID, meadow);
    enter(meadow);
    seconds(300);
    EXPECT_TRUE(sentNothing());
    receive(msg::GS2U_demonBossLife{9002});
    headless::scene().hostRequests.clear();
    seconds(3);
    EXPECT_TRUE(contains(headless::scene().hostRequests, "SetLocalMoveTarget 9002"))
        << "whichever returns first";
    // The next pass logs in and starts the job anew, so this one has to end first.
    AssistantManager::stopJobs();
  }
}

// With 3 of 3 rewards taken, the job uses the card from stack 9. The success of that use isn't
// enough to go on: the job asks the server again and enters only after the answer that 2 are
// taken, which leaves one.
TEST_F(Hunting, ACardGivesRewardsOnceTheServerHasToldOfThem) {
  table("HelperTrusteeshipNew", "ID NumberItem Set\n5 7040 [[11,1]]\n");
  table("Item", "ID Type\n7040 1\n");
  begin(5);
  receive(msg::GS2U_item_bag_change{1, 100, 0, {{.m_id = 9, .m_cfg_id = 7040, .m_amount = 1}}, {}});
  seconds(1);
  tell(0, 100, 3);
  forgetSent();
  seconds(2);
  EXPECT_EQ(sent<msg::U2GS_UseItem>().m_itemDBID, 9);
  EXPECT_TRUE(sentNothing()) << "it hasn't given any yet";
  receive(msg::GS2U_UseItem{});
  receive(msg::GS2U_item_bag_change{1, 100, 0, {}, {9}});
  EXPECT_EQ(sent<msg::U2GS_getDemonsMsg>().m_type, 1);
  seconds(7);
  EXPECT_EQ(JobRunner::job(), 5) << "it waits for the answer";
  tell(0, 100, 2);
  seconds(5);
  EXPECT_EQ(sent<msg::U2GS_EnterDemonMap>().m_mapDataID, meadow);
}

// After the card the server reports 2 of 3 rewards taken, but it refuses each entry. The reward
// that was gained stays unused, so 900 seconds of attempts must not cost a second card, though the
// bag is never told that any is gone.
TEST_F(Hunting, AWayThatIsRefusedTakesNoFurtherCard) {
  table("HelperTrusteeshipNew", "ID NumberItem Set\n5 7040 [[11,1]]\n");
  table("Item", "ID Type\n7040 1\n");
  begin(5);
  receive(msg::GS2U_item_bag_change{1, 100, 0, {{.m_id = 9, .m_cfg_id = 7040, .m_amount = 9}}, {}});
  seconds(1);
  tell(0, 100, 3);
  forgetSent();
  int64_t cards = 0;
  const auto play = [&] {
    for (int64_t second = 0; second < 900; ++second) {
      seconds(1);
      // The records are moved out before the loop, because receive() can make the job send more.
      // Those land in the emptied list and wait for the next second, and the list being walked
      // through doesn't change.
      const auto all = std::exchange(headless::net::sentRecords(), {});
      for (const auto& record : all) {
        if (record.id == msg::U2GS_EnterDemonMap::id) receive(msg::GS2U_RequestEnterMapResult{.m_result = 9});
        if (record.id == msg::U2GS_getDemonsMsg::id) tell(0, 100, 2);
        if (record.id != msg::U2GS_UseItem::id) continue;
        ++cards;
        receive(msg::GS2U_UseItem{});
      }
    }
  };
  play();
  EXPECT_EQ(cards, 1);
}

// CurseBase is 100: at 99 the player stays, at 100 the job leads them out. Each entry has to be
// paid with item 7033 and nothing else is accepted, so with the one item gone the job ends.
TEST_F(Hunting, WhoeverIsCursedLeavesTheLandAndPaysToComeBack) {
  constexpr int64_t land = 3110001;
  table(
      "DemonLimit",
      "ID OpenControl MapType Entry TimePrize MonsterBorn MonsterAttr Consume CurseBase\n"
      "3110001 1 [4] [[1,55]] [5] [[1,9403]] [[1,0,0,0,0,57]] [[1,7033,1]] [100]\n");
  table("globalSetupText", "ID Param2\nDemonLConsCorr [[1,1],[6,2]]\n");
  begin(7);
  receive(msg::GS2U_item_bag_change{1, 100, 0, {{.m_id = 9, .m_cfg_id = 7033, .m_amount = 1}}, {}});
  seconds(1);
  EXPECT_EQ(sent<msg::U2GS_getDemonsMsg>().m_type, 4);
  auto tellLand = [this] {
    receive(msg::GS2U_sendDemonsMsg{.m_awardTimes = 5, .m_demon_list = {{land, {{.m_bossID = 9403}}}}});
  };
  tellLand();
  seconds(6);
  const auto entry = sent<msg::U2GS_EnterDemonMap>();
  EXPECT_EQ(entry.m_enter_type, 4);
  EXPECT_EQ(entry.m_mapDataID, land);
  enter(land);
  seconds(3);
  receive(msg::GS2U_SyncMapCurse{land, 99});
  forgetSent();
  seconds(2);
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_SyncMapCurse{land, 100});
  seconds(2);
  sent<msg::U2GS_RequestEnterMap>();
  receive(msg::GS2U_item_bag_change{1, 100, 0, {}, {9}});
  enter(city);
  seconds(3);
  EXPECT_EQ(JobRunner::job(), 0) << "nothing is left to pay with";
}

// The player has the item for the entry and option 9 on, so being revived may cost diamonds. What
// they own decides who revives them.
TEST_F(Hunting, WhoCantPayInTheLandGetsUpAsUsual) {
  constexpr int64_t land = 3110001;
  table(
      "DemonLimit",
      "ID OpenControl MapType Entry TimePrize MonsterBorn MonsterAttr Consume CurseBase\n"
      "3110001 1 [4] [[1,55]] [5] [[1,9403]] [[1,0,0,0,0,57]] [[1,7033,1]] [100]\n");
  table("HelperTrusteeshipNew", "ID Set\n7 [[9,1]]\n");
  table("Mapsetting", "ID MapAi Level_min ReviveID\n2000000 999 1 []\n3110001 112 55 [5,7,8]\n");
  begin(7);
  receive(msg::GS2U_item_bag_change{1, 100, 0, {{.m_id = 9, .m_cfg_id = 7033, .m_amount = 1}}, {}});
  seconds(1);
  receive(msg::GS2U_sendDemonsMsg{.m_awardTimes = 5, .m_demon_list = {{land, {{.m_bossID = 9403}}}}});
  seconds(6);
  enter(land);
  seconds(3);
  headless::fight().playerIsDead = true;
  // Way 7 costs 50. With 50 the job sends nothing and leaves the revival to the host; with 49 it
  // asks for the free way 8, although way 5 costs just 40. The player stays dead through both
  // rounds, so the second amount is judged without a new death.
  for (const int64_t diamonds : {50, 49}) {
    money(0, diamonds);
    forgetSent();
    seconds(12);
    EXPECT_EQ(sentNothing(), diamonds == 50) << "the host pays";
    if (diamonds < 50) {
      EXPECT_EQ(sent<msg::U2GS_PlayerReborn>().m_reviveID, 8);
    }
  }
  headless::fight().playerIsDead = false;
}

// An entry costs the item or 90 diamonds, and exactly 90 are there. After a lost connection the
// job keeps still for about five minutes: nothing is sent for 290 seconds, and by 310 it is at
// work again, which means leaving at a curse of 100 and staying at 99.
TEST_F(Hunting, WhoLosesTheConnectionInTheLandGoesOnLater) {
  constexpr int64_t land = 3110001;
  table(
      "DemonLimit",
      "ID OpenControl MapType Entry TimePrize MonsterBorn MonsterAttr Consume CurseBase\n"
      "3110001 1 [4] [[1,55]] [5] [[1,9403]] [[1,0,0,0,0,57]] [[1,7033,1],[2,0,90]] [100]\n");
  table("HelperTrusteeshipNew", "ID Set\n7 [[25,1],[26,0]]\n");
  begin(7);
  const auto tellLand = [this] {
    receive(msg::GS2U_sendDemonsMsg{.m_awardTimes = 5, .m_demon_list = {{land, {{.m_bossID = 9403}}}}});
  };
  money(0, 90);
  seconds(1);
  tellLand();
  seconds(6);
  enter(land);
  seconds(3);
  for (const int64_t curse : {99, 100}) {
    loseConnection();
    receive(msg::GS2U_SyncMapCurse{land, curse});
    seconds(290);
    EXPECT_TRUE(sentNothing()) << "the player may want to stay, or to leave";
    seconds(20);
    EXPECT_EQ(JobRunner::job(), 7);
    EXPECT_EQ(sentNothing(), curse < 100);
  }
  money(0, 89);
  enter(city);
  // 89 diamonds are one short of the price. The server lists the living boss again each minute,
  // yet the text may come in the first minute alone.
  for (int64_t minute = 0; minute < 5; ++minute) {
    seconds(60);
    tellLand();
    EXPECT_EQ(floatTexts().find("You can't pay that.") != std::string::npos, !minute) << "once a day";
  }
}

// Entry 7 of the variant data counts the deaths. The check stands before each new count, so 1 to 9
// are shown to leave the player in place, and the tenth sends them out even though the general
// boss limit is off.
TEST_F(Hunting, WhoDiesTooOftenWhileTheyWaitForABossGoesHome) {
  begin(5);
  AssistantManager::generalSetting(AssistantManager::leavesDeadBosses).set(false);
  AssistantManager::generalSetting(AssistantManager::bossLimit).set(false);
  seconds(1);
  tell(100, 200);
  seconds(6);
  enter(meadow);
  seconds(3);
  for (int64_t times = 1; times <= 10; ++times) {
    EXPECT_TRUE(sentNothing());
    receive(msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{7, times}}});
    seconds(3);
  }
  sent<msg::U2GS_RequestEnterMap>();
}

// 1400002 has entry conditions and isn't among the targets. Two tickets pay for one run in the
// lair. The job asks for the remaining runs twice before it enters, so the server has to answer
// both times.
TEST_F(Hunting, PersonalBossesAreFoughtWhileTicketsLast) {
  begin(4);
  std::string names;
  for (const auto& boss : AssistantJob::find(4)->definition.targets()) names += str(boss.id, ' ');
  EXPECT_EQ(names, "1400001 ");
  receive(msg::GS2U_item_bag_change{1, 100, 0, {{.m_id = 9, .m_cfg_id = 7005, .m_amount = 2}}, {}});
  seconds(1);
  sent<msg::U2GS_GetArtiDungeonInfo>();
  receive(msg::GS2U_GetArtiDungeonInfoResult{.m_enterCount = 1});
  seconds(2);
  sent<msg::U2GS_GetArtiDungeonInfo>();
  receive(msg::GS2U_GetArtiDungeonInfoResult{.m_enterCount = 1});
  seconds(3);
  EXPECT_EQ(sent<msg::U2GS_EnterArtiCopyMap>().m_dungeonID, lair);
  enter(lair);
  seconds(2);
  headless::scene().hostRequests.clear();
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{7, 1}}});
  EXPECT_TRUE(headless::scene().hostRequests.empty()) << "a lair is no monster to aim at";
  // State 3 means that the run is over. The job still stays for 14 seconds and has asked to leave
  // by the 19th.
  receive(msg::GS2U_dungeons_map_state{.m_state = 3});
  seconds(14);
  EXPECT_TRUE(sentNothing());
  seconds(5);
  sent<msg::U2GS_RequestEnterMap>();
}

// With the boss limit on, four deaths still leave the boss worth a card, while at five it counts
// as given up. Then none of the nine cards may be used, although no run is left.
TEST_F(Hunting, NoCardIsUsedForABossThatWasGivenUp) {
  table("HelperTrusteeshipNew", "ID NumberItem Set\n4 7040 [[8,1]]\n");
  table("Item", "ID Type\n7040 1\n");
  const auto tellRuns = [this](int64_t left) {
    receive(msg::GS2U_GetArtiDungeonInfoResult{.m_enterCount = left});
  };
  for (const int64_t deaths : {4, 5}) {
    SCOPED_TRACE(deaths);
    begin(4);
    AssistantManager::generalSetting(AssistantManager::bossLimit).set(true);
    receive(msg::GS2U_item_bag_change{
        1,
        100,
        0,
        {{.m_id = 8, .m_cfg_id = 7040, .m_amount = 9}, {.m_id = 9, .m_cfg_id = 7005, .m_amount = 9}},
        {}});
    tellRuns(1);
    seconds(2);
    tellRuns(1);
    seconds(3);
    enter(lair);
    seconds(2);
    for (int64_t paid = 1; paid <= deaths; ++paid)
      receive(msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{7, paid}}});
    receive(msg::GS2U_dungeons_map_state{.m_state = 3});
    seconds(20);
    enter(city);
    seconds(2);
    tellRuns(0);
    // Only what follows the news of 0 runs matters, since that is when a card would be used.
    forgetSent();
    seconds(2);
    EXPECT_EQ(sentNothing(), deaths == 5);
    // Answers the card of the first pass, because a use without an answer holds back the uses
    // after it.
    receive(msg::GS2U_UseItem{});
    AssistantManager::stopJobs();
  }
}

// An empty Consume must count as a price that is met, not as one that can't be found. The player
// is given neither items nor diamonds here, and both jobs still have to ask for their entry.
TEST_F(Hunting, WhatCostsNothingIsAlwaysPayable) {
  table(
      "DungeonBaseNew",
      "ID Type Oder MaxDiff MonsterShow Consume EntryCond\n1400001 23 [1,1,1] 9 [9201] [] []\n");
  constexpr int64_t land = 3110001;
  table(
      "DemonLimit",
      "ID OpenControl MapType Entry TimePrize MonsterBorn MonsterAttr Consume CurseBase\n"
      "3110001 1 [4] [[1,55]] [5] [[1,9403]] [[1,0,0,0,0,57]] [] [100]\n");
  begin(7);
  seconds(1);
  receive(msg::GS2U_sendDemonsMsg{.m_awardTimes = 5, .m_demon_list = {{land, {{.m_bossID = 9403}}}}});
  seconds(6);
  EXPECT_EQ(sent<msg::U2GS_EnterDemonMap>().m_mapDataID, land);
  // The refusal answers the request for the land, so job 4 doesn't begin with an entry still under
  // way.
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 9});
  AssistantManager::stopJobs();

  begin(4);
  seconds(1);
  receive(msg::GS2U_GetArtiDungeonInfoResult{.m_enterCount = 1});
  seconds(2);
  receive(msg::GS2U_GetArtiDungeonInfoResult{.m_enterCount = 1});
  seconds(3);
  EXPECT_EQ(sent<msg::U2GS_EnterArtiCopyMap>().m_dungeonID, lair);
}

// Another reward costs what an entry costs: tickets, or diamonds if the player lets the assistant spend them.
TEST_F(Hunting, RewardsWithoutAFightCostNoDiamondsUnlessTheyMay) {
  // The player already stands in the lair when the job starts and is given no tickets, so a
  // further reward can be paid with diamonds alone. 100 are there, and the option at index 0
  // decides: with it the reward is requested, without it the job leaves.
  table("globalSetupText", "ID Param2\nQuickGet_Single [[1,50,0]]\n");
  for (const bool pays : {false, true}) {
    SCOPED_TRACE(pays);
    begin(4);
    AssistantManager::stopJobs();
    AssistantManager::options(4)[0].setting.set(pays);
    money(0, 100);
    enter(lair);
    AssistantManager::startJobs({{4, true}});
    receive(msg::GS2U_GetArtiDungeonInfoResult{.m_enterCount = 1, .m_quick_award_times = 1});
    receive(msg::GS2U_dungeons_map_state{.m_state = 3});
    forgetSent();
    seconds(19);
    if (pays) sent<msg::U2GS_quick_award>();
    else sent<msg::U2GS_RequestEnterMap>();
    EXPECT_TRUE(sentNothing());
    AssistantManager::stopJobs();
  }
}

TEST_F(Hunting, WhoComesTooLateForAWorldBossLeavesItsMap) {
  // Takes the place of the fixture's tell() in this test and answers for world bosses, with a flag
  // instead of a death time.
  const auto tell = [this](int64_t isDead) {
    receive(msg::GS2U_GetBossWorldInfoResult{
        .m_gets = {1, 0}, .m_info = {{.m_map_id = ridge, .m_is_dead = isDead}}});
  };
  begin(11);
  seconds(1);
  tell(0);
  seconds(3);
  enter(ridge);
  // The job checks on the boss about once a minute. The first 65 seconds bring the question, and
  // after the answer that the boss is dead the next 65 bring the way out.
  seconds(65);
  sent<msg::U2GS_GetBossWorldInfo>();
  tell(1);
  seconds(65);
  sent<msg::U2GS_RequestEnterMap>();
}

// The result of a fight says how many rewards are left, and the text depends on it. After either
// text the job leaves, and back in the city it asks for the bosses again, which is where the next
// round begins.
TEST_F(Hunting, WorldBossesAreFoughtOneAfterTheOther) {
  table("globalSetupText", "ID Param2\nQuickGet_World [[1,50,0],[51,99,0]]\n");
  begin(11);
  seconds(1);
  // The first pair is written out because it gives the list its element type; the braces after it
  // are converted to that.
  for (auto [rewardsLeft, why] :
       {std::pair(1, "You have taken today's quick rewards."),
        {0, "You can take no more of these rewards today."}}) {
    sent<msg::U2GS_GetBossWorldInfo>();
    receive(
        msg::GS2U_GetBossWorldInfoResult{.m_gets = {1, 0}, .m_info = {{.m_map_id = ridge, .m_boss_lv = 60}}});
    seconds(3);
    EXPECT_EQ(sent<msg::U2GS_EnterBossWorld>().m_map_id, ridge);
    enter(ridge);
    seconds(2);
    receive(msg::GS2U_BossWorldResult{.m_gets = {rewardsLeft, 0}, .m_map_id = ridge});
    floatTexts();
    seconds(5);
    EXPECT_EQ(floatTexts(), why);
    sent<msg::U2GS_RequestEnterMap>();
    enter(city);
    seconds(1);
  }
}

// The job is started with false, as one the player hasn't chosen, while they stand on a map of its
// bosses. It may lead them out and no more: the news of a living boss with a reward left must not
// take them back.
TEST_F(Hunting, WhoStandsAmongBossesThatTheyDidntChooseIsOnlyLedOut) {
  for (auto [job, map] : {std::pair(11, ridge), {5, meadow}}) {
    SCOPED_TRACE(job);
    begin(job);
    AssistantManager::stopJobs();
    enter(map);
    AssistantManager::startJobs({{job, false}});
    forgetSent();
    seconds(2);
    sent<msg::U2GS_RequestEnterMap>();
    receive(msg::GS2U_GetBossWorldInfoResult{.m_gets = {1, 0}, .m_info = {{.m_map_id = ridge}}});
    enter(city);
    seconds(3);
    EXPECT_EQ(JobRunner::job(), 0);
    AssistantManager::stopJobs();
  }
}

// Two of two runs are used, and both buying a run (option 3) and using a card (option 8) are
// allowed. The card has to come first. The count is asked for again only after the use is
// answered, and 3 runs against 2 used let the job go on.
TEST_F(Hunting, ACardForTheSquareSparesARunThatCosts) {
  table("HelperTrusteeshipNew", "ID NumberItem Set\n3 7041 [[3,1],[8,1]]\n");
  table("Item", "ID Type\n7041 1\n7006 1\n");
  begin(3);
  receive(msg::GS2U_item_bag_change{
      1,
      100,
      0,
      {{.m_id = 8, .m_cfg_id = 7006, .m_amount = 1}, {.m_id = 9, .m_cfg_id = 7041, .m_amount = 1}},
      {}});
  seconds(1);
  receive(msg::GS2U_DungeonTeamExpInfo{.m_maxFightCount = 2, .m_fightCount = 2});
  forgetSent();
  seconds(2);
  EXPECT_EQ(sent<msg::U2GS_UseItem>().m_itemDBID, 9);
  receive(msg::GS2U_item_bag_change{1, 100, 0, {}, {9}});
  seconds(3);
  EXPECT_TRUE(sentNothing()) << "the server still works on it";
  receive(msg::GS2U_UseItem{});
  sent<msg::U2GS_DungeonTeamExpInfo>();
  receive(msg::GS2U_DungeonTeamExpInfo{.m_maxFightCount = 3, .m_fightCount = 2});
  seconds(6);
  sent<msg::U2GS_DungeonTeamExpInfo>();
}

// One stack in a bag of capacity 1 leaves no room, and this is told first. With a capacity of 2
// the missing pass is what remains to be told.
TEST_F(Hunting, WhoeverCantEnterTheSquareLearnsWhy) {
  begin(3);
  receive(msg::GS2U_item_bag_change{1, 1, 0, {{.m_id = 9, .m_cfg_id = 7005, .m_amount = 1}}, {}});
  seconds(1);
  floatTexts();
  receive(msg::GS2U_DungeonTeamExpInfo{.m_maxFightCount = 2, .m_fightCount = 1});
  seconds(1);
  EXPECT_EQ(floatTexts(), "Your bag is full.") << "no room for a pass";
  receive(msg::GS2U_item_bag_change{1, 2, 0, {}, {}});
  seconds(35);
  EXPECT_TRUE(floatTexts().ends_with("You lack passes for the demon square."));
  seconds(120);
  EXPECT_EQ(floatTexts(), "") << "once a day is enough";
}

// One run is left and there is a pass for it. The job asks for the count at the start and again
// before it enters, so an answer from a while ago doesn't decide alone.
TEST_F(Hunting, TheSquareIsPlayedAloneWhilePassesLast) {
  begin(3);
  receive(msg::GS2U_item_bag_change{1, 100, 0, {{.m_id = 9, .m_cfg_id = 7006, .m_amount = 1}}, {}});
  seconds(1);
  sent<msg::U2GS_DungeonTeamExpInfo>();
  receive(msg::GS2U_DungeonTeamExpInfo{.m_maxFightCount = 2, .m_fightCount = 1});
  seconds(6);
  sent<msg::U2GS_DungeonTeamExpInfo>();
  receive(msg::GS2U_DungeonTeamExpInfo{.m_maxFightCount = 2, .m_fightCount = 1});
  seconds(2);
  EXPECT_EQ(sent<msg::U2GS_enterDungeonTeamExp>().m_mergeTimes, 1);
  enter(square);
  seconds(3);
  EXPECT_EQ(JobRunner::job(), 3);
}

// Adds the prices of further runs. DemonSquad_TimesConsum leads to row 23, whose first step costs
// 20 diamonds. Of the options, 3 allows buying runs, 4 buying passes and, in the tests that set
// it, 5 merging runs.
struct SquareAlone : Hunting {
  SquareAlone() {
    table("HelperTrusteeshipNew", "ID Set\n3 [[3,1],[4,1]]\n");
    table("DungeonBaseNew", "ID Type Consume\n2370001 25 [[0,1,7006,1],[1,3,23,1]]\n");
    table("SuitTime", "ID RecTimeID MaxBuyTimeID\n23 31 32\n");
    table("vipFun", "ID VIP0\n31 2\n32 5\n");
    table("ConsumptionTime", "ID Step CostCurrType CostCurrCons\n23 1 0 20\n");
    table("globalSetup", "ID Param\nDemonSquad_TimesConsum 23\n");
    table("ItemShortcutShop", "ID ShopId\n7006 1\n");
    table("ShopShow", "ID Type\n1 1\n");
  }
  // Hides the tell() of Hunting, which speaks of boss maps. This one says how many of 2 runs are
  // used.
  void tell(int64_t used) {
    receive(msg::GS2U_DungeonTeamExpInfo{.m_maxFightCount = 2, .m_fightCount = used});
  }
  void passCosts(int64_t price) {
    receive(msg::GS2U_GetShopDataInfoRet{
        .m_data_list = {
            {1,
             50,
             {{.m_shopDataID = 5,
               .m_item = {.m_itemDataID = 7006, .m_oldCount = 1},
               .m_currency1 = {.m_price = price, .m_oldPrice = price}}}}}});
  }
};

// After the win the last known count is still 1 of 2, which looks as if a run were left. The job
// has to ask and must buy nothing until it hears of 2 used, whether or not the connection was lost
// in between.
TEST_F(SquareAlone, AFurtherRunIsBoughtOnceTheLastOneCounts) {
  for (const bool losesConnection : {false, true}) {
    SCOPED_TRACE(losesConnection);
    begin(3);
    money(0, 90);
    receive(msg::GS2U_item_bag_change{1, 100, 0, {{.m_id = 9, .m_cfg_id = 7006, .m_amount = 1}}, {}});
    tell(1);
    seconds(6);
    tell(1);
    forgetSent();
    seconds(2);
    sent<msg::U2GS_enterDungeonTeamExp>();
    enter(square);
    seconds(3);
    // With eight passes in the bag none has to be bought, so the purchase expected below is that
    // of the run.
    receive(msg::GS2U_item_bag_change{1, 100, 0, {{.m_id = 9, .m_cfg_id = 7006, .m_amount = 8}}, {}});
    receive(msg::GS2U_TeamCopyMapSettleAccounts{.m_dungeonType = 25, .m_isWin = 1});
    seconds(2);
    enter(city);
    if (losesConnection) loseConnection();
    seconds(9);
    sent<msg::U2GS_DungeonTeamExpInfo>();
    EXPECT_TRUE(sentNothing()) << "how many are left isn't known yet";
    tell(2);
    seconds(9);
    EXPECT_EQ(sent<msg::U2GS_buyDungeonFightCount>().m_dungeonID, square);
    AssistantManager::stopJobs();
  }
}

// A run costs 20 and its pass comes on top: of 90 diamonds, a pass for 70 leaves exactly enough
// and one for 71 doesn't. The price of 10 heard earlier must not decide, so the job asks the shop
// again and waits.
TEST_F(SquareAlone, NoRunIsBoughtWhosePassCostsTooMuchByNow) {
  for (const int64_t price : {70, 71}) {
    SCOPED_TRACE(price);
    begin(3);
    money(0, 90);
    tell(2);
    seconds(1);
    passCosts(10);
    forgetSent();
    seconds(3);
    sent<msg::U2GS_GetShopDataInfoReq>();
    EXPECT_TRUE(sentNothing());
    passCosts(price);
    seconds(2);
    EXPECT_EQ(sentNothing(), price > 70);
    AssistantManager::stopJobs();
  }
}

// Two runs are left but there is one pass, so merging needs another. Merging costs 20 and the pass
// 30: 50 covers both. With 49 the pass alone could be paid, but it would be useless without the
// merging, so none is bought and the job enters with the one at hand.
TEST_F(SquareAlone, PassesForMergedRunsAreBoughtOnlyWithTheMerging) {
  table("globalSetup", "ID Param\nDemonSquad_TimesConsum 23\nDemonSquad_GatherMoney 20\n");
  table("HelperTrusteeshipNew", "ID Set\n3 [[4,1],[5,1]]\n");
  for (const int64_t money : {50, 49}) {
    SCOPED_TRACE(money);
    begin(3);
    // The loop variable hides the method of the same name, hence this->.
    this->money(0, money);
    receive(msg::GS2U_item_bag_change{1, 100, 0, {{.m_id = 9, .m_cfg_id = 7006, .m_amount = 1}}, {}});
    tell(0);
    int64_t passes = 0, entries = 0;
    for (int64_t second = 0; second < 20; ++second) {
      for (const auto& record : std::exchange(headless::net::sentRecords(), {})) {
        if (record.id == msg::U2GS_GetShopDataInfoReq::id) passCosts(30);
        if (record.id == msg::U2GS_DungeonTeamExpInfo::id) tell(0);
        passes += record.id == msg::U2GS_ShopBuyNew::id;
        entries += record.id == msg::U2GS_enterDungeonTeamExp::id;
      }
      seconds(1);
    }
    EXPECT_EQ(passes, money == 50);
    EXPECT_EQ(entries, 1);
    AssistantManager::stopJobs();
  }
}

// Merging costs 10 for each run beyond the first, so 20 for three. It happens once, by the job or
// by the player, and each refused entry afterwards must ask for 3 again instead of falling back to
// 1 or merging anew.
TEST_F(SquareAlone, MergedRunsStayMergedWhereTheWayInIsRefused) {
  table("globalSetup", "ID Param\nDemonSquad_TimesConsum 23\nDemonSquad_GatherMoney 10\n");
  table("HelperTrusteeshipNew", "ID Set\n3 [[5,1]]\n");
  for (const bool byThePlayer : {false, true}) {
    SCOPED_TRACE(byThePlayer);
    begin(3);
    // Option 5 is the only one in the Set, so index 0 is the merging. It is off where the player
    // merges by hand, so the job can't be the one who did it.
    AssistantManager::options(3)[0].setting.set(!byThePlayer);
    money(0, 90);
    receive(msg::GS2U_item_bag_change{1, 100, 0, {{.m_id = 9, .m_cfg_id = 7006, .m_amount = 8}}, {}});
    int64_t merges = 0;
    std::string entries;
    const auto answer = [&] {
      for (const auto& record : std::exchange(headless::net::sentRecords(), {})) {
        if (record.id == msg::U2GS_DungeonTeamExpInfo::id)
          receive(msg::GS2U_DungeonTeamExpInfo{.m_maxFightCount = 3});
        if (record.id == msg::U2GS_mergeFightCount::id) {
          ++merges;
          receive(msg::GS2U_mergeFightCountResult{.m_mergeTimes = 3});
        }
        if (record.id == msg::U2GS_enterDungeonTeamExp::id) {
          // The number is read while the entry is under way, before the refusal below answers it.
          entries += str(underWay<msg::U2GS_enterDungeonTeamExp>()->m_mergeTimes, ' ');
          receive(msg::GS2U_RequestEnterMapResult{.m_result = 9});
        }
      }
    };
    if (byThePlayer) {
      receive(msg::GS2U_DungeonTeamExpInfo{.m_maxFightCount = 3});
      DemonSquareManager::runs().merge = MergeableRuns::chosen;
      DemonSquareManager::runs().count = 3;
      DemonSquareManager::runs().askToMerge();
    }
    const auto play = [&] {
      for (int64_t second = 0; second < 240; ++second) answer(), seconds(1);
      return std::exchange(entries, "");
    };
    const std::string all = play();
    EXPECT_EQ(merges, 1);
    EXPECT_TRUE(all.starts_with("3 3 ")) << all;
    // The counts are separated by spaces, so a 1 can come only from an entry with a single run.
    EXPECT_EQ(all.find('1'), all.npos);
    // One diamond less than the 20 that three merged runs cost, so the job has to go back to
    // single runs.
    money(0, 19);
    EXPECT_TRUE(play().starts_with("1 ")) << "the server may want the price";
    AssistantManager::stopJobs();
  }
}

// With 2 of 2 runs used the job is silent for 90 seconds. The settled event makes it ask again,
// and an answer without used runs lets it enter after its usual second question.
TEST_F(Hunting, YesterdaysRunsDontKeepThePlayerFromTodays) {
  begin(3);
  receive(msg::GS2U_item_bag_change{1, 100, 0, {{.m_id = 9, .m_cfg_id = 7006, .m_amount = 1}}, {}});
  seconds(1);
  sent<msg::U2GS_DungeonTeamExpInfo>();
  receive(msg::GS2U_DungeonTeamExpInfo{.m_maxFightCount = 2, .m_fightCount = 2});
  seconds(90);
  EXPECT_TRUE(sentNothing());
  eventHub::emit(ServerValueManager::settled);
  sent<msg::U2GS_DungeonTeamExpInfo>();
  receive(msg::GS2U_DungeonTeamExpInfo{.m_maxFightCount = 2});
  seconds(40);
  sent<msg::U2GS_DungeonTeamExpInfo>();
  receive(msg::GS2U_DungeonTeamExpInfo{.m_maxFightCount = 2});
  seconds(2);
  EXPECT_EQ(sent<msg::U2GS_enterDungeonTeamExp>().m_dungeonID, square);
}

}  // namespace
