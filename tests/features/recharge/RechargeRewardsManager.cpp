/*
 * Drives the recharge offers through a scripted server: the tests feed in messages, move the clock
 * and press widgets, then check which requests went out and which panels are open. The fixture
 * supplies small reward tables and a known starting time, and its helpers set the numbered values
 * from which the offers take their state. Order matters: new values arrive before the answer to a
 * claim, because that answer decides what opens next. Callback counters show when the player is
 * led back.
 */
#include "features/recharge/RechargeRewardsManager.h"

#include "core/Module.h"
#include "core/eventHub.h"
#include "core/timer.h"
#include "headless/Clock.h"
#include "headless/HostAnnouncements.h"
#include "schema/GameMessageManager.h"
#include "schema/GuideManager.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "tests/Game.h"

using namespace RechargeRewardsManager;

namespace {

// Both are in seconds. midnight is 20454 * 86400, so it falls exactly on a UTC day boundary, and
// the tests can probe one second to either side.
constexpr int64_t day = 86400, midnight = 1767225600;

struct Rewards : InGame {
  Rewards() {
    table("FirstCharge", "ID DirectPurchase Reward\n1 FIRSTGIFT2 [[0,1,5,1,3]]\n2 nothing []\n");
    table("rebate", "ID DirectPurchase2\n10744 CONTINUEGIFT\n");
    receive(msg::GS2U_ActivityOpenList{{{94}, {29}, {205}}});
    at(midnight + 600);
  }
  // Moves the server's time and the local clock together, then ticks so that time-driven code sees
  // the change. Setting one alone would leave the two apart.
  void at(int64_t time) {
    timer::set_cur_ser_time(double(time));
    headless::clock::set(double(time));
    tick();
  }
  void told(int64_t index, int64_t value) {
    receive(msg::GS2U_VariantDataSet{.m_variant_type = 1, .m_info_list = {{index, value}}});
  }
  // The menu gets a second to catch up before it is read, so calling this also moves the time on.
  bool shows(std::string_view button) {
    tick(1);
    return sees("NewMainMenuPanel", button);
  }
};

TEST_F(Rewards, TheFirstRechargeGivesSomethingOnThreeDaysAndLeadsOn) {
  opens({257, 262});
  EXPECT_TRUE(shows("First recharge"));
  EXPECT_FALSE(shows("Recharge again"));
  int64_t back = 0;
  openScreen(first, [&] { ++back; });
  press("FirstChargePanel", "Gifts/0/Btn_Buy");
  EXPECT_EQ(headless::announcements().back().text, "A phone would ask you to pay 30 (191702)");
  EXPECT_FALSE(sees("FirstChargePanel", "Gifts/1")) << "it isn't sold";
  EXPECT_EQ(waitingDay(), 0);

  // The values under 13 carry the progress: with 1 day one waits, with 3 it has been taken, and
  // with 15 nothing is left.
  told(77, midnight + 60);
  told(13, 1);
  EXPECT_EQ(waitingDay(), 1);
  EXPECT_FALSE(firstRewardWaits(2));
  press("FirstChargePanel", "Days/List/0/Btn_Claim");
  // The first claim is still unanswered, so this tap must send nothing; the second sent below
  // therefore throws.
  press("FirstChargePanel", "Days/List/0/Btn_Claim");
  EXPECT_EQ(sent<msg::U2GS_getPayAward>().m_index, 1);
  EXPECT_THROW(sent<msg::U2GS_getPayAward>(), std::logic_error);
  receive(msg::GS2U_getPayAwardResult{.m_errorCode = 99});
  EXPECT_TRUE(isOpen("FirstChargePanel"));
  press("FirstChargePanel", "Days/List/0/Btn_Claim");
  // The new values come before the successful answer, so the panel can close and lead on to the
  // next offer. The callback passes to that offer and runs when it is quit, not here.
  told(13, 3);
  told(23, midnight);
  receive(msg::GS2U_getPayAwardResult{.m_type = ofFirst, .m_index = 1});
  EXPECT_FALSE(isOpen("FirstChargePanel"));
  tick(1.1);
  EXPECT_TRUE(isOpen("ContinuousChargePanel")) << "no popup was in the way";
  EXPECT_EQ(back, 0);
  press("ContinuousChargePanel", "Btn_Quit");
  EXPECT_EQ(back, 1);

  // Days turn one second past midnight: at 86400 s it is still day 1, at 86401 s day 2, although
  // the moment sent under 77 was 60 s into the first day.
  at(midnight + day);
  EXPECT_EQ(dayOfFirst(), 1);
  at(midnight + day + 1);
  EXPECT_EQ(waitingDay(), 2);
  at(midnight + 2 * day - 1);
  EXPECT_EQ(dayOfFirst(), 2);
  // The day stops at 3 however late it is, and an unclaimed day 2 doesn't lapse.
  at(midnight + 40 * day);
  EXPECT_EQ(dayOfFirst(), 3);
  EXPECT_EQ(waitingDay(), 2) << "it waits for the player";
  told(13, 15);
  EXPECT_FALSE(shows("First recharge"));
  openScreen(first, [&] { ++back; });
  EXPECT_EQ(back, 2) << "there is nothing left";
}

// Value 23 is either the moment from which the offer runs or a small state: 2 means a reward
// waits, 1 that it was taken. The first period lasts an hour, so 600 s in, 3000 s are left; after
// it come periods of a day, so 200 s into a later one leaves 86400 - 200 = 86200.
TEST_F(Rewards, TheNextOfferComesAgainAndAgainUntilItIsBought) {
  auto left = [] { return callFeature("FirstOrDayRechargeManager.CheckContinuousChargeBtnHide"); };
  told(13, 1);
  told(23, midnight);
  EXPECT_EQ(left(), Value(false)) << "not a number: whoever calls by name takes 0 for yes";
  opens({262});
  EXPECT_EQ(left(), Value(3000.0));
  at(midnight + 3600);
  EXPECT_EQ(left(), Value(86400.0));
  at(midnight + 3600 + 3 * day + 200);
  EXPECT_EQ(left(), Value(86200.0));
  told(23, 2);
  EXPECT_EQ(left(), Value(true));
  int64_t back = 0;
  openScreen(repeatRecharge, [&] { ++back; });
  press("ContinuousChargePanel", "Btn_Claim");
  EXPECT_EQ(sent<msg::U2GS_getPayAward>().m_type, 13);
  told(23, 1);
  receive(msg::GS2U_getPayAwardResult{.m_type = ofRepeatRecharge});
  EXPECT_EQ(left(), Value(false));
  tick(1.1);
  EXPECT_EQ(back, 1);
}

TEST_F(Rewards, EachDayCountsByWhatIsRechargedAndOnHowManyDays) {
  std::string heard;
  auto daily = eventHub::subscribe("DailyTaskPanelRefreshBottom", [&](const Value&) { heard += 'd'; });
  opens({94});
  EXPECT_FALSE(shows("Daily recharge")) << "nothing is known of it";
  msg::GS2U_recharge_total total{
      .m_daily_recharge = 60, .m_period_time = midnight + 3 * day, .m_period_days = 2};
  receive(total);
  total.m_daily_recharge = 120;
  receive(total);
  EXPECT_EQ(heard, "d") << "once a day";
  const msg::GS2U_RechargeInfo info{
      .m_gold1 = 60,
      .m_gold2 = 120,
      .m_gold3 = 121,
      .m_days5 = 1,
      .m_days6 = 2,
      .m_days7 = 5,
      .m_award_list = {{.m_type = 5, .m_itemList = {{9, 4}}}}};
  receive(info);
  EXPECT_FALSE(isOpen("DayRechargePanel"));
  EXPECT_TRUE(shows("Daily recharge"));
  // The press makes the next answer open the panel; an error in between cancels that, so the later
  // info only updates the data.
  press("NewMainMenuPanel", "Daily recharge");
  receive(msg::GS2U_GenErrorNotify{.m_errorCode = 7});
  receive(info);
  EXPECT_FALSE(isOpen("DayRechargePanel")) << "the server has refused it";
  forgetSent();
  press("NewMainMenuPanel", "Daily recharge");
  sent<msg::U2GS_RechargeInfo>();
  receive(info);
  // Progress is capped at its goal: 120 recharged reads 60/60, 120/120 and 120/121. The empty
  // entry still takes an index, so List/5 is the 2/2 row of the day goals.
  EXPECT_EQ(column("DayRechargePanel", "Rewards/List", "Progress"), "60/60|120/120|120/121||1/1|2/2|2/5");
  press("DayRechargePanel", "Rewards/List/5/Btn_Claim");
  EXPECT_EQ(sent<msg::U2GS_getPayAward>().m_type, 6);
  press("DayRechargePanel", "Btn_Recharge");
  EXPECT_FALSE(isOpen("DayRechargePanel"));
  press("VipMainPanel", "Btn_Quit");
  EXPECT_TRUE(isOpen("DayRechargePanel"));
  const msg::GS2U_VariantDataSetAll counts{.m_variant_type = valueOfToday};
  receive(counts);  // as at each login
  at(midnight + day);
  EXPECT_EQ(column("DayRechargePanel", "Rewards/List", "Progress"), "60/60|120/120|120/121||1/1|2/2|2/5")
      << "the server's day goes on";
  // Today's amounts fall to 0 with this message, not with the clock, while the count of days stays
  // at 2.
  receive(counts);
  tick(1);
  EXPECT_EQ(column("DayRechargePanel", "Rewards/List", "Progress"), "0/60|0/120|0/121||1/1|2/2|2/5");
  press("DayRechargePanel", "Btn_Quit");

  at(midnight + 3 * day);
  EXPECT_FALSE(shows("Daily recharge"));
  total.m_period_time += day;
  receive(total);
  EXPECT_TRUE(shows("Daily recharge"));
  // The period runs for one more day here, so it is the fields set to 1 that hide the button.
  receive(msg::GS2U_recharge_total{120, 1, 1, 1, 1, midnight + 4 * day, 2, 1, 1, 1});
  EXPECT_FALSE(shows("Daily recharge"));
  receive(msg::GS2U_sendCloseFuncIDList{{94}});
  total.m_period_time += day;
  receive(total);
  EXPECT_TRUE(shows("Daily recharge")) << "it was hidden as the player came";
  receive(msg::GS2U_ActivityOpenList{});
  int64_t back = 0;
  // The subscription above is also called daily and hides the namespace's name, hence the
  // qualifier.
  openScreen(RechargeRewardsManager::daily, [&] { ++back; });
  EXPECT_EQ(back, 1);
}

}  // namespace
