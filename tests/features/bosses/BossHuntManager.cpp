/*
 * Covers the hunts for bosses from the hub to the fight: which maps may be opened and entered,
 * when bosses are back, how many rewards are left, and how news, red dots and jumps lead to the
 * right map. The fixture stops just before noon, so that times can be checked to the second, and
 * its helpers open the hub or enter a map. Entering is mostly a single request, but the cursed
 * land and the nest ask the server something first, and their tests check that the answer counts
 * only while the player still waits for it.
 */
#include "features/bosses/BossHuntManager.h"

#include "core/eventHub.h"
#include "core/timer.h"
#include "features/bosses/BossRespawn.h"
#include "headless/Clock.h"
#include "headless/GameStates.h"
#include "schema/BossHuntManager.h"
#include "schema/DungeonManager.h"
#include "schema/PlayerInfo.h"
#include "schema/PromotionCenterManager.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "schema/WorldServer.h"
#include "shared/activities/WorldServer.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"
#include "tests/Game.h"

using namespace BossHuntManager;

namespace {

constexpr int64_t steppe = 3100001, across = 3100002, nest = 3100003, heights = 3100004, cursed = 3110001,
                  island = 3120001, isle = 3130001, crater = 3200001, den = 2320001, city = 2000000;
// Half a day past a multiple of 86400 seconds, which makes it noon in UTC.
constexpr int64_t noon = 1772452800, hour = 3600;

struct Noon {
  Noon() {
    headless::clock::set(double(noon) - 0.5);  // the game starts a full second early, as open() takes one
  }
};

// Noon stands first because bases are built in this order, and the clock has to be set before the
// game starts.
struct Hunts : Noon, InGame {
  Hunts()
      : InGame(80, [] {
          // On the island 3 of the first sort and 10 of the second can be collected.
          table("globalSetup", "ID Param\nPantheonTimes 5\nPantheonCollection1 3\nPantheonCollection2 10");
        }) {
    // Entry [1,50] asks for level 50. TimePrize is the number of rewards. MonsterBorn pairs a
    // position with a boss, and MonsterAttr gives the level for that position: fixed, as 51, or
    // following the player in steps, as 25. ResuTime holds the seconds until a boss is back and
    // the least that any reduction may leave.
    table(
        "Demon",
        "ID OpenControl MapType Entry TimePrize MonsterBorn MonsterAttr ResuTime\n"
        "3100001 1 [1] [[1,50]] [3] [[1,901],[2,902]] [[1,0,0,0,0,51],[2,0,0,0,1,25]] [1000,400]\n"
        "3100004 1 [1] [[1,90]] [3] [[7,903]] [[7,0,0,0,0,91]] [50000,400]\n"
        "3100002 1 [2] [[1,10]] [3] [[1,904]] [] [1000,400]\n"
        "3100003 1 [3] [[1,0]] [9] [[1,905]] [] [1000,400]");
    // OpenControl 0 closes the second map.
    table(
        "DemonLimit",
        "ID OpenControl Entry TimePrize MonsterBorn Consume\n3110001 1 [[1,60]] [2] [[1,906]] []\n"
        "3110002 0 [[1,1]] [2] [[1,906]] []");
    // 3120002 asks for VIP level 9 besides level 1.
    table(
        "PantheonIsland",
        "ID OpenControl MapType Entry BossBorn\n3120001 1 [1] [[1,70]] [[1,907]]\n"
        "3120002 1 [1] [[1,1],[4,9]] [[1,907]]\n3130001 1 [2] [[1,70]] [[1,908]]");
    table("WildBossNew", "ID NeedLevel\n3200001 50");
    // BOSS_ResuTime_Demon1 maps a number of hunters to ten-thousandths of the usual time, so from
    // 50 hunters on it is nine tenths. DemonNest_Time sells 1800 seconds for 20 of currency 0.
    table(
        "globalSetupText",
        "ID Param2\nDemonNest_Text [[4]]\nBOSS_ResuTime_Demon1 [[0,10000],[50,9000],[100,8333]]\n"
        "DemonNest_Time [[1800,0,20]]\nDemonLimit_Buy [[3080,1]]");
    table("MonsterBase", "ID Name\n901 Vixen\n902 Goblin\n903 Troll\n905 Hound\n906 Witch");
    opens({125, 126, 133, 160});
    switches({45, 46});
  }

