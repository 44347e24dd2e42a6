/*
 * Checks the floors of the relics: leading the player through gates to a boss, the curse and its
 * rewards, the lists of bosses, boxes and altars, the conditions of entry and the damage ranks. A
 * lead is state kept across map changes: leadTo() starts it, each floor carries it on after a
 * short wait, and reaching the boss, a refusal, a stop or a long absence ends it. walked() empties
 * the record of walks, so tests also call it just to discard earlier ones.
 */
#include "features/wars/relics/HolyWarRelicsManagerPrivate.h"

#include "core/timer.h"
#include "features/guild/help/SOSManager.h"
#include "headless/GameStates.h"
#include "schema/BossHuntManager.h"
#include "schema/DungeonManager.h"
#include "schema/GameMessageManager.h"
#include "schema/PlayerInfo.h"
#include "schema/SOSManager.h"
#include "schema/WorldServer.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/activities/WorldServer.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "tests/LoggedIn.h"

using namespace HolyWarRelicsManager;

namespace {

struct Relics : LoggedIn {
  static constexpr int64_t top = 3500001, middle = 3500002, deepest = 3500003;

  Relics() {
    table(
        "Mapsetting",
        "ID MapAi Type MapOpenaction NameString\n2000000 999 0 0 City\n3500001 117 3 340 Hall\n"
        "3500002 117 3 340 Crypt\n3500003 117 3 340 Vault\n3500009 110 1 0 Steppe");
    // BossBorn entries hold order, boss, x and y: boss 801 comes second on the top floor and
    // stands at 10, 11. Consume entries that share their first number must hold together, while
    // one such group is enough.
    table(
        "HolyWarRelic",
        "ID BossBorn Consume\n3500001 [[2,801,10,11],[1,802,20,21]] []\n3500002 [[3,803,30,31]] []\n"
        "3500003 [[4,804,40,41]] [[1,1,300],[1,2,3],[2,1,500]]");
    table(
        "globalSetupText",
        "ID Param2\nHolyWar_GlobalParam [[3,10,60]]\nHolyWar_AltarFightTime [[3600,7200],[72000,75600]]\n"
        "HolyWar_CurseRefTime [[32400,75600]]\nHolyWarTeleport1 [[90,91]]\nHolyWarTeleport2 [[70,71]]");
    table("MonsterBase", "ID Name\n801 Mole\n802 Bat\n803 Worm\n804 King");
    text("SZYJText62", "curse +{0}");
    text("SZYJText49", "not yet");
    logIn();
    receive(msg::PlayerBaseInfo{.m_id = 1, .m_name = "Mira", .m_level = 400});
    opens({340});
    ServerSwitchManager::setSwitch(451, true);
  }
  static std::string walked() { return askedOfScene("MoveTo"); }
};

TEST_F(Relics, LeadThePlayerFromFloorToFloor) {
  leadTo(deepest, 804);
  EXPECT_EQ(sent<msg::U2GS_EnterHolyWar>().m_map_data_id, deepest);
  const struct {
    int64_t map;
    const char* way;
  } steps[] = {
      {top, "MoveTo 90.0 91.0|"},
      {middle, "MoveTo 90.0 91.0|"},
      {deepest, "MoveTo 40.0 41.0|"},
      {middle, ""}};
  // No walk starts at the moment of loading, but by 2.1 seconds it has, so each step looks once
  // before and once after. The last step goes back to the middle floor to show that the lead ended
  // at the boss.
  for (const auto& step : steps) {
    enter(step.map);
    EXPECT_EQ(walked(), "") << "the map has only just loaded";
    tick(2.1);
    EXPECT_EQ(walked(), step.way) << step.map;
    tick();
  }
  leadTo(top, 801);
  EXPECT_EQ(walked(), "MoveTo 70.0 71.0|") << "up again";
  LocalPlayer::Stop();
  enter(top);
  tick(2.1);
  EXPECT_EQ(walked(), "") << "something else came up";
}

TEST_F(Relics, LeadThePlayerAnewWhenTheyAlreadyWalk) {
  enter(top);
  leadTo(deepest, 804);
  // The second lead replaces the first: on the middle floor the player goes to boss 803 at 30, 31
  // and not on to the gate at 90, 91.
  leadTo(middle, 803);
  tick();
  enter(middle);
  walked();
  tick(2.1);
  EXPECT_EQ(walked(), "MoveTo 30.0 31.0|");
}

TEST_F(Relics, LeadOnWhenTheGateTakesThePlayerAStepEarly) {
  enter(top);
  leadTo(deepest, 804);
  // The accepted map change arrives before the stop, so this stop belongs to the change of floors
  // and must not end the lead, as a stop on its own does.
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = middle});
  LocalPlayer::Stop();  // the engine stops the player, as the next floor loads
  tick();
  walked();
  tick(2.1);
  EXPECT_EQ(walked(), "MoveTo 90.0 91.0|");
}

