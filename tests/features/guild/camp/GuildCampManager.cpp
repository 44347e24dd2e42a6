/*
 * Tests the evening feast in the guild's camp and the boss fight that follows it, with the
 * server's messages and its clock both supplied by the tests. Feast holds the tables and the
 * timetable; Boss adds the boss's tables on top. A typical test sets the clock with at, announces
 * the feast with sync, enters the camp and lets time pass with tick, since the phase follows the
 * clock. Reading sent messages or scene requests also uses them up, so a bare sent or askedOfScene
 * call clears the way for the next check.
 */
#include "features/guild/camp/GuildCampManager.h"

#include "core/Module.h"
#include "features/guild/bonfire/GuildBonfire.h"
#include "headless/HostAnnouncements.h"
#include "schema/RedEnvelopes.h"
#include "schema/ServerValueManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "tests/features/guild/GuildCamp.h"

namespace {

using namespace GuildCampManager;

struct Feast : GuildCamp {
  static constexpr int64_t start = 1'700'078'400, boss = start + 1200,
                           end = boss + 600;  // `start` is a Wednesday, 20:00

  Feast() {
    table(
        "globalSetup", "ID Param\nGuildDinner_PreTime 60\nGuildDinner_AwardTime 10\nGuildDinnerBossTime 30");
    table("globalSetupText", "ID Param2\nSearchPoint [[3,4]]\nFireArea [[8]]");
    table("FunctionFore", "ID Oder TimeStart TimeEnd\n271 1 72000 73800");
    table(
        "GuildDinnerAwards",
        "ID WorldLvDown WorldLvUp DinnerwardShow RedGuildLimit DinnerAllsward\n"
        "1 1 100 [[0,1,2,0,3]] 300 [[2,20],[1,10]]\n2 101 200 [] 400 []");
    table("GuildDinneDrink", "ID DrinkCost Name DrinkLimit PersonalBuff WholeBuff\n1 [[1,500]] Mead 2 50 51");
    table("BuffBase", "ID AttrPara\n50 [[63,0,1000]]\n51 [[63,0,200]]");
    table("MapAISetting", "ID Type AreaShow16\n999 0 1");
    text("BanquetRewardInfo_Exp", "Exp {0}");
    logIn();
    ServerSwitchManager::setSwitch(215, true);
    ServerSwitchManager::setSwitch(458, true);
    opens({271, 359});
  }
  void at(int64_t now) {
    timer::set_cur_ser_time(double(now));
    tick();
  }
  // Without info the message carries the timetable alone, and what was known about the player and
  // the guild stays as it was. A test that needs a known starting point passes an entry, if need
  // be an empty one.
  void sync(const List<msg::GuildCampInfo>& info = {}) {
    receive(msg::GS2U_GuildCampInfoSync{
        .m_info = info, .m_start_timestamp = start, .m_boss_timestamp = boss, .m_end_timestamp = end});
  }
};

TEST_F(Feast, HasItsPhases) {
  at(start);
  EXPECT_FALSE(isRunning()) << "the server hasn't told of it";
  EXPECT_EQ(bossTimeLeft(), 0);
  sync();
  // The edges matter here: both ends of a phase belong to it, so at `boss` feast and fight
  // overlap, and the activity lasts through `end`. Getting ready is the exception: with 60 seconds
  // configured it holds at start + 1 but neither at start nor at start + 60.
  struct {
    int64_t now;
    bool activity, feast, ready, boss;
  } const phases[] = {{start - 1, false, false, false, false}, {start, true, true, false, false},
                      {start + 1, true, true, true, false},    {start + 60, true, true, false, false},
                      {boss, true, true, false, true},         {boss + 1, true, false, false, true},
                      {end, true, false, false, true},         {end + 1, false, false, false, false}};
  for (const auto& phase : phases) {
    at(phase.now);
    SCOPED_TRACE(phase.now - start);
    EXPECT_EQ(isRunning(), phase.activity);
    EXPECT_EQ(feastIsOn(), phase.feast);
    EXPECT_EQ(feastJustBegan(), phase.ready);
    EXPECT_EQ(bossIsThere(), phase.boss);
  }
  at(start + 3600);
  EXPECT_EQ(untilFeast(), 23 * 3600);
  at(start - 3600);
  EXPECT_EQ(untilFeast(), 3600);
}

TEST_F(Feast, ThePlayerIsCalledToItOnceADay) {
  at(start - 5);
  sync();
  tick();
  EXPECT_EQ(column("MainMenuPanelDy", "Entries", "Text"), "") << "it has yet to begin";
  tick(6);
  press("MainMenuPanelDy", "Entries/0");
  tick();
  sent<msg::U2GS_bonfire_time_req>();
  press("GuildStationPanel", "Btn_Enter");
  sent<msg::U2GS_EnterGuildCamp>();
  tick(1);
  EXPECT_EQ(column("MainMenuPanelDy", "Entries", "Text"), "");
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 5, .m_mapDataID = camp});
  tick(1);
  EXPECT_NE(column("MainMenuPanelDy", "Entries", "Text"), "") << "they haven't been there";

  enterCamp();
  // Having reached the camp is what counts for the day: going on to another map and being refused
  // on the way back mustn't bring the entry back.
  for (int64_t map : {camp, int64_t{2000000}}) receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = map});
  tick(1);
  enterCamp();
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 5, .m_mapDataID = camp});
  tick(1);
  EXPECT_EQ(column("MainMenuPanelDy", "Entries", "Text"), "") << "they have";
}