  // The message replaces the whole list, so switches({}) closes what depends on it.
  void switches(std::initializer_list<int64_t> ids) {
    msg::GS2U_ActivityOpenList list;
    for (int64_t id : ids) list.m_activity_list.push_back({id});
    receive(list);
  }
  void enter(int64_t map) {
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = map});
    tick(1);
  }
  // The second that passes takes the clock from half a second before noon to half a second after
  // it, so times are counted from noon. What opening has sent is dropped.
  void open(int64_t map, int64_t boss = 0) {
    EXPECT_TRUE(openAt(map, boss));
    tick(1);
    forgetSent();
  }
  std::string bosses() { return column("TheOmenMainPanel", "Bosses", "State"); }
  std::string rewards(std::string_view screen = "TheOmenMainPanel") { return read(screen, "Rewards"); }
};

TEST_F(Hunts, TheHubOpensWhereThePlayerMayGo) {
  int backs = 0;
  const auto opens = [&](int64_t map) {
    backs = 0;
    const bool did = openAt(map, 0, [&] { ++backs; });
    // backs is either 0 or 1 here: a hub that opens keeps the way back for later, a refusal takes
    // it immediately.
    EXPECT_EQ(backs, !did) << "a refusal leads back at once";
    tick(1);
    return did && isOpen("TheOmenMainPanel");
  };
  EXPECT_TRUE(opens(steppe));
  press("TheOmenMainPanel", "Btn_Quit");
  EXPECT_EQ(backs, 1);
  EXPECT_TRUE(opens(0)) << "the hub chooses";
  back();
  EXPECT_FALSE(opens(heights));
  EXPECT_EQ(floatTexts(), "You need level 90.");
  EXPECT_FALSE(opens(den));  // locked
  floatTexts();
  // Level 59 is one too low for the cursed land.
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 59});
  EXPECT_FALSE(opens(cursed));
  EXPECT_TRUE(opens(nest)) << "it asks for a VIP level";
  back();
  EXPECT_FALSE(opens(across)) << "the world server's screen isn't there yet";
  // With an empty list even a map that opened before is refused, and for another reason than the
  // level.
  switches({});
  floatTexts();
  EXPECT_FALSE(opens(steppe));
  EXPECT_EQ(floatTexts(), "This isn't open on your server.");
}

TEST_F(Hunts, TheTierOfABossIsToldInTheHubAndBesideTheFight) {
  // EBossLv has two entries for three bosses, so the third one shows no tier.
  table(
      "Demon",
      "ID OpenControl MapType Entry MonsterBorn MonsterAttr EBossLv\n"
      "3100001 1 [1] [[1,50]] [[1,901],[2,902],[3,903]] [] [4,6]");
  open(steppe);
  EXPECT_EQ(column("TheOmenMainPanel", "Bosses", "Tier"), "Tier 4|Tier 6|");
  // The server tells of 902 alone. Its tier must be found by the boss and not by its position in
  // this message, which would give tier 4.
  receive(msg::GS2U_sendDemonsMsg{
      .m_demon_list = {{.m_mapDataID = steppe, .m_demon_list = {{.m_bossID = 902}}}}});
  enter(steppe);
  EXPECT_EQ(column("TheOmenBossStatePanel", "Bosses", "Tier"), "Tier 6");
}

