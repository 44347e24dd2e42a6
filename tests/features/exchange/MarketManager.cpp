/*
 * Plays a player at the market: tests press widgets, hand in server messages with receive, and
 * compare what is shown, floated or sent. The fixture lays small tables and texts, logs in and
 * unlocks the market, and the expected numbers follow from those tables. sent takes a request of
 * the named type out of those that wait and throws if it finds none, so a call whose result is
 * dropped is a check too, and a later sentNothing covers the rest. floatTexts hands over what has
 * floated since it was last read. Order matters, because late and repeated answers are part of
 * what is tested.
 */
#include "features/exchange/MarketManager.h"

#include "features/exchange/Categories.h"
#include "features/exchange/MarketManagerPrivate.h"
#include "schema/EquipMessage.h"
#include "schema/GameMessageManager.h"
#include "schema/OrnamentManager.h"
#include "schema/PlayerInfo.h"
#include "schema/RedPoint.h"
#include "schema/VipManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"
#include "tests/LoggedIn.h"
#include "tests/tapAgain.h"

using namespace MarketManager;

namespace {

// There are two top categories: equipment, with blades and shields, and materials, with ores.
struct Market : LoggedIn {
  Market() {
    // PriceType holds the currency, the first price, the lowest and the highest; Num holds the
    // first count and the highest. Gold-ore with [1,3,1,9] and [1,5] thus starts at 3, moves
    // between 1 and 9 and sells up to 5 at once. An empty PriceType, as sand has, or a first price
    // of 0, as stones have, keeps an item off the market.
    table(
        "Item",
        "ID Name ItemType DetailedType Character Order BagType UseParam2 PriceType Num\n"
        "11 Blade 8 1 2 3 1 0 [[11,9,9,9]] []\n12 Shield 8 2 3 4 1 0 [] []\n"
        "25 Collar 23 1 2 3 1 0 [] []\n51 Soul 49 1 2 1 1 0 [] []\n52 Flame 55 1 2 1 1 0 [] []\n"
        "53 Fire 56 1 2 1 1 0 [] []\n21 Iron-ore 2 5 1 0 1 0 [[11,10,5,40]] [[2,30]]\n22 Gold-ore 2 5 4 0 1 "
        "0 [[1,3,1,9]] [[1,5]]\n"
        "23 Sand 2 5 1 0 1 0 [] []\n24 Stone 2 5 1 0 1 0 [[11,0,0,9]] []\n31 Bracelet 42 1 2 1 22 0 "
        "[[11,50,1,99]] []\n"
        "41 Relic 48 1 2 1 1 1930201 [[11,7,1,9]] []\n42 Late-relic 48 1 2 1 1 1930209 [[11,7,1,9]] []");
    // Part1 and Part2 name the category, with Part2 0 for a whole top category, and Part3 numbers
    // the alternative rows of one category. A -1 fits whatever the item has. Ores have no row with
    // Part3 2 although Part2Max is 4, so a search that stopped at the gap would miss the row for
    // type 2, detail 5, which both priced ores need.
    table(
        "ItemTrade",
        "Part1 Part2 Part3 Part2Max Index LabelName ItemType DetailedType DetailedType2 DetailedType3 "
        "UseType "
        "UseParam1 UseParam2 UseParam3 EquipStar Script1 DetailedType3Find Script6 CharacterFind Script7\n"
        "1 0 1 1 1_0_1 equipment 8 -1 -1 -1 -1 -1 -1 -1 [] none [] none [] none\n"
        "1 1 1 1 1_1_1 blades 8 1 -1 -1 -1 -1 -1 -1 [[2,-1,3,2]] stars [[1,1004,1005]] careers [] none\n"
        "1 2 1 1 1_2_1 shields 8 2 -1 -1 -1 -1 -1 -1 [] none [] none [] none\n"
        "2 0 1 1 2_0_1 materials -1 -1 -1 -1 -1 -1 -1 -1 [] none [] none [[1,1,4]] qualities\n"
        "2 1 1 4 2_1_1 ores 2 6 -1 -1 -1 -1 -1 -1 [] none [] none [] none\n"
        "2 1 3 4 2_1_3 ores 2 5 -1 -1 -1 -1 -1 -1 [] none [] none [] none\n"
        "2 1 4 4 2_1_4 ores 42 -1 -1 -1 -1 -1 -1 -1 [] none [] none [] none");
    // ChaStar and PriceType run in parallel: character 5 with one star starts at 100, with two
    // stars at nothing, and character 6 with one star at 300. A price row of zeros means that this
    // form of the item can't be sold or asked for.
    table(
        "EquipTrade",
        "ID ChaStar PriceType\n11 [[5,1],[5,2],[6,1]] [[11,100,50,200],[11,0,0,0],[11,300,1,900]]\n"
        "12 [[5,1]] [[11,0,0,0]]");
    // Bank_SeatLevel pairs a level with the number of seats it gives. TradeSaleChoose names the
    // bags whose contents can be sold, which is why bags 1 and 22 are asked for on the selling
    // tab.
    table("globalSetupText", "ID Param2\nBank_SeatLevel [[10,2],[60,3],[90,6]]\nTradeSaleChoose [[1,22]]");
    table("globalSetup", "ID Param\nBank_CodeVIP 4\nBank_Tax1 250");
    table("vipLevelNew", "ID NeedExp\n4 1\n9 1");
    // The tax is counted in ten-thousandths and depends on the VIP level: 500 takes 7 of 140, so
    // that 133 remain for a player without VIP.
    table("vipFun", "ID tempVIP VIP0 VIP4\n3020 1 500 250");
    table("ErrorMessage", "ID ErrorString\n7 refused\n2115 enough");
    text("stars", "any,all,three,two");
    text("careers", "any,archer,mage");
    text("qualities", "any,plain,fine");
    text("Bank_Desc11", "free");
    text("Bank_Desc16", "no seat");
    text("Bank_Desc19", "too much");
    text("Bank_Desc22", "from {0} on");
    text("TradeBase_Desc36", "{0}%");
    text("TradeBase_Desc38", "wrong");
    text("TradeBase_Desc39", "VIP {0}");
    text("TradeBase_Desc48", "wait {0}");
    text("TradeBase_Desc20", "{0} and {1}");
    text("TradeBase_Desc37", "six digits");
    text("TradeBase_Desc41", "met");
    text("TradeBase_Desc30", "sold");
    text("BoursePanel_Sorted2", "dearest");
    text("TradeBase_Desc44", "no passwords");
    text("Elitist_copy47", "bought");
    logIn();
    opens({124});
    ServerSwitchManager::setSwitch(55, true);
    // Passwords depend on switch 53; with it off, the button only floats "no passwords".
    ServerSwitchManager::setSwitch(53, true);
  }
  // Forgets the first query but doesn't answer it. The first GS2U_ConsignmentRet that a test hands
  // in afterwards therefore counts as the answer to that query.
  void open(Callback<> back = {}) {
    openScreen(std::move(back));
    tick();
    forgetSent();
  }
  // Keeps the position in the list (m_index) apart from the id of the offer (m_id = 100 + index).
  // Pages are asked for by position and purchases by id, so entry(1) is bought as 101, and mixing
  // the two up shows at once.
  static msg::MarketEntry entry(int64_t index, int64_t item = 21, int64_t buyType = 1) {
    return {
        .m_index = index,
        .m_id = 100 + index,
        .m_itemid = item,
        .m_num = 3,
        .m_price = 10,
        .m_currency_type = 1,
        .m_buyType = buyType};
  }
  // Presses one button for each digit and then confirms. The pad has to be open already.
  void enter(std::string_view digits) {
    for (char digit : digits) press("PasswordNumberPad", str("Btn_", std::string(1, digit)));
    press("PasswordNumberPad", "Btn_Sure");
  }
  static constexpr std::string_view panel = "BoursePanel";
};

TEST_F(Market, ItemsBelongToTheFirstCategoryThatFits) {
  // Gold-ore fits the third alternative of the ores, behind the gap. The whole of materials fits
  // it as well, but the narrower category is preferred.
  EXPECT_EQ(categoryOrSays(22), (Category{2, 1})) << "rows may be missing in between";
  EXPECT_EQ(categoryOrSays(11), (Category{1, 1}));
  EXPECT_EQ(floatTexts(), "");
  // Each id fails for a reason of its own: 0 is no item, 5 isn't in the table, 12 and 23 have no
  // price, 24 starts at 0, and 41 has a price but a type that no category takes.
  for (int64_t id : {0, 5, 12, 23, 24, 41}) EXPECT_EQ(categoryOrSays(id), Category{}) << id;
  EXPECT_EQ(
      floatTexts(),
      "Nothing was looked for.|There is no such item.|That isn't traded here.|That isn't traded here.|"
      "That isn't traded here.|That isn't traded here.");
}

// After each message of the server the whole screen is drawn anew. Only widgets that differ may be set.
TEST_F(Market, NothingIsSetWhereNothingHasChanged) {
  open();
  // The total equals the number of entries, so no further page is asked for while changes are
  // counted.
  msg::GS2U_ConsignmentRet page{.m_len = 3, .m_items = {entry(1), entry(2, 11, 2), entry(3, 22)}};
  receive(page);
  tick(2);
  // Counts the widget changes that one piece of news causes, including those drawn during the half
  // second after it.
  auto changes = [this](const Callback<>& news) {
    const int64_t before = headless::changeCount();
    news();
    tick(0.5);
    return headless::changeCount() - before;
  };
  // The entries are paid in currency 1, so a new amount of currency 2 must leave each widget as it
  // is.
  EXPECT_EQ(changes([this] { money(2, 0); }), 0);
  page.m_items[2].m_num = 4;
  EXPECT_EQ(changes([&] { receive(page); }), 2) << "its count and its price";
}

TEST_F(Market, ListsComePageByPage) {
  // The screen is opened without the fixture's open, because that would forget the very query that
  // is looked at here.
  openScreen();
  tick();
  auto query = sent<msg::U2GS_GetConsignmentInfo>();
  // Two fields are folded into one number: 10 means top category 1 and sub-category 0, the whole
  // of equipment. The next line does the same with the two sort orders, 0 and 2.
  EXPECT_EQ(query.m_part1 * 10 + query.m_part2, 10);
  EXPECT_EQ(query.m_price * 10 + query.m_totalPrice, 2);
  EXPECT_EQ(query.m_star + query.m_detailedType3Find, -2);
  EXPECT_TRUE(sentNothing());
  // The text for an empty list has to wait for an answer; until then nobody knows that there is
  // nothing.
  EXPECT_FALSE(sees(panel, "noText"));

  // m_len is the length of the whole list, not of this page. Six of eight entries have come, so
  // the next page begins at position 7.
  msg::GS2U_ConsignmentRet page{.m_len = 8};
  for (int64_t i = 1; i <= 6; ++i) page.m_items.push_back(entry(i));
  receive(page);
  EXPECT_EQ(sent<msg::U2GS_GetConsignmentNextInfo>().m_index, 7);
  // A refusal ends the wait for the page, so the next drawing may ask again. Without this the list
  // would stay cut off after a single error.
  receive(msg::GS2U_GenErrorNotify{.m_errorCode = 7});
  ServerSwitchManager::setSwitch(54, true);  // draws the list anew, which asks for the next page again
  EXPECT_EQ(sent<msg::U2GS_GetConsignmentNextInfo>().m_index, 7) << "the server has refused it";
  // The error of a purchase has nothing to do with the page and must not end the wait for it.
  // Otherwise the press on the category would send a second request for position 7.
  receive(msg::GS2U_ConsignmentBankBuyRet{.m_errorCode = 7});
  press(panel, "Market/Categories/0");  // the category that shows already
  EXPECT_TRUE(sentNothing()) << "one page at a time";
  // With entries 7 and 8 the list has reached its length of 8, so nothing more is asked for.
  receive(msg::GS2U_ConsignmentRet{.m_len = 8, .m_items = {entry(7), entry(8, 22)}});
  EXPECT_TRUE(sentNothing());
  EXPECT_EQ(read(panel, "Market/List/7/Name"), ItemDisplay::itemName(22));

  EXPECT_TRUE(sees(panel, "Market/Categories/0/Chosen"));
  press(panel, "materials");
  EXPECT_FALSE(sees(panel, "Market/Categories/0/Chosen"));
  query = sent<msg::U2GS_GetConsignmentInfo>();
  EXPECT_EQ(query.m_part1, 2);
  receive(msg::GS2U_ConsignmentRet{.m_len = 0});
  EXPECT_TRUE(sees(panel, "noText"));
  // The empty list has been answered already, so no answer is due. Taking this one in would put
  // goods of another category under materials.
  receive(msg::GS2U_ConsignmentRet{.m_len = 20, .m_items = {entry(9)}});
  EXPECT_TRUE(sees(panel, "noText")) << "a page of the list before";
}

TEST_F(Market, FiltersNameWhatIsAskedFor) {
  open();
  press(panel, "blades");
  auto query = sent<msg::U2GS_GetConsignmentInfo>();
  EXPECT_EQ(query.m_detailedType3Find, 1004) << "the player's own career";
  EXPECT_EQ(read(panel, "Filters/Career/Caption"), "archer");
  // The names stand in the order of the values in Script1, so "three", the third name, sends the
  // third value, 3.
  choose(panel, "Filters/Star", "three");
  EXPECT_EQ(sent<msg::U2GS_GetConsignmentInfo>().m_star, 3);
  // The first name isn't a choice of its own. It sends nothing and leaves "three" in force, which
  // is why 3 comes back with the blades further down.
  choose(panel, "Filters/Star", "any");
  EXPECT_TRUE(sentNothing());
  press(panel, "shields");
  EXPECT_EQ(sent<msg::U2GS_GetConsignmentInfo>().m_star, -1) << "they have no stars to choose";
  EXPECT_FALSE(sees(panel, "Filters/Star"));
  press(panel, "blades");
  EXPECT_EQ(sent<msg::U2GS_GetConsignmentInfo>().m_star, 3) << "remembered for equipment";

  press(panel, "materials");
  // The star chosen for equipment must not follow the player into materials, where it would hide
  // the ores.
  EXPECT_EQ(sent<msg::U2GS_GetConsignmentInfo>().m_star, -1);
  press(panel, "Btn_Search");
  EXPECT_TRUE(sentNothing());
  // The words are compared without regard to case or outer spaces, and the ids of the items whose
  // names contain them are sent: Iron-ore and Gold-ore.
  type(panel, "Words", "ORE ");
  press(panel, "Btn_Search");
  EXPECT_EQ(sent<msg::U2GS_GetConsignmentInfo>().m_filters, (List<int64_t>{21, 22}));
  type(panel, "Words", "pie");
  press(panel, "Btn_Search");
  // Words that fit no name are sent as the single id 0, which no item has.
  EXPECT_EQ(sent<msg::U2GS_GetConsignmentInfo>().m_filters, (List<int64_t>{0}));

  choose(panel, "TotalPrice", "dearest");
  query = sent<msg::U2GS_GetConsignmentInfo>();
  // The orders change from 0 and 2 to 2 and 1, in a single query.
  EXPECT_EQ(query.m_price * 10 + query.m_totalPrice, 21);
  EXPECT_TRUE(sentNothing());
}

TEST_F(Market, WhatIsBoughtIsPaidOnce) {
  open();
  money(1, 100);
  receive(msg::GS2U_ConsignmentRet{.m_len = 2, .m_items = {entry(1), entry(2, 22)}});
  auto buyFrom = [this](int64_t row) {
    press(panel, str("Market/List/", row, "/Btn_Buy"));
    tick();
  };
  buyFrom(0);
  // The preview starts with the whole offer of 3, so one step down leaves the 2 that is expected
  // below.
  press("buyPreviewPanel", "Btn_Reduce");
  press("buyPreviewPanel", "Btn_Buy");
  // The first purchase is still unanswered here. A second one must neither go out nor close its
  // preview, or the player would believe it was made.
  buyFrom(1);
  press("buyPreviewPanel", "Btn_Buy");
  EXPECT_EQ(sent<msg::U2GS_ConsignmentBankBuy>(), (msg::U2GS_ConsignmentBankBuy{.m_index = 101, .m_num = 2}));
  EXPECT_TRUE(sentNothing());
  EXPECT_TRUE(isOpen("buyPreviewPanel")) << "nothing went out";
  press("buyPreviewPanel", "Btn_Quit");
  // The answer has to find its way although no preview is open any more. A refusal leaves the
  // offers as they were, so the list isn't asked for again.
  receive(msg::GS2U_ConsignmentBankBuyRet{.m_errorCode = 7});
  EXPECT_EQ(floatTexts(), "refused");
  EXPECT_TRUE(sentNothing()) << "the list stays";
  buyFrom(1);
  press("buyPreviewPanel", "Btn_Buy");
  forgetSent();
  receive(msg::GS2U_ConsignmentBankBuyRet{});
  EXPECT_EQ(floatTexts(), "bought");
  // Only a purchase that went through changes the list, so it is fetched anew.
  sent<msg::U2GS_GetConsignmentInfo>();
}

TEST_F(Market, WrongPasswordsLock) {
  open();
  money(1, 100);
  receive(msg::GS2U_ConsignmentRet{.m_len = 1, .m_items = {entry(1, 21, 2)}});
  press(panel, "Btn_Password");
  EXPECT_EQ(floatTexts(), "VIP 4");
  PlayerInfo::setVip(4);
  // Goes once through a purchase with a password: type it, press buy twice because the first press
  // only asks for another, and let the server answer with the given code. The password travels as
  // text, or the 0 in front would be lost.
  auto tries = [this](int64_t code) {
    press(panel, "Btn_Password");
    tick();
    enter("012345");
    tick();
    forgetSent();
    tapAgain("buyPreviewPanel", "Btn_Buy");
    EXPECT_TRUE(sentNothing());
    press("buyPreviewPanel", "Btn_Buy");
    EXPECT_EQ(sent<msg::U2GS_ConsignmentBankBuy>().m_pw, "012345");
    receive(msg::GS2U_ConsignmentBankBuyRet{.m_errorCode = code});
  };
  // Five wrong answers are only reported. The sixth starts the lock of ten minutes, so the count
  // has to survive from one purchase to the next.
  for (int i = 0; i < 5; ++i) tries(wrongPassword);
  EXPECT_EQ(floatTexts(), "wrong|wrong|wrong|wrong|wrong");
  tries(wrongPassword);
  EXPECT_EQ(floatTexts(), "wait 10");
  press(panel, "Btn_Password");
  tick();
  // The pad may be opened during the lock; the check comes when the digits are confirmed. After
  // 540 of 600 seconds one minute is left.
  tick(540);
  enter("012345");
  EXPECT_EQ(floatTexts(), "wait 1");
  EXPECT_FALSE(isOpen("PasswordNumberPad") || isOpen("buyPreviewPanel"));
  // The lock is over now. The next wrong password reads "wrong" rather than "wait", so the count
  // began again at one.
  tick(60);
  tries(wrongPassword);
  EXPECT_EQ(floatTexts(), "wrong") << "counted anew";
}

TEST_F(Market, PlayersSellWhatHasAPrice) {
  open();
  press(panel, "Tabs/btn_2");
  sent<msg::U2GS_ConsignmentBankSelf>();
  EXPECT_EQ(sent<msg::U2GS_RequesBagItemList>().m_bag_ids, (List<int64_t>{1, 22}));
  // Two bracelets of the same item differ only in level: piece 3 has none, piece 4 has level 1.
  // These details come apart from the bag, which knows only ids and counts.
  receive(msg::GS2U_OrnamentSync{
      .m_orn_list = {{.m_uid = 3, .m_cfg_id = 31}, {.m_uid = 4, .m_cfg_id = 31, .m_level = 1}}});
  receive(msg::GS2U_item_bag_change{22, 9, 0, {{3, 31, 1}, {4, 31, 1}}, {}});
  // Piece 7, one of the two stacks of gold, is named in a fashion list of a career that isn't the
  // player's own.
  receive(msg::GS2U_EquipmentList{.m_fashionUseList = {{.m_career = 1005, .m_fashionIDList = {7}}}});
  // Seven pieces in two bags have to come down to no more than three rows. The first row must be
  // the gold of piece 5, as the sale below shows by its m_id.
  receive(msg::GS2U_item_bag_list{
      {{1, 9, 0, {{1, 21, 9}, {2, 23, 5}, {7, 22, 1}, {5, 22, 7}, {6, 24, 3}}},
       {22, 9, 0, {{3, 31, 1}, {4, 31, 1}}}}});
  // One listing takes the first of three seats, so the third still reads "free" and the fourth
  // names the level 90 that the setup gives for more.
  receive(msg::GS2U_ConsignmentBankSelfRet{{{.m_index = 8, .m_id = 22, .m_num = 2, .m_price = 4}}});
  EXPECT_EQ(read(panel, "Seats/List/2/Name"), "free");
  EXPECT_EQ(read(panel, "Seats/List/3/Name"), "from 90 on");
  EXPECT_EQ(read(panel, "Seats/List/9/Name"), "from 60 on") << "the setup knows no level for this seat";
  EXPECT_FALSE(sees(panel, "Bag/List/3/Icon/UIItem")) << "stones have no price";
  press(panel, "Bag/List/0/Icon/UIItem/Image1");
  EXPECT_EQ(read("soldInPanel", "Count/Text"), "1") << "gold is the finest";
  press("soldInPanel", "Count/maxBtn");
  // One step down from the first price of 3 gives 2, a change of -33.3 percent, which is rounded
  // down to -34.
  press("soldInPanel", "Price/minusBtn");
  EXPECT_EQ(read("soldInPanel", "Percent"), "-34%");
  press("soldInPanel", "Price/maxBtn");
  // The price is at its highest, 9, already. The step floats a text and leaves it there, as the
  // sale shows.
  press("soldInPanel", "Price/addBtn");
  EXPECT_EQ(floatTexts(), "too much");
  press("soldInPanel", "Btn_Sell");
  // The second press comes before the answer and must not list the goods twice. Five go out
  // although the stack holds seven, because Num allows no more.
  press("soldInPanel", "Btn_Sell");
  EXPECT_EQ(
      sent<msg::U2GS_ConsignmentBankSell>(),
      (msg::U2GS_ConsignmentBankSell{
          .m_id = 5, .m_bag_type = 1, .m_num = 5, .m_currency_type = 1, .m_price = 9}));
  sent<msg::U2GS_ConsignmentBankReferencePrice>();
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_ConsignmentBankSellRet{.m_errorCode = 7});
  EXPECT_TRUE(isOpen("soldInPanel"));
  press("soldInPanel", "Btn_Sell");
  // The panel closes while an answer is due, and another opens for the next piece. The late
  // success belongs to the first sale and must not close the second panel.
  press("soldInPanel", "Btn_Quit");
  press(panel, "Bag/List/1/Icon/UIItem/Image1");
  receive(msg::GS2U_ConsignmentBankSellRet{});
  EXPECT_TRUE(isOpen("soldInPanel")) << "the player sells something else by now";
  forgetSent();
  press("soldInPanel", "Btn_Sell");
  receive(msg::GS2U_ConsignmentBankSellRet{});
  EXPECT_FALSE(isOpen("soldInPanel"));
  sent<msg::U2GS_ConsignmentBankSell>();
  // A finished sale changes the player's own listings, so they are asked for again.
  sent<msg::U2GS_ConsignmentBankSelf>();
}