TEST_F(Feast, TheFirstRiseOfTheBonusIsTold) {
  auto rises = [this](int64_t bonus) {
    receive(msg::GS2U_GuildCampInfoUpdate{{{2, bonus}}});
    return guildBonusGrowth();
  };
  // Growth is the difference to the last known bonus. The update to 3 has nothing to be compared
  // with; the sync with an empty entry then sets the known bonus to 0, so 5 gives 5 and 12 gives
  // 12 - 5 = 7.
  EXPECT_EQ(rises(3), 0) << "from where isn't known";
  sync({{}});
  EXPECT_EQ(rises(5), 5);
  EXPECT_EQ(rises(12), 7);
}

TEST_F(Feast, AtTheFireThereIsExperience) {
  at(start + 1);
  sync({{.m_exp = 5}});
  enter(camp);
  EXPECT_EQ(read("BanquetRewardInfo", "Feast/Exp"), "Exp 5");
  askedOfScene();
  joinFire(true);
  sent<msg::U2GS_GuildCampEnterArea>();
  EXPECT_EQ(askedOfScene(), "MoveTo 3.0 4.0|");
  EXPECT_FALSE(isOpen("ExpCountDown")) << "it is only getting ready";
  tick(61);
  EXPECT_TRUE(isOpen("ExpCountDown"));
  joinFire(true);
  EXPECT_EQ(askedOfScene(), "") << "the player stands there";

  callFeature("GuildStationManager.DoTriggerOut");
  sent<msg::U2GS_GuildCampExitArea>();
  tick();
  EXPECT_FALSE(isOpen("ExpCountDown"));
  // To stay is an answer for this once: the next step out asks again. Going back is remembered, so
  // the third step out walks the player to the fire without a question.
  back();  // the same as pressing "Stay here"
  EXPECT_EQ(askedOfScene(), "");
  callFeature("GuildStationManager.DoTriggerOut");
  tick();
  press("ConfirmToFire", "Btn_Back");
  EXPECT_EQ(askedOfScene(), "MoveTo 3.0 4.0|");
  callFeature("GuildStationManager.DoTriggerOut");
  EXPECT_FALSE(isOpen("ConfirmToFire")) << "a second time that day";
  EXPECT_EQ(askedOfScene(), "MoveTo 3.0 4.0|");

  receive(msg::GS2U_GuildCampInfoExpUpdate{.m_exp = 70});
  EXPECT_EQ(read("BanquetRewardInfo", "Feast/Exp"), "Exp 70");
  at(boss - 1);
  sync({{.m_exp = 70}});
  tick(2);
  receive(msg::GS2U_GuildCampInfoExpUpdate{.m_exp = 75});
  EXPECT_EQ(read("BanquetResultPanel", "Exp"), "Exp 75");
  receive(msg::GS2U_bonfire_end{});
  back();
  EXPECT_EQ(read("BanquetResultPanel", "Exp"), "Exp 75") << "the player may not have read it yet";
}