TEST_F(Hunts, BossesAreBackSoonerTheMoreHuntersCame) {
  open(steppe);
  // Sends 901 alive and 902 dead for the given number of seconds, then reads both states.
  const auto died = [&](int64_t ago) {
    receive(msg::GS2U_sendDemonsMsg{
        .m_demon_list = {{steppe, {{.m_bossID = 901}, {.m_bossID = 902, .m_deadTime = noon - ago}}}}});
    return bosses();
  };
  EXPECT_EQ(died(100), "Alive|Back in 00:15:00");
  // Who died today counts yesterday's 70 hunters, which means nine tenths: 900 seconds less the
  // 100 that have passed are 13:20. The 100 of the day before must not matter, as they would give
  // less.
  receive(msg::GS2U_DemonJoinNumPush{{{.m_type = 1, .m_zday_num = 70, .m_qday_num = 100}}});
  EXPECT_EQ(bosses(), "Alive|Back in 00:13:20") << "nine tenths";
  receive(msg::GS2U_DemonJoinNumPush{{{.m_type = 1, .m_zday_num = 100, .m_qday_num = 0}}});
  EXPECT_EQ(died(100), "Alive|Back in 00:12:14") << "833.3 seconds, rounded up";

  // An activity brings back the second one in a tenth of the time, but none sooner than in 400 seconds.
  msg::ActivityBaseRecord activity{.m_id = 8, .m_type = 8, .m_startTime = noon + 1, .m_endTime = noon + hour};
  // Position 0 stands for the whole map, but an entry for a boss's own position goes before it. So
  // 901 gets nine tenths and not half, though the general entry comes first.
  activity.m_timeResetList.push_back({{{steppe, 0, 5000}, {steppe, 2, 1000}, {steppe, 1, 9000}}});
  receive(msg::GS2U_sendActivityBaseList{.m_activity_list = {activity}});
  EXPECT_EQ(died(100), "Alive|Back in 00:12:14") << "it hasn't begun";
  activity.m_startTime = noon;
  receive(msg::GS2U_sendActivityBaseList{.m_activity_list = {activity}});
  // A tenth of 833 seconds is lifted to the least of 400, and 100 of them have passed.
  EXPECT_EQ(died(100), "Alive|Back in 00:05:00");
  EXPECT_EQ(died(500), "Alive|Alive");
  // Nine tenths of 833.3 are 750 seconds, less 300 makes 7:30.
  receive(msg::GS2U_demonBossDead{901, noon - 300});
  EXPECT_EQ(bosses(), "Back in 00:07:30|Alive");
  receive(msg::GS2U_demonBossLife{901});
  EXPECT_EQ(bosses(), "Alive|Alive");
}

TEST_F(Hunts, WhoDiedYesterdayCountsTheHuntersOfTheDayBefore) {
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 90});
  open(heights);
  receive(msg::GS2U_DemonJoinNumPush{{{.m_type = 1, .m_zday_num = 0, .m_qday_num = 50}}});
  // The two deaths are one second apart but on different days. Before midnight the 50 hunters of
  // the day before count: 45000 seconds less 43201 leave 29:59. From midnight on it is the 0 of
  // yesterday: 50000 less 43200 leave 1:53:20.
  const int64_t midnight = noon - 12 * hour;
  for (auto [died, left] : {std::pair(midnight - 1, "00:29:59"), std::pair(midnight, "01:53:20")}) {
    receive(msg::GS2U_sendDemonsMsg{.m_demon_list = {{heights, {{903, died}}}}});
    EXPECT_EQ(bosses(), str("Back in ", left));
  }
}

TEST_F(Hunts, LevelsFollowTheMap) {
  EXPECT_EQ(levelOfBoss(steppe, 901), 51);
  EXPECT_EQ(levelOfBoss(steppe, 902), 75) << "the player's 80, in steps of 25";
  EXPECT_EQ(levelOfBoss(heights, 903), 91);
  // A boss that isn't on the map, a map without levels and an unknown map give 0.
  EXPECT_EQ(levelOfBoss(steppe, 903) + levelOfBoss(crater, 901) + levelOfBoss(7, 901), 0);
  // Each row names a map, its kind and its family. Personal bosses have a kind but family 0, and
  // maps without a hunt have 0 for both.
  for (auto [map, kind, join] : std::initializer_list<std::array<int64_t, 3>>{
           {steppe, DemonMaps, 1},
           {across, DemonMapsAcross, 2},
           {nest, DemonNest, 3},
           {cursed, CursedLand, 4},
           {island, PantheonIslands, 5},
           {isle, PantheonIslandsAcross, 6},
           {crater, WorldBoss, 10},
           {den, PersonalBossMaps, 0},
           {city, 0, 0},
           {2109001, 0, 0}})
    EXPECT_TRUE(bossMap(map).kind == kind && bossMap(map).mapFamily == join) << map;
}

// Takes Game and not Hunts, as the tables of the dungeon are all it needs. The level is the
// dungeon's, whatever boss is asked for, and 0 where there is no row.
TEST_F(Game, PersonalBossesHaveTheLevelOfTheirDungeon) {
  table("Mapsetting", "ID MapAi\n39 23");
  table("DungeonBaseNew", "ID MonsterAttr\n39 [[1,0,0,0,0,44]]");
  EXPECT_EQ(levelOfBoss(39, 5), 44);
  EXPECT_EQ(levelOfBoss(40, 5), 0);
}

