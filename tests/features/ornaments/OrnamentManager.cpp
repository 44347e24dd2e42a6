/*
 * Plays the server against the ornament feature and checks what the client sends, shows and
 * computes. The fixture fills small config tables, begins a session and puts the player at level
 * 50. A test then feeds bag, currency or piece messages through receive, acts through the manager
 * or the panels, and reads the requests back with sent. Bag 23 holds what is worn, bag 22 the
 * loose pieces and bag 1 the dust that strengthening costs. State has to be told before the step
 * that depends on it, and a question gets a tick before it is answered.
 */
#include "features/ornaments/OrnamentManager.h"

#include "schema/PlayerInfo.h"
#include "schema/ServerSwitchManager.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/player/PlayerTabs.h"
#include "shared/start/SessionManager.h"
#include "tests/Game.h"

using namespace OrnamentManager;

namespace {

struct Ornaments : Game {
  Ornaments() {
    // DetailedType is the place a piece fits and Order its rank there. Character picks the highest
    // level from OrnamentStrengthLimit, so both rings, with 4, end at level 3.
    table(
        "Item",
        "ID Name DetailedType Order Character\n"
        "5001 Dust 0 0 1\n"
        "101 Ring 1 1 4\n102 \"Great ring\" 1 2 4\n201 Bracelet 2 1 4\n203 \"High bracelet\" 2 3 5\n301 "
        "Necklace 3 1 1\n");
    table("globalSetup", "ID Param\nPeishi_qj2 5\nPeishi_qj10 3\nPeishi_double 7\n");
    // The first number of a triple is its kind: 1 is a plain item, 3 another ornament. The entry
    // of kind 4 adds nothing in the breakdown tests, where a ring gives 2 dust and not 9.
    table(
        "OrnamentEquip",
        "ID BaseAttribute DecomposeItem\n101 [1] [[1,5001,2],[4,5001,7]]\n102 [1] "
        "[[1,5001,4],[3,101,1]]\n201 [1] "
        "[[1,5001,2]]\n203 [1] "
        "[[1,5001,9]]\n301 [1] []\n");
    table(
        "OrnamentAttri",
        "ID Order Attribute StarScore\n1 1 [[7,100]] 10\n1 2 [[7,200]] 20\n1 3 [[7,300]] 30\n2 1 "
        "[[8,10],[9,20]] 5\n");
    // NeedExp is the price of leaving a level: a ring pays 2 dust at level 0 and 3 at level 1. The
    // other two columns belong to the level already reached. Part 3 has no rows, so the necklace
    // can't be strengthened.
    table(
        "OrnamentStrength",
        "Part Level NeedExp StrengthAttribute DecomposeItem\n"
        "1 0 [[1,5001,2]] [] []\n1 1 [[1,5001,3]] [[8,5]] [[1,5001,2]]\n1 2 [] [[8,9]] [[1,5001,5]]\n"
        "2 0 [[1,5001,2]] [] []\n2 1 [[1,5001,3]] [[8,5]] []\n");
    table("OrnamentStrengthLimit", "ID Number\n4 3\n5 5\n1 5\n");
    table("OrnamentAdvance", "ID StrengthLvNeed NeedItem\n101 2 [[2,1,50]]\n");
    // For order 2, level 60 is enough although a second entry says 90. Order 4 asks for nothing,
    // which must not carry the player past order 3.
    table("OrnamentWear", "ID OrnamentDungeon\n1 []\n2 [[1,1,60],[2,1,90]]\n3 [[1,2,2001]]\n4 []\n");
    SessionManager::beginSession();
    level(50);
  }
  void level(int64_t level) {
    receive(msg::PlayerBaseInfo{.m_level = level});
    forgetSent();
  }
  // Adds or changes the listed items and leaves the rest of the bag alone. The last list, empty
  // here, names what is removed.
  void holds(int64_t bag, List<BagItemRecord> items) {
    receive(msg::GS2U_item_bag_change{bag, 100, 0, items, {}});
  }
  void tells(int64_t id, int64_t level) {
    msg::GS2U_OrnamentUpdate news;
    news.m_orn_list.resize(1);
    news.m_orn_list[0].m_uid = id;
    news.m_orn_list[0].m_level = level;
    receive(news);
  }
  static const LinePiece& piece(int64_t id) { return *pieces().find(id); }
  // Writes the gains as one string, with ! after an ornament. An ornament's number is 0 there,
  // even where the table says 1.
  std::string gains(List<int64_t> ids) {
    std::string all;
    for (const auto& gain : remainsOf(ids))
      all += str(all.empty() ? "" : " ", gain.m_itemId, "x", gain.m_itemNum, gain.m_isOrnament ? "!" : "");
    return all;
  }
};

TEST_F(Ornaments, OnlyOrdersWithinReachAreWorn) {
  EXPECT_EQ(wearableOrder(), 1);  // a row after one that isn't reached doesn't count
  holds(22, {{1, 101, 1}, {2, 102, 1}, {3, 203, 1}});
  EXPECT_EQ(bestPieces(), (List<int64_t>{1}));
  EXPECT_FALSE(canFill(2));
  // Piece 2 is of order 2 and only order 1 is reached, so the player gets a question instead of a
  // request going out.
  tryToWear(2);
  EXPECT_TRUE(sentNothing());
  tick();
  press("NewConfirm", "Cancel");
  level(60);
  EXPECT_EQ(wearableOrder(), 2);
  tryToWear(2);
  EXPECT_EQ(sent<msg::U2GS_OrnamentOp>().m_uid, 2);
}

TEST_F(Ornaments, ThePictureOfAPieceLeadsWhereItsRowDoes) {
  text("OrnamentPanel_TakeOff", "Take off");
  text("OrnamentPanel_Wear", "Wear");
  text("OrnamentPanel_NoneFits", "None");
  opens({261});
  receive(msg::GS2U_ActivityOpenList{{{203}}});
  holds(23, {{1, 101, 1}});
  holds(22, {{2, 201, 1}});
  receive(msg::GS2U_OrnamentPosUpdate{{{.m_pos = 1, .m_uid = 1}}});
  PlayerTabs::Open(2);
  tick();
  press("OrnamentPanel", "Places/0/Icon/UIItem/Image1");
  press("OrnamentTips", "Take off");
  EXPECT_EQ(sent<msg::U2GS_OrnamentOp>().m_uid, 1);
  receive(msg::GS2U_OrnamentOpRet{.m_op = takeOff});
  press("OrnamentPanel", "Places/1");  // it is empty, and the loose bracelet fits there
  press("OrnamentTips", "Wear");
  EXPECT_EQ(sent<msg::U2GS_OrnamentOp>().m_uid, 2);
  // Reading the texts also empties them, so the next read holds only what the following press
  // says.
  floatTexts();
  press("OrnamentPanel", "Places/2");
  EXPECT_EQ(floatTexts(), "None");
  back();
  EXPECT_FALSE(isOpen("OrnamentPanel"));
}

TEST_F(Ornaments, APieceIsStrengthenedUntilItHasToGoUpAnOrder) {
  holds(23, {{1, 101, 1}, {4, 301, 1}});
  EXPECT_FALSE(nextRaise(piece(1)).can());
  holds(1, {{9, 5001, 2}});
  EXPECT_TRUE(nextRaise(piece(1)).can());  // the player has exactly what it costs
  EXPECT_FALSE(nextRaise(piece(4)).allowed);
  EXPECT_FALSE(nextRaise(piece(4)).why.empty());
  tells(1, 2);
  // This covers the 50 that OrnamentAdvance asks for at level 2, so only the player's level still
  // stands in the way.
  receive(msg::GS2U_currency_list{{{1, 50}}});
  EXPECT_FALSE(nextRaise(piece(1)).can());  // the next order is out of reach
  level(60);
  EXPECT_TRUE(nextRaise(piece(1)).can());
  raise(piece(1));
  // A rise in order goes out as another request than a rise in level, though raise is called for
  // both.
  EXPECT_EQ(sent<msg::U2GS_OrnamentBreak>().m_uid, 1);
  holds(23, {{1, 102, 1}});
  EXPECT_EQ(piece(1).m_level, 2);  // it keeps its level
  // 7:200 is the row of order 2, and 8:9 belongs to level 2. It replaces the 8:5 of level 1 and
  // isn't added to it.
  EXPECT_EQ(attributesOf(piece(1)), (PropertyList{{7, 200}, {8, 9}}));
  tells(1, 3);
  EXPECT_TRUE(nextRaise(piece(1)).isFull());
}

TEST_F(Ornaments, OfABeyondPropertyTheFirstPairCounts) {
  holds(23, {{1, 101, 1}});
  // Row 2 of OrnamentAttri holds 8:10 and 9:20. Only 8:10 joins the ring's own 7:100.
  receive(msg::GS2U_OrnamentUpdate{{{{.m_uid = 1, .m_beyond_prop = {2}}}}});
  EXPECT_EQ(attributesOf(piece(1)), (PropertyList{{7, 100}, {8, 10}}));
}

TEST_F(Ornaments, BetterPiecesAreNoNewsToWhoHasThemInSight) {
  opens({261});
  receive(msg::GS2U_ActivityOpenList{{{203}}});
  level(60);
  holds(23, {{1, 101, 1}});
  holds(22, {{2, 102, 1}});
  receive(msg::GS2U_OrnamentPosUpdate{{{.m_pos = 1, .m_uid = 1}}});
  EXPECT_TRUE(isRed());
  PlayerTabs::Open(2);
  // As long as the tab is open, even the start of another day must not bring the dot back.
  for (double seconds : {0, 86400}) {
    tick(seconds);
    EXPECT_FALSE(isRed());
    EXPECT_NE(headless::show().find("Ornaments"), std::string::npos);
    EXPECT_EQ(headless::show().find("Ornaments (!)"), std::string::npos);
  }
  press("PlayerBasePanel", "Btn_Quit");
  tick(86400);
  EXPECT_TRUE(isRed()) << "on another day";
}

TEST_F(Ornaments, WhatAStepCostsFollowsTheCurrency) {
  level(60);
  holds(23, {{1, 101, 1}});
  tells(1, 2);
  openStrengthening(1);
  tick();
  receive(msg::GS2U_currency_update{{1, 70}});
  EXPECT_NE(read("OrnamentStrengthenPanel", "Costs/0/Count").find("70/50"), std::string::npos);
}

TEST_F(Ornaments, WhatHasRisenIsToldAlsoWhereItsNewsComeLater) {
  holds(23, {{1, 101, 1}});
  openStrengthening(1);
  tick();
  raise(piece(1));
  // The answer arrives before any news of the new level, so the text can't depend on that news.
  receive(msg::GS2U_OrnamentIntRet{0, 1});
  EXPECT_EQ(floatTexts(), "Your " + ItemDisplay::itemName(101) + " is stronger now.");
  tells(1, 2);
  raise(piece(1));
  // No bag message has named 102 yet. The reply is the one place the new name can come from.
  msg::GS2U_OrnamentBreakRet higher;
  higher.m_orn.m_uid = 1;
  higher.m_orn.m_cfg_id = 102;
  receive(higher);
  EXPECT_EQ(floatTexts(), "It has become a " + ItemDisplay::itemName(102) + ".");
}

TEST_F(Ornaments, TheWeakestRiseByThemselvesUntilNothingIsLeftToPay) {
  holds(23, {{1, 101, 1}, {2, 201, 1}});
  holds(1, {{9, 5001, 5}});
  // The ring is at level 1 and the bracelet at 0, so the bracelet goes first and costs 2 of the 5
  // dust.
  tells(1, 1);
  autoStrengthening.turn(true);
  EXPECT_EQ(sent<msg::U2GS_OrnamentInt>().m_uid, 2);
  tells(2, 1);
  holds(1, {{9, 5001, 3}});
  receive(msg::GS2U_OrnamentIntRet{0, 2});
  EXPECT_TRUE(sentNothing());
  tick(0.4);
  EXPECT_EQ(sent<msg::U2GS_OrnamentInt>().m_uid, 1);  // of equal levels, the first place
  EXPECT_EQ(strengthenedId(), 1);
  // Both pieces are at level 1 now and would cost 3 dust, so the run ends and switches itself off.
  holds(1, {{9, 5001, 1}});
  receive(msg::GS2U_OrnamentIntRet{0, 1});
  tick(0.4);
  EXPECT_TRUE(sentNothing());
  EXPECT_FALSE(autoStrengthening.isOn());

  holds(1, {{9, 5001, 2}});
  tells(2, 0);
  openStrengthening(1);  // its costs are missing, but the other piece can be raised
  tick();
  back();
  press("OrnamentStrengthenPanel", "StrengthenPage/Btn_Auto");
  EXPECT_EQ(sent<msg::U2GS_OrnamentInt>().m_uid, 2);

  receive(msg::GS2U_OrnamentIntRet{1, 2});
  floatTexts();
  receive(msg::GS2U_item_bag_change{23, 100, 0, {}, {1, 2}});  // nothing is worn any more
  press("OrnamentStrengthenPanel", "StrengthenPage/Btn_Auto");
  EXPECT_EQ(floatTexts(), "You don't wear any ornament yet.");
}

TEST_F(Ornaments, TheNextOneRisesOncePurseAndBagHaveTold) {
  // Replaces the fixture's table: a step now costs 50 of currency 1 and 2 dust, paid from two
  // places that report separately.
  table("OrnamentStrength", "Part Level NeedExp\n1 0 [[2,1,50],[1,5001,2]]\n2 0 [[2,1,50],[1,5001,2]]\n");
  holds(23, {{1, 101, 1}, {2, 201, 1}});
  holds(1, {{9, 5001, 3}});
  receive(msg::GS2U_currency_update{{1, 100}});
  autoStrengthening.turn(true);
  EXPECT_EQ(sent<msg::U2GS_OrnamentInt>().m_uid, 1);
  tells(1, 1);
  receive(msg::GS2U_currency_update{{1, 50}});
  receive(msg::GS2U_OrnamentIntRet{0, 1});
  tick(1);
  // The purse has told, the bag hasn't. It still shows 3 dust, which looks enough for the bracelet
  // although 2 of them are spent.
  EXPECT_TRUE(sentNothing());
  holds(1, {{9, 5001, 1}});
  tick(1);
  EXPECT_TRUE(sentNothing());
  EXPECT_FALSE(autoStrengthening.isOn());
}

TEST_F(Ornaments, WhatABrokenPieceGives) {
  holds(22, {{1, 101, 1}, {2, 101, 1}, {3, 102, 1}, {4, 203, 1}});
  EXPECT_EQ(gains({1, 2}), "5001x4");
  EXPECT_EQ(gains({3}), "5001x4 101x0!");  // it gives a piece of the order below, too
  tells(1, 1);
  tells(3, 2);
  EXPECT_EQ(gains({1}), "5001x2 101x0!");  // the costs of its level, and the piece at level 0
  // Level 2 gives back 5 dust and the row of 102 gives 4, together 9.
  EXPECT_EQ(gains({3}), "5001x9 101x0!");

  openBreakDown();
  tick();
  // The newest piece stands first, so place 0 is piece 4 and place 3 is piece 1.
  for (auto place : {"Grid/0", "Grid/3"}) press("OrnamentResolvePanel", str(place, "/Icon/UIItem/Image1"));
  const auto resolves = [this] {
    press("OrnamentResolvePanel", "Btn_Resolve");
    tick();
  };
  // Puts piece 4 on while the question is open. Agreeing must then send nothing, since the choice
  // no longer holds. Afterwards the piece is loose again and the questions start over from the
  // first.
  const auto wearsMeanwhile = [&, this](std::string_view question) {
    receive(msg::GS2U_item_bag_transfer{0, 22, {4}, 23});
    floatTexts();
    press(question, "Yes");
    EXPECT_TRUE(sentNothing());
    EXPECT_EQ(floatTexts(), "This has changed meanwhile. Look again.");
    receive(msg::GS2U_item_bag_transfer{0, 23, {4}, 22});
    resolves();
  };
  resolves();
  wearsMeanwhile("MutiGoodsConfirmPanel");
  press("MutiGoodsConfirmPanel", "Yes");  // one is strengthened
  tick();
  wearsMeanwhile("NewConfirm");
  press("MutiGoodsConfirmPanel", "Yes");
  tick();
  EXPECT_TRUE(sentNothing());
  press("NewConfirm", "Yes");  // the other one is precious
  EXPECT_EQ(sent<msg::U2GS_OrnamentFade>().m_uids, (List<int64_t>{4, 1}));
  floatTexts();
  receive(msg::GS2U_OrnamentFadeRet{});
  // Piece 4 gives 9 dust and the level of piece 1 gives 2. The ring itself comes back as well.
  EXPECT_EQ(floatTexts(), "Broken down|<color=#0096FF>Dust</color> x11|<color=#FF0E0E>Ring</color> x1");
}

TEST_F(Ornaments, TwiceAsMuchComesForAPrice) {
  constexpr auto panel = "OrnamentResolvePanel";
  holds(22, {{1, 101, 1}, {2, 101, 1}, {3, 102, 1}});
  tells(3, 2);
  auto money = [this](int64_t diamonds) { receive(msg::GS2U_currency_list{{{0, diamonds}}}); };
  money(13);
  openBreakDown();
  tick();
  auto pick = [&](int64_t place) { press(panel, str("Grid/", place, "/Icon/UIItem/Image1")); };
  auto resolve = [&] {
    press(panel, "Btn_Resolve");
    tick();
  };
  press(panel, "Double");
  for (int64_t i : {0, 1, 2}) pick(i);  // the newest stands first, and was strengthened
  floatTexts();
  resolve();
  EXPECT_EQ(floatTexts(), "What has been strengthened can't give twice as much.");
  // A second press takes the strengthened piece out of the choice.
  pick(0);
  resolve();
  EXPECT_TRUE(sentNothing()) << "one diamond is missing";
  back();
  // The two rings that are left cost 7 diamonds each, 14 together. They give 2 dust each, doubled
  // to 8.
  money(14);
  resolve();
  EXPECT_TRUE(sent<msg::U2GS_OrnamentFade>().m_is_double);
  floatTexts();
  receive(msg::GS2U_OrnamentFadeRet{});
  EXPECT_EQ(floatTexts(), "Broken down|<color=#0096FF>Dust</color> x8");
}

TEST_F(Ornaments, ACastIsGivenUpOnlyOnceThePlayerAgrees) {
  // Tells the place's present property and the one just cast, which waits to be taken or dropped.
  auto casts = [this](List<int64_t> now, List<int64_t> came) {
    receive(msg::GS2U_OrnamentPosUpdate{
        {{.m_pos = 1, .m_uid = 1, .m_cast_prop = now, .m_cast_prop_temp = came}}});
    tick();
  };
  OrnamentCastingPanel.Open(1);
  casts({}, {2});
  press("OrnamentBlessPanel", "Btn_Take");
  EXPECT_EQ(sent<msg::U2GS_OrnamentCast>().m_op, 1) << "nothing is lost";
  receive(msg::GS2U_OrnamentCast{.m_op = 1, .m_pos = 1});
  // With both properties there, taking gives up 2 and dropping gives up 1, so either button has to
  // ask first.
  for (auto [button, op] : {std::pair("Btn_Take", 1), {"Btn_Drop", 2}}) {
    casts({2}, {1});
    tick(1);
    press("OrnamentBlessPanel", button);
    EXPECT_TRUE(sentNothing());
    tick();
    press("NewConfirm", "OK");
    EXPECT_EQ(sent<msg::U2GS_OrnamentCast>().m_op, op);
    receive(msg::GS2U_OrnamentCast{.m_op = op, .m_pos = 1});
  }
}

}  // namespace
