/*
 * Tests the guild auction with server messages on one side and presses on its screen and the main
 * menu on the other. The Auction fixture fills the tables and texts, opens the feature and joins
 * the guild as Mira, so a lot led by that name is the player's own. Tests then send lots or
 * changes to them and check their order, the bids sent, the menu's notices and the red dots. Lots
 * are addressed by their row on the screen, which depends on the sort order when it opened. The
 * dragon city has messages of its own, with goods in timed groups.
 */
#include "features/guild/auction/GuildAuctionManager.h"

#include "core/timer.h"
#include "shared/activities/ServerSwitchManager.h"
#include "tests/features/guild/InGuild.h"
#include "tests/tapAgain.h"

using namespace GuildAuctionManager;

namespace {

struct Auction : InGuild {
  Auction() {
    table("Item", "ID Name\n5 Sword");
    // Both columns are in ten-thousandths: 500 is a tax of 0.05, and a section of 20000 begins at
    // 2.
    table("GuildBonus", "ID Section Tax\n1 0 500\n2 20000 1000");
    text("AutoExport1480", "bid");
    text("AutoExport1481", "bought");
    text("GuildAuction_Outbid", "{0} bids more");
    text("GuildAuction_New", "New lots");
    logIn();
    opens({188});
    ServerSwitchManager::setSwitch(66, true);
    join();
  }
  // Kind 0 is bid for and kind 1 is bought in a chosen number. Bids start at 10 and rise by 5, and
  // price is what buying at once costs. A sold lot has all 3 of its 3 pieces bought.
  static msg::AuctionLot lot(
      int64_t id, int64_t kind, int64_t price, std::string_view bidder = {}, bool sold = false,
      int64_t activity = defence) {
    return {
        .m_ga_id = id,
        .m_ac_id = activity,
        .m_ac_type = kind,
        .m_item_id = 5,
        .m_bought = sold,
        .m_cur_buy = sold ? 3 : 0,
        .m_max_buy = 3,
        .m_player_name = std::string(bidder),
        .m_min_cost = 10,
        .m_add_cost = 5,
        .m_max_cost = price};
  }
  static std::string order(int64_t activity = defence) {
    std::string ids;
    for (const auto& lot : lotsOf(activity)) ids += str(lot.m_ga_id);
    return ids;
  }
};

// On sale, lots of kind 1 come first, then those that the player leads, then the dearer ones: 4
// stands before 3 although it costs 20 against 50, as Mira leads it. Sold lots follow by price.
// Lot 8 belongs to another activity.
TEST_F(Auction, WhatIsOnSaleComesFirst) {
  receive(msg::GS2U_RequestGAInfoRet{
      .m_info = {
          lot(1, 0, 90, "", true), lot(2, 1, 10, "", true), lot(3, 0, 50), lot(4, 0, 20, "Mira"),
          lot(5, 1, 10), lot(6, 1, 30), lot(7, 0, 99, "", true), lot(8, 0, 1, "", false, 7)}});
  EXPECT_EQ(order(), "6543712");
  // Lot 6 sinks to the sold ones, as all 3 of its pieces are gone even without m_bought. Lot 3
  // joins 4 among those the player leads and goes ahead by price. The unknown lot 77 is ignored.
  receive(msg::GS2U_GAItemRefresh{
      {{.m_ga_id = 6, .m_cur_buy = 3}, {.m_ga_id = 3, .m_player_name = "Mira"}, {.m_ga_id = 77}}});
  EXPECT_EQ(order(), "5347162");
  for (int64_t activity : {1, 2, 4, 5}) EXPECT_EQ(sent<msg::U2GS_GetGaTotalCurr>().m_ac_id, activity);
  receive(msg::GS2U_RequestGAInfoRet{.m_err_code = 3});
  EXPECT_EQ(order(), "5347162") << "a refused request takes nothing away";
}

TEST_F(Auction, SharesWhatWasPaid) {
  // An amount that the server hasn't told yet is nullopt, unlike the 0 of an activity without
  // lots.
  EXPECT_EQ(amountPaid(dragonCity), std::nullopt);
  for (int64_t activity : {contest, defence})
    receive(msg::GS2U_GetGaTotalCurrRet{.m_ac_id = activity, .m_total_curr = 1000});
  EXPECT_EQ(amountPaid(contest), 0) << "no lots";
  receive(msg::GS2U_RequestGAInfoRet{
      .m_info = {lot(1, 0, 90, "", false, contest), lot(2, 0, 90)},
      .m_ac_info = {{contest, 3, 1000, true}, {defence, 3, 1000, false}, {99, 1, 1, true}}});
  EXPECT_EQ(amountPaid(contest), 1000);
  // 1000 shared by 3 is about 333 each, and the tax of up to a tenth leaves 300.
  EXPECT_EQ(ownDividend(contest), 300);
  EXPECT_EQ(ownDividend(defence), 0) << "the player wasn't there";
  EXPECT_EQ(taxBrackets(), (List<Bracket>{{0, 0.05}, {2, 0.1}}));
}

TEST_F(Auction, BidsAreWhatThePlayerHasSeen) {
  openScreen();
  money(11, 12);
  receive(msg::GS2U_RequestGAInfoRet{.m_info = {lot(1, 0, 90)}});
  press("GuildAuctionMainPanel", "Lots/0/Btn_Bid");
  EXPECT_EQ(sent<msg::U2GS_GABid>(), (msg::U2GS_GABid{.m_ga_id = 1}));
  receive(msg::GS2U_GABidRet{});
  EXPECT_FALSE(sees("GuildAuctionMainPanel", "Lots/0/Btn_Bid")) << "the player leads";
  // Two raises lift the next bid to 10 + 2 x 5 = 20.
  receive(msg::GS2U_GABidBeyondMe{{.m_ga_id = 1, .m_player_name = "Tom", .m_times = 2}});
  EXPECT_EQ(nextBid(lotsOf(defence)[0]), 20);
  // There is money enough for 20, so what stops this tap is that the price has only just changed
  // under the player's finger.
  money(11, 30);
  forgetSent();
  tapAgain("GuildAuctionMainPanel", "Lots/Lots/0/Btn_Bid");
  EXPECT_TRUE(sentNothing()) << "nobody has read the new price yet";
  money(11, 12);
  // This is the text of the first bid. Reading it clears the way for the next check, where 12 in
  // hand are too few for 20.
  EXPECT_EQ(floatTexts(), "bid");
  press("GuildAuctionMainPanel", "Lots/0/Btn_Bid");
  EXPECT_NE(floatTexts(), "") << "too little money";
  tick();
  back();
  press("GuildAuctionMainPanel", "Btn_Quit");
  sent<msg::U2GS_CloseGAUI>();
  tick(1);
  press("MainMenuPanelDy", "Tom bids more");
  EXPECT_TRUE(isOpen("GuildAuctionMainPanel"));
}

TEST_F(Auction, NobodyBidsForWhatIsSold) {
  receive(msg::GS2U_RequestGAInfoRet{.m_info = {lot(1, 0, 90)}});
  // A message that somebody else bought the lot must not invite the player to bid again, so it
  // shows another text than a higher bid.
  receive(msg::GS2U_GABidBeyondMe{{.m_ga_id = 1, .m_bought = true, .m_player_name = "Tom"}});
  EXPECT_FALSE(menuShows("Tom bids more"));
  EXPECT_TRUE(menuShows("Tom has bought what you bid for"));
  receive(msg::GS2U_GABidBeyondMe{{.m_ga_id = 1, .m_player_name = "Ida"}});
  EXPECT_TRUE(menuShows("Ida bids more"));
  receive(msg::GS2U_GAItemRefresh{{{.m_ga_id = 1, .m_bought = true, .m_player_name = "Tom"}}});
  EXPECT_TRUE(menuShows("Tom has bought what you bid for"));
  // Once the player leads or has bought the lot, the notice about Ida is out of date and goes, and
  // their own purchase is no news to them.
  for (const bool isSold : {false, true}) {
    receive(msg::GS2U_GABidBeyondMe{{.m_ga_id = 1, .m_player_name = "Ida"}});
    receive(msg::GS2U_GAItemRefresh{{{.m_ga_id = 1, .m_bought = isSold, .m_player_name = "Mira"}}});
    EXPECT_FALSE(menuShows("Ida bids more") || menuShows("Mira has bought what you bid for")) << isSold;
  }
}

// The player is thrown out and joins guild 9 while the question about buying 2 is still open.
// Agreeing afterwards must not send the purchase to the new guild.
TEST_F(Auction, WhatWasBidForOneGuildIsntPaidInAnother) {
  money(11, 100);
  openScreen();
  receive(msg::GS2U_RequestGAInfoRet{.m_info = {lot(2, 1, 10)}});
  press("GuildAuctionMainPanel", "Lots/0/Btn_Buy");
  tick();
  press("NumberPad", "2");
  back();
  tick();
  receive(msg::GS2U_KickOutGuild{});
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_name = "Mira", .m_guildID = 9});
  forgetSent();
  press("NewConfirm", "OK");
  EXPECT_TRUE(sentNothing());
}