TEST_F(Hunts, RewardsRunOut) {
  // The counts of the kinds are listed at the start, and later messages change those that were
  // listed.
  receive(msg::GS2U_sendDemonsFatigue{{{1, 2}, {2, 2}, {3, 4}, {6, 1}}});
  enter(steppe);
  EXPECT_EQ(rewards("TheOmenBossStatePanel"), "Rewards taken: 2/3");
  receive(msg::GS2U_demonFatigueChanged{1, 3});
  // The third of three is taken. The host is told so as well, which the next line checks.
  EXPECT_EQ(rewards("TheOmenBossStatePanel"), "Rewards taken: 3/3");
  EXPECT_EQ(headless::scene().hostRequests.back(), "UpdateRewardState true");
  // This one was listed with 2. The change to 3 was sent for the other kind and holds for both.
  EXPECT_EQ(rewardsTaken(DemonMapsAcross), 3) << "they count together";
  receive(msg::GS2U_demonFatigueChanged{8, 5});
  EXPECT_EQ(rewardsTaken(PantheonIslandsAcross), 0) << "the server didn't list it";
  enter(nest);
  // The 4 comes from DemonNest_Text and not from the 9 in the table of maps.
  EXPECT_EQ(rewards("TheOmenBossStatePanel"), "Rewards taken: 4/4");
  EXPECT_EQ(headless::scene().hostRequests.back(), "UpdateRewardState false");
  enter(steppe);
  // Emptied first, so that the request found below must come from leaving for the city.
  headless::scene().hostRequests.clear();
  enter(city);
  EXPECT_TRUE(std::ranges::count(headless::scene().hostRequests, "UpdateRewardState false"));
  EXPECT_FALSE(isOpen("TheOmenBossStatePanel"));
}

TEST_F(Hunts, ThePlayerWalksToTheBossThatTheyChose) {
  open(steppe);
  receive(msg::GS2U_sendDemonsMsg{.m_demon_list = {{steppe, {{901}, {902}}}}});
  press("TheOmenMainPanel", "Goblin");
  press("TheOmenMainPanel", "Btn_Enter");
  // The second press comes while the first request is still open and must not send another.
  press("TheOmenMainPanel", "Btn_Enter");
  EXPECT_EQ(sent<msg::U2GS_EnterDemonMap>(), (msg::U2GS_EnterDemonMap{DemonMaps, steppe}));
  EXPECT_TRUE(sentNothing()) << "once";
  enter(steppe);
  // Entering asks for the bosses again and starts the walk to the one chosen in the hub.
  EXPECT_EQ(sent<msg::U2GS_getDemonsMsg>().m_type, DemonMaps) << "who lives may have changed";
  const auto walks = [] {
    return std::ranges::count(headless::scene().hostRequests, "SetLocalMoveTarget 902");
  };
  EXPECT_EQ(walks(), 1);
  press("TheOmenBossStatePanel", "Vixen");
  EXPECT_EQ(headless::scene().hostRequests.back(), "SetLocalMoveTarget 901");
  ASSERT_TRUE(bossesHere());
  // 902 stands second, and its level follows the player's 80 down to 75.
  EXPECT_EQ((*bossesHere())[1].level, 75);
  enter(crater);
  EXPECT_FALSE(bossesHere());
}

TEST_F(Hunts, EachTabKeepsWhatWasChosen) {
  open(steppe, 902);
  // The high steppe needs level 90. Being refused for that after the round through another tab
  // shows that it is still the chosen map.
  press("TheOmenMainPanel", "The high steppe");
  press("TheOmenMainPanel", "Cursed land");
  press("TheOmenMainPanel", "Demons");
  forgetSent();
  press("TheOmenMainPanel", "Btn_Enter");
  EXPECT_EQ(floatTexts(), "You need level 90.");
  EXPECT_TRUE(sentNothing());
}

TEST_F(Hunts, TheCursedLandIsAskedFirst) {
  open(cursed);
  receive(msg::GS2U_sendDemonsMsg{.m_fatigue = 1, .m_awardTimes = 2, .m_demon_list = {{cursed, {{906}}}}});
  // Entering takes two steps: the curse is asked for, and the request to enter goes out with the
  // answer.
  press("TheOmenMainPanel", "Btn_Enter");
  EXPECT_EQ(sent<msg::U2GS_RequestMapCurse>().m_mapDataID, cursed);
  press("TheOmenMainPanel", "Demons");  // another tab, before the answer
  forgetSent();
  receive(msg::GS2U_RequestMapCurseRet{cursed});
  EXPECT_EQ(sent<msg::U2GS_EnterDemonMap>(), (msg::U2GS_EnterDemonMap{CursedLand, cursed}));
  receive(msg::GS2U_RequestMapCurseRet{cursed});
  EXPECT_TRUE(sentNothing()) << "nobody asked";

  // The server refuses the entry, which leaves the player outside and free to press again.
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 1, .m_mapDataID = cursed});
  press("TheOmenMainPanel", "Cursed land");
  press("TheOmenMainPanel", "Btn_Enter");
  back();
  forgetSent();
  receive(msg::GS2U_RequestMapCurseRet{cursed});
  EXPECT_TRUE(sentNothing()) << "the player has left the hub";

  open(cursed);
  press("TheOmenMainPanel", "Btn_Enter");
  // The wait for the answer is over after these 11 seconds.
  tick(11);
  forgetSent();
  receive(msg::GS2U_RequestMapCurseRet{cursed});
  EXPECT_TRUE(sentNothing()) << "too late: they don't wait any longer";
}