TEST_F(Relics, LeadNobodyWhoIsRefused) {
  leadTo(deepest, 804);
  // Only the refusal of a floor on the way counts. Map 3500009 isn't one, so the lead goes on;
  // refusing the middle floor ends it.
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 5, .m_mapDataID = 3500009});
  enter(top);
  tick(2.1);
  EXPECT_EQ(walked(), "MoveTo 90.0 91.0|") << "it was another map";
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 5, .m_mapDataID = middle});
  tick();
  enter(middle);
  tick(2.1);
  EXPECT_EQ(walked(), "");
  enter(city);
  leadTo(deepest, 804);
  receive(msg::GS2U_GenErrorNotify{5});
  enter(middle);
  tick(2.1);
  EXPECT_EQ(walked(), "");
  leadTo(top, 801);
  walked();
  enter(middle);
  enter(city);
  tick(2.1);
  EXPECT_EQ(walked(), "") << "the player has left";
  enter(top);
  leadTo(deepest, 804);
  enter(city);
  tick(60);
  enter(middle);
  walked();
  tick(2.1);
  EXPECT_EQ(walked(), "") << "that was long ago";
}

TEST_F(Relics, TellHowTheCurseRises) {
  enter(top);
  headless::scene().hostRequests.clear();
  // The first value only sets the base, 5 to 8 is a rise of 3, and the fall to 2 is silent, which
  // leaves a single text.
  receive(msg::GS2U_HolyWarLimitSync{.m_curse = 5, .m_times = 1});
  receive(msg::GS2U_HolyWarLimitSync{.m_curse = 8, .m_times = 1});
  receive(msg::GS2U_HolyWarLimitSync{.m_curse = 2, .m_times = 3});
  EXPECT_EQ(floatTexts(), "curse +3");
  EXPECT_EQ(headless::scene().hostRequests.back(), "UpdateRewardState true");
  EXPECT_EQ(read("HolyWarRelicsBattlePanel", "Curse"), "Curse: 2/10");
  EXPECT_FALSE(WorldServerManager::panel.hasRedPoint()) << "no rewards are left";
  // The red point needs both a reward left and room for the curse: 2 rewards of 3 and a curse of 9
  // out of 10 show it, 10 out of 10 doesn't.
  receive(msg::GS2U_HolyWarLimitSync{.m_curse = 9, .m_times = 2});
  EXPECT_TRUE(WorldServerManager::panel.hasRedPoint());
  receive(msg::GS2U_HolyWarLimitSync{.m_curse = 10, .m_times = 2});
  EXPECT_FALSE(WorldServerManager::panel.hasRedPoint()) << "the curse is full";
  enter(city);
  floatTexts();
  receive(msg::GS2U_HolyWarLimitSync{.m_curse = 20});
  EXPECT_EQ(floatTexts(), "") << "only where it is felt";
}

TEST_F(Relics, BossesStandByTheirNumbers) {
  auto bosses = [] {
    std::string all;
    for (const auto& boss : floors().m_boss_list) all += str(boss.m_boss_id, ':', boss.m_level, ' ');
    return all;
  };
  msg::GS2U_HolyWarInfoSync all;
  // 999 stands in no BossBorn entry, so it sorts last. It has no row in MonsterBase either, which
  // gives the empty last name in the list below.
  all.m_boss_list = {{top, 801, 7}, {top, 999, 1}, {top, 802, 5}};
  all.m_chancel_list = {{middle, 12, 1}, {top, 13, 0}};
  receive(all);
  EXPECT_EQ(bosses(), "802:5 801:7 999:1 ");
  EXPECT_EQ(headless::scene().hostRequests.back(), "SetAltarContested true");
  msg::GS2U_HolyWarInfoUpdate news;
  news.m_boss_list = {{top, 802, 6}, {middle, 803, 9}};
  news.m_box_list = {{top, 1}};
  // An update replaces entries in place by floor and number: altar 12 stays first, so its new 0
  // decides although 13 is now 1.
  news.m_chancel_list = {{top, 13, 1}, {middle, 12, 0}};
  receive(news);
  EXPECT_EQ(bosses(), "802:6 801:7 803:9 999:1 ");
  EXPECT_EQ(headless::scene().hostRequests.back(), "SetAltarContested false") << "the first one counts";
  EXPECT_EQ(floors().m_chancel_list.size(), 2);

  enter(top);
  press("HolyWarRelicsBattleUI", "Bosses/BossStatusBtn");
  EXPECT_EQ(
      column("HolyWarRelicsBattleUI", "Bosses/Panel/ScrollView/Grid", "Name"), "Bat (Lv. 6)|Mole (Lv. 7)|");
  walked();
  press("HolyWarRelicsBattleUI", "Bosses/Panel/ScrollView/Grid/1");
  EXPECT_EQ(walked(), "MoveTo 10.0 11.0|");
}