// The first round is outbid on lot 1, where the player's accepted bid takes the notice away. The
// second is outbid on lot 2, so the same bid on lot 1 must leave the notice alone.
TEST_F(Auction, WhoeverLeadsAgainIsCalledNoMore) {
  money(11, 1000);
  openScreen();
  receive(msg::GS2U_RequestGAInfoRet{.m_info = {lot(1, 0, 90), lot(2, 0, 80)}});
  const auto outbid = [this](int64_t id) {
    receive(msg::GS2U_GABidBeyondMe{{.m_ga_id = id, .m_player_name = "Tom", .m_times = 2}});
  };
  for (auto [on, isCalled] : {std::pair(1, false), {2, true}}) {
    outbid(on);
    tick(1);
    press("GuildAuctionMainPanel", "Lots/0/Btn_Bid");
    EXPECT_EQ(sent<msg::U2GS_GABid>().m_ga_id, 1);
    // The notice stays until the server confirms the bid, since a bid that was only sent may still
    // be refused.
    EXPECT_TRUE(menuShows("Tom bids more"));
    receive(msg::GS2U_GABidRet{});
    EXPECT_EQ(menuShows("Tom bids more"), isCalled) << "about " << on;
    // Ines takes the lead on lot 1, so that the player can bid on it again in the next round.
    receive(msg::GS2U_GAItemRefresh{{{.m_ga_id = 1, .m_player_name = "Ines", .m_times = 5}}});
  }
}