TEST_F(Hunts, TheCursedLandTakesMoreWithEachEntryOfTheDay) {
  // An entry costs either one item or 30 of currency 0.
  table(
      "DemonLimit",
      "ID OpenControl Entry TimePrize MonsterBorn Consume\n"
      "3110001 1 [[1,60]] [9] [[1,906]] [[1,1100033,1],[2,0,30]]");
  table("globalSetupText", "ID Param2\nDemonLConsCorr [[1,1],[4,2]]");
  own(1100033, 1);
  money(0, 60);
  // Goes through both steps and tells whether the request to enter went out. sent() throws when
  // there is none, which counts as a no.
  auto enters = [this] {
    open(cursed);
    forgetSent();
    press("TheOmenMainPanel", "Btn_Enter");
    receive(msg::GS2U_RequestMapCurseRet{cursed});
    tick();
    try {
      sent<msg::U2GS_EnterDemonMap>();
      return true;
    } catch (const std::exception&) {
      return false;
    }
  };
  EXPECT_TRUE(enters()) << "for the item";
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 1, .m_mapDataID = cursed});
  // These counts raise the factor of the price to 2. One item no longer suffices, so the price
  // falls to the money: twice 30.
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{93, 1}, {68, 9}}});
  tick(3);
  EXPECT_TRUE(read("TheOmenMainPanel", "Price").ends_with(">60")) << "two items are needed by now";
  EXPECT_TRUE(enters());
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 1, .m_mapDataID = cursed});
  tick(3);
  // One less than the 60 that are needed.
  money(0, 59);
  EXPECT_FALSE(enters());
}

TEST_F(Hunts, TheHubOffersWhatThePlayerMayEnter) {
  // Only the kind is given, so the hub lists the maps of the cursed land that are open.
  openKind(CursedLand);
  tick();
  EXPECT_FALSE(sees("TheOmenMainPanel", "Maps/1")) << "one is closed";
  // The hub opens at this map although the VIP level is too low, and refuses at the button.
  openAt(3120002);
  tick();
  forgetSent();
  press("TheOmenMainPanel", "Btn_Enter");
  EXPECT_FALSE(floatTexts().empty()) << "it is for higher VIPs";
  EXPECT_TRUE(sentNothing());
}

TEST_F(Hunts, MoreRewardsAreBought) {
  opens({64});
  switches({45, 50});
  money(0, 100);
  open(cursed);
  // Both rewards are taken, so the answer to the curse leads to the offer instead of the entry.
  receive(msg::GS2U_sendDemonsMsg{.m_fatigue = 2, .m_awardTimes = 2, .m_demon_list = {{cursed, {{906}}}}});
  press("TheOmenMainPanel", "Btn_Enter");
  receive(msg::GS2U_RequestMapCurseRet{cursed});
  EXPECT_EQ(floatTexts(), "");
  press("VipBuyCountPanel", "Buy");
  EXPECT_EQ(sent<msg::U2GS_RequestBuyCMMapTimes>().m_buyTimes, 1);
  // A refused purchase changes no count and leaves the way open for another try at once.
  receive(msg::GS2U_RequestBuyCMMapTimesRet{.m_errCode = 3});
  EXPECT_NE(floatTexts(), "");
  EXPECT_EQ(rewards(), "Rewards taken: 2/2");
  press("TheOmenMainPanel", "Btn_Buy");
  press("VipBuyCountPanel", "Buy");
  // With one reward remaining after two were taken, the limit becomes 3.
  receive(msg::GS2U_RequestBuyCMMapTimesRet{.m_remainTimes = 1});
  EXPECT_EQ(rewards(), "Rewards taken: 2/3");
}