TEST_F(Feast, WhoLeavesTheFireBeforeThereIsExperienceGainsNone) {
  at(start + 1);
  sync();
  enter(camp);
  callFeature("GuildStationManager.DoTriggerIn");
  callFeature("GuildStationManager.DoTriggerOut");
  tick(61);
  EXPECT_FALSE(isOpen("ExpCountDown"));
}

TEST_F(Feast, NoMoreExperienceIsAnnouncedOnceAllIsOver) {
  at(start + 100);
  sync();
  enter(camp);
  callFeature("GuildStationManager.DoTriggerIn");
  tick();
  EXPECT_TRUE(isOpen("ExpCountDown"));
  at(end);
  tick(2);
  EXPECT_FALSE(isOpen("ExpCountDown"));
}

TEST_F(Feast, WhoWaitsAtTheFireIsThereWhenItBegins) {
  at(start - 5);
  sync({{.m_exp = 5, .m_t1 = 2}});
  enter(camp);
  walkToFire();
  callFeature("GuildStationManager.DoTriggerIn");
  // Stepping into the area early is remembered but not reported. The report goes out once the
  // feast has begun, and a further sync mustn't repeat it.
  EXPECT_TRUE(sentNothing());
  tick(6);
  sent<msg::U2GS_GuildCampEnterArea>();
  EXPECT_TRUE(sees("BanquetRewardInfo", "Feast/Exp"));
  sync();
  EXPECT_TRUE(sentNothing()) << "the server knows it";
  // m_t1 = 2 came with the first sync and the second had no entry, so the count is kept; a start
  // on another day clears it.
  EXPECT_EQ(drinkCount(1), 2);
  receive(msg::GS2U_GuildCampInfoSync{.m_start_timestamp = start + 86400});
  EXPECT_EQ(drinkCount(1), 0) << "the next day";
}

TEST_F(Feast, BeginsForWhoeverWaitsThoughTheirPhoneSlept) {
  at(start - 86400);
  sync();
  enter(camp);
  walkToFire();
  callFeature("GuildStationManager.DoTriggerIn");
  at(start - 300);
  tick(1);
  EXPECT_TRUE(sentNothing());
  // The jump from start - 300 to start + 200 skips the first second of the feast and the whole
  // minute of getting ready. The report must therefore depend on the feast being on, not on having
  // seen it begin.
  at(start + 200);
  tick();
  sent<msg::U2GS_GuildCampEnterArea>();
}

TEST_F(Feast, ItsRewardsCanBeTakenUntilTheFightIsOver) {
  at(boss + 1);
  sync({{.m_treat_point = 10}});
  enter(camp);
  press("BanquetRewardInfo", "Awards/0");
  EXPECT_EQ(sent<msg::U2GS_GuildCampGetSatgeAward>().m_stage, 1);
  EXPECT_FALSE(sees("BanquetRewardInfo", "Feast/Exp"));
  receive(msg::GS2U_bonfire_end{});
  EXPECT_FALSE(sees("BanquetRewardInfo", "Awards/0"));
}

TEST_F(Feast, AVoiceCallsToTheFireAlsoWhoComesLate) {
  const auto heard = [](std::string_view voice) {
    return std::ranges::count(headless::announcements(), voice, &headless::HostAnnouncement::text);
  };
  at(start + 1);
  sync({{.m_treat_point = 10}});
  enter(camp);
  EXPECT_EQ(heard("*yd_74"), 1);
  tick(4);
  receive(msg::GS2U_GuildCampInfoUpdate{{{6, 20}}});
  EXPECT_EQ(heard("Sounds/speech/yd_75"), 1) << "the fire has grown";
  // The second voice is asked for right after the first, so it is held back rather than dropped,
  // and comes within four more seconds.
  GuildBonfire::GuildBonfireHarvestPanel.Open();
  EXPECT_EQ(heard("Sounds/speech/yd_zhudiwanyan"), 0) << "two voices at once";
  tick(4);
  EXPECT_EQ(heard("Sounds/speech/yd_zhudiwanyan"), 1);
}

