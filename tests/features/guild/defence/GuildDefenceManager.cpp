/*
 * Plays the guild defence event from the client's side: server messages go in through receive(),
 * buttons are pressed, and the requests, texts and menu entries that result are checked. The
 * fixture sets up tables and a login; tests about the battle itself then call enters(). State
 * builds up within a test, so the order of messages matters: a sync with default fields, for
 * instance, undoes an earlier one.
 */
#include "features/guild/defence/GuildDefenceManager.h"

#include "core/Module.h"
#include "core/timer.h"
#include "schema/ServerValueManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "tests/features/guild/InGuild.h"

using namespace GuildDefenceManager;

namespace {

struct Defence : InGuild {
  Defence() {
    table("Mapsetting", "ID MapAi\n2000000 999\n2900002 32");
    // Weekdays 0 and 7 are both Sunday and must show once. The times are seconds of the day: 72000
    // / 3600 = 20:00, and 73800 gives 20:30.
    table(
        "globalSetupText",
        "ID Param2\nGuildDefense_OpenWeek [[1,3,0,7]]\nGuildDefense_OpenTime [[72000,73800]]");
    // In a Reinforce entry the fourth number is the gain told to the player, the fifth how often
    // the kind may be reinforced, the sixth what one time adds to the total.
    table(
        "GuildProtect",
        "ID Reinforce Reinforce_Consume Jurisdiction CallBoss_Consume\n"
        "2900002 [[1,0,0,5,10,2],[2,0,0,8,5,3],[3,0,0,9,1,4]] [[0,1,100],[0,1,200],[0,1,300]] [4,5] "
        "[2001,500]");
    // BornTrigger is in milliseconds: wave 2 comes 2000 ms after wave 1 and is announced, while
    // the 1999 ms of wave 3 count as at once.
    table("MapMonster", "MapID Wave Priority BornTrigger\n2900002 2 1 [0,2000]\n2900002 3 1 [0,1999]");
    table("FunctionFore", "ID Oder TimeStart TimeEnd Week\n186 1 0 86400 [1,2,3,4,5,6,7]");
    table("globalSetup", "ID Param\nGuildDefense_OpenDay 2");
    table("Openaction", "ID Name\n186 Defence\n");
    for (auto key : {"GuildDefense_Desc5", "GuardGuildBattleUI_Strike"}) text(key, "{0}!");
    logIn();
    opens({186});
    ServerSwitchManager::setSwitch(64, true);
  }
  void enters() { enter(mapID); }
};

TEST_F(Defence, CallsMembersWhileItRuns) {
  EXPECT_EQ(openingHours(), "Monday, Wednesday, Sunday 20:00~20:30");
  auto calls = [this] { return menuShows("Defence"); };
  receive(msg::GS2U_GuildGuardOpenSync{});
  EXPECT_FALSE(calls() || isRed()) << "no guild";
  join();
  receive(msg::GS2U_GuildGuardOpenSync{});
  EXPECT_TRUE(calls());
  EXPECT_FALSE(isRed()) << "the server has only just opened";
  // GuildDefense_OpenDay is 2, so the red mark waits for this day although the menu entry shows
  // already.
  receive(msg::GS2U_ServerTime{.m_serverDay = 2});
  EXPECT_TRUE(isRed());
  receive(msg::GS2U_GuildGuardAcIsSettle{.m_is_settle = true});
  EXPECT_FALSE(calls() || isRed());
  receive(msg::GS2U_GuildGuardAcIsSettle{});
  EXPECT_TRUE(calls());
  tick(1);
  press("MainMenuPanelDy", "Defence");
  EXPECT_FALSE(calls());
  press("GuardGuildPanel", "Btn_Enter");
  sent<msg::U2GS_EnterGuildGuardMap>();
  EXPECT_EQ(enteredAt(), timer::time());
}

TEST_F(Defence, CallsNobodyOnceItsHoursAreOver) {
  constexpr double monday = 1'772'409'600, begins = monday + 72000;
  table("FunctionFore", "ID Oder TimeStart TimeEnd Week\n186 1 72000 73800 [1]");
  timer::set_cur_ser_time(begins + 5);
  join();
  receive(msg::GS2U_GuildGuardOpenSync{});
  EXPECT_TRUE(menuShows("Defence"));
  // The window lasts 73800 - 72000 = 1800 s, so this is 100 s past its end; no settle message has
  // come to hide the entry.
  timer::set_cur_ser_time(begins + 1900);
  EXPECT_FALSE(menuShows("Defence")) << "the player wasn't there when it ended";
}

TEST_F(Defence, BuildingsAreReinforcedAsOftenAsTheyMay) {
  EXPECT_EQ(mostReinforced(), 10 * 2 + 5 * 3 + 1 * 4);
  EXPECT_EQ(reinforcementsLeft(2), 0) << "nothing is known yet";
  enters();
  // Ids 6 and 7 stand for kinds 1 and 2; the 99s under 1 and 9 must not count.
  receive(msg::GS2U_GuildGuardInfo_Update{{{6, 2}, {7, 4}, {1, 99}, {9, 99}}});
  EXPECT_EQ(totalReinforced(), 2 * 2 + 4 * 3);
  EXPECT_EQ(reinforcementsLeft(2), 1);
  EXPECT_EQ(reinforcementsLeft(4), 0);

  money(1, 250);
  press("GuardGuildBattleUI", "Btn_Reinforce");
  press("GuardGuildReinforcePanel", "Kinds/1/Btn_Reinforce");
  // Kind 2 had 5 - 4 = 1 time left, so this second press must send nothing, even before an answer
  // has come.
  press("GuardGuildReinforcePanel", "Kinds/1/Btn_Reinforce");
  EXPECT_EQ(sent<msg::U2GS_GuildGuardJiaGu>().m_type, 2);
  EXPECT_TRUE(sentNothing()) << "paid once";
  reinforceBuildings(1);
  reinforceBuildings(1);
  for (int i = 0; i < 2; ++i) EXPECT_EQ(sent<msg::U2GS_GuildGuardJiaGu>().m_type, 1) << "as often as it can";
  floatTexts();
  // These answers name no kind and are matched to the requests in the order of sending: 8 for kind
  // 2, then 5 for kind 1.
  for (int i = 0; i < 2; ++i) receive(msg::GS2U_GuildGuardJiaGuRet{});
  EXPECT_EQ(floatTexts(), "8!|5!") << "each answer tells of its own kind";
}

TEST_F(Defence, OfficersCallTheBossOnceIfTheFundsAreEnough) {
  // Jurisdiction lists ranks 4 and 5 and the boss costs 500, so rank 3 fails by post and 499 by
  // one.
  join(3, 500);
  EXPECT_EQ(whyNoBoss(), "GuardGuildCallBossPanel_Post");
  join(4, 499);
  EXPECT_EQ(whyNoBoss(), "GuardGuildCallBossPanel_Funds");
  join(4, 500);
  enters();
  press("GuardGuildBattleUI", "Btn_Boss");
  press("GuardGuildCallBossPanel", "Btn_Call");
  sent<msg::U2GS_GuildGuardCallBoss>();
  receive(msg::GS2U_GuildGuardCallBossRet{});
  EXPECT_FALSE(isOpen("GuardGuildCallBossPanel"));
  receive(msg::GS2U_GuildGuardInfoSync{{.m_is_call_boss = 1}});
  EXPECT_EQ(whyNoBoss(), "GuardGuildCallBossPanel_Called");
  // Takes the called state back, so that the next reason comes from the result alone.
  receive(msg::GS2U_GuildGuardInfoSync{});
  receive(msg::GS2U_GuildGuardResult{.m_is_win = true});
  EXPECT_EQ(whyNoBoss(), "GuardGuildCallBossPanel_Over");
  enters();
  EXPECT_EQ(whyNoBoss(), "");
}

TEST_F(Defence, SaysWhenTheNextWaveComes) {
  auto tells = [](int64_t wavesOver) {
    callFeature("FBManager.GS2U_MonsterDeadWave", {wavesOver});
    return headless::show().find("The next wave comes in 2 s") != std::string::npos;
  };
  EXPECT_FALSE(tells(1)) << "the player isn't there";
  enters();
  EXPECT_FALSE(tells(0) || tells(2) || tells(3)) << "it comes at once, or there is none";
  EXPECT_TRUE(tells(1));
}

TEST_F(Defence, EndsWithRanksAndAWayOut) {
  enters();
  receive(msg::GS2U_GuildGuardRankReslutInfo{{{1, "Tom", 90}, {2, "Mira", 50}}});
  receive(msg::GS2U_GuildGuardResult{.m_is_win = true, .m_exp1 = 11});
  tick();
  EXPECT_EQ(column("YanmoBattleEndPanel", "Ranks/List", "Name"), "Tom|Mira");
  press("YanmoBattleEndPanel", "Btn_Result");
  tick();
  EXPECT_TRUE(isOpen("GuardGuildWinOrLosePanel"));
  // Nobody presses anything here: once the time is up the player is taken out, with map 0 in the
  // request.
  tick(31);
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 0);
}

}  // namespace
