/*
 * Tests the VIP pages, the life cards and the notices about VIP time that begins or runs out. The
 * fixture sets up four levels and two cards; told() plays single server values and notice() reads
 * the popup after letting time pass. Which pages can be reached depends on the activities the
 * server lists and the functions that are open, so tests send both before expecting a page.
 * VipManager holds the level in force, either the player's own or a lent one.
 */
#include "features/vip/VipScreenManager.h"

#include "core/timer.h"
#include "features/vip/LifeCardManager.h"
#include "headless/HostAnnouncements.h"
#include "headless/Screens.h"
#include "headless/Widgets.h"
#include "schema/ItemBagMessage.h"
#include "schema/LifeCardManager.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/player/VipManager.h"
#include "tests/Game.h"

using namespace VipScreenManager;

namespace {

struct Vip : InGame {
  Vip() {
    table("vipLevelNew", "ID NeedExp DoceLeft\n0 100 none\n1 400 one\n2 900 two\n3 1600 three\n");
    table("LifeCard", "ID DailyAward\n1 [[0,2,0,1,50]]\n2 [[0,2,0,1,70]]\n");
  }
  // The kind matters to the life cards: values of kind 1 tell below which card is owned, those of
  // kind 2 what was claimed today.
  void told(int64_t kind, int64_t index, int64_t value) {
    receive(msg::GS2U_VariantDataSet{.m_variant_type = kind, .m_info_list = {{index, value}}});
  }
  // Each call moves the clock by one tick(1) before it looks, which counts towards the expiry
  // times in the tests below.
  std::string notice() {
    tick(1);
    return isOpen("PopupUI") ? read("PopupUI", "Panel/Text") : "";
  }
  // Read once when the fixture is built, so expiry times given as now + n stay fixed while ticks
  // move the clock on.
  const int64_t now = static_cast<int64_t>(timer::time());
};

TEST_F(Vip, TheScreenTellsWhatEachLevelGives) {
  // Experience arrives in hundredths and is shown rounded down: 50050 reads as 500 of the 900 that
  // level 2 needs. An expire time of 1 doesn't end the level, which still reads as 2 after a tick.
  receive(msg::GS2U_VipInfoSync{.m_lv = 2, .m_exp = 50050, .m_expire_time = 1});
  int64_t back = 0;
  openVipPage(0, [&] { ++back; });
  EXPECT_TRUE(isOpen("RechargePanel")) << "levels are locked";
  press("VipMainPanel", "Btn_Quit");
  EXPECT_EQ(back, 1);

  receive(msg::GS2U_ActivityOpenList{{{50}, {188}}});
  opens({64});
  tick(1);
  press("NewMainMenuPanel", "VIP");
  EXPECT_EQ(read("VipWelfarePanel", "Mine"), "Your VIP level: 2");
  EXPECT_EQ(read("VipWelfarePanel", "Exp"), "VIP experience 500/900");
  EXPECT_EQ(read("VipWelfarePanel", "Gives"), "two");
  receive(msg::GS2U_VipInfoUpdate{{{2, 60000}}});
  EXPECT_EQ(read("VipWelfarePanel", "Exp"), "VIP experience 600/900");
  // Key 1 carries the level and key 2 the experience. The page stays on the level it showed, so
  // Btn_Next is still there to lead to level 3.
  receive(msg::GS2U_VipInfoUpdate{{{1, 3}, {2, 90000}}});
  EXPECT_FALSE(sees("VipWelfarePanel", "Exp")) << "there is no fourth level";
  press("VipWelfarePanel", "Btn_Next");
  EXPECT_EQ(read("VipWelfarePanel", "Gives"), "three");
  EXPECT_FALSE(sees("VipWelfarePanel", "Btn_Next"));
  press("VipWelfarePanel", "Btn_Recharge");
  EXPECT_TRUE(isOpen("RechargePanel"));
  EXPECT_FALSE(isOpen("VipWelfarePanel"));
}

TEST_F(InGame, NobodySeemsCloseToAVipLevelOfWhichNothingIsKnown) {
  // Level 0 has no row and level 2 needs 0, so neither gives a number to divide by. The bar must
  // be empty for the first and full for the second; level 1 gives 200 of 400, a half.
  table("vipLevelNew", "ID NeedExp\n1 400\n2 0\n");
  receive(msg::GS2U_ActivityOpenList{{{50}, {188}}});
  opens({64});
  openVipPage();
  const Node bar = headless::find(headless::findScreen("VipWelfarePanel"), "ExpBar");
  for (auto [level, filled] : {std::pair(0, 0.0), {1, 0.5}, {2, 1.0}}) {
    receive(msg::GS2U_VipInfoSync{.m_lv = level, .m_exp = 20000, .m_expire_time = 1});
    tick(1);
    EXPECT_EQ(headless::widget(bar).fill, filled) << level;
  }
}

TEST_F(Vip, WhereThePlayerRechargesThePacksOfTheDayAreNear) {
  openVipPage();
  EXPECT_FALSE(sees("RechargePanel", "Btn_DayGift"));
  receive(msg::GS2U_ActivityOpenList{{{520}}});
  opens({565});
  tick(1);
  press("RechargePanel", "Packs of the day");
  tick();
  EXPECT_FALSE(isOpen("RechargePanel"));
  press("DayGiftRechargePanel", "Btn_Quit");
  EXPECT_TRUE(isOpen("RechargePanel"));
}

TEST_F(Vip, WhoeverNeedsMoreReadsWhichLevelGivesIt) {
  // Row 31 gives 2 times at VIP 0 and 1, then 4 at VIP 2, the first level that offers more.
  table("vipFun", "ID tempVIP Count VIP0 VIP1 VIP2 VIP3\n31 0 3 2 2 4 9\n");
  receive(msg::GS2U_ActivityOpenList{{{50}}});
  opens({64});
  std::string went;
  // The first callback runs as the player goes to the VIP page, the second only once that page is
  // closed; the growing string checks the order.
  CommonNotice::openVipPower(31, 2, {[&] { went += "leave "; }, [&] { went += "back"; }});
  EXPECT_EQ(read("VipPowerPanel", "Text"), "Times at VIP 2: 4");
  press("VipPowerPanel", "Btn_Go");
  EXPECT_EQ(went, "leave ");
  EXPECT_FALSE(isOpen("VipPowerPanel"));
  press("VipMainPanel", "Btn_Quit");
  EXPECT_EQ(went, "leave back");
}

TEST_F(Vip, LifeCardsComeOneAfterTheOtherAndGiveSomethingEachDay) {
  using namespace LifeCardManager;
  EXPECT_FALSE(canBuyLifeCard());
  receive(msg::GS2U_ActivityOpenList{{{188}}});
  opens({244});
  EXPECT_TRUE(canBuyLifeCard());
  EXPECT_FALSE(canBuyBigLifeCard());
  openVipPage(VipPage::BigLifeCard);
  EXPECT_TRUE(sees("BigLifeCardPanel", "First"));
  EXPECT_FALSE(sees("BigLifeCardPanel", "Btn_Buy"));
  // Bit 16 of this value marks the first card as owned. It can't be bought again, and the big
  // card, which shows a hint to get the first one until then, can now be bought.
  told(1, 14, 1 << 16);
  EXPECT_TRUE(sees("BigLifeCardPanel", "Btn_Buy"));
  EXPECT_FALSE(canBuyLifeCard());
  press("VipMainPanel", "Life card");
  EXPECT_TRUE(panel.hasRedPoint());
  press("LifeCardPanel", "Btn_Claim");
  // Pressed twice before the server answers, the button may send one claim; the second sent()
  // throws because no other is waiting.
  press("LifeCardPanel", "Btn_Claim");
  EXPECT_EQ(sent<msg::U2GS_LifeCardFinish>().m_id, 1);
  EXPECT_THROW(sent<msg::U2GS_LifeCardFinish>(), std::logic_error);
  receive(msg::GS2U_LifeCardFinish{});
  // Bit 2 of the daily value hides the claim and its red point. The full set of kind 2 that
  // follows carries no entries, which clears the bit, as at the start of a day.
  told(2, 3, 4);
  EXPECT_FALSE(sees("LifeCardPanel", "Btn_Claim"));
  EXPECT_FALSE(panel.hasRedPoint());
  receive(msg::GS2U_VariantDataSetAll{.m_variant_type = 2});
  tick(6);
  EXPECT_TRUE(sees("LifeCardPanel", "Btn_Claim")) << "the next day";
}

TEST_F(Vip, ThePlayerIsToldOnceWhenALevelHasRunOut) {
  // The own level ends at now + 2, the lent one at now + 8. Four seconds on, only the own one is
  // over; after the later ticks both are, and the level in force is 0.
  receive(msg::GS2U_VipInfoSync{
      .m_lv = 2, .m_expire_time = now + 2, .m_lv_tmp = 3, .m_expire_time_tmp = now + 8});
  EXPECT_EQ(VipManager::vipInForce().kind, VipManager::InForce::lent);
  tick(4);
  EXPECT_EQ(notice(), "Your VIP 2 has run out.");
  press("PopupUI", "Panel");
  EXPECT_EQ(notice(), "");
  tick(4);
  EXPECT_EQ(notice(), "The VIP 3 that was lent to you has run out.");
  EXPECT_EQ(VipManager::levelInForce(), 0);
  press("PopupUI", "Panel");
  // The same times again, both past by now, as a new login would bring them.
  receive(msg::GS2U_VipInfoSync{
      .m_lv = 2, .m_expire_time = now + 2, .m_lv_tmp = 3, .m_expire_time_tmp = now + 8});
  tick(2);
  EXPECT_EQ(notice(), "") << "the next login tells the same";
}

TEST_F(Vip, CardsTellForHowLongTheyGiveOrLendIt) {
  // UseParam1 counts minutes: 43200 / 60 / 24 makes 30 days. For the lent level the text follows
  // the remaining time from the server instead, so it says 3 h although the card itself holds 60.
  table("Item", "ID Name UseParam1\n5 Month 43200\n6 Taste 60\n");
  receive(msg::GS2U_UseItem{.m_itemDataID = 5, .m_useType = 33, .m_use_count = 1});
  EXPECT_EQ(notice(), "Your VIP lasts for 30 d.");
  press("PopupUI", "Panel");
  receive(msg::GS2U_VipInfoSync{.m_lv_tmp = 3, .m_expire_time_tmp = now + 3 * 3600});
  receive(msg::GS2U_UseItem{.m_itemDataID = 6, .m_useType = 34, .m_use_count = 1});
  EXPECT_EQ(notice(), "VIP is lent to you for 3 h.");
}

TEST_F(Vip, ALentLevelBelowTheOwnOneEndsUnnoticed) {
  // The own level 3 stays in force throughout, so the end of a lent level 2 changes nothing for
  // the player.
  receive(msg::GS2U_VipInfoSync{.m_lv = 3, .m_expire_time = 1, .m_lv_tmp = 2, .m_expire_time_tmp = now + 1});
  tick(3);
  EXPECT_EQ(notice(), "");
}

}  // namespace