TEST_F(Auction, NewsLeavesTheNumberThatIsBeingTyped) {
  text("GuildAuctionMainPanel_Count", "{0} for {1}");
  money(11, 100);
  openScreen();
  receive(msg::GS2U_RequestGAInfoRet{.m_info = {lot(2, 1, 10), lot(3, 1, 90)}});
  // Lot 3 is dearer and takes row 0, so lot 2 is in row 1. The news about lot 3 must neither move
  // that row nor reset the typed 2, which costs 2 x 10 = 20.
  press("GuildAuctionMainPanel", "Lots/1/Btn_Buy");
  tick();
  press("NumberPad", "2");
  receive(msg::GS2U_GAItemRefresh{{{.m_ga_id = 3, .m_cur_buy = 3}}});  // the other lot is sold
  EXPECT_EQ(read("GuildAuctionMainPanel", "Lots/1/Btn_Buy").substr(0, 8), "2 for 20");
  back();
  tick();
  press("NewConfirm", "OK");
  EXPECT_EQ(sent<msg::U2GS_GABuyImmediate>(), (msg::U2GS_GABuyImmediate{.m_ga_id = 2, .m_amount = 2}));
}

TEST_F(Auction, AsksWhetherThePlayerWantsTheWholeLot) {
  money(11, 500);
  openScreen();
  auto five = lot(1, 0, 90), two = lot(2, 1, 10);
  five.m_item_num = 5;
  two.m_item_num = 2;
  receive(msg::GS2U_RequestGAInfoRet{.m_info = {five, two}});
  const auto asks = [this](std::string_view button) {
    press("GuildAuctionMainPanel", button);
    tick();
    // The number pad opens just for lots sold by number, so one helper serves both kinds.
    if (isOpen("NumberPad")) {
      press("NumberPad", "3");
      back();
      tick();
    }
    const std::string question = read("NewConfirm", "Content");
    press("NewConfirm", "OK");
    return question;
  };
  // The price of 90 is for the whole lot of 5 and the amount sent is 1. For the other lot, 3 lots
  // of 2 swords make 6 for 3 x 10 = 30, and the amount counts lots, not swords.
  EXPECT_EQ(asks("Lots/1/Btn_Buy"), "Buy 5 Sword for 90 Diamonds?");
  EXPECT_EQ(sent<msg::U2GS_GABuyImmediate>().m_amount, 1);
  receive(msg::GS2U_GABuyImmediateRet{});
  tick(1);
  EXPECT_EQ(asks("Lots/0/Btn_Buy"), "Buy 6 Sword for 30 Diamonds?");
  EXPECT_EQ(sent<msg::U2GS_GABuyImmediate>().m_amount, 3);
}

