/*
 * Checks two windows that offer an item, one to exchange it and one to buy and use it. The tests
 * open them with callbacks, press their buttons and look at what the callbacks wrote down and
 * which window is left open.
 */
#include "shared/buying/GoodsPurchase.h"
#include "shared/player/Currencies.h"
#include "shared/screens/SharedScreens.h"
#include "tests/Game.h"

namespace {

struct Offers : InGame {
  Offers() { table("Item", "ID Name\n20001 Ticket\n1011 Diamonds"); }
  std::string heard;
};

TEST_F(Offers, WithoutAPriceTheyAreExchanged) {
  GoodsPurchase::PromotionExchangePanel.Open(
      {.item = {.m_itemId = 20001}, .most = 5, .buy = [&](int64_t count) { heard += str("takes ", count); }});
  tick();
  EXPECT_FALSE(sees("PromotionExchangePanel", "Price/Text"));
  // The count starts at 1, so one press on the button makes the 2 that the callback receives.
  press("PromotionExchangePanel", "Btn_Add");
  press("PromotionExchangePanel", "Btn_Buy");
  EXPECT_EQ(heard, "takes 2");
  EXPECT_FALSE(isOpen("PromotionExchangePanel"));
}

TEST_F(Offers, WhatIsMissingIsBoughtAndUsed) {
  auto ask = [&] {
    CommonNotice::BuyAndUsePanel.Open(
        {.itemId = 20001,
         .count = 3,
         .currencyType = CurrencyType::diamonds,
         .unitPrice = 20,
         .callback = [&](bool asksNoMore) { heard += str("buys ", asksNoMore, ' '); },
         .leave = [&] { heard += "leaves "; }});
    tick();
  };
  // 3 x 20 = 60 are needed. With 59 the player is shown where to get more, and neither callback
  // may run.
  money(CurrencyType::diamonds, 59);
  ask();
  press("RotaryBuyAndUsePanel", "Btn_Buy");
  tick();
  EXPECT_TRUE(isOpen("GainWayPanel"));
  EXPECT_EQ(heard, "") << "one diamond is missing";
  press("GainWayPanel", "Btn_Quit");

  money(CurrencyType::diamonds, 60);
  ask();
  // The tick is handed to the callback as true only together with the purchase.
  press("RotaryBuyAndUsePanel", "AsksNoMore");
  press("RotaryBuyAndUsePanel", "Btn_Buy");
  EXPECT_EQ(heard, "buys true ");
  EXPECT_FALSE(isOpen("RotaryBuyAndUsePanel"));
}

}  // namespace