TEST_F(Hunts, WhoeverCantBuyMoreRewardsReadsThatNoneAreLeft) {
  // Without DemonLimit_Buy there is nothing to buy, so the button is missing and a text takes the
  // place of the offer.
  table("globalSetupText", "ID Param2\nDemonNest_Text [[4]]");
  opens({125, 132, 133});
  open(cursed);
  receive(msg::GS2U_sendDemonsMsg{.m_fatigue = 2, .m_awardTimes = 2, .m_demon_list = {{cursed, {{906}}}}});
  EXPECT_FALSE(sees("TheOmenMainPanel", "Btn_Buy"));
  press("TheOmenMainPanel", "Btn_Enter");
  press("TheOmenMainPanel", "Personal");  // another tab, before the answer
  receive(msg::GS2U_RequestMapCurseRet{cursed});
  EXPECT_EQ(floatTexts(), "You can take no more of these rewards today.");
}

TEST_F(Hunts, TheNestIsEnteredOnceTimeIsLeft) {
  money(0, 100);
  open(nest);
  press("TheOmenMainPanel", "Btn_Enter");
  EXPECT_EQ(sent<msg::U2GS_getMapKickExitTime>().m_mapDataID, nest);
  // The time ended five seconds before noon, so more has to be bought before the player can go in.
  receive(msg::GS2U_sendMapKickExitTime{nest, noon - 5});
  press("BuyTimePanel", "Btn_Buy");
  EXPECT_EQ(sent<msg::U2GS_requireDemonKeepTime>(), (msg::U2GS_requireDemonKeepTime{nest, 1800}));
  // The purchase closes the offer but doesn't lead in yet. That waits for the message with the new
  // end of the time.
  receive(msg::GS2U_requireDemonKeepTimeResult{0, nest});
  EXPECT_TRUE(isOpen("TheOmenMainPanel") && !isOpen("BuyTimePanel"));
  receive(msg::GS2U_sendMapKickExitTime{nest, noon + 1800});
  receive(msg::GS2U_sendMapKickExitTime{nest, noon + 1800});
  EXPECT_EQ(sent<msg::U2GS_EnterDemonMap>(), (msg::U2GS_EnterDemonMap{DemonNest, nest}));
  forgetSent();
  // Asks for the time again, this time to show it on the map.
  enter(nest);
  EXPECT_EQ(sent<msg::U2GS_getMapKickExitTime>().m_mapDataID, nest);
  forgetSent();
  receive(msg::GS2U_sendMapKickExitTime{nest, noon + 1800});
  // The clock has moved on by a second since the hub opened, so 1799 of the 1800 seconds are left.
  EXPECT_EQ(read("ProtectTimePanel", "Text"), "You may stay for 00:29:59.");
  // The same message that led in from the hub must not ask for entry again once the player is
  // there.
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_sendMapKickExitTime{nest, noon - 5});
  EXPECT_TRUE(isOpen("BuyTimePanel")) << "the time is up";
}

TEST_F(Hunts, WhoeverLacksMoneyForTheNestComesBackToTheOffer) {
  table("Item", "ID Name GetWay\n1000 Diamonds [7]");
  // Jump 7 is the way to get diamonds and leads to the player's screen.
  table("Jump", "ID OpenAction\n7 182");
  opens({125, 182});
  open(nest);
  press("TheOmenMainPanel", "Btn_Enter");
  receive(msg::GS2U_sendMapKickExitTime{nest, noon - 5});
  // The player has no money, so the press leads to the ways of getting some instead of sending a
  // request.
  press("BuyTimePanel", "Btn_Buy");
  tick();
  press("GainWayPanel", "Btn_Go");
  tick();
  EXPECT_FALSE(isOpen("BuyTimePanel") || isOpen("TheOmenMainPanel"));
  press("PlayerBasePanel", "Btn_Quit");
  tick();
  // The offer lies over the hub, so the way back has to restore both.
  EXPECT_TRUE(isOpen("BuyTimePanel") && isOpen("TheOmenMainPanel"));
}