TEST_F(Feast, DrinksAreTreatsForAll) {
  at(start + 1);
  sync();
  enter(camp);
  press("BanquetRewardInfo", "Btn_Drink");
  tick();
  receive(msg::GS2U_currency_update{.m_currency = {.m_id = 1, .m_value = 500}});
  // The attribute values are divided by 100: 1000 in buff 50, the drinker's own, gives 10, and 200
  // in buff 51, the guild's, gives 2.
  EXPECT_EQ(drinkBonus(1, Whose::player), 10);
  EXPECT_EQ(drinkBonus(1, Whose::guild), 2);
  press("BanquetDrinkPanel", "Drinks/0/Btn_Drink");
  EXPECT_EQ(sent<msg::U2GS_GuildCampDrink>().m_type, 1);
  receive(msg::GS2U_GuildCampDrinkRet{});
  auto update = [&](int64_t index, int64_t value) {
    receive(msg::GS2U_GuildCampInfoUpdate{.m_updates = {{index, value}}});
  };
  // Index 7 holds the count of drink 1; the 99 at indexes 1 and 12 must leave it alone.
  update(7, 2);
  update(1, 99);
  update(12, 99);
  EXPECT_EQ(drinkCount(1), 2);
  press("BanquetDrinkPanel", "Drinks/0/Btn_Drink");
  EXPECT_TRUE(sentNothing()) << "no more than two";
  EXPECT_NE(floatTexts(), "");

  update(2, 10);
  EXPECT_EQ(guildBonusGrowth(), 0);
  update(2, 15);
  EXPECT_EQ(guildBonusGrowth(), 5);

  back();
  update(6, 10);
  press("BanquetRewardInfo", "Awards/1");
  EXPECT_TRUE(sentNothing());
  press("BanquetRewardInfo", "Awards/0");
  EXPECT_EQ(sent<msg::U2GS_GuildCampGetSatgeAward>().m_stage, 1);
  // The value isn't a stage number: 2 marks stage 1 as taken and leaves stage 2 open, as a mask
  // with the bit 1 << stage does.
  update(9, 2);
  EXPECT_TRUE(rewardTaken(1));
  EXPECT_FALSE(rewardTaken(2));
  press("BanquetRewardInfo", "Awards/0");
  EXPECT_TRUE(sentNothing());
}

TEST_F(Feast, WhoeverFetchesCoinsAsItEndsReadsWhatTheyGotAndDrinksNoMore) {
  table("Item", "ID Name ItemType BagType GetWay\n1001 Coins 0 0 [7]\n");
  table("Jump", "ID OpenAction\n7 182\n");
  opens({271, 359, 182});
  at(boss - 30);
  sync({{.m_exp = 5}});
  enter(camp);
  press("BanquetRewardInfo", "Btn_Drink");
  tick();
  press("BanquetDrinkPanel", "Drinks/0/Btn_Drink");
  tick();
  press("GainWayPanel", "Btn_Go");
  tick();
  // The feast ends while another screen is on top. The result is read after that screen is left,
  // and going back mustn't revive the drinks screen that lay beneath.
  at(boss);
  tick();
  press("PlayerBasePanel", "Btn_Quit");
  EXPECT_EQ(read("BanquetResultPanel", "Exp"), "Exp 5");
  press("BanquetResultPanel", "Btn_Sure");
  tick(2);
  EXPECT_TRUE(isOpen("BanquetRewardInfo"));
  EXPECT_FALSE(isOpen("BanquetDrinkPanel")) << "the feast is over";
  EXPECT_FALSE(isOpen("BanquetResultPanel")) << "they have read it";
}

