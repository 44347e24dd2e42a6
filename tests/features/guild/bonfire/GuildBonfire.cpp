/*
 * Tests a seat at the guild's bonfire by playing the server's part: messages go in with receive,
 * and the checks read what the screens show, what the client sends and what it asks of the scene.
 * The fixture supplies the tables and a clock one minute after the opening. The test is a single
 * story in which each step builds on the last: sit down, gain buffs, use up the day's time, rise,
 * and come back to a new scene.
 */
#include "features/guild/bonfire/GuildBonfire.h"

#include "core/Module.h"
#include "tests/features/guild/GuildCamp.h"

namespace {

using namespace GuildBonfire;

struct Fire : GuildCamp {
  static constexpr int64_t midnight = 1'700'006'400, start = 75'600, end = 77'400;

  Fire() {
    table("globalSetup", "ID Param\nBarbecue_EXP_DoubleMajor 20\nBarbecue_BuffExpMax 25\n");
    table(
        "globalSetupText",
        "ID Param2\nBarbecue_Buff_text1 [[0,15]]\nBarbecue_Buff_text2 [[0,15]]\nBarbecue_EXP_Time [[0,600]]");
    text("GuildBonfireHarvist_Rate", "{0}% of {1}%");
    text("GuildBonfireHarvist_SitBeside", "Beside {0}");
    logIn();
    timer::set_cur_ser_time(midnight + start + 60);
  }
};

TEST_F(Fire, GivesMoreInCompanyAndForRoasts) {
  receive(msg::GS2U_GuildCamp_ActivityTimeRet{.m_start_time = start, .m_end_time = end});
  EXPECT_EQ(hoursText(), "21:00-21:30");
  enter(camp);
  press("BanquetRewardInfo", "Btn_Bonfire");
  receive(
      msg::GS2U_Guild_Camp_PlayerNotify{.m_playerInfo = {{1, "Mira"}, {2, "Tom"}, {3, "Ann"}, {4, "Bo"}}});
  receive(msg::GS2U_Guild_Camp_PlayerLeave{.m_playerId = 4});
  // Seat 7 still names player 4, who has just left, and seat 8 is empty, so neither is offered as
  // a neighbour.
  receive(
      msg::GS2U_Guild_Camp_SeatCouple_Notify{.m_seatCouple = {{5, 2, 0}, {6, 0, 3}, {7, 4, 0}, {8, 0, 0}}});
  EXPECT_EQ(column("GuildBonfireHarvist", "Neighbours", ""), "Beside Tom|Beside Ann");
  press("GuildBonfireHarvist", "Neighbours/1");
  EXPECT_EQ(sent<msg::U2GS_Guild_Camp_Seat>().m_seat_id, 6);

  askedOfScene();
  receive(msg::GS2U_Guild_Camp_SeatCouple_Notify{.m_seatCouple = {{6, 3, 1}, {5, 0, 0}}});
  EXPECT_EQ(askedOfScene(), "ClearPlayerSit 2|GuildSceneLoadSetInfo 6:3+1 7:4+0|") << "Ann only moved over";
  EXPECT_EQ(seatmateName(), "Ann");
  receive(msg::GS2U_Guild_Camp_SeatRecord{.m_cost_time = 500, .m_curr_exp = 40});
  const int64_t now = midnight + start + 60;
  // Each buff is worth 15, but together they count 25 at most: 100 + 20 for company + 25 = 145.
  // After 60 seconds the second has lapsed, which leaves 100 + 20 + 15 = 135.
  receive(msg::GS2U_Guild_Camp_BuffNotify{.m_buffInfo = {{1, 1, now + 100}, {2, 2, now + 50}}});
  EXPECT_EQ(read("GuildBonfireHarvist", "Sits/Rate"), "145% of 145%");
  EXPECT_EQ(askedOfScene(), "RefreshBBQModel Prefabs/Item/shaokao_yang|");
  timer::set_cur_ser_time(double(now + 60));
  EXPECT_EQ(expRateAndShowsRoast().percent, 135);
  EXPECT_EQ(askedOfScene(), "RefreshBBQModel Prefabs/Item/shaokao_zhu|");

  // 500 of the 600 seconds are used, so 99.5 more leave half a second; the next call reaches the
  // limit, which drops the rate to 0 and opens the closing screen.
  callFeature("GuildBonfire.CellTime", {99.5, 10});
  EXPECT_EQ(gainedExp(), 50);
  EXPECT_FALSE(isOpen("GuildBonfireFinish"));
  callFeature("GuildBonfire.CellTime", {0.5, 10});
  EXPECT_EQ(expRateAndShowsRoast().percent, 0);
  press("GuildBonfireFinish", "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_Guild_Camp_Quit_Seat>().m_seat_id, 6);
  EXPECT_FALSE(isSeated());
  receive(msg::GS2U_Guild_Camp_SeatCouple_Notify{.m_seatCouple = {{5, 2, 0}}});
  EXPECT_FALSE(isSeated()) << "only Tom sat down, and nobody has yet told that the player rose";

  enter(city);
  enter(camp);
  askedOfScene();
  receive(msg::GS2U_Guild_Camp_SeatCouple_Notify{.m_seatCouple = {{6, 3, 1}}});
  EXPECT_EQ(askedOfScene(), "GuildSceneLoadSetInfo 6:3+1|RefreshBBQModel Prefabs/Item/shaokao_zhu|")
      << "the scene is a new one";
  sent<msg::U2GS_Guild_Camp_SeatRecord_request>();
  EXPECT_GT(expRateAndShowsRoast().percent, 0) << "how long they have sat today isn't known again yet";
  receive(msg::GS2U_Guild_Camp_SeatCouple_Notify{.m_seatCouple = {{6, 3, 0}}});
  EXPECT_FALSE(isSeated()) << "the server has made them rise";
}

}  // namespace