TEST_F(Hunts, TheCurseShowsInTheCursedLandAlone) {
  receive(msg::GS2U_SyncMapCurse{cursed, 30});
  tick(1);
  EXPECT_FALSE(isOpen("TheOmenCursePanel"));
  // Sent directly and not through enter(), which would let a second pass before the next message.
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = cursed});
  receive(msg::GS2U_SyncMapCurse{cursed, 40});  // while the map loads
  tick(1);
  EXPECT_EQ(read("TheOmenCursePanel", "Text"), "Curse 40");
  receive(msg::GS2U_SyncMapCurse{cursed, 41});
  tick(1);
  EXPECT_EQ(read("TheOmenCursePanel", "Text"), "Curse 41");
}

TEST_F(Hunts, CollectingOnTheIslandIsCounted) {
  receive(msg::GS2U_sendPantheonCollectInfo{{{1, 1}, {2, 4}}});
  EXPECT_EQ(floatTexts(), "");
  enter(island);
  // The second sort went from 4 to 6 of 10, so 4 are left. The first hasn't changed, and the third
  // has no limit in the table.
  receive(msg::GS2U_sendPantheonCollectInfo{{{1, 1}, {2, 6}, {3, 9}}});
  EXPECT_EQ(floatTexts(), "A small treasure: 4 more can be gathered.");
}

TEST_F(Hunts, NewsOfABossLeadToIt) {
  enter(city);
  // Sends news of the given kind and tells whether the main menu shows the entry a second later.
  // An entry from earlier news counts as well.
  const auto news = [&](int64_t kind, int64_t map, int64_t boss = 0) {
    receive(msg::GS2U_DemonRefreshNotice{.m_type = kind, .m_mapDataID = map, .m_bossID = boss});
    tick(1);
    return sees("MainMenuPanelDy", "A boss is back");
  };
  EXPECT_FALSE(news(RelicChief, 5)) << "whose hunt isn't there yet";
  EXPECT_FALSE(news(10, 5)) << "neither a boss nor anything to collect";
  EXPECT_FALSE(news(11, crater)) << "the world boss, who is closed";
  // An unknown kind still gets an entry, and pressing it opens the hub at its first map.
  EXPECT_TRUE(news(99, 5)) << "whatever that is";
  press("MainMenuPanelDy", "A boss is back");
  tick(1);
  EXPECT_TRUE(sees("TheOmenMainPanel", "The steppe")) << "the first hunt";
  back();
  EXPECT_TRUE(news(DemonNest, nest, 905));
  // The entry that is seen here is still that of the nest. The relics must neither remove it nor
  // take its place, so the press below leads to the nest.
  EXPECT_TRUE(news(HolyWarRelics, 9)) << "those tell it elsewhere";
  press("MainMenuPanelDy", "A boss is back");
  tick(1);
  forgetSent();
  press("TheOmenMainPanel", "Btn_Enter");
  EXPECT_EQ(sent<msg::U2GS_getMapKickExitTime>().m_mapDataID, nest);
  back();
  tick(1);
  // Following the news uses it up.
  EXPECT_FALSE(sees("MainMenuPanelDy", "A boss is back"));
}

TEST_F(Hunts, TabsAreRedUntilThePlayerLooks) {
  enter(city);
  // Finds the hunts among the main menu's entries by their function 125 and reads the dot of their
  // button.
  const auto menu = [&] {
    tick(1);
    auto hunts = std::ranges::find(
        MainMenuEntry::all(), 125, [](auto entry) { return entry->definition.gate.functionId; });
    return (*hunts)->buttons()[0].red;
  };
  EXPECT_TRUE(menu()) << "the cursed land, once a day";
  // Looking at the tab is enough, the player needn't enter.
  open(cursed);
  back();
  EXPECT_FALSE(menu());
  receive(msg::GS2U_sendDemonsRedPoint{{{DemonNest, 1}, {DemonMapsAcross, 1}, {PersonalBossMaps, 1}}});
  EXPECT_FALSE(menu()) << "the first two show on their own screens, the last is locked";
  // These are open now, so a missing tab is the one reason left for the menu to stay without a
  // dot.
  opens({274, 340, 361});
  receive(msg::GS2U_sendDemonsRedPoint{{{PantheonIslandsAcross, 1}, {HolyWarRelics, 1}, {StarryRuins, 1}}});
  EXPECT_FALSE(menu()) << "the hub has no tabs for them";
  receive(msg::GS2U_sendDemonsRedPoint{{{PantheonIslands, 1}}});
  EXPECT_TRUE(menu());
  open(island);
  // A dot that arrives while the player looks at its tab must not light up again after they leave.
  receive(msg::GS2U_sendDemonsRedPoint{{{PantheonIslands, 1}}});  // the answer to the open hub
  back();
  EXPECT_FALSE(menu());
}

