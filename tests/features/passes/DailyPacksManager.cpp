/*
 * Checks the daily packs: which row of the table applies, when a pack is for sale, taken or
 * waiting, and what is asked of the server or the phone. The fixture sets the clock and the
 * tables; told plays the server's list of purchases, and serversDay its word that a day has begun.
 * A pack's state comes from both together, so the tests move the clock and the server's day
 * separately. The pack for seven days and the free gift run through the same messages as the
 * others.
 */
#include "features/passes/DailyPacksManager.h"

#include "core/eventHub.h"
#include "core/timer.h"
#include "headless/Clock.h"
#include "headless/HostAnnouncements.h"
#include "schema/PlayerInfo.h"
#include "schema/RechargeManager.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"
#include "tests/Game.h"

using namespace DailyPacksManager;

namespace {

constexpr int64_t day = 86400, midnight = 1767225600;

struct Packs : InGame {
  Packs() : InGame(40) {
    text("small", "Small");
    text("DailyBag_Text9", "{0}");
    text("DailyBag_Text8", "{0}");
    // Pack 1 has two rows, for levels 30 and 60, so that the choice by level can be seen. Only
    // packs 1, 2 and 4 count as day packs.
    table(
        "DailyPack",
        "TypeId WorldLv Index Name AwardNew Cost Show7Pack\n"
        "1 30 1_30 small [[0,1,5,0,0,0,3],[99,1,6,0,0,0,8]] 250 []\n"
        "1 60 1_60 small [[0,1,5,0,0,0,9]] 900 []\n"
        "2 30 2_30 small [[0,2,1,0,0,0,70]] 0 []\n"
        "4 30 4_30 small [] 0 []\n"
        "70 30 70_30 small [] 0 [5,6]\n"
        "99 30 99_30 small [[0,1,5,0,0,0,1]] 0 []\n");
    table("Item", "ID Name\n5 Herb\n6 Egg\n1001 Coins\n");
    receive(msg::GS2U_ActivityOpenList{{{520}}});
    at(midnight + 5000);
  }
  void at(int64_t time) {
    timer::set_cur_ser_time(double(time));
    headless::clock::set(double(time));
  }
  void serversDay() { receive(msg::GS2U_VariantDataSetAll{.m_variant_type = 2}); }  // as at each login
  // For one pack, tells when it was bought, with 0 for never, and on which days its content was
  // claimed.
  void told(int64_t pack, int64_t bought, const List<int64_t>& days = {}) {
    receive(msg::GS2U_DailyPackageRet{{{pack, bought, days}}});
  }
};

TEST_F(Packs, FollowThePlayersLevel) {
  EXPECT_EQ(dayPacks(), 3);
  // The highest row the player has reached counts. Below the first one, as at level 29, that first
  // row still holds.
  for (auto [level, worth] : {std::pair{29, 250}, {59, 250}, {60, 900}, {500, 900}}) {
    receive(msg::PlayerBaseInfo{.m_id = 1, .m_career = 1, .m_level = level});
    EXPECT_EQ(rowOf(1)->Cost, worth) << level;
  }
}

TEST_F(Packs, EachIsSoldOnceADay) {
  EXPECT_TRUE(isRed()) << "a gift waits";
  opens({565});
  serversDay();
  tick(6);
  sent<msg::U2GS_DailyPackageReq>();
  told(freeGift, 0, {1});
  EXPECT_FALSE(isRed());
  // One second before midnight belongs to the day before, so the pack is for sale. Midnight itself
  // is already today.
  told(1, midnight - 1);
  EXPECT_EQ(stateOf(1), State::forSale);
  told(1, midnight);
  EXPECT_EQ(stateOf(1), State::taken);
  EXPECT_TRUE(boughtToday());
  EXPECT_EQ(stateOf(2), State::forSale);
  // The clock alone doesn't start a new day. Only the server's word puts the packs and the gift
  // out again.
  at(midnight + day);
  tick();
  EXPECT_EQ(stateOf(1), State::taken) << "the server's day goes on";
  EXPECT_FALSE(isRed());
  serversDay();
  EXPECT_EQ(stateOf(1), State::forSale);
  EXPECT_TRUE(isRed()) << "there is another gift";
}

TEST_F(Packs, NoneIsSoldBeforeItIsKnownWhatThePlayerHas) {
  opens({565});
  DailyPacksPanel.Open({});
  // Tries to buy a day pack and the week, then looks for a button or a payment. Either would mean
  // that something was sold.
  const auto isSold = [this] {
    for (const int64_t pack : {int64_t(1), sevenDays}) {
      buy(pack);
      tick(4);
    }
    return sees("DayGiftRechargePanel", "Packs/0/Btn_Buy") ||
           std::ranges::any_of(headless::announcements(), [](const auto& asked) {
             return asked.text.starts_with("A phone");
           });
  };
  EXPECT_FALSE(isSold());
  // Now pack 1 is known to be bought, and a purchase of that day keeps the week from being sold as
  // well.
  told(1, midnight + 4000);
  EXPECT_FALSE(isSold());
}

TEST_F(Packs, AbroadTheServersDayBeginsAtAnotherHour) {
  serversDay();
  told(1, midnight + 4000);
  // By the clock a new day is an hour old, but the server hasn't told one. Both purchases still
  // count, on either side of midnight.
  at(midnight + day + 3600);
  told(2, midnight + day + 3000);
  EXPECT_EQ(stateOf(1), State::taken);
  EXPECT_EQ(stateOf(2), State::taken);
  // The server's day begins two hours after the clock's midnight. Pack 2 was bought 50 minutes
  // after that midnight and stays taken; pack 1 is from the day before.
  at(midnight + day + 7200);
  serversDay();
  EXPECT_EQ(stateOf(1), State::forSale);
  EXPECT_EQ(stateOf(2), State::taken);

  at(midnight + 2 * day - 7200);
  serversDay();
  EXPECT_EQ(stateOf(2), State::taken);
  // Bought an hour after the server's new day began but an hour before the clock's midnight, so it
  // has to outlast that midnight.
  told(1, midnight + 2 * day - 3600);
  at(midnight + 2 * day);
  EXPECT_EQ(stateOf(2), State::forSale) << "on the server it has been for two hours";
  EXPECT_EQ(stateOf(1), State::taken) << "there it is still the day of the purchase";
  at(midnight + 3 * day - 7200);
  serversDay();
  EXPECT_EQ(stateOf(1), State::forSale);
}

TEST_F(Packs, JumpsLeadBackWhileTheyAreOff) {
  opens({565});
  std::string went;
  auto jump = [&] {
    UIJumpManager::jumpToFunction(565, {[&] { went += "leave "; }, [&] { went += "back "; }});
    return std::exchange(went, {}) + floatTexts();
  };
  // Without the closing message the jump only leaves. If the packs are off, the way back must run
  // too, or the player would be left with nothing open.
  EXPECT_EQ(jump(), "leave ");
  receive(msg::GS2U_ActivityOpenList{});
  EXPECT_EQ(jump(), "leave back This isn't open yet.");
}

TEST_F(Packs, OneHoldsAllOfThemForSevenDays) {
  serversDay();
  told(freeGift, 0, {1});
  // The day of the purchase is the first of the seven, so six are left. Pack 1 is claimed for that
  // day and pack 2 waits.
  told(sevenDays, midnight + 4000);
  told(1, 0, {1});
  EXPECT_EQ(stateOf(1), State::taken);
  EXPECT_EQ(stateOf(2), State::waits);
  EXPECT_EQ(daysLeft(), 6);
  EXPECT_TRUE(isRed());
  // This is the last second of the seventh day. The claim noted for day 1 doesn't cover it, so
  // pack 1 waits again.
  at(midnight + 7 * day - 1);
  EXPECT_EQ(stateOf(1), State::waits);
  EXPECT_EQ(daysLeft(), 0);
  at(midnight + 7 * day);
  EXPECT_FALSE(mayBuy(sevenDays)) << "on the server it still runs";
  serversDay();
  told(freeGift, 0, {1});
  EXPECT_TRUE(mayBuy(sevenDays));
  EXPECT_EQ(stateOf(1), State::forSale);
  EXPECT_FALSE(isRed());
}

TEST_F(Packs, TheFirstPurchaseOfADayIsOfferedWithTheOthers) {
  opens({565});
  int64_t back = 0;
  DailyPacksPanel.Open([&] { ++back; });
  tick();
  receive(msg::GS2U_DailyPackageRet{});
  EXPECT_EQ(read("DayGiftRechargePanel", "Seven/Price"), "¥520");
  EXPECT_EQ(read("DayGiftRechargePanel", "Seven/Worth"), "¥728");  // 7 * (6 + 30 + 68)
  EXPECT_FALSE(productOf(4)) << "the fourth product is the pack for seven days";
  // Nothing was bought that day, so the week is offered beside the pack before the player pays.
  // The repeated list that follows must not close this offer.
  press("DayGiftRechargePanel", "Packs/1/Btn_Buy");
  receive(msg::GS2U_DailyPackageRet{});  // again, as after each login
  press("DayGiftRechargeExtraRewardPanel", "Btn_BuyDay");
  EXPECT_EQ(headless::announcements().back().text, "A phone would ask you to pay 30 (192002)");
  forgetSent();
  // The payment went through, but the list of purchases hasn't come yet, so the client asks for
  // it. Until then the day counts as being paid for, which blocks the week.
  receive(msg::GS2U_NewRechargeResult2{.m_itemid = "192002"});
  sent<msg::U2GS_DailyPackageReq>();
  press("DayGiftRechargeExtraRewardPanel", "Btn_BuySeven");
  EXPECT_EQ(headless::announcements().back().text, "The last one isn't over yet.")
      << "the week holds that day";
  told(2, midnight + 5000);
  buy(sevenDays);
  EXPECT_EQ(headless::announcements().back().text, "The last one isn't over yet.")
      << "nothing more was asked";
  EXPECT_FALSE(isOpen("DayGiftRechargeExtraRewardPanel"));
  // After a purchase that day, the next pack goes straight to payment without the offer in
  // between.
  press("DayGiftRechargePanel", "Packs/0/Btn_Buy");
  EXPECT_EQ(headless::announcements().back().text, "A phone would ask you to pay 6 (192001)");
  press("DayGiftRechargePanel", "Free/Btn_Claim");
  EXPECT_EQ(sent<msg::U2GS_DailyPackageAward>().m_pack_id, freeGift);
  press("DayGiftRechargePanel", "Btn_Quit");
  EXPECT_EQ(back, 1);
}

}  // namespace