TEST_F(Market, SeatsAreFewAndPasswordsForTheRich) {
  receive(msg::GS2U_item_bag_change{1, 9, 0, {{1, 21, 9}, {2, 21, 4, 1}}, {}});
  // An item together with the id of a piece opens the selling panel straight away. The count
  // starts at 2, the first number of Num for iron, not at the 9 of the stack.
  openScreen({}, 21, 1);
  tick();
  EXPECT_EQ(read("soldInPanel", "Count/Text"), "2");
  press("soldInPanel", "Btn_Password");
  EXPECT_EQ(floatTexts(), "VIP 4");
  PlayerInfo::setVip(4);
  press("soldInPanel", "Btn_Password");
  tick();
  // Six digits are taken; the seventh only floats a text.
  for (char digit : std::string_view("1234567"))
    press("PasswordNumberPad", str("Btn_", std::string(1, digit)));
  EXPECT_EQ(floatTexts(), "six digits");
  press("PasswordNumberPad", "Keep");
  press("PasswordNumberPad", "Btn_Sure");
  forgetSent();
  press("soldInPanel", "Btn_Password");
  tick();
  EXPECT_EQ(read("PasswordNumberPad", "Entry"), "******") << "it is remembered";
  press("PasswordNumberPad", "Btn_Sure");
  EXPECT_TRUE(sentNothing()) << "the first answer is still due";
  // Three listings fill the seats that the player's level gives, so a fourth is refused before
  // anything is sent. An empty answer frees them again.
  receive(msg::GS2U_ConsignmentBankSelfRet{{{.m_id = 21}, {.m_id = 21}, {.m_id = 21}}});
  press("soldInPanel", "Btn_Sell");
  EXPECT_EQ(floatTexts(), "no seat");
  receive(msg::GS2U_ConsignmentBankSelfRet{});
  ServerSwitchManager::setSwitch(53, false);
  press("soldInPanel", "Btn_Password");
  EXPECT_EQ(floatTexts(), "no passwords");
}

