/*
 * Checks the donation page, where players give items for rewards of their own and for rewards that
 * all players reach together. The tests set the bag and the player's record, then read the dot,
 * the lines and the request that a press sends. On the page the two own rewards come first and the
 * two shared ones after them.
 */
#include "shared/items/PushItemManager/PushItemManager.h"
#include "tests/features/promotions/Activities.h"

namespace {

constexpr std::string_view page = "PromotionNew_Donation";
constexpr int64_t sheaf = 1100300;

struct Donations : Activities {
  Donations() {
    text("YuyanNewDesc13", "Take");
    text("JiJin23", "Taken");
    text("PromotionDonation_News", "New! {0}");
    text("PromotionDonation_Shared", "Stage {0}");
    text("PromotionDonation_Own", "{0}");
  }
  // Ten sheaves are given at a time. The second reward for all players is a bonus that lasts for an hour.
  static Activity activity() {
    Activity told{.m_id = 5, .m_type = 127, .m_teamType = 3, .m_endTime = noon + 9 * 86400};
    told.m_donate_roulette = {
        {.m_consWay = {{2, 1100301, 1}, {1, sheaf, 10}},
         .m_serverCond = {{1, 1, 0, {{1100301, 4, 1}}}, {2, 2, 3600}},
         .m_playerCond = {{1, 50, {{1100301, 2, 1}}}, {2, 100, {{1100301, 3, 1}}}}}};
    return told;
  }
};

TEST_F(Donations, AreGivenAsOftenAsTheBagHoldsEnough) {
  own(sheaf, 9);
  EXPECT_EQ(dot(activity(), {}), "new");
  // 39 sheaves make three gifts of ten, which is the 3 in the request below; the nine left over
  // don't count.
  own(sheaf, 39);
  EXPECT_EQ(dot(activity(), {}), "red");
  show(activity(), {.m_id = 5});
  press(page, "Buttons/0");
  tick();
  press("DonationSelectPanel", "Btn_Max");
  press("DonationSelectPanel", "Btn_Buy");
  EXPECT_EQ(asks(), str("6 ", sheaf, " 3 0"));
}

TEST_F(Donations, OwnAndSharedRewardsAreClaimedApart) {
  Player me{.m_id = 5, .m_player_donate = {{.m_player_sum = 99}}};
  EXPECT_EQ(dot(activity(), me), "red") << "50 are reached";
  auto& mine = me.m_player_donate[0];
  // With the reward at 50 taken and 99 given, nothing waits until the sum reaches 100.
  mine.m_player_awards = {1};
  EXPECT_EQ(dot(activity(), me), "new");
  mine.m_player_sum = 100;
  // A shared reward with the value 0 has been taken, and any other value in this test leaves it
  // open. The fourth line has no button, as stage 2 isn't reached.
  mine.m_server_awards = {{1, 0}};
  show(activity(), me);
  EXPECT_EQ(column(page, "Lines", "Button"), "Taken|Take|Taken|");
  press(page, "Lines/1/Button");
  EXPECT_EQ(asks(), "1 2 1 0");
  receive(msg::GS2U_activityActionRet{{5, 1, 2, 1, 0}, 0});
  closeGains();
  mine.m_server_awards = {{1, 7}};
  tell(me);
  // Both kinds of rewards count their ids from 1. The last number of the request tells them apart:
  // 0 for an own reward, 1 for a shared one. The own reward 1 would give 2 items, the shared one
  // gives 4.
  press(page, "Lines/2/Button");
  EXPECT_EQ(asks(), "1 1 1 1");
  receive(msg::GS2U_activityActionRet{{5, 1, 1, 1, 1}, 0});
  tick(3);
  EXPECT_EQ(read("CommonAnim", "0/Cell/UIItem/Count"), "4") << "what all have reached gives";
}

TEST_F(Donations, WhatAllReachIsNewsOnceADayWhileItLasts) {
  // For the bonus the value is the time it began. It lasts 3600 seconds, so at noon ten of them
  // are left.
  Player me{.m_id = 5, .m_player_donate = {{.m_server_awards = {{1, 1}, {2, noon - 3590}}}}};
  show(activity(), me);
  EXPECT_EQ(column(page, "Lines", "Text"), "50|100|New! Stage 1|New! Stage 2");
  me.m_player_donate[0].m_server_awards[0].m_value = 0;
  tell(me);
  EXPECT_EQ(column(page, "Lines", "Text"), "50|100|Stage 1|New! Stage 2") << "the first is taken";
  // Showing the page again on the same day finds the news already seen.
  show(activity(), me);
  EXPECT_EQ(column(page, "Lines", "Text"), "50|100|Stage 1|Stage 2");
  me.m_player_donate[0].m_server_awards = {{2, noon - 3600}};
  // On a new day a lasting bonus would be news again, so this shows that an ended one isn't.
  at(noon + 86400);
  show(activity(), me);
  EXPECT_EQ(column(page, "Lines", "Text"), "50|100|Stage 1|Stage 2") << "it is over";
}

TEST_F(Donations, WhoGetsEnoughOfTheItemIsLedThere) {
  using PushItemManager::firstPush;
  // Ten sheaves suffice for one gift, but without a running donation there is nowhere to lead the
  // player.
  own(sheaf, 10);
  tick(2);
  EXPECT_FALSE(firstPush()) << "nobody collects them";
  tell(activity());
  own(sheaf, 9);
  tick(2);
  EXPECT_FALSE(firstPush());
  own(sheaf, 10);
  tick(2);
  ASSERT_TRUE(firstPush());
  forgetSent();
  PushItemManager::use(*firstPush());
  EXPECT_EQ(sent<msg::U2GS_requestActivityBaseinfoEx>().m_teamType, 3);
}

}  // namespace