// Rows keep their places while the screen is open, so that a press doesn't hit another lot than
// the one the player saw.
TEST_F(Auction, LotsStayWhereThePlayerSeesThem) {
  money(11, 1000);
  openScreen();
  receive(msg::GS2U_RequestGAInfoRet{.m_info = {lot(1, 0, 90), lot(2, 0, 80), lot(3, 0, 70)}});
  // The next lot doesn't move up on the screen.
  receive(msg::GS2U_GAItemRefresh{{{.m_ga_id = 1, .m_bought = true}}});
  press("GuildAuctionMainPanel", "Lots/1/Btn_Bid");
  EXPECT_EQ(sent<msg::U2GS_GABid>().m_ga_id, 2);
  receive(msg::GS2U_GABidRet{});
  // All lots are sent again when the player comes back, or when there are new ones.
  receive(msg::GS2U_RequestGAInfoRet{.m_info = {lot(4, 0, 95), lot(1, 0, 90, "", true), lot(3, 0, 70)}});
  EXPECT_FALSE(sees("GuildAuctionMainPanel", "Lots/1/Btn_Bid")) << "sold since";
  press("GuildAuctionMainPanel", "Lots/2/Btn_Bid");
  EXPECT_EQ(sent<msg::U2GS_GABid>().m_ga_id, 3);
  receive(msg::GS2U_GABidRet{});
  press("GuildAuctionMainPanel", "Lots/3/Btn_Bid");
  EXPECT_EQ(sent<msg::U2GS_GABid>().m_ga_id, 4);
  receive(msg::GS2U_GABidRet{});

  press("GuildAuctionMainPanel", "Btn_Quit");
  openScreen();
  // Closing the screen drops the kept rows. Lot 5 costs 99 and now leads before 4 with 95.
  receive(msg::GS2U_RequestGAInfoRet{.m_info = {lot(1, 0, 90, "", true), lot(4, 0, 95), lot(5, 0, 99)}});
  press("GuildAuctionMainPanel", "Lots/0/Btn_Bid");
  EXPECT_EQ(sent<msg::U2GS_GABid>().m_ga_id, 5) << "opened anew, what is on sale comes first";
}

TEST_F(Auction, EachActivityBeginsAtTheTopOfItsList) {
  msg::GS2U_RequestGAInfoRet all;
  // Odd ids go to the defence and even ones to the contest, 300 each. That is far more than the
  // screen shows, so rows out of view have no node and row 0 tells whether the list is at its top.
  for (int64_t id = 1; id <= 600; ++id)
    all.m_info.push_back(lot(id, 0, 90, "", false, id % 2 ? defence : contest));
  openScreen();
  receive(all);
  const Node lots = headless::findScreen("GuildAuctionMainPanel").child("Lots/Lots");
  lots.scrollTo(1);
  receive(all);
  EXPECT_FALSE(lots.hasChild("0")) << "the player reads on";
  press("GuildAuctionMainPanel", "Contest");
  EXPECT_TRUE(lots.hasChild("0"));
}

TEST_F(Auction, RedDotsGoOutWhenThePlayerLooks) {
  text("GuildAuction_OutbidUnseen", "Outbid");
  // The lot is unknown as no list has arrived yet, so the menu falls back to the text without
  // details.
  receive(msg::GS2U_GABidBeyondMe{{.m_ga_id = 9, .m_player_name = "Tom"}});
  EXPECT_TRUE(menuShows("Outbid")) << "the lots come only when the player opens the auction";
  openScreen();
  EXPECT_FALSE(menuShows("Outbid"));
  press("GuildAuctionMainPanel", "Btn_Quit");

  // Activities 3 and 6 light nothing here, while 2 and 5 do.
  receive(msg::GS2U_GARedDotShow{{3, 6}});
  EXPECT_FALSE(isRed());
  receive(msg::GS2U_GARedDotShow{{2, 5}});
  EXPECT_TRUE(isContestRed() && isRed(flameDemon));
  tick(1);
  // The notice leads to the flame demon, which puts out that dot alone. The contest stays red
  // until the player turns to it.
  press("MainMenuPanelDy", "New lots");
  EXPECT_FALSE(isRed(flameDemon)) << "the last of them opens";
  EXPECT_TRUE(isRed());
  press("GuildAuctionMainPanel", "Contest");
  EXPECT_FALSE(isRed());
}

TEST_F(Auction, NewLotsComeWhileThePlayerLooks) {
  openScreen();
  receive(msg::GS2U_RequestGAInfoRet{});
  // Opening the screen may have asked for the lots already. Clearing the records makes the request
  // checked below the one that the new lots caused.
  headless::net::sentRecords().clear();
  receive(msg::GS2U_GARedDotShow{{1, 2}});
  sent<msg::U2GS_RequestGAInfo>();
  EXPECT_FALSE(isRed(defence)) << "they look at it";
  EXPECT_TRUE(isRed(contest));
}