TEST_F(Market, JumpsLeadToWhatIsSought) {
  table("Jump", "ID OpenAction\n162 124");
  // The last argument carries the item that is sought; the market picks the category from it.
  const auto seek = [](int64_t item) { UIJumpManager::jumpTo(162, {}, 0, 0, item); };
  seek(23);
  tick();
  EXPECT_EQ(floatTexts(), "That isn't traded here.") << "nobody can sell it";
  UIJumpManager::jumpTo(162);
  EXPECT_EQ(floatTexts(), "You are there already.");
  press(panel, "Btn_Quit");
  // The visit before left requests behind, and the query for materials has to be told from them.
  forgetSent();
  seek(22);
  tick();
  EXPECT_EQ(sent<msg::U2GS_GetConsignmentInfo>().m_part1, 2);
  press(panel, "Btn_Quit");
  seek(1011);  // a jump for diamonds: the player can sell something for them
  tick();
  EXPECT_EQ(sent<msg::U2GS_GetConsignmentInfo>().m_part1, 1);
  EXPECT_EQ(floatTexts(), "");

  press(panel, "Btn_Quit");
  for (const auto* entry : MainMenuEntry::all())
    if (entry->definition.name == "BourseBtn") entry->buttons()[0].press();
  tick();
  EXPECT_TRUE(isOpen(panel));
  // Id 0 would float "Nothing was looked for." if the menu's entry went through the same search as
  // a jump.
  EXPECT_EQ(floatTexts(), "") << "the menu seeks nothing";
}