TEST_F(Relics, FloorsAskForOneOfSeveralThings) {
  WorldServerManager::panel.Open(8, {}, deepest);
  tick();
  msg::GS2U_HolyWarInfoUpdate news;
  news.m_box_list = {{top, 1}, {deepest, 1}, {deepest, 2}};
  receive(news);
  EXPECT_EQ(read("HolyWarRelicsPanel", "Boxes"), "Boxes on this floor: 2");
  press("HolyWarRelicsPanel", "Btn_Enter");
  EXPECT_EQ(floatTexts(), "not yet") << "the level alone isn't enough";
  // Level 400 passes the 300 of group 1 but not that group's second condition, and misses the 500
  // of group 2. Level 500 meets group 2, which suffices.
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_name = "Mira", .m_level = 500});
  forgetSent();
  press("HolyWarRelicsPanel", "Btn_Enter");
  press("HolyWarRelicsPanel", "Btn_Enter");
  EXPECT_EQ(sent<msg::U2GS_EnterHolyWar>().m_map_data_id, deepest);
  EXPECT_TRUE(sentNothing()) << "the second press";
}

TEST_F(Relics, TheAltarIsFoughtForTwiceADay) {
  // The end of a fight is exclusive: at 7200 the first is over and 72000 is next. After the last
  // one the result runs past the day: 79200 gives 90000, which is 86400 + 3600.
  const std::pair<int64_t, int64_t> cases[] = {{1800, 3600}, {5400, 3600}, {7200, 72000}, {79200, 90000}};
  for (auto [now, start] : cases) EXPECT_EQ(altarHours(now)->start, start) << now;
  EXPECT_EQ(curseResetTimes(), "09:00,21:00");
  enter(top);
  const auto soon = [this] {
    return sees("HolyWarRelicsBattleUI", "AltarSoon") ? read("HolyWarRelicsBattleUI", "AltarSoon") : "";
  };
  // Brings the clock to 62 seconds before the fight, where no notice shows yet; 3 seconds more
  // leave 59, and it appears.
  tick(double(72000 - 62 - timer::timeOfDay()));
  EXPECT_EQ(soon(), "");
  tick(3);
  EXPECT_EQ(soon(), "The fight for the altar begins in 00:00:59");
  walked();
  press("HolyWarRelicsBattleUI", "AltarSoon");
  EXPECT_EQ(walked(), "MoveTo 0.0 0.0|");
  receive(msg::GS2U_HolyWarInfoUpdate{{.m_chancel_list = {{middle, 12, 0}}}});
  tick(1);
  EXPECT_THROW(press("HolyWarRelicsBattleUI", "AltarSoon"), std::exception) << "it is on another floor";
  tick(60);
  EXPECT_EQ(soon(), "");
}

TEST_F(Relics, TellOfABossThatIsWatched) {
  receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 9});
  receive(msg::GS2U_DemonRefreshNotice{.m_type = 9, .m_mapDataID = middle, .m_bossID = 803});
  tick(1);
  press("MainMenuPanelDy", "A boss is back");
  tick();
  EXPECT_TRUE(sees("HolyWarRelicsPanel", "Bosses/0/Chosen"));
  EXPECT_EQ(read("HolyWarRelicsPanel", "Bosses/0/Name"), "Worm");
}

TEST_F(Relics, WhoHelpsNoMoreStartsAgain) {
  enter(top);
  msg::GS2U_HolyWarRankSync told;
  told.m_rank = 2, told.m_damage = 50, told.m_rank_list = {{2, "Mira", 50}, {1, "Tom", 90}};
  receive(told);
  EXPECT_EQ(column("HolyWarRelicsBattleUI", "Left/Bg/HurtPanel/List", "Name"), "Tom|Mira");
  receive(msg::GS2U_helpState{.m_state = 1});
  EXPECT_TRUE(sees("HolyWarRelicsBattleUI", "Left/Bg/HurtPanel/Self/Helper"));
  EXPECT_EQ(ranks().m_damage, 50);
  // Ending the help sets the player's own damage back to 0, while beginning it left the 50 alone.
  receive(msg::GS2U_helpState{});
  EXPECT_FALSE(sees("HolyWarRelicsBattleUI", "Left/Bg/HurtPanel/Self/Helper"));
  EXPECT_EQ(ranks().m_damage, 0);
}

}  // namespace
