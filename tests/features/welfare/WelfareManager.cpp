/*
 * Runs the welfare screen through its pages, from login gifts and the growth fund to month cards
 * and gift codes. Messages fill a page, rewards prints its state as a short text, and isDue tells
 * whether the page calls for attention. A claim leaves as U2GS_takeWelfare with a kind and an id,
 * and answer sends both back with an error code. The switches decide which pages have something to
 * offer, so the fixture turns them on first.
 */
#include "features/welfare/WelfareManager.h"

#include "core/Module.h"
#include "core/StoredCall.h"
#include "core/eventHub.h"
#include "headless/HostAnnouncements.h"
#include "headless/Platform.h"
#include "schema/GuideManager.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "schema/WelfareManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/guides/StrengthenManager.h"
#include "shared/player/ServerValueManager.h"
#include "tests/Game.h"

using namespace WelfareManager;

namespace {

struct Welfare : InGame {
  Welfare() {
    table("LoginReward", "ID Level Item\n1 1 [[1,5001,2]]\n2 2 [[1,5001,3],[1,77,50,1]]\n3 5 [[1,5001,4]]\n");
    table("HeroStars", "ID Star NeedItem ItemNum\n103003012 0 5001 5\n103003012 1 5001 3\n");
    table("LevelRewardNew", "ID Level Item\n1 3 []\n2 20 []\n");
    table("GrowupReward", "ID Type Need Level\n1 1 80 0\n2 1 81 0\n11 2 100 90\n12 2 101 5\n");
    table("rebate", "ID moneyProportion\n10744 1000\n");
    table("rechargeAward", "ID Gold\n1001 60\n2001 500\n1002 300\n2002 2000\n");
    table("FastStronger", "ID\n32\n");
    table("MonthlyCardReward", "ID CarType\n8 3\n9 2\n");
    text("LoginGiftMainPanel_Stars", "star {0}");
    opens({156});
    switches({1, 2, 3, 4, 5, 6, 9, 13, 15, 20});
  }
  void switches(const List<int64_t>& ids) {
    msg::GS2U_ActivityOpenList list;
    for (int64_t id : ids) list.m_activity_list.push_back({id});
    receive(list);
  }
  void value(int64_t type, int64_t index, int64_t value) {
    receive(msg::GS2U_VariantDataSet{.m_variant_type = type, .m_info_list = {{index, value}}});
  }
  static const WelfarePage& page(WelfareManager::Kind kind) {
    for (const WelfarePage* page : WelfarePage::all())
      if (page->definition.kind == kind) return *page;
    throw std::logic_error("no such page");
  }
  // The ids of a page's rewards, each followed by "-" if it is claimed, or "!" if it can be claimed.
  static std::string rewards(WelfareManager::Kind kind) {
    std::string all;
    for (const auto& reward : page(kind).rewards())
      all +=
          str(reward.id,
              reward.state == TaskShown::claimed ? "-"
              : reward.state == TaskShown::ready ? "!"
                                                 : "",
              " ");
    return all;
  }
  // Takes the request out of what was sent and answers with its own kind and id. sent throws if
  // there is none, so a call also proves that a claim was made.
  void answer(int64_t error = 0) {
    const auto request = sent<msg::U2GS_takeWelfare>();
    receive(msg::GS2U_takeWelfareRet{{request.m_kind, request.m_id}, error});
  }
};

TEST_F(Welfare, LoginGiftsWaitUntilTheyAreTakenAndThePageGoesWithTheLast) {
  value(1, 75, 2);
  // A pair ending in 0 is a gift already taken. Gift 2 isn't told at all; the 2 login days alone
  // make it ready.
  receive(msg::GS2U_sendLoginData{{{1, 0}}});
  EXPECT_EQ(rewards(login), "1- 2! 3 ");
  // The hero's pieces add up over the gifts: 2 + 3 = 5 pays for star 1, and with the 4 of the last
  // gift the sum of 9 covers the 5 + 3 = 8 for star 2.
  EXPECT_NE(page(login).rewards()[1].text.find("star 1"), std::string::npos);
  EXPECT_NE(page(login).rewards()[2].text.find("star 2"), std::string::npos);
  EXPECT_EQ(page(login).rewards()[1].rewards[1].m_itemNum, 50);
  EXPECT_TRUE(isLoginRewardTaken(1));
  EXPECT_FALSE(isLoginRewardTaken(2));

  WelfareMainPanel.Open({});
  tick();
  press("LoginGiftMainPanel", "Awards/List/1/Btn_Claim");
  press("LoginGiftMainPanel", "Awards/List/1/Btn_Claim");
  answer(99);
  EXPECT_THROW(sent<msg::U2GS_takeWelfare>(), std::logic_error) << "a second press waits for the answer";
  EXPECT_TRUE(page(login).isDue());
  press("LoginGiftMainPanel", "Awards/List/1/Btn_Claim");
  answer();
  EXPECT_FALSE(page(login).isDue());

  value(1, 75, 5);
  EXPECT_EQ(rewards(login), "1- 2- 3! ");
  press("LoginGiftMainPanel", "Awards/List/2/Btn_Claim");
  answer();
  EXPECT_FALSE(ServerSwitchManager::activityIsOpen(2));
  EXPECT_FALSE(sees("LoginGiftMainPanel", "Tabs/btn_1"));
  EXPECT_TRUE(isOpen("LoginGiftMainPanel")) << "on another page";
}

TEST_F(Welfare, LoginGiftsStayUntilTheDaysAreKnown) {
  // The gifts arrive before the number of login days. Gift 3 still has its 1, so neither this
  // message nor its repetition may close the page; the list with three zeros does.
  receive(msg::GS2U_sendLoginData{{{1, 0}, {2, 0}, {3, 1}}});
  value(1, 75, 2);
  receive(msg::GS2U_sendLoginData{{{1, 0}, {2, 0}, {3, 1}}});
  value(1, 75, 5);
  EXPECT_TRUE(page(login).isDue()) << "also to whoever stays until that day";
  receive(msg::GS2U_sendLoginData{{{1, 0}, {2, 0}, {3, 0}}});
  EXPECT_FALSE(ServerSwitchManager::activityIsOpen(2));
}

TEST_F(Welfare, ItOpensWhereSomethingWaits) {
  receive(msg::GS2U_sendLevelGiftData{{{.m_lvl = 3, .m_extraGift = 1, .m_isGetGift = 1}}});
  for (const auto& [days, reward] : {std::pair(0, "Reach level 3"), {5, "Days with a login: 1"}}) {
    value(1, 75, days);
    WelfareMainPanel.Open({});
    tick();
    EXPECT_EQ(read("LoginGiftMainPanel", "Awards/List/0/Text"), reward);
    WelfareMainPanel.Close();
  }
}

TEST_F(Welfare, AGiftGoesToThePageThatItWasTakenFrom) {
  value(1, 75, 5);
  receive(msg::GS2U_sendLevelGiftData{{{.m_lvl = 3, .m_extraGift = 1, .m_isGetGift = 1}}});
  EXPECT_EQ(rewards(levels), "3! 20 ");
  WelfareMainPanel.Open({levels});
  tick();
  press("LoginGiftMainPanel", "Awards/List/0/Btn_Claim");
  // The player leaves the page before the answer arrives. The kind in the answer, not the page on
  // show, must decide whose gift is marked, or a login gift would look taken.
  toggle("LoginGiftMainPanel", "Tabs/btn_1");
  answer();
  EXPECT_EQ(rewards(levels), "3- 20 ");
  EXPECT_EQ(rewards(login), "1! 2! 3! ");
  EXPECT_TRUE(isLevelRewardTaken(3));
  EXPECT_FALSE(isLevelRewardTaken(20));
  switches({1, 2});
  EXPECT_EQ(rewards(levels), "");
}

TEST_F(Welfare, OpensByNameAtAPage) {
  callFeature("BenefitManager.OpenPanel", {int64_t(happyCard)});
  tick();
  EXPECT_NE(read("LoginGiftMainPanel", "Note").find("pool"), std::string::npos);
}

TEST_F(Welfare, TheHappyCardPaysOnceItHasEnded) {
  // Here m_isEnd is 0 once the card has ended and 1 before. In each bonus the third number marks
  // what is taken and beats the fourth, which marks what is reached: {2, 20, 1, 1} reads as "2-".
  msg::GS2U_sendHappyCardInfo card{
      .m_isEnd = 1, .m_bonus_list = {{1, 10, 0, 1}, {2, 20, 1, 1}, {3, 30, 0, 0}, {4, 40, 0, 1}}};
  receive(card);
  EXPECT_FALSE(page(happyCard).isDue());
  card.m_isEnd = 0;
  receive(card);
  EXPECT_EQ(rewards(happyCard), "1! 2- 3 4! ");
  EXPECT_TRUE(page(happyCard).isDue());
}

TEST_F(Welfare, VipsTakeTheirGiftAndBuyWhatTheirLevelAllows) {
  // An entry starts with id, VIP level, number bought and limit, and ends with currency and price.
  // So 5 is sold out at 1 of 1, 6 stands at 0 of 2 and costs 70, and 7 needs VIP level 3. The 0
  // listed ahead of them is the gift for VIPs.
  receive(msg::GS2U_sendVipWeeklyShop{
      {{{5, 0, 1, 1, 900, 1, 11, 30}, {6, 0, 0, 2, 900, 1, 11, 70}, {7, 3, 0, 2, 900, 1, 11, 10}}}});
  EXPECT_EQ(rewards(vip), "0 5- 6! 7 ") << "without VIP";
  EXPECT_TRUE(page(vip).isDue());
  WelfareMainPanel.Open({vip});
  tick();
  EXPECT_FALSE(page(vip).isDue()) << "the player has looked today";
  money(11, 69);
  press("LoginGiftMainPanel", "Awards/List/2/Btn_Claim");
  EXPECT_THROW(sent<msg::U2GS_takeWelfare>(), std::logic_error);
  money(11, 70);
  press("LoginGiftMainPanel", "Awards/List/2/Btn_Claim");
  // This list already counts the purchase: 1 of 2. If the answer then added another, 6 would stand
  // at 2 of 2 and read as "6-".
  receive(msg::GS2U_sendVipWeeklyShop{
      {{{5, 0, 1, 1, 900, 1, 11, 30}, {6, 0, 1, 2, 900, 1, 11, 70}, {7, 3, 0, 2, 900, 1, 11, 10}}}});
  answer();
  EXPECT_EQ(rewards(vip), "0 5- 6! 7 ") << "the news ahead of the answer told the same purchase";

  receive(msg::GS2U_VipInfoUpdate{{{1, 3}, {3, 1}}});
  EXPECT_EQ(rewards(vip), "0! 5- 6! 7! ");
  EXPECT_TRUE(page(vip).isDue());
  value(2, 26, 2);
  EXPECT_EQ(rewards(vip), "0- 5- 6! 7! ");
  EXPECT_TRUE(sees("LoginGiftMainPanel", "Awards/List/0/Claimed"));
  receive(msg::GS2U_VariantDataSetAll{.m_variant_type = 2});  // midnight
  tick(6);
  EXPECT_FALSE(sees("LoginGiftMainPanel", "Awards/List/0/Claimed"));
}

TEST_F(Welfare, TheGrowthFundPaysItsMembersAndOnceManyJoinAllOthers) {
  EXPECT_FALSE(page(growthFund).isDue()) << "nothing is known of it";
  // A 1 in m_isBuyfunds means that the player hasn't joined, so the list starts with 0, the offer
  // to do so. The later messages leave it out and speak of a member.
  receive(msg::GS2U_sendGrowthFundData{.m_isBuyfunds = 1, .m_buyFundsCount = 99});
  EXPECT_EQ(rewards(growthFund), "0 1 2 11 12 ");
  money(11, 1000);
  // Joining calls for attention if both property 41 and the money reach 1000; each is tried at 999
  // with the other at 1000.
  receive(msg::PlayerBasePropertyChanged{.m_index = 41, .m_value = 999});
  EXPECT_FALSE(page(growthFund).isDue());
  receive(msg::PlayerBasePropertyChanged{.m_index = 41, .m_value = 1000});
  EXPECT_TRUE(page(growthFund).isDue());
  money(11, 999);
  EXPECT_FALSE(page(growthFund).isDue());
  money(11, 1000);

  receive(msg::PlayerBasePropertyChanged{.m_index = 41, .m_value = 999});
  WelfareMainPanel.Open({growthFund});
  tick();
  receive(msg::PlayerBasePropertyChanged{.m_index = 41, .m_value = 1000});
  EXPECT_FALSE(page(growthFund).isDue()) << "the player sees the invitation";
  press("LoginGiftMainPanel", "Awards/List/0/Btn_Claim");
  answer();
  // Gifts 1 and 2 go by the player's level, 80 and 81, while 11 and 12 need 100 and 101 members
  // and a level besides. So 100 members leave 11 closed, and 101 open 12, which asks for no more
  // than level 5.
  EXPECT_EQ(rewards(growthFund), "1! 2 11 12 ");
  receive(msg::GS2U_sendGrowthFundData{.m_growth_list = {1}, .m_buyFundsCount = 100});
  EXPECT_EQ(rewards(growthFund), "1- 2 11 12 ") << "the eleventh also needs level 90";
  receive(msg::GS2U_sendGrowthFundData{.m_growth_list = {1}, .m_people_list = {11}, .m_buyFundsCount = 101});
  EXPECT_EQ(rewards(growthFund), "1- 2 11- 12! ");
  EXPECT_TRUE(page(growthFund).isDue());
}

TEST_F(Welfare, RechargesAreRewardedByTheirPlaces) {
  receive(msg::PlayerBasePropertyChanged{.m_index = 41, .m_value = 2000});
  // Each place is a bit, numbered by the last digits of the id: 4 is bit 2 and marks 2002, and the
  // 2 below is bit 1 and marks 1001. Property 41 doesn't count for the ids from 1001 on: that one
  // asks for 60 and stays shut at 2000.
  value(1, 40, 4);
  EXPECT_EQ(rewards(recharges), "1001 2001! 1002 2002- ");
  value(1, 39, 2);
  EXPECT_EQ(rewards(recharges), "1001- 2001! 1002 2002- ");
  switches({13});
  EXPECT_EQ(rewards(recharges), "2001! 2002- ") << "those of the day have a switch of their own";
}

TEST_F(Welfare, MonthCardsAreKnownByTheirType) {
  // Cards stand by type: 9 has type 2, 8 has type 3, and type 4 shows its own number, as the
  // player has no such card. Card 77 isn't in the table and is left out.
  receive(msg::GS2U_sendMonthlyCardInfo{{{8, 1}, {9, 0}, {77, 1}}});
  EXPECT_EQ(rewards(monthCards), "9- 8! 4 ");
}

TEST_F(Welfare, MonthCardsAreSoldWhereThePlatformHasThem) {
  headless::platform().loginType = LOGIN_TYPE::SDK;
  headless::platform().products = {
      {.item_code = "MONTH_CARD", .item = "month", .discount_price = 30},
      {.item_code = "HONER_CARD", .item = "golden", .discount_price = 68}};
  callByPath("RechargerManager.requestPayList");
  receive(msg::GS2U_sendMonthlyCardInfo{{{8, 1}}});
  EXPECT_EQ(rewards(monthCards), "2! 8! 4 ") << "the golden one is there";
  WelfareMainPanel.Open({monthCards});
  tick();
  press("LoginGiftMainPanel", "Awards/List/0/Btn_Claim");
  EXPECT_EQ(headless::announcements().back().text, "A phone would ask you to pay 30 (month)");
  tick(4);
  press("LoginGiftMainPanel", "Awards/List/0/Btn_Claim");
  tick();
  // The player has both cards by now, so the purchase that still waits for its confirmation is out
  // of date and must not be paid.
  receive(msg::GS2U_sendMonthlyCardInfo{{{8, 0}, {9, 0}}});
  press("NewConfirm", "OK");
  EXPECT_EQ(headless::announcements().back().text, "This has changed meanwhile. Look again.");
  receive(msg::GS2U_sendMonthlyCardInfo{{{8, 0}}});
  EXPECT_FALSE(page(monthCards).isDue()) << "nobody has to buy one";
}

TEST_F(Welfare, SigningInAndThePhoneRemindOnceADay) {
  EXPECT_FALSE(page(signIn).isDue()) << "nothing is known of it";
  eventHub::emit(ServerValueManager::settled);  // as after a login
  sent<msg::U2GS_getRegisterData>();
  receive(msg::GS2U_sendRegisterData{0, {{1}, {2}}});
  EXPECT_TRUE(page(signIn).isDue());
  receive(msg::GS2U_sendRegisterData{1, {{1}, {2}, {3}}});
  EXPECT_FALSE(page(signIn).isDue());

  EXPECT_TRUE(page(phone).isDue());
  EXPECT_TRUE(StrengthenManager::hasHints());
  WelfareMainPanel.Open({phone});
  tick();
  EXPECT_FALSE(page(phone).isDue());
  EXPECT_FALSE(StrengthenManager::hasHints());
}

// Uses InGame rather than Welfare because that fixture opens function 156 at once. Here the switch
// comes first, and the hint has to appear when the function follows.
TEST_F(InGame, WhatWaitsIsHintedAtAsSoonAsTheGiftsOpen) {
  table("FastStronger", "ID\n32\n");
  receive(msg::GS2U_ActivityOpenList{{{15}}});
  EXPECT_FALSE(StrengthenManager::hasHints());
  receive(msg::GS2U_openFunction{.m_funcID = 156});
  EXPECT_TRUE(StrengthenManager::hasHints());
}

TEST_F(Welfare, ACodeIsSentWithoutTheBlanksAroundIt) {
  WelfareMainPanel.Open({.kind = code});
  tick();
  tick();
  type("LoginGiftMainPanel", "Field", " ");
  EXPECT_THROW(press("LoginGiftMainPanel", "Btn_Send"), std::exception) << "there is none";
  type("LoginGiftMainPanel", "Field", " DAWN-7\n");
  press("LoginGiftMainPanel", "Btn_Send");
  EXPECT_EQ(sent<msg::U2GS_PlatActiveCode>(), msg::U2GS_PlatActiveCode{"DAWN-7"});
}

}  // namespace