TEST_F(Market, NothingIsSoldForNothing) {
  text("TradeBase_Desc40", "worthless");
  receive(msg::GS2U_GetSthDialog{
      .m_eqs = {
          {.m_equid = 7, .m_cfg_id = 11, .m_character = 5, .m_star = 2},
          {.m_equid = 8, .m_cfg_id = 11, .m_character = 5, .m_star = 1}}});
  receive(msg::GS2U_item_bag_change{1, 9, 0, {{7, 11, 1}, {8, 11, 1}, {9, 24, 1}}, {}});
  // Stones start at 0, and piece 7 with two stars meets the row of zeros in EquipTrade. Piece 8 is
  // the same blade with one star, starts at 100 and may be sold.
  for (auto [item, uid, opens] : {std::tuple{24, 9, false}, {11, 7, false}, {11, 8, true}}) {
    openScreen({}, item, uid);
    tick();
    EXPECT_EQ(isOpen("soldInPanel"), opens);
  }
  EXPECT_EQ(floatTexts(), "worthless|worthless");
}

TEST_F(Market, WhoeverSellsIsntToldWhatCanBeFound) {
  // Sand, the item sought, would be reported as not traded if the player came only for it. Iron to
  // sell goes first, so nothing is said.
  openScreen({}, 21, 0, 23);
  tick();
  EXPECT_EQ(floatTexts(), "");
}