TEST_F(Auction, TheDragonCitySellsInRounds) {
  // The time is read once so that all rounds refer to the same moment: the first ended 50 seconds
  // ago and the second runs for another 100.
  const int64_t now = int64_t(timer::time());
  text("GuildAuctionMainPanel_Round", "City {0}");
  openScreen(dragonCity);
  sent<msg::U2GS_auction_group_notify>();
  receive(msg::GS2U_auction_group_notify{1, 2, now - 100, now - 50});
  receive(msg::GS2U_auction_group_notify{2, 1, now - 40, now + 100});
  EXPECT_EQ(sent<msg::U2GS_auction_group>().m_group_id, 1);
  EXPECT_EQ(sent<msg::U2GS_auction_group>().m_group_id, 2) << "the round of now";
  EXPECT_TRUE(sees("GuildAuctionMainPanel", "Rounds/1/Chosen"));

  auto goods = [](int64_t id, int64_t limit, int64_t currency, int64_t price, bool sold = false) {
    return msg::AuctionGoods{
        .m_goods_id = id,
        .m_item_id = 5,
        .m_limit = limit,
        .m_sold = sold,
        .m_limit_amount = sold ? 2 : 0,
        .m_item_amount = 2,
        .m_bid_num = 50,
        .m_bid_add = 10,
        .m_currency_key = currency,
        .m_currency_buy = price};
  };
  receive(msg::GS2U_auction_group{
      .m_group_id = 2,
      .m_goods_list =
          {goods(1, 0, 0, 500, true), goods(2, 1, 0, 100, true), goods(3, 0, 0, 900), goods(4, 1, 0, 100),
           goods(5, 0, 11, 70)},
      .m_open_time = now - 40,
      .m_close_time = now + 100,
      .m_player_bid = true});
  std::string order;
  for (const auto& one : group(2).m_goods_list) order += str(one.m_goods_id);
  EXPECT_EQ(order, "54312");

  money(0, 55);
  money(11, 20);
  // Row 2 holds goods 3. The bid is 50 + 10 = 60, but the player has 55 of currency 0, so the
  // missing 5 come from currency 11 once they agree.
  press("GuildAuctionMainPanel", "Goods/2/Btn_Bid");
  tick();
  press("NewConfirm", "Buttons/1");
  EXPECT_EQ(sent<msg::U2GS_auction_goods_bid>(), (msg::U2GS_auction_goods_bid{2, 3, 60, 5}));
  // The reply is an error and still carries news that has to be taken in. The entry for the
  // unknown group 9 is ignored, and of the server's name the part before the underscore is shown.
  receive(msg::GS2U_auction_goods_bid{
      .m_goods_update_list =
          {{.m_group_id = 2, .m_goods_id = 3, .m_bid_player_name = "Tom", .m_bid_server_name = "12_Oakham"},
           {.m_group_id = 2, .m_goods_id = 5, .m_sold = true},
           {.m_group_id = 9, .m_goods_id = 5}},
      .m_error = 7});
  EXPECT_EQ(group(2).m_goods_list[2].m_bid_player_name, "Tom") << "a refused bid brings news as well";
  EXPECT_EQ(read("GuildAuctionMainPanel", "Goods/2/State"), "[12]Tom");
  EXPECT_TRUE(group(2).m_goods_list[0].m_sold);
  receive(msg::GS2U_auction_goods_buy{});
  EXPECT_TRUE(logged("龙城争霸拍卖刷新数据异常"));

  // Goods 3, 1 and 2 are missing from the new list. They keep their rows without a button to buy,
  // and goods 6 is added below them in row 5.
  receive(msg::GS2U_auction_group{
      // sent again, as the player comes back
      .m_group_id = 2,
      .m_goods_list = {goods(5, 0, 11, 70, true), goods(4, 1, 0, 100), goods(6, 0, 11, 80)},
      .m_open_time = now - 40,
      .m_close_time = now + 100,
      .m_player_bid = true});
  for (auto [row, isOnSale] : {std::pair(0, false), {1, true}, {2, false}, {5, true}})
    EXPECT_EQ(sees("GuildAuctionMainPanel", str("Goods/", row, "/Btn_Buy")), isOnSale)
        << row << " of 5, 4, 3, 1, 2, and 6, which is new";
}

}  // namespace