TEST_F(Feast, CountsTheEnvelopesThatWereTakenDuringIt) {
  text("BanquetResultPanel_Envelopes", "{0} with {1}");
  auto take = [this](int64_t gold) { receive(msg::GS2U_Red_Envelope_TakeRet{.m_type = 2, .m_gold = gold}); };
  at(start - 5);
  sync();
  enter(camp);
  // Taken five seconds before the start, so it isn't counted. 20 and 3 are, and the sync between
  // them mustn't reset the count: 2 envelopes with 23.
  take(100);
  tick(6);
  take(20);
  sync();  // the connection was lost
  take(3);
  at(boss);
  tick();
  EXPECT_EQ(read("BanquetResultPanel", "Envelopes"), "2 with 23");
}

struct Boss : Feast {
  Boss() {
    // Row 3 is for Wednesday, the weekday of `start`. WLOrder gives ranges of world levels as
    // from, to and tier, where an upper end of 0 means no limit.
    table("DinnerBossBase", "ID Boss BossBorn WLOrder\n3 [[1,9001]] [[0,7.5,8]] [[1,100,1],[101,0,2]]");
    table(
        "DinnerBossAward",
        "WorldLevel ID AwardShow\n1 3 [[0,1,11,0,1],[1004,1,12,0,1],[1001,1,13,0,1]]\n2 3 []");
    table("DinnerBossAuct", "WorldLevel ID AuctShow\n2 3 [[0,1,11,0,1]]");
    table("MonsterBase", "ID BornCinematicsPath\n9001 films/boss");
  }
};

TEST_F(Boss, HasRewardsForTheDayTheWorldAndTheCareer) {
  at(boss);
  const Groups tiers{{1, 100, 1}, {101, 0, 2}};
  // 150 lies in the range without an upper end, so it is tier 2. A level below the first range
  // falls back to tier 1, and without any ranges the answer is 0.
  EXPECT_EQ(tierAt(150, tiers), 2);
  EXPECT_EQ(tierAt(100, tiers), 1);
  EXPECT_EQ(tierAt(0, tiers), 1);
  EXPECT_EQ(tierAt(5, {}), 0);
  // The first number of an entry is a career: 0 stands for all and 1004 is the player's, so the
  // entry for 1001 is left out.
  EXPECT_EQ(bossRewards(), (Groups{{0, 1, 11, 0, 1}, {1004, 1, 12, 0, 1}}));
  // Tier 2 alone has a row in DinnerBossAuct, so the second tab appears at world level 101 and not
  // at 100.
  for (const int64_t worldLevel : {100, 101}) {
    receive(msg::GS2U_VariantDataSet{.m_variant_type = 3, .m_info_list = {{16, worldLevel}}});
    GuildBossRewardPanel.Open({});
    tick();
    EXPECT_EQ(sees("GuildBossRank_Preview", "Tabs/btn_2"), worldLevel > 100) << "what it sells";
  }
}

TEST_F(Boss, IsAnnouncedUnlessThePlayerWantsToHearNoMore) {
  at(boss - 1);
  sync();
  at(boss + 1);
  enter(city);
  tick(1);
  // The first pass lets the activity end while the question is still open, so agreeing sends
  // nothing. The clock is then set back and the entry returns for the second pass, where agreeing
  // asks to enter.
  for (bool isOver : {true, false}) {
    press("MainMenuPanelDy", "Entries/0");
    tick();
    at(isOver ? end + 1 : boss + 1);
    forgetSent();
    press("NewConfirm", "Buttons/1");
    EXPECT_EQ(sentNothing(), isOver);
    at(boss + 1);
    tick(1);
  }
  sent<msg::U2GS_EnterGuildCamp>();
  auto isIn = [this](int64_t guild) {
    receive(msg::PlayerBasePropertyChanged{.m_index = 47, .m_value = guild});
    tick(1);
  };
  isIn(0);
  EXPECT_EQ(column("MainMenuPanelDy", "Entries", "Text"), "") << "the boss is the guild's";
  isIn(7);
  press("MainMenuPanelDy", "Entries/0");
  tick();
  press("NewConfirm", "Buttons/0");
  tick(1);
  EXPECT_EQ(column("MainMenuPanelDy", "Entries", "Text"), "");
}