TEST_F(Market, OwnListingsAreTakenBack) {
  open();
  press(panel, "Tabs/btn_2");
  // The bracelet's own details travel in m_eq4; its tips are opened from them below.
  const msg::MarketGoods bracelet{
      .m_index = 8,
      .m_id = 31,
      .m_num = 2,
      .m_price = 4,
      .m_currency_type = 11,
      .m_eq4 = {.m_uid = 9, .m_level = 0}};
  receive(msg::GS2U_ConsignmentBankSelfRet{{bracelet}});
  forgetSent();
  press(panel, "Seats/List/0");
  EXPECT_EQ(sent<msg::U2GS_ConsignmentBankReferencePrice>().m_id, 31);
  receive(msg::GS2U_ConsignmentBankReferencePriceRet{{{.m_id = 31, .m_num = 3, .m_price = 50}}});
  // The total is count times price, 3 times 50.
  EXPECT_TRUE(read("SoldOutPanel", "References/List/0/Total").ends_with("150"));
  press("SoldOutPanel", "Icon/UIItem/Image1");
  EXPECT_TRUE(isOpen("OrnamentTips"));
  back();
  press("SoldOutPanel", "Btn_TakeBack");
  press("SoldOutPanel", "Btn_TakeBack");
  EXPECT_EQ(sent<msg::U2GS_ConsignmentBankOffShelf>(), (msg::U2GS_ConsignmentBankOffShelf{.m_index = 8}));
  EXPECT_TRUE(sentNothing());
  // A refusal keeps the panel open and allows another try, while the second press above was
  // swallowed because an answer was due.
  receive(msg::GS2U_ConsignmentBankOffShelfRet{.m_errorCode = 2101});
  EXPECT_TRUE(isOpen("SoldOutPanel"));
  press("SoldOutPanel", "Btn_TakeBack");
  forgetSent();
  receive(msg::GS2U_ConsignmentBankOffShelfRet{});
  EXPECT_FALSE(isOpen("SoldOutPanel"));
  // The list isn't fetched in the same moment but shortly after, so both sides of that pause are
  // checked.
  EXPECT_TRUE(sentNothing());
  tick(0.4);
  sent<msg::U2GS_ConsignmentBankSelf>();
}

