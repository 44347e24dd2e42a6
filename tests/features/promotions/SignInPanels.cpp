/*
 * Plays the sign-in page against a faked server: the tests show an activity with a player state,
 * press buttons and read the requests. The rows are the big reward, days 1 to 4 and the reward for
 * a number of days, so Lines/3 is day 3. A request reads as calendar, kind and day, where kind 1
 * is today, 2 late, 3 a number of days and 4 the big reward. After a press the page sends no
 * second request until an answer comes, so the tests feed one in between.
 */
#include "schema/signIn.h"

#include "headless/Networker.h"
#include "headless/Overlap.h"
#include "headless/Screens.h"
#include "headless/Widgets.h"
#include "tests/features/promotions/Activities.h"

namespace {

constexpr std::string_view page = "PromotionNew_SignIn";

struct SigningIn : Activities {
  SigningIn() {
    text("PromotionSign_In", "In");
    text("PromotionSign_Late", "Late");
    text("PromotionSign_MakeUp", "Make up");
    text("YuyanNewDesc13", "Take");
    text("JiJin23", "Taken");
    text("PromotionSign_Calendar", "Calendar {0}");
  }

  // Four days; today is the third. Only the first day can be signed in for nothing once it has passed.
  static Activity activity() {
    Activity told{.m_id = 9, .m_type = 113, .m_startTime = noon - 2 * 86400, .m_endTime = noon + 86400 * 9};
    msg::SignCalendar calendar{.m_id = 4, .m_type = 2};
    for (int64_t day = 1; day <= 4; ++day) {
      // The third value is the amount that the day asks for, the last two are the currency and
      // price of making it up: day 3 needs 300 and costs 23 of currency 11.
      calendar.m_cond_list.push_back({day, 2, 100 * day, 2, 11, 20 + day});
      calendar.m_award_list.push_back(
          {.m_day = day, .m_type = 1, .m_id = 1100300, .m_num = day, .m_rep = day == 1});
    }
    calendar.m_total_award_list = {{.m_day = 2, .m_type = 2, .m_id = 1, .m_num = 500}};
    calendar.m_final_award_list = {{.m_type = 3, .m_id = 1100301, .m_num = 1, .m_chara = 5}};
    calendar.m_final_cond_list = {{3}};
    told.m_f_sign_list = {calendar};
    return told;
  }
  std::string buttons() { return column(page, "Lines", "Button"); }
  std::string asksToSign() {
    const auto request = sent<msg::U2GS_activitySign>();
    return str(request.m_sign_id, " ", request.m_kind, " ", request.m_day);
  }
};

TEST_F(SigningIn, ADayIsSignedTodayLateOrForMoney) {
  Player me{.m_id = 9};
  // Day 4 is still to come and {5, 3} belongs to another calendar, so neither may open day 3 of
  // calendar 4.
  me.m_player_sign.m_reach_normal = {{4, 1}, {4, 2}, {4, 4}, {5, 3}};
  show(activity(), me);
  EXPECT_EQ(buttons(), "Take|Late|Make up|In|In|Take") << "the big reward stands first";
  EXPECT_EQ(read(page, "Lines/0/Text"), "On 3 days");
  EXPECT_ANY_THROW(press(page, "Lines/3/Button")) << "today isn't reached";

  me.m_player_sign.m_reach_normal.push_back({4, 3});
  tell(me);
  press(page, "Lines/3/Button");
  press(page, "Lines/3/Button");
  EXPECT_EQ(asksToSign(), "4 1 3");
  EXPECT_TRUE(sentNothing()) << "once, until the server answers";
  receive(msg::GS2U_activitySignRet{{9, 4, 1, 3}, 0});
  EXPECT_EQ(sent<msg::U2GS_getPlayerActivityData>().m_id, 9);
  EXPECT_TRUE(headless::net::isWaiting()) << "until the new state is there";
  tell(me);
  closeGains();

  press(page, "Lines/1/Button");
  EXPECT_EQ(asksToSign(), "4 2 1") << "late, for nothing";
  receive(msg::GS2U_activitySignRet{{9, 4, 2, 1}, 0});
  closeGains();

  // One short of the price of day 2, which is 20 + 2.
  money(11, 21);
  forgetSent();
  press(page, "Lines/2/Button");
  EXPECT_TRUE(sentNothing()) << "22 diamonds";
}

TEST_F(SigningIn, TheBigRewardStandsInFrontOfItsPicture) {
  Activity told = activity();
  told.m_f_sign_list[0].m_model = {{0, 77, 150}};
  show(told, {.m_id = 9});
  press(page, "Lines/0/More");
  const std::string_view reward = "PromotionNew_SignIn_Big", picture = "PromotionNew_SignIn_BigBg";
  EXPECT_EQ(headless::screenAbove(headless::findScreen(picture)), reward);
  const auto& model = headless::widget(headless::findScreen(reward).child("ModelNode/model"));
  EXPECT_EQ(model.model, "model 77");
  EXPECT_EQ(model.scale, Vector3(1.5, 1.5, 1.5)) << "the server tells it in percent";
  // The picture is a screen of its own, so closing the reward has to take it along.
  press(reward, "Btn_Quit");
  tick();
  EXPECT_FALSE(isOpen(picture));
}

TEST_F(SigningIn, AfterMidnightTheNextDayIsTodayWithoutAnyNews) {
  Player me{.m_id = 9};
  me.m_player_sign.m_reach_normal = {{4, 4}};
  show(activity(), me);
  // Day 1 isn't among the reached days here, so even with m_rep it has to be made up; in the first
  // test it was reached and read "Late".
  EXPECT_EQ(buttons(), "Take|Make up|Make up|In|In|Take");
  EXPECT_EQ(dot(activity(), me), "") << "nothing waits, and the player has looked";
  // The activity began at noon, yet day 4 starts at midnight, after 60 hours and not after 72.
  at(noon + 12 * 3600);
  tick(1);
  EXPECT_EQ(buttons(), "Take|Make up|Make up|Make up|In|Take");
  // The claim goes into this copy alone and isn't told, so the page still offers day 4 to the
  // press below.
  me.m_player_sign.m_award_normal = {{4, 4}};
  EXPECT_EQ(dot(activity(), me), "") << "nor does a new day bother who is looking";
  press(page, "Lines/4/Button");
  EXPECT_EQ(asksToSign(), "4 1 4");
}

// One day in autumn has 25 hours, and for players abroad the server's days don't begin at midnight.
TEST_F(SigningIn, AReachedDayCostsNothingForAsLongAsItLasts) {
  // From Friday to Monday it is 3 * 24 + 1 hours, because the clocks go back on Sunday. Monday is
  // day 4.
  constexpr int64_t hour = 3600, friday = 1'792'706'400, monday = friday + 73 * hour;  // their midnights
  headless::clock::setZone("CET-1CEST,M3.5.0,M10.5.0/3");
  timer::seclocal();
  Activity told = activity();
  told.m_startTime = friday;
  told.m_endTime = friday + 240 * hour;
  Player me{.m_id = 9};
  me.m_player_sign.m_reach_normal = {{4, 4}};
  at(monday + hour);
  show(told, me);
  EXPECT_EQ(buttons(), "Take|Make up|Make up|Make up|In|Take");
  press(page, "Lines/4/Button");
  EXPECT_EQ(asksToSign(), "4 1 4");
  receive(msg::GS2U_activitySignRet{{9, 4, 1, 4}, 1});

  // Now the start is Friday at 15:00. At the midnight after Monday 73 + 24 - 15 = 82 hours have
  // passed, less than 4 * 24, and the reached day 4 can still be signed as today. At monday + 39
  // hours it is 97, and the day has to be made up.
  told.m_startTime += 15 * hour;
  at(monday + 24 * hour);
  tell(told);
  EXPECT_EQ(buttons(), "Take|Make up|Make up|Make up|In|Take");
  at(monday + 39 * hour);
  tell(told);
  EXPECT_EQ(buttons(), "Take|Make up|Make up|Make up|Make up|Take");
}

TEST_F(SigningIn, RewardsForManyDaysNeedThoseDays) {
  Player me{.m_id = 9};
  auto& mine = me.m_player_sign;
  mine.m_award_normal = {{4, 1}};
  // The condition of the reward for two days is met, but with a single day signed it still has to
  // wait.
  mine.m_reach_total = {{4, 2}};
  show(activity(), me);
  EXPECT_EQ(dot(activity(), me), "");
  mine.m_award_normal = {{4, 1}, {4, 2}};
  EXPECT_EQ(dot(activity(), me), "red");
  tell(me);
  press(page, "Lines/5/Button");
  EXPECT_EQ(asksToSign(), "4 3 2");
  mine.m_award_total = {{4, 2}};
  EXPECT_EQ(dot(activity(), me), "");

  mine.m_reach_final = {4};
  EXPECT_EQ(dot(activity(), me), "red");
  mine.m_award_final = {4};
  EXPECT_EQ(dot(activity(), me), "");
}

TEST_F(SigningIn, ThePageOpensWhereTheMostUrgentRewardWaits) {
  Activity told = activity();
  told.m_f_sign_list.push_back(told.m_f_sign_list[0]);
  told.m_f_sign_list[1].m_id = 5;
  told.m_f_sign_list[1].m_type = 1;
  // The big reward is reached in both calendars, so the request behind Lines/0 gives away which of
  // them is open.
  auto opensAt = [&](const Player& me) {
    show(told, me);
    const std::string shown = column(page, "Buttons", "Text");
    press(page, "Lines/0/Button");
    return sent<msg::U2GS_activitySign>().m_sign_id;
  };
  Player me{.m_id = 9};
  auto& mine = me.m_player_sign;
  mine.m_reach_final = {4, 5};
  EXPECT_EQ(opensAt(me), 4) << "no day waits: the first one";
  // An answer with 1 in place of 0 brings no reward but ends the wait, without which the next
  // press would send nothing.
  receive(msg::GS2U_activitySignRet{{9, 4, 4, 0}, 1});
  mine.m_reach_normal = {{4, 3}, {5, 3}};
  EXPECT_EQ(opensAt(me), 5) << "of the smaller kind";
  receive(msg::GS2U_activitySignRet{{9, 5, 4, 0}, 1});
  // All four days of calendar 4 are signed, which puts its big reward ahead of day 3 that still
  // waits in calendar 5.
  mine.m_award_normal = {{4, 1}, {4, 2}, {4, 3}, {4, 4}};
  EXPECT_EQ(opensAt(me), 4) << "its big reward is all that is left";

  told.m_f_sign_list.erase(told.m_f_sign_list.begin());
  tell(told);
  EXPECT_FALSE(buttons().empty()) << "without that calendar the other one shows";
}

TEST_F(SigningIn, ConditionsSayHowFarThePlayerIs) {
  text("YYHD_qiandao12", "buy {0}");
  text("YYHD_qiandao13", "spend {0}");
  text("YYHD_qiandao14", " or ");
  text("YYHD_qiandao15", " and ");
  text("YYHD_qiandao18", "{1}");
  Activity told = activity();
  int64_t& days = told.m_f_sign_list[0].m_total_award_list[0].m_day;
  auto& conditions = told.m_f_sign_list[0].m_total_cond_list;
  // The first value groups the conditions: one group is joined by "and", different groups by "or".
  // Buying is named first although it stands second in the list.
  conditions = {{1, 2, 70}, {1, 1, 600}};
  days = 1;
  Player me{.m_id = 9};
  // The progress of this reward adds up over the days: 30 + 200 = 230 recharged, 40 + 2 = 42
  // spent. The 5 of currency 0 don't count.
  me.m_player_sign.m_recharge_list = {{1, 30}, {3, 200}};
  me.m_player_sign.m_cost_list = {{2, {{0, 5}, {11, 40}}}, {3, {{11, 2}}}};
  show(told, me);
  EXPECT_EQ(read(page, "Lines/5/Text"), "On one day: buy 600 and spend 70");
  EXPECT_EQ(read(page, "Lines/5/Progress"), "230/600  42/70");
  EXPECT_EQ(read(page, "Lines/3/Progress"), "200/300") << "of that day";
  conditions = {{2, 2, 70}, {1, 1, 600}};
  days = 2;
  tell(told);
  EXPECT_EQ(read(page, "Lines/5/Text"), "On 2 days: buy 600 or spend 70");
}

}  // namespace
