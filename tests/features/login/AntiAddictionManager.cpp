/*
 * Plays a young player against the limits on payments, playing time and login hours. A test sets
 * an age, hands in the server's messages as if they had arrived, then acts and looks at the
 * dialogs, floating texts, panels or counters that follow. The age has to come before the figures,
 * because setting it also forgets what the player was told earlier.
 */
#include "schema/AntiAddictionManager.h"
#include "core/Module.h"
#include "core/timeText.h"
#include "core/timer.h"
#include "features/login/AntiAddictionManager.h"
#include "headless/EngineFlaws.h"
#include "headless/GameStates.h"
#include "host/GameSceneManager.h"
#include "host/PlayerPrefs.h"
#include "schema/ServerSwitchManager.h"
#include "shared/start/TimeManager.h"
#include "tests/Game.h"

namespace {

using namespace AntiAddictionManager;

struct Minors : Game {
  Minors() {
    headless::start();
    callByPath("MsgManager.initGlobalMsg");
    // The number stays in the text, so a dialog tells which text was chosen as well as the limit
    // put into it: "7 200" is text 7 with 200.
    for (int i : {6, 7, 8, 9, 10}) text(str("Fcm_text", i), str(i, " {0}"));
  }

  void age(int64_t age) {
    PlayerPrefs::SetInt("AnitiAddictionSys_Age", age);
    forgetPlayer();
  }
  void opens(std::initializer_list<int64_t> switches) {
    msg::GS2U_ActivityOpenList list;
    for (int64_t id : switches) list.m_activity_list.push_back({id});
    receive(list);
  }
};

TEST_F(Minors, PayWithinTheLimitsOfTheirAge) {
  opens({limitsPayment});
  struct {
    int64_t age, paid, amount;
    std::string refusal;  // the text and its limit; "" lets the payment through
  } const payments[] = {
      {10, 150, 60, "7 200"}, {10, 150, 50, ""},  {10, 0, 55, "9 50"}, {16, 350, 60, "8 400"},
      {17, 0, 101, "10 100"}, {7, 0, 1, "6 {0}"}, {0, 0, 1, "6 {0}"},  {18, 900, 900, ""},
  };
  for (const auto& [years, paid, amount, refusal] : payments) {
    age(years);
    // A row of m_rechargeList holds for ages below its first number, with the limit for one
    // payment and then for the month, and the rows need no order. At 10 the row of 16 counts: 150
    // + 50 reaches 200 and passes, 150 + 60 doesn't. That payment also exceeds 50, yet the month's
    // text wins. At 18 no row is left, so 900 passes.
    receive(msg::GS2U_game_fcm_info{
        .m_monthly_recharge = paid, .m_rechargeList = {{18, 100, 400}, {8, 0, 0}, {16, 50, 200}}});
    bool pays = false;
    EXPECT_EQ(payUnlessBarred(amount, [&] { pays = true; }), !refusal.empty()) << years << " " << amount;
    EXPECT_EQ(pays, refusal.empty()) << years << " " << amount;
    tick();
    if (pays) continue;
    EXPECT_EQ(read("NewConfirm", "Content"), refusal);
    press("NewConfirm", "Buttons/0");
  }
}

TEST_F(Minors, BeginEachDayAndMonthAnew) {
  // The server's day begins at midnight here, or some hours before or after it.
  struct {
    int64_t month, day, hour, paid;
  } const begins[] = {{2, 28, 0, 150}, {3, 1, 0, 0},    {3, 2, 0, 150}, {3, 31, 20, 0},
                      {4, 1, 20, 150}, {4, 30, 5, 150}, {5, 1, 5, 0}};
  // A day that begins at 20:00 counts for the next date, one that begins at 5:00 for its own. So
  // 31 March at 20:00 already opens April and clears the 150, while 1 April at 20:00 keeps them.
  for (const auto& [month, day, hour, paid] : begins) {
    const double now = timer::timeOf({.year = 2026, .month = month, .day = day, .hour = hour});
    age(12);  // forgets what an earlier day has told
    receive(msg::GS2U_game_fcm_info{.m_monthly_recharge = 150, .m_useTime = 80, .m_maxTime = 90});
    timer::set_cur_ser_time(now);
    eventHub::emit(TimeManager::serverDayBegins);
    EXPECT_EQ(limits().useTime, 0);
    EXPECT_EQ(limits().maxTime, 90);
    EXPECT_EQ(limits().monthRecharge, paid) << dateText("MM-DD hh", now);
  }
}

TEST_F(Minors, StayOutDuringTheCurfew) {
  timer::seclocal();
  // Times are seconds of the day. The night runs past midnight, so its start is greater than its
  // end, and 23:00 and 7:59:59 both lie inside. The end itself is free again.
  constexpr int64_t hour = 3600, night[] = {22 * hour, 8 * hour}, noon[] = {13 * hour, 15 * hour};
  struct {
    const int64_t (&frame)[2];
    int64_t now;
    bool out;
  } const times[] = {
      {night, 23 * hour, true},      {night, 8 * hour - 1, true}, {night, 8 * hour, false},
      {night, 22 * hour - 1, false}, {noon, 14 * hour, true},     {noon, 15 * hour, false},
  };
  age(12);
  for (const auto& [frame, now, out] : times) {
    receive(msg::GS2U_game_fcm_info{.m_dailyLoginLimit = {frame[0], frame[1]}, .m_funcswitch = {{509, 1}}});
    timer::set_cur_ser_time(static_cast<double>(86400 * 20000 + now));
    bool enters = false;
    EXPECT_EQ(loginUnlessBarred([&] { enters = true; }), out) << now;
    EXPECT_EQ(enters, !out) << now;
  }
}

TEST_F(Minors, LeaveWhenTheirTimeIsUp) {
  age(12);
  opens({tellsTime});
  text("Fcm_text12", "{0} of {1}");
  receive(msg::GS2U_game_fcm_notice{.m_type = 1, .m_useTime = 90, .m_maxTime = 90});
  EXPECT_EQ(floatTexts(), "90 of 90 min");
  EXPECT_FALSE(isOpen("NewConfirm"));

  opens({endsByTime});
  headless::scene().mapId = 1;
  receive(msg::GS2U_game_fcm_notice{.m_type = 1, .m_useTime = 90, .m_maxTime = 90});
  tick();
  press("NewConfirm", "Buttons/0");
  tick();
  EXPECT_EQ(headless::scene().mapId, 0);
  EXPECT_TRUE(isOpen("LoginPanel"));
}

TEST_F(Minors, LeaveAlsoWhenAnotherMapHidesWhy) {
  age(12);
  opens({endsByTime});
  receive(msg::GS2U_game_fcm_notice{.m_type = 1, .m_useTime = 90, .m_maxTime = 90});
  // The map starts to load before a tick can show the dialog, so there is no button to press and
  // the way out has to work by time alone.
  GameSceneManager::LoadScene(2000000, false, 0, 0);
  tick();
  EXPECT_FALSE(isOpen("NewConfirm"));
  tick(11);
  EXPECT_TRUE(isOpen("LoginPanel"));
}

TEST_F(Minors, ReadWhyOnceTheirMapIsThere) {
  age(12);
  opens({endsByTime});
  // The map takes longer than the 11 seconds within which the player is sent out. The wait may
  // begin only once the dialog can be seen, or they would leave without having read it.
  headless::engineFlaws.mapSeconds = 20;
  GameSceneManager::LoadScene(2000000, false, 0, 0);
  receive(msg::GS2U_game_fcm_notice{.m_type = 1, .m_useTime = 90, .m_maxTime = 90});
  tick(21);
  EXPECT_TRUE(isOpen("NewConfirm"));
  tick(11);
  EXPECT_TRUE(isOpen("LoginPanel"));
  headless::engineFlaws = {};
}

TEST_F(Minors, ReadTheRulesAndHowFarTheyAre) {
  age(12);
  text("Fcm_text32", "{0} {1} {2} {3}");
  text("Fcm_text25", "{0} of {1}");
  openScreen();
  tick();
  EXPECT_TRUE(read("AntiAddictionPanel", "Text_Rule").ends_with("50 200 100 400"));
  receive(msg::GS2U_game_fcm_info{.m_useTime = 10, .m_maxTime = 90});
  // Each call counts one minute, which takes the server's 10 to 12.
  for (int minute = 0; minute < 2; ++minute) callByPath("AntiAddictionSysManager.Update");
  tick(31);
  EXPECT_EQ(read("AntiAddictionPanel", "Text_Time"), "12 of 90 min");
  headless::scene().mapId = 1;
  back();
  tick();
  EXPECT_FALSE(isOpen("AntiAddictionPanel"));
  EXPECT_EQ(headless::scene().mapId, 1) << "only its button leaves the game";
}

}  // namespace