TEST_F(Hunts, MapsAcrossServersStandOnTheirScreen) {
  opens({266, 274});
  // This state makes the world server's screen available, which the hub's own test lacks.
  receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 3});
  receive(msg::GS2U_sendDemonsRedPoint{{{PantheonIslandsAcross, 1}}});
  EXPECT_TRUE(WorldServerManager::panel.hasRedPoint());
  // The number of the tab and the map are both given to the panel, and both requests must name the
  // kind that belongs to them.
  for (auto [tab, map, kind] : std::initializer_list<std::array<int64_t, 3>>{
           {2, across, DemonMapsAcross}, {9, isle, PantheonIslandsAcross}}) {
    forgetSent();
    WorldServerManager::panel.Open(tab, {}, map);
    tick(1);
    EXPECT_EQ(sent<msg::U2GS_getDemonsMsg>().m_type, kind);
    forgetSent();
    press("TheOmenAcrossPanel", "Btn_Enter");
    EXPECT_EQ(sent<msg::U2GS_EnterDemonMap>(), (msg::U2GS_EnterDemonMap{kind, map}));
    // The refusal ends the wait for the first map, so the second round can send its own request.
    receive(msg::GS2U_RequestEnterMapResult{.m_result = 1, .m_mapDataID = map});
  }
  EXPECT_FALSE(WorldServerManager::panel.hasRedPoint()) << "the player has looked";
  back();
  EXPECT_FALSE(isOpen("TheOmenAcrossPanel"));
}

TEST_F(Hunts, JumpsLeadToTheBossThatFitsThePlayer) {
  // Parm lists pairs of map and boss to choose from. 10007 has none, and the 1 that is tried below
  // has no row at all.
  table(
      "SpecialJump",
      "ID Type Parm\n10001 3 [[3100001,901],[3100001,902],[3100004,903]]\n10002 4 "
      "[[2320001,0],[2320002,0]]\n10004 8 [[3100004,903]]\n"
      "10006 12 [[4,0]]\n10007 3 []");
  std::string asked;  // outlives the ways that the screens keep
  // Collects which ways were taken and adds the texts, so one string tells how the jump went.
  const auto special = [&](int64_t id) {
    asked.clear();
    UIJumpManager::jumpToSpecial(id, 0, {[&] { asked += "left "; }, [&] { asked += "back "; }});
    tick(1);
    return asked + floatTexts();
  };
  // Of the levels 51, 75 and 91 the 75 of boss 902 comes closest to the player's 80 without
  // exceeding it.
  EXPECT_EQ(special(10001), "left ");
  forgetSent();
  press("TheOmenMainPanel", "Btn_Enter");
  EXPECT_EQ(sent<msg::U2GS_EnterDemonMap>().m_mapDataID, steppe);
  enter(steppe);
  EXPECT_EQ(std::ranges::count(headless::scene().hostRequests, "SetLocalMoveTarget 902"), 1);
  EXPECT_TRUE(special(10002).starts_with("left back ")) << "personal bosses are locked";
  // Neither way is taken here: the player stays where they are.
  EXPECT_EQ(special(10004), "Your level is too low.");
  for (int64_t nowhere : {10006, 10007, 1}) EXPECT_EQ(special(nowhere), "This function isn't open yet.");
}

TEST_F(Hunts, FurtherRewardsAreBoughtOnceUntilTheirCountHasCome) {
  opens({64});
  switches({45, 50});
  money(0, 1000);
  open(cursed);
  receive(msg::GS2U_sendDemonsMsg{.m_fatigue = 2, .m_awardTimes = 2, .m_demon_list = {{cursed, {{906}}}}});
  press("TheOmenMainPanel", "Btn_Buy");
  press("VipBuyCountPanel", "Buy");
  EXPECT_EQ(sent<msg::U2GS_RequestBuyCMMapTimes>().m_buyTimes, 1);
  // News of another count arrives between the purchase and its answer.
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 1, .m_info_list = {{5, 5}}});
  // The answer raises the limit but doesn't allow the next purchase yet. That waits for the count
  // of purchases, so that one press too many can't buy twice.
  receive(msg::GS2U_RequestBuyCMMapTimesRet{.m_remainTimes = 1});
  forgetSent();
  press("TheOmenMainPanel", "Btn_Buy");
  press("VipBuyCountPanel", "Buy");
  EXPECT_TRUE(sentNothing()) << "that told of something else";
}

}  // namespace