TEST_F(Market, AListingPastItsEndIsNotAskedForWithoutPause) {
  open();
  press(panel, "Tabs/btn_2");
  int64_t asked = 0;
  for (int i = 0; i < 60; ++i) {
    // The listing ended long ago, so each answer gives a reason to ask again. Sixty answers within
    // twelve seconds may lead to no more than four requests.
    receive(msg::GS2U_ConsignmentBankSelfRet{{{.m_index = 8, .m_id = 21, .m_time = 1}}});
    tick(0.2);
  }
  // Counts the requests for own listings. sent throws once only other kinds are left, and that
  // ends the loop without counting. The request from opening the tab is among them.
  for (; !sentNothing(); ++asked) try {
      sent<msg::U2GS_ConsignmentBankSelf>();
    } catch (const std::logic_error&) {
      break;
    }
  EXPECT_TRUE(2 <= asked && asked <= 4) << asked;
}

TEST_F(Market, PlayersAskForThings) {
  open();
  press(panel, "blades");
  forgetSent();
  press(panel, "Tabs/btn_3");
  // Two queries are still open, the first one and that for blades. Their answers come before the
  // one for requests, so two have to be dropped and the third is shown.
  for (int i = 0; i < 2; ++i)
    receive(msg::GS2U_ConsignmentRet{.m_len = 1, .m_items = {entry(1)}});  // the answer for the tab before
  EXPECT_FALSE(sees(panel, "Market/List/0"));
  EXPECT_TRUE(sent<msg::U2GS_GetConsignmentInfo>().m_isRequest);
  EXPECT_TRUE(sentNothing());
  auto own = entry(1), other = entry(2);
  own.m_isSelf = true;
  other.m_num = 7;
  other.m_price = 20;
  receive(msg::GS2U_ConsignmentRet{.m_len = 2, .m_items = {own, other}});
  press(panel, "Btn_Cancel");
  EXPECT_EQ(sent<msg::U2GS_ConsignmentBankOffShelf>(), (msg::U2GS_ConsignmentBankOffShelf{101, 1}));
  // The code 2101 has a text of its own here: somebody has met the request in the meantime.
  receive(msg::GS2U_ConsignmentBankOffShelfRet{.m_errorCode = 2101});
  EXPECT_EQ(floatTexts(), "met");

  press(panel, "Btn_Sell");
  tick();
  EXPECT_TRUE(read("BourseSellRequet", "Total/Text").ends_with("140"));
  // The tax of 500 ten-thousandths takes 7 of 7 times 20, so 133 of 140 remain.
  EXPECT_TRUE(read("BourseSellRequet", "Gain/Text").ends_with("133"));
  press("BourseSellRequet", "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_SellRequest>(), (msg::U2GS_SellRequest{102, 7}));
  receive(msg::GS2U_SellRequestRet{});
  EXPECT_FALSE(isOpen("BourseSellRequet"));
  sent<msg::U2GS_GetConsignmentInfo>();

  press(panel, "Requests/btn_2");
  // This page is built from the tables, so it needs no answer from the server.
  EXPECT_TRUE(sentNothing());
  EXPECT_FALSE(sees(panel, "Market/List/2")) << "not those that have no price";
  // Row 1 is the blade of character 6 with one star; the two-star form between the two rows is
  // left out. It starts at 300 with a lowest price of 1, and the reset further down returns to
  // 300.
  press(panel, "Market/List/1/Btn_Request");
  tick();
  press("requestInPanel", "Price/minBtn");
  press("requestInPanel", "Price/minusBtn");
  EXPECT_EQ(floatTexts(), "sold|That is less than the lowest price.");
  press("requestInPanel", "Btn_Reset");
  press("requestInPanel", "Btn_Request");
  EXPECT_EQ(
      sent<msg::U2GS_RequestInSell>(), (msg::U2GS_RequestInSell{
                                           .m_itemid = 11,
                                           .m_num = 1,
                                           .m_currency_type = 11,
                                           .m_price = 300,
                                           .m_star = 1,
                                           .m_equipCharacter = 6}));
  receive(msg::GS2U_RequestInSellRet{});
  EXPECT_FALSE(isOpen("requestInPanel"));
  press(panel, "blades");
  EXPECT_TRUE(sees(panel, "Market/List/0"));
  choose(panel, "Filters/Star", "three");
  EXPECT_FALSE(sees(panel, "Market/List/0")) << "none has three stars";
}

TEST_F(Market, RelicsAreAskedForOnceTheirSeasonHasCome) {
  std::string rows =
      "Part1 Part2 Part3 Part2Max Index LabelName ItemType DetailedType DetailedType2 DetailedType3 UseType "
      "UseParam1 UseParam2 UseParam3\n";
  // Each of the 13 top categories gets two rows, the whole and one sub-category, so the whole of
  // the last one stands at (13 - 1) * 2 = 24.
  for (int top = 1; top <= 13; ++top)
    for (int sub : {0, 1})
      rows += str(top, " ", sub, " 1 1 ", top, "_", sub, "_1 top", top, " 48 -1 -1 -1 -1 -1 -1 -1\n");
  table("ItemTrade", rows);
  text("Wing_text5", "step {0}");
  open();
  press(panel, "Tabs/btn_3");
  press(panel, "Requests/btn_2");
  press(panel, "Market/Categories/24");  // the whole last top category
  // The relics have the same type, order and price and differ in UseParam2 alone, so that is what
  // keeps the late one out.
  EXPECT_EQ(column(panel, "Market/List", "Name"), ItemDisplay::itemName(41));
  EXPECT_EQ(column(panel, "Market/List", "Order"), "step 1");
}

TEST_F(Market, ProceedsWaitUntilTheyAreCollected) {
  receive(msg::GS2U_genRedDotPush{.m_type = RedPoint::proceeds});
  // The last argument leads straight to the proceeds.
  openScreen({}, 0, 0, 0, true);
  tick();
  tick();
  EXPECT_EQ(sent<msg::U2GS_ConsignmentBankRecord>().m_type, 1);
  // Two of three records have state 1 and are shown. The one without a state was a purchase and
  // brings no money.
  receive(msg::GS2U_ConsignmentBankRecordRet{
      {{.m_time = 5, .m_state = 1, .m_id = 21},
       {.m_time = 9, .m_id = 22},
       {.m_time = 7, .m_state = 1, .m_id = 22}},
      40,
      5});
  EXPECT_TRUE(sees("BourseGetBank", "List/1"));
  EXPECT_FALSE(sees("BourseGetBank", "List/2")) << "what was bought";
  press("BourseGetBank", "Btn_Collect");
  press("BourseGetBank", "Btn_Collect");
  sent<msg::U2GS_ConsignmentBankGain>();
  receive(msg::GS2U_ConsignmentBankGainRet{.m_errorCode = 2115});
  EXPECT_EQ(floatTexts(), "That is all for today. With a higher VIP level you can take more.|enough");
  // A refusal leaves the proceeds where they are, so the red dot must stay. It goes out only with
  // a success, after which the records are read again.
  EXPECT_TRUE(RedPoint::waits(RedPoint::proceeds));
  press("BourseGetBank", "Btn_Collect");
  receive(msg::GS2U_ConsignmentBankGainRet{});
  EXPECT_FALSE(RedPoint::waits(RedPoint::proceeds));
  EXPECT_EQ(sent<msg::U2GS_ConsignmentBankRecord>().m_type, 1);
}

TEST_F(Market, ADetourLeadsBackToWhatThePlayerHadChosen) {
  // Replaces the item table, so that coins have a way to be gained: row 7 of Jump, which leads to
  // feature 182.
  table("Item", "ID Name ItemType BagType GetWay\n21 Iron-ore 2 1 []\n1001 Coins 0 0 [7]");
  table("Jump", "ID OpenAction\n7 182");
  opens({182});
  int64_t came = 0;
  open([&] { ++came; });
  // Answers the query from opening, so that the next answer counts for materials.
  receive(msg::GS2U_ConsignmentRet{});
  press(panel, "materials");
  receive(msg::GS2U_ConsignmentRet{.m_len = 1, .m_items = {entry(1)}});
  press(panel, "Btn_Buy");
  tick();
  press("buyPreviewPanel", "Btn_Reduce");
  press("buyPreviewPanel", "Btn_Buy");  // the player lacks coins, and is told where to get some
  tick();
  press("GainWayPanel", "Btn_Go");
  tick();
  EXPECT_FALSE(isOpen(panel) || isOpen("buyPreviewPanel"));
  press("PlayerBasePanel", "Btn_Quit");
  tick();
  // The preview comes back with the count reduced from 3 to 2, not with a fresh one.
  EXPECT_EQ(read("buyPreviewPanel", "Num/Text"), "2");
  press("buyPreviewPanel", "Btn_Quit");
  forgetSent();
  press(panel, "materials");
  EXPECT_TRUE(sentNothing()) << "they show already";
  press(panel, "Btn_Quit");
  // The way back belongs to the visit as a whole. Leaving for the detour must not use it up, and
  // quitting calls it once.
  EXPECT_EQ(came, 1);
}

TEST_F(Market, ItsCallEndsOnceThePlayerIsThere) {
  // Gives the main menu a second to draw before its call is looked for.
  auto calls = [this] {
    tick(1);
    return sees("MainMenuPanelDy", "Market");
  };
  receive(msg::GS2U_genRedDotPush{.m_type = 5});
  EXPECT_TRUE(calls());
  openScreen({}, 11);
  EXPECT_FALSE(calls());
  forgetSent();
  press(panel, "Tabs/btn_1");
  EXPECT_EQ(sent<msg::U2GS_GetConsignmentInfo>().m_part2, 1) << "blades: of what the player came with";
}

TEST_F(Market, TheBackKeyLeavesEachDialog) {
  receive(msg::GS2U_item_bag_change{1, 9, 0, {{1, 21, 9}, {2, 11, 1}}, {}});
  open();
  MarketSellPanel.Open({21, 1, 9});
  MarketRequestPanel.Open({.itemId = 21});
  MarketOwnListingPanel.Open({.m_id = 21});
  MarketDeliverPanel.Open(entry(1));
  MarketPasswordPanel.Open({});
  MarketProceedsPanel.Open();
  MarketHistoryPanel.Open();
  tick();
  // Collects the names of dialogs found closed. A closed one is found again in later rounds, but
  // the set counts it once, so its size must grow by exactly one with each press.
  std::set<std::string_view> left;
  for (int i = 0; i < 7; ++i) {
    back();
    tick();
    for (auto name :
         {MarketSellPanel.name, MarketRequestPanel.name, MarketOwnListingPanel.name, MarketDeliverPanel.name,
          MarketPasswordPanel.name, MarketProceedsPanel.name, MarketHistoryPanel.name})
      if (!isOpen(name)) left.insert(name);
    EXPECT_EQ(std::ssize(left), i + 1);
  }
  EXPECT_TRUE(isOpen(panel));
  back();
  EXPECT_FALSE(isOpen(panel));
}

TEST_F(Market, TipsTellOfThePieceThatIsListed) {
  table("PetEquip", "ID Part\n25 1");
  table("OrnamentEquip", "ID Part Order\n31 1 1");
  table("ConstellationEquip", "ID Part Order\n51 1 1");
  table("AnyanEquipBase", "ID Part Order\n52 1 1");
  table("LongyanEquipBase", "ID Part Order\n53 1 1");
  // Row 5 stands for value 77 of attribute 1. The pieces of these lines name only the row, while
  // m_eq1 and m_eq2 carry the value themselves, so both ways have to end in the same number.
  for (auto line : {"OrnamentAttri", "ConstellationAttri", "AnyanEquipAttri", "LongyanEquipAttri"})
    table(line, "ID Order Attribute StarScore\n5 1 [[1,77]] 1");
  msg::MarketGoods goods{.m_num = 1, .m_equipCharacter = 3, .m_star = 1};
  goods.m_eq1 = {.m_equid = 7, .m_cfg_id = 11, .m_character = 3, .m_star = 1, .m_rand_prop = {{1, 77}}};
  goods.m_eq2.m_rand_props = {{1, 77}};
  for (msg::LinePiece* piece :
       std::initializer_list<msg::LinePiece*>{&goods.m_eq4, &goods.m_eq5, &goods.m_eq8, &goods.m_eq10}) {
    piece->m_uid = 7;
    piece->m_rand_prop = {5};
  }
  for (int64_t id : {11, 25, 31, 51, 52, 53}) {
    goods.m_id = id;
    MarketOwnListingPanel.Open(goods);
    press("SoldOutPanel", "Icon/UIItem/Image1");
    EXPECT_TRUE(headless::show().find("77\"") != std::string::npos) << id << headless::show();
    // The first step back closes the tips, the second the listing beneath them.
    back();
    back();
  }

  open();
  receive(msg::GS2U_ConsignmentRet{1, {entry(1, 11)}});
  press(panel, "List/0/Icon/UIItem/Image1");
  EXPECT_EQ(sent<msg::U2GS_ViewConsignment>().m_index, 101);
  goods.m_id = 11;
  // Only the answer for offer 101, which was asked for, may fill the tips; the one for 102 belongs
  // to something else.
  for (int64_t offer : {102, 101}) {
    goods.m_index = offer;
    receive(msg::GS2U_ViewConsignment{goods});
    EXPECT_EQ(headless::show().find("77\"") != std::string::npos, offer == 101) << headless::show();
  }

  back();
  press(panel, "List/0/Icon/UIItem/Image1");
  back();
  auto own = goods;
  // The copy keeps the index 101 and differs in its value alone. The late answer therefore fits by
  // number, yet it must not replace the tips of the player's own listing.
  own.m_eq1.m_rand_prop = {{1, 55}};
  MarketOwnListingPanel.Open(own);
  press("SoldOutPanel", "Icon/UIItem/Image1");
  receive(msg::GS2U_ViewConsignment{goods});
  EXPECT_NE(headless::show().find("55\""), std::string::npos) << "the answer comes late";
}

}  // namespace
