/*
 * Puts a logged-in player, Mira, before a ladder in its regular stage and lets a test play the
 * server. The constructor fills the tables, sets the clock, logs in and opens the ladder. The
 * season is told later, when a test hands a reply built by season() and fight() to receive() or
 * open(). Many dates, hours and scores expected by the tests follow from the numbers set here.
 */
#pragma once
#include "core/timer.h"
#include "features/ladder/LadderManager.h"
#include "schema/ServerValueManager.h"
#include "schema/WorldServer.h"
#include "shared/activities/ServerSwitchManager.h"
#include "tests/LoggedIn.h"

// Mira, on the third of March 2026 at noon: the second day of a season. The regular stage ends on Thursday the
// 26th; the knockout is on the two days after that.
struct OnLadder : LoggedIn {
  static constexpr double noon = 1772539200, day = 86400;

  OnLadder() {
    table("Mapsetting", "ID MapAi Type\n2000000 999 0\n2450001 18 1\n2108001 5 1\n2000007 7 1\n");
    table(
        "globalSetup",
        "ID Param\nLMatch1v1_Start 1\nLMatch1v1_PeakStart 4\nLMatch1v1_Matchcount 3\nFight1V1_IntTime "
        "9\nFight1V1Pay 30\n");
    // Hours count in seconds after midnight: 72000, 73800 and 75600 are 20:00, 20:30 and 21:00,
    // and guesses open at 43200, noon. The second day's rounds start one minute later, so a round
    // that reads the other day's row shows a different time.
    table(
        "globalSetupText",
        "ID Param2\nLMatch1v1_Peak1 [[5,0,79200]]\nLMatch1v1_Peak2 [[6,0,79300]]\nLMatch1v1_Time1 "
        "[[72000,73800,75600,5,180,6,10,43200]]\nLMatch1v1_Time2 [[72060,73860,75660,7,240,8,12,43260]]\n"
        "LMatch1v1_Score [[20,-10,5,50]]\n");
    table("ConsumptionTime", "ID Step CostCurrType CostCurrCons\n30 1 0 40\n30 2 0 60\n30 3 0 80\n");
    table("SuitTime", "ID RecTimeID MaxBuyTimeID\n9 71 72\n");
    table("vipFun", "ID VIP0 VIP1\n71 5 5\n72 3 3\n");
    table("vipLevelNew", "ID NeedExp\n1 10\n");
    table("FunctionFore", "ID Oder TimeStart TimeEnd Week WeekUnite\n405 1 36000 79200 [1] [1,2,3,4,5]\n");
    table(
        "LMatch1v1Base",
        "ID Name Photo Param3 Photo1\n1 SURE a 0 1\n2 CANCEL b 100 2\n3 exit c 300 3\n4 no d 320 4\n");
    at(noon);
    timer::setServerTimes(
        [] { return timer::ServerTimes{int64_t(noon - 49 * day), int64_t(noon - 9 * day)}; });
    logIn();
    opens({405, 559});
    ServerSwitchManager::setSwitch(501, true);
    receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 2});
    // Drops whatever the setup has sent, so that sentNothing() in a test speaks of the test's own
    // steps.
    forgetSent();
  }
  static void at(double time) { timer::set_cur_ser_time(time); }

  static msg::GS2U_GetKing1v1UIRet season(int64_t state = 1) {
    msg::GS2U_GetKing1v1UIRet season;
    season.m_state = state;
    season.m_start_time = 1772409600;  // Monday, 2 March
    season.m_grade = 3;
    season.m_score = 310;
    season.m_day_fight_times = 3;
    season.m_season_fight_times = 7;
    season.m_season_win_times = 5;
    return season;
  }
  // Names follow the ids: player 31 is P31. An id of 0 means an empty place, which the screens
  // show as Nobody although it is named P0 here.
  static msg::KingFight fight(int64_t id, int64_t round, int64_t group, int64_t attacker, int64_t defender) {
    return {
        .m_fight_id = id,
        .m_round = round,
        .m_group = group,
        .m_attacker = {.m_player_id = attacker, .m_player_name = str("P", attacker)},
        .m_defender = {.m_player_id = defender, .m_player_name = str("P", defender)}};
  }
  // The reply has to follow the request, which goes out once the ladder is opened.
  void open(const msg::GS2U_GetKing1v1UIRet& reply) {
    LadderManager::openLadder();
    tick();
    sent<msg::U2GS_GetKing1v1UI>();
    receive(reply);
    tick();
  }
};