TEST_F(Boss, IsBornInAFilmAndFoughtByAll) {
  at(boss + 10);
  sync({{.m_exp = 5}});
  enter(camp);
  askedOfScene();
  // The boss is due 30 seconds after `boss`, so the film is due at 26. 10 + 15 = 25 is too soon,
  // and two more seconds cross that mark.
  tick(15);
  EXPECT_EQ(askedOfScene(), "") << "the film begins four seconds before the boss is born";
  tick(2);
  EXPECT_EQ(askedOfScene(), "PlayCinematicIn zhanmenglingdi_cinematic films/boss|");
  receive(msg::GS2U_bornfire_boss_refresh_sync{});
  const std::string fights = "SetControllerAIControl 3|MoveTo 7.5 8.0|";
  EXPECT_EQ(askedOfScene(), fights);
  loseConnection();
  EXPECT_NE(askedOfScene().find(fights), std::string::npos) << "the new figure would stand still";
  receive(msg::GS2U_bonfire_player_rank_sync{{.m_my_damage = 300, .m_my_rank = 2}});
  EXPECT_EQ(read("BanquetRewardInfo", "Boss/Ranks/Self/Value1"), "300");
  receive(msg::GS2U_bonfire_boss_say{.m_index = 4});
  EXPECT_EQ(askedOfScene(), "BossTalk 4|SetBattleState false|CheckCamp|");

  receive(msg::GS2U_bonfire_guild_rank_sync{{.m_rank_list = {{.m_rank = 1, .m_name = "Larks"}}}});
  EXPECT_EQ(column("BanquetRewardInfo", "Boss/Guilds/List", "Name"), "Larks");

  // The end wipes the player's figures and hides the boss, and a sync that follows mustn't undo
  // that.
  receive(msg::GS2U_bonfire_end{});
  EXPECT_EQ(info().m_exp, 0);
  sync();
  EXPECT_FALSE(sees("BanquetRewardInfo", "Boss")) << "it won't come back before the next feast";
  back();
  EXPECT_FALSE(isOpen("GuildBattleEndPanel"));
  receive(msg::GS2U_bonfire_end{});
  press("GuildBattleEndPanel", "Btn_Ranks");
  tick();
  EXPECT_EQ(sent<msg::U2GS_bonfire_detail_rank_req>().m_type, 1);
  press("GuildBossRank", "Tabs/btn_2");
  EXPECT_EQ(sent<msg::U2GS_bonfire_detail_rank_req>().m_type, 2);
  receive(msg::GS2U_bonfire_guild_rank_detail{
      {.m_rank_list = {{.m_rank = 1, .m_name = "Larks", .m_damage = 900}}}});
  EXPECT_EQ(column("GuildBossRank", "Ranks/List", "Name"), "Larks");
  press("GuildBossRank", "Btn_Quit");
  EXPECT_TRUE(sees("GuildBattleEndPanel", "Btn_Leave"));
}

// The server may tell all members of the guild about the boss, also those who fight elsewhere.
TEST_F(Boss, ConcernsOnlyThoseInTheCamp) {
  at(boss + 10);
  enter(camp);
  receive(msg::GS2U_bonfire_boss_say{.m_index = 4});
  askedOfScene();
  enter(field);
  EXPECT_EQ(askedOfScene(), "SetBattleState true|") << "the peace of its speech ends with the visit";
  // In the camp the first two of these messages ask things of the scene and the last opens a
  // screen; elsewhere they must leave no trace.
  receive(msg::GS2U_bornfire_boss_refresh_sync{});
  receive(msg::GS2U_bonfire_boss_say{.m_index = 4});
  receive(msg::GS2U_bonfire_boss_event_end{});
  receive(msg::GS2U_bonfire_end{});
  tick();
  EXPECT_EQ(askedOfScene(), "");
  EXPECT_FALSE(isOpen("GuildBattleEndPanel"));
}

}  // namespace
