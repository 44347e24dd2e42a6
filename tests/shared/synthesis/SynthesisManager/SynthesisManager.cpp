/*
 * Tests how recipes are found, how pieces are chosen for them, how they are composed, and the red
 * dots and screens that follow from it. The fixture lays out small recipe tables and a player of
 * level 80. The tests then play the server: bags, coins and levels come in through receive, and
 * requests are taken with sent. Composing goes from the choice of pieces through a question to the
 * player, where one is needed, to a request, and the next request has to wait for the answer. Dots
 * for new pieces appear after a pause, so tests of those have to tick.
 */
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"

#include "features/ornaments/OrnamentManager.h"
#include "headless/Log.h"
#include "headless/Networker.h"
#include "schema/ConstellationManager.h"
#include "schema/EquipManager.h"
#include "schema/OrnamentManager.h"
#include "schema/PlayerInfo.h"
#include "schema/Seals.h"
#include "schema/ServerSwitchManager.h"
#include "schema/SynthesisManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/Markup.h"
#include "shared/items/ItemWayManager.h"
#include "shared/player/PlayerTabs.h"
#include "shared/start/SessionManager.h"
#include "tests/Game.h"

using namespace SynthesisManager;

namespace {

struct Synthesis : Game {
  Synthesis() {
    table(
        "Item",
        "ID Name Character DetailedType DetailedType3 BagType SynthesisGroup ItemType\n"
        "5010 Dust 1 0 0 1 [5] 0\n5011 Cake 3 0 0 1 [] 0\n5012 Pie 4 0 0 1 [] 0\n"
        "101 Ring 2 1 7 22 [8] 0\n102 \"Great ring\" 4 1 7 22 [] 0\n103 Crown 2 2 9 22 [8] 0\n"
        "201 Sword 1 1 0 1 [] 0\n202 Axe 1 1 0 1 [] 8\n203 Spear 1 1 0 1 [] 8\n301 Seal 1 1 0 56 [] 0\n302 "
        "Signet 1 1 0 56 [] 0\n");
    table("EquipBase", "ID Order Occupation\n202 1 4\n203 2 4\n");
    table("OrnamentEquip", "ID BaseAttribute\n101 [1]\n102 [1,1]\n103 [1]\n");
    table("OrnamentAttri", "ID Order Attribute StarScore\n1 0 [] 10\n");
    const char* columns =
        "ID Type2 Type3 Type4 Type5 SyntItem ItemNum NeedItem NeedCoin MoreCondition IsShowRed Group\n";
    // A path is ID and Type2 to Type5, and a 0 among them counts as 1, which is why the Cake is
    // found at {1, 4, 1, 1, 1}. A need starts with its kind, then the item and the amount:
    // [1,5010,2] is two Dust. The further numbers in needs for equipment and ornaments tell what
    // the piece has to be like.
    table(
        "SyntItemNew", str(columns,
                           "1 4 0 0 1 5011 3 [[1,5010,2]] [[1,50]] [[1,90]] 1 5\n"
                           "1 4 0 0 2 5012 1 [[1,5010,4]] [] [] 1 0\n"
                           "6 1 1 1 1 302 1 [[7,301,1],[7,302,1]] [] [] 0 0\n"
                           "8 0 0 0 1 102 1 [[11,101,1,0,0,0,2,7],[11,101,1,0,0,0,2,7]] [] [] 1 8\n"
                           "3 1 2 1 1 201 1 [[1,5010,1]] [] [] 0 0\n"
                           "12 1 1 1 1 5011 2 [[1,5010,1]] [] [] 0 0\n"
                           "2 1 1 1 1 201 1 [[2,202,1,4,0,2,1,0]] [] [] 0 0\n"
                           "7 1 1 1 1 201 1 [[2,202,1,4,0,2,1,0]] [] [] 0 0\n"));
    const char* more = "ID Type2 Type3 Type4 Type5 SyntItem NeedItem";
    // This table and the next name the product in a list within a list, but their recipes are
    // found by path like the others.
    table("SyntItemHolyWings", str(more, "\n11 1 1 1 2 [[5011]] [[1,5010,1]]\n"));
    table("SyntItemLongyan", str(more, " BlessingItem\n16 1 1 1 1 [[5012]] [[1,5010,1]] [5010,1]\n"));
    SessionManager::beginSession();
    opens({131, 261, 267});
    // Level 80 keeps the Cake shut, as its MoreCondition asks for 90.
    receive(msg::PlayerBaseInfo{.m_career = 1004, .m_level = 80});
    // Requests sent during the start would otherwise be taken for those of a test.
    forgetSent();
  }
  // The item id is also the id of the stack, so another call replaces the amount: 2 and then 9
  // Dust leave 9, not 11.
  int64_t own(int64_t itemId, int64_t count, int64_t bag = 1) {
    receive(msg::GS2U_item_bag_change{
        bag, 100, 0, {{.m_id = itemId, .m_cfg_id = itemId, .m_amount = count}}, {}});
    return itemId;
  }
  void money(int64_t type, int64_t amount) { receive(msg::GS2U_currency_list{{{type, amount}}}); }
  // Bag 22 holds the loose ornaments. Pieces from earlier calls stay unless gone lists their ids.
  void ornaments(List<BagItemRecord> items, List<int64_t> gone = {}) {
    receive(msg::GS2U_item_bag_change{22, 100, 0, items, gone});
  }
  void rings(List<BagItemRecord> items) {
    receive(msg::GS2U_item_bag_change{BagType::Ring, 100, 0, items, {}});
  }
  bool shows(std::string_view recipe) {
    return read("SyntheticMainPanel", "Recipe/Name").find(recipe) != std::string::npos;
  }
  // An empty slot appears as 0, so a position in the result is the number of the slot.
  static List<int64_t> ids(const List<SynthesisManager::Piece>& pieces) {
    List<int64_t> ids;
    for (const auto& piece : pieces) ids.push_back(piece.id);
    return ids;
  }
  static constexpr RecipePath cake{1, 4, 1, 1, 1}, pie{1, 4, 1, 1, 2}, ring{8, 1, 1, 1, 1};
};

TEST_F(Synthesis, RecipesAreFoundByPlaceAndByWhatTheyMake) {
  EXPECT_EQ(findRecipe({8, 0, 0, 0, 1})->product, 102);
  EXPECT_EQ(recipeOf(5012)->path, pie);
  EXPECT_EQ(findRecipe({16, 1, 1, 1, 1})->blessing, (Cost{5010, 1}));
  EXPECT_FALSE(findRecipe({1, 4, 1, 1, 3}));
}

TEST_F(Synthesis, ARecipeAsksForAllOfItsMaterials) {
  own(5010, 2);
  money(1, 49);
  EXPECT_EQ(whyNot(*findRecipe(cake)), "From level 90 on");
  receive(msg::PlayerBaseInfo{.m_level = 90});
  forgetSent();
  // The level was the only thing that whyNot had to tell. The coin that is still lacking shows in
  // canCompose alone.
  EXPECT_EQ(whyNot(*findRecipe(cake)), "");
  EXPECT_FALSE(canCompose(*findRecipe(cake)));
  money(1, 50);
  EXPECT_TRUE(canCompose(*findRecipe(cake)));
  own(5010, 9);
  money(1, 5000);
  // 9 Dust at 2 each allow 4, fewer than the 5000 / 50 = 100 that the coins would pay for.
  EXPECT_EQ(mostTimes(*findRecipe(cake)), 4);
}

TEST_F(Synthesis, EachSlotTakesAPieceOfItsOwnTheLeastPreciousFirst) {
  ornaments(
      {{.m_id = 1, .m_cfg_id = 101, .m_amount = 1, .m_bind = 1},
       {.m_id = 3, .m_cfg_id = 103, .m_amount = 1}});
  EXPECT_EQ(ids(piecesFor(*findRecipe(ring))), (List<int64_t>{1, 0}));  // the crown is of another type
  EXPECT_FALSE(canCompose(*findRecipe(ring)));
  ornaments({{.m_id = 5, .m_cfg_id = 101, .m_amount = 1}, {.m_id = 4, .m_cfg_id = 101, .m_amount = 1}});
  EXPECT_EQ(ids(piecesFor(*findRecipe(ring))), (List<int64_t>{4, 5}));  // unbound ones first
  // This lists whatever could go into slot 0, including piece 5, which piecesFor gave to the other
  // slot.
  EXPECT_EQ(ids(fittingPieces(*findRecipe(ring), 0)), (List<int64_t>{4, 5, 1}));
  EXPECT_TRUE(canCompose(*findRecipe(ring)));

  // The recipe names 301 and then 302, yet one of each doesn't do; two of 301 do.
  const Recipe& signet = *findRecipe({6, 1, 1, 1, 1});
  rings({{.m_id = 1, .m_cfg_id = 301}, {.m_id = 2, .m_cfg_id = 302}});
  EXPECT_FALSE(canCompose(signet)) << "all of its rings are the same as the first";
  rings({{.m_id = 3, .m_cfg_id = 301}});
  EXPECT_EQ(ids(piecesFor(signet)), (List<int64_t>{3, 1}));
}

TEST_F(Synthesis, EquipmentIsTakenByWhatItIsLike) {
  // The bag message brings the item, and a second message under the same id tells its character.
  auto bag = [&](int64_t id, int64_t itemId) {
    receive(msg::GS2U_item_bag_change{1, 100, 0, {{.m_id = id, .m_cfg_id = itemId, .m_amount = 1}}, {}});
    receive(msg::GS2U_EqUpdate{{{.m_equid = id, .m_cfg_id = itemId, .m_character = 1}}});
  };
  bag(1, 202);  // of a lower order
  EXPECT_EQ(ids(piecesFor(*findRecipe({2, 1, 1, 1, 1}))), (List<int64_t>{0}));
  bag(2, 203);
  // Row 2 goes by what a piece is like: it names 202, which is of order 1, but asks for order 2
  // and so takes 203.
  EXPECT_EQ(ids(piecesFor(*findRecipe({2, 1, 1, 1, 1}))), (List<int64_t>{2}));
  EXPECT_EQ(ids(piecesFor(*findRecipe({7, 1, 1, 1, 1}))), (List<int64_t>{0}));  // asks for one item
}

TEST_F(Synthesis, WhatFeaturesWithoutASourceHoldIsTakenToo) {
  table("Item", "ID DetailedType DetailedType3 Order Character\n401 2 1 3 5\n402 2 1 4 5\n501 6 0 2 4\n");
  // With 0 in place of the item the rest describes the piece. 401 fits by DetailedType3 1 and
  // Order 3; 501 fits by DetailedType3 0, DetailedType 6, Order 2 and Character 4.
  table(
      "SyntItemNew",
      "ID Type2 Type3 Type4 Type5 SyntItem NeedItem\n10 1 1 1 1 402 [[13,0,1,1,3]]\n"
      "13 1 1 1 1 501 [[15,0,1,0,6,2,4]]\n");
  EXPECT_FALSE(canCompose(*findRecipe({10, 1, 1, 1, 1})));
  own(401, 1, BagType::SacredLoose);
  own(501, 1, BagType::Veins);
  EXPECT_TRUE(canCompose(*findRecipe({10, 1, 1, 1, 1})));
  EXPECT_TRUE(canCompose(*findRecipe({13, 1, 1, 1, 1})));
}

TEST_F(Synthesis, BoundItemsAreUsedWhenTheOthersArentEnough) {
  receive(msg::GS2U_item_bag_change{
      1,
      100,
      0,
      {{.m_id = 1, .m_cfg_id = 5010, .m_amount = 3},
       {.m_id = 2, .m_cfg_id = 5010, .m_amount = 5, .m_bind = 1}},
      {}});
  // The 3 unbound ones cover a need of 3, and a need of 4 takes a bound one too. For 9 even all 8
  // together are too few, so no bound ones are asked for.
  EXPECT_FALSE(needsBound(5010, 3));
  EXPECT_TRUE(needsBound(5010, 4));
  EXPECT_FALSE(needsBound(5010, 9));

  openScreen(0, pie);
  tick();
  // The Pie takes 4 Dust and so a bound one. The press therefore brings a question on the next
  // tick instead of a request.
  press("SyntheticMainPanel", "Btn_Compose");
  EXPECT_TRUE(sentNothing());
  tick();
  // The toggle keeps the answer for later presses, until a day has passed.
  toggle("NewConfirm", "Toggle");
  press("NewConfirm", "Yes");
  EXPECT_EQ(sent<msg::U2GS_synthic>().m_type5, 2);
  press("SyntheticMainPanel", "Btn_Compose");
  EXPECT_TRUE(sentNothing()) << "ahead of the answer";
  EXPECT_FALSE(headless::net::isWaiting());
  receive(msg::GS2U_synthicResult{.m_result = 1});
  press("SyntheticMainPanel", "Btn_Compose");  // the player isn't asked again
  EXPECT_EQ(sent<msg::U2GS_synthic>().m_type5, 2);
  receive(msg::GS2U_synthicResult{.m_result = 1});
  tick(86400);
  press("SyntheticMainPanel", "Btn_Compose");
  EXPECT_TRUE(sentNothing()) << "that was settled for a day";
}

TEST_F(Synthesis, WhatThePlayerWearsIsSpentLast) {
  constexpr int64_t loose = 3, worn = 4;
  table(
      "SyntItemNew", "ID Type2 Type3 Type4 Type5 SyntItem ItemNum NeedItem\n1 2 1 1 1 5012 1 [[3,301,2]]\n");
  for (auto [id, bag] : {std::pair(1, worn), {2, loose}, {3, loose}})
    receive(msg::GS2U_item_bag_change{bag, 100, 0, {{.m_id = id, .m_cfg_id = 301, .m_amount = 1}}, {}});
  // Of the loose pieces 3 stands at 1 and 2 at 9, so 3 is spent before 2. Piece 1 is worn and
  // comes after both.
  receive(msg::GS2U_SoulList{{{1, 50}, {2, 9}, {3, 1}}, {{1, 1}}});
  compose(*findRecipe({1, 2, 1, 1, 1}), {});
  EXPECT_TRUE(sentNothing()) << "one has been raised";
  tick();
  // With 3 gone, piece 2 and the worn piece 1 would be spent. The player agreed to other pieces,
  // so the press must not send anything.
  receive(msg::GS2U_item_bag_change{loose, 100, 0, {}, {3}});
  press("NewConfirm", "Buttons/1");
  EXPECT_TRUE(sentNothing()) << "now the one that they wear would have to go";
  // Now 3 is back and the choice changes once more, hence two confirmations before the request
  // goes out.
  receive(msg::GS2U_item_bag_change{loose, 100, 0, {{.m_id = 3, .m_cfg_id = 301, .m_amount = 1}}, {}});
  tick();
  press("NewConfirm", "Buttons/1");
  tick();
  press("NewConfirm", "Buttons/1");
  EXPECT_EQ(sent<msg::U2GS_synthic>().m_dbIDList, (List<int64_t>{3, 2}));
  receive(msg::GS2U_synthicResult{.m_result = 1});

  // This recipe is put together by hand and has the same need twice. The second need gets what the
  // first has left, so piece 2 and not 3 again.
  compose({.pathInTable = {1, 2, 1, 1, 2}, .materials = {{3, 301, 1}, {3, 301, 1}}}, {});
  tick();
  press("NewConfirm", "Buttons/1");
  EXPECT_EQ(sent<msg::U2GS_synthic>().m_dbIDList, (List<int64_t>{3, 2})) << "each goes once";
}

TEST_F(Synthesis, WhatARecipeNamesTwiceHasToBeThereForBoth) {
  table(
      "SyntItemNew",
      "ID Type2 Type3 Type4 Type5 SyntItem ItemNum NeedItem NeedCoin\n"
      "1 4 1 1 1 5011 1 [[1,5010,2],[1,5010,3]] [[1,20],[1,30]]\n");
  // 4 Dust would do for either need alone, but 2 + 3 = 5 are spent. The coins add up in the same
  // way to 20 + 30 = 50.
  own(5010, 4);
  money(1, 50);
  EXPECT_FALSE(canCompose(*findRecipe(cake)));
  own(5010, 5);
  EXPECT_TRUE(canCompose(*findRecipe(cake)));
  money(1, 49);
  EXPECT_FALSE(canCompose(*findRecipe(cake)));
}

TEST_F(Synthesis, WhoMakesWhatIsMissingComesBackToTheRecipe) {
  // The Pram columns hold the start of the path, 8 1 1 1, so this jump shows the Great ring.
  table("Jump", "ID OpenAction Pram1 Pram2 Pram3 Pram4\n7 131 8 1 1 1\n");
  openAt(cake);
  tick();
  press("SyntheticMainPanel", "Recipes/1");
  press("SyntheticMainPanel", "Btn_Compose");
  tick();
  ItemWayManager::go({.jumpId = 7});
  tick();
  EXPECT_TRUE(shows("Great ring"));
  // Back means the Pie, which was chosen last, and not the Cake that the screen was opened at.
  press("SyntheticMainPanel", "Btn_Quit");
  tick();
  EXPECT_TRUE(shows("Pie"));
}

TEST_F(Synthesis, WhoComposesAnOrnamentIsBackAtTheirsAndThenAtHome) {
  receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{203}}});
  for (int64_t id : {1, 2, 3}) ornaments({{.m_id = id, .m_cfg_id = 101, .m_amount = 1}});
  int64_t returns = 0;
  // The callback belongs to the tabs. It has to outlast the trip to the other screen and run once,
  // when the tabs are left.
  PlayerTabs::Open(OrnamentManager::tabOfOrnaments, [&] { ++returns; });
  tick();
  press("OrnamentPanel", "Btn_Compose");
  tick();
  EXPECT_FALSE(isOpen("OrnamentPanel"));
  press("SyntheticMainPanel", "Btn_Quit");
  tick();
  EXPECT_TRUE(isOpen("OrnamentPanel"));
  press("PlayerBasePanel", "Btn_Quit");
  EXPECT_EQ(returns, 1);
}

TEST_F(Synthesis, RedDotsFollowTheMaterials) {
  EXPECT_FALSE(isAnyRed());
  for (int64_t id : {1, 2, 3}) {
    ornaments({{.m_id = id, .m_cfg_id = 101, .m_amount = 1}});
    // Each arrival starts the pause anew. Two rings are enough for the recipe, yet 0.6 seconds
    // after the second and the third nothing shows; 1.1 seconds after the last one the dot is
    // there.
    tick(0.6);
    EXPECT_FALSE(isAnyRed()) << "more may come";
  }
  tick(0.5);
  EXPECT_EQ(redOrnamentRecipe(), ring);
  EXPECT_TRUE(pageIsRed(std::array<int64_t, 1>{8}));
  EXPECT_FALSE(pageIsRed(std::array<int64_t, 1>{1}));

  markRecipesSeen(8, 1);  // from now on it shows because a great ring beats the empty place
  EXPECT_TRUE(isAnyRed());
  // Bag 23 holds what is worn, and the next message puts the piece in its place. The recipe makes
  // the same Great ring, which is no better, so the last reason for the dot is gone.
  receive(msg::GS2U_item_bag_change{23, 100, 0, {{.m_id = 9, .m_cfg_id = 102, .m_amount = 1}}, {}});
  receive(msg::GS2U_OrnamentPosUpdate{{{.m_pos = 1, .m_uid = 9}}});
  refreshDots();
  EXPECT_FALSE(isAnyRed());
  // A mark as seen lasts less than a day; after that the recipe is red again just because it can
  // be made.
  tick(86400);
  EXPECT_TRUE(isAnyRed()) << "on another day";
}

TEST_F(Synthesis, WhatAnOrnamentMayHaveCountsAsOfTheFirstOrder) {
  table(
      "Item",
      "ID DetailedType DetailedType3 Character Order BagType SynthesisGroup\n"
      "101 1 7 2 1 22 [8]\n102 1 7 4 2 22 []\n104 1 7 4 1 22 []\n105 1 7 4 1 22 []\n");
  table(
      "OrnamentEquip",
      "ID BaseAttribute PreviewAttribute PreviewAttribute2\n102 [1] [2] [3]\n104 [4] [] []\n105 [5] [] []\n");
  // 102 is of order 2, so its own attribute 1 scores 20, while the previews 2 and 3 score 5 and 4
  // as of order 1, 29 in all. At order 2 the previews would bring 50 and 60, and 105 would be
  // beaten too. As it is, 104 with 28 loses and 105 with 29 is a tie, which is not enough for a
  // dot.
  table(
      "OrnamentAttri", "ID Order StarScore\n1 1 10\n1 2 20\n2 1 5\n2 2 50\n3 1 4\n3 2 60\n4 1 28\n5 1 29\n");
  ornaments({{.m_id = 1, .m_cfg_id = 101, .m_amount = 1}, {.m_id = 2, .m_cfg_id = 101, .m_amount = 1}});
  // Takes away the dot for what can merely be made, so that the comparison with the worn piece
  // alone decides.
  markRecipesSeen(8, 1);
  for (auto [worn, isBeaten] : {std::pair(104, true), {105, false}}) {  // by a score of 20 + 5 + 4
    receive(msg::GS2U_item_bag_change{23, 100, 0, {{.m_id = worn, .m_cfg_id = worn, .m_amount = 1}}, {}});
    receive(msg::GS2U_OrnamentPosUpdate{{{.m_pos = 1, .m_uid = worn}}});
    refreshDots();
    EXPECT_EQ(isAnyRed(), isBeaten);
  }
}

TEST_F(Synthesis, APieceCountsThoughItIsToldLaterWhatItIsLike) {
  table(
      "SyntItemNew",
      "ID Type2 Type3 Type4 Type5 SyntItem ItemNum NeedItem IsShowRed Group\n"
      "2 1 1 1 1 201 1 [[2,202,1,4,0,1,3,0]] 1 5\n");
  table("Item", "ID DetailedType BagType SynthesisGroup ItemType\n202 1 1 [5] 8\n");
  opens({127});
  EXPECT_FALSE(isAnyRed());
  own(202, 1);
  EXPECT_FALSE(isAnyRed());
  // The need asks for character 3, which the bag message didn't tell. This message does, and it
  // has to start the search for dots again.
  receive(msg::GS2U_EqUpdate{{{.m_equid = 202, .m_cfg_id = 202, .m_character = 3}}});
  tick(1.1);
  EXPECT_TRUE(isAnyRed());
}

TEST_F(Synthesis, AnotherCareerHasOtherRecipes) {
  table(
      "SyntItemNew",
      "ID Type2 Type3 Type4 Type5 SyntItem ItemNum NeedItem IsShowRed Group\n2 1 1 2 1 201 1 [] 1 0\n");
  opens({127});
  EXPECT_FALSE(isAnyRed());
  // The only recipe has Type4 2, which is for career 1005 and not for 1004. The change of career
  // has to refresh the dots by itself, without a tick.
  receive(msg::PlayerBaseInfo{.m_career = 1005, .m_level = 80});
  EXPECT_TRUE(isAnyRed());
}

TEST_F(Synthesis, ALevelOpensRecipes) {
  own(5010, 2);
  money(1, 50);
  tick(1);
  EXPECT_FALSE(isAnyRed());
  // Nothing in the bags changes here. The new level opens the Cake and has to turn the dot on at
  // once, just as the lost coin turns it off.
  receive(msg::PlayerBaseInfo{.m_career = 1004, .m_level = 90});
  EXPECT_TRUE(isAnyRed());
  money(1, 49);
  EXPECT_FALSE(isAnyRed());
}

TEST_F(Synthesis, TheScreenOpensWhereItIsWanted) {
  // The call by name takes the product first; 1 and 4 are the start of the Pie's path.
  callByPath("SyntheticManager.OpenMainPanelByGetWayCfgId", std::array<Value, 3>{5012, 1, 4});
  tick();
  EXPECT_TRUE(shows("Pie"));
  int64_t left = 0;
  openScreen(102, {}, [&] { ++left; });
  tick();
  EXPECT_TRUE(shows("Great ring"));
  press("SyntheticMainPanel", "Btn_Quit");
  EXPECT_EQ(left, 1);
  openAt();  // where it was left
  tick();
  EXPECT_TRUE(shows("Great ring"));

  openScreen(102, {}, [&] { ++left; });
  tick();
  // Hiding is not quitting: the callback doesn't run now, and it must not run when the screen is
  // opened anew and then left.
  SynthesisPanel.Hide();  // the player went for materials, and opens it from the menu later
  openAt();
  tick();
  press("SyntheticMainPanel", "Btn_Quit");
  EXPECT_EQ(left, 1);
}

TEST_F(Synthesis, PiecesArePutInByHandAndStayWhenTheyComeBack) {
  ornaments(
      {{.m_id = 1, .m_cfg_id = 101, .m_amount = 1},
       {.m_id = 2, .m_cfg_id = 101, .m_amount = 1},
       {.m_id = 3, .m_cfg_id = 101, .m_amount = 1}});
  openScreen(102);
  tick();
  auto sendsPieces = [&] {
    press("SyntheticMainPanel", "Btn_Compose");
    return sent<msg::U2GS_synthic>().m_dbIDList;
  };
  press("SyntheticMainPanel", "Slots/0");
  // The pieces are listed by id here, so Pieces/1 is piece 2 and Pieces/2 is piece 3.
  press("SyntheticMainPanel", "Pieces/1/Icon/UIItem/Image1");
  press("SyntheticMainPanel", "Slots/0/Icon/UIItem/Image1");
  EXPECT_TRUE(sees("SyntheticMainPanel", "Slots/0/Empty")) << "taken out by its picture";
  press("SyntheticMainPanel", "Slots/0");
  press("SyntheticMainPanel", "Pieces/2");
  // Slot 1 is still empty, but the bag has rings for it. The press offers those instead of ways to
  // get more.
  press("SyntheticMainPanel", "Btn_Compose");  // offers what is missing
  EXPECT_FALSE(isOpen("GainWayPanel"));
  press("SyntheticMainPanel", "Pieces/1");
  EXPECT_EQ(sendsPieces(), (List<int64_t>{3, 2}));

  // Piece 3 is spent and 2 comes back, so slot 0 is emptied while slot 1 keeps its piece. Only
  // slot 0 has to be filled for the next try.
  ornaments({}, {3});
  receive(msg::GS2U_synthicResult{.m_backList = {2}, .m_id = 8, .m_type5 = 1});
  EXPECT_EQ(floatTexts(), "It didn't work.|1 of the pieces came back.");
  EXPECT_TRUE(sees("SyntheticMainPanel", "Slots/0/Empty"));
  press("SyntheticMainPanel", "Slots/0");
  press("SyntheticMainPanel", "Pieces/0");
  EXPECT_EQ(sendsPieces(), (List<int64_t>{1, 2}));
  ornaments({}, {2});  // the piece has left the bag
  tick();
  EXPECT_TRUE(sees("SyntheticMainPanel", "Slots/1/Empty"));
  EXPECT_FALSE(sees("SyntheticMainPanel", "Slots/0/Empty"));
  // The new list has bag 1 alone. The ornaments are gone with it, and so the last piece has to
  // leave its slot.
  receive(msg::GS2U_item_bag_list{{{.m_bag_type = 1}}});  // after a new connection
  tick();
  EXPECT_TRUE(sees("SyntheticMainPanel", "Slots/0/Empty"));
}

TEST_F(Synthesis, AnAnswerLeavesThePiecesForAnotherRecipe) {
  opens({223});
  ornaments({{.m_id = 1, .m_cfg_id = 101, .m_amount = 1}, {.m_id = 2, .m_cfg_id = 101, .m_amount = 1}});
  rings({{.m_id = 3, .m_cfg_id = 301}, {.m_id = 4, .m_cfg_id = 301}});
  openScreen(102);
  tick();
  press("SyntheticMainPanel", "Fill all places");
  press("SyntheticMainPanel", "Btn_Compose");
  EXPECT_EQ(sent<msg::U2GS_synthic>().m_id, 8);
  openScreen(302);
  tick();
  press("SyntheticMainPanel", "Fill all places");
  // The answer is for page 8 while the screen shows page 6, whose slots have to stay filled.
  receive(msg::GS2U_synthicResult{.m_sucTimes = 1, .m_id = 8, .m_type5 = 1});
  for (auto slot : {"Slots/0/Empty", "Slots/1/Empty"}) EXPECT_FALSE(sees("SyntheticMainPanel", slot));
}

TEST_F(Synthesis, TheServerSaysWhatCameOfIt) {
  receive(msg::GS2U_synthicResult{.m_result = 5, .m_sucTimes = 1});
  EXPECT_NE(floatTexts(), "");
  // Two successes at 3 Cakes each make 6, in the colour of the Cake's Character.
  receive(msg::GS2U_synthicResult{.m_sucTimes = 2, .m_id = 1, .m_type2 = 4, .m_type5 = 1});
  EXPECT_EQ(floatTexts(), str("You made ", Markup::inColourOf(3, "Cake"), " x6."));
  receive(msg::GS2U_synthicResult{
      .m_sucTimes = 1, .m_id = 3, .m_type2 = 1, .m_type3 = 2, .m_type4 = 1, .m_type5 = 1});
  EXPECT_EQ(
      floatTexts(), str("You made ", Markup::inColourOf(6, "Sword"), " x1."));  // its page tells the quality
  receive(msg::GS2U_synthicResult{
      .m_sucTimes = 1, .m_id = 12, .m_type2 = 1, .m_type3 = 1, .m_type4 = 1, .m_type5 = 1});
  EXPECT_EQ(floatTexts(), str("You got ", Markup::inColourOf(3, "Cake"), " x2 out of it."));

  // The list counts successes by Type5, starting at 1. The message after it replaces the 7 for
  // Type5 2 with 8, and a place past the end reads 0.
  receive(msg::GS2U_synthesize_holy_wing_suc_times{{4, 7}});
  receive(msg::GS2U_synthesize_holy_wing_ret{.m_cfg_id = 5011, .m_type5 = 2, .m_suc_times = 8});
  EXPECT_EQ(wingSuccessesOf(1), 4);
  EXPECT_EQ(wingSuccessesOf(2), 8);
  EXPECT_EQ(wingSuccessesOf(3), 0);
  opens({131, 363});
  openScreen(0, {11, 1, 1, 1, 2});
  tick();
  EXPECT_FALSE(sees("SyntheticMainPanel", "Successes")) << "nobody makes wings yet";
  receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{462}}});
  openScreen(0, {11, 1, 1, 1, 2});
  tick();
  EXPECT_EQ(read("SyntheticMainPanel", "Successes"), "Times it worked so far: 8");
  // A place far beyond the list has to be survived. Its texts are thrown away so that the next
  // check sees only those of the blessing.
  receive(msg::GS2U_synthesize_holy_wing_ret{.m_type5 = 1 << 30, .m_suc_times = 8});
  floatTexts();
  receive(msg::GS2U_dragon_flame_synthesize_ret{.m_is_bless = true});
  EXPECT_EQ(floatTexts(), "It didn't work.|The blessing kept your pieces.");
}

TEST_F(Synthesis, SeveralAreComposedAtOnce) {
  own(5010, 12);
  openScreen(0, pie);
  tick();
  press("SyntheticMainPanel", "Btn_Batch");
  tick();
  press("BatchUseItemPanel", "MaxBtn");
  press("BatchUseItemPanel", "Btn_Sure");
  // 12 Dust at 4 for each Pie allow 3.
  EXPECT_EQ(sent<msg::U2GS_synthic>().m_times, 3);
  press("SyntheticMainPanel", "Btn_Batch");
  tick();
  receive(msg::GS2U_item_bag_change{1, 100, 0, {{5010, 5010, 1}}, {}});
  EXPECT_FALSE(isOpen("BatchUseItemPanel")) << "that is too little for another one";
  receive(msg::GS2U_synthicResult{.m_result = 1});

  // There are 4 unbound Dust and 8 bound. One Pie uses up the unbound ones and goes out unasked;
  // two need 8 and have to ask first.
  receive(msg::GS2U_item_bag_change{1, 100, 0, {{5010, 5010, 4}, {7, 5010, 8, 1}}, {}});
  compose(*findRecipe(pie), {.times = 1});
  EXPECT_EQ(sent<msg::U2GS_synthic>().m_times, 1);
  receive(msg::GS2U_synthicResult{.m_result = 1});
  compose(*findRecipe(pie), {.times = 2});
  EXPECT_TRUE(sentNothing()) << "it takes bound dust";
}

using Recipes = Game;
TEST_F(Recipes, LookAtDamagedConstellationsOnlyOnce) {
  std::string rows = "ID Type2 Type3 Type4 Type5 SyntItem ItemNum NeedItem";
  // All 50 recipes are on page 9, so a single call of choices has to deal with every one of them.
  for (int64_t number = 1; number <= 50; ++number) rows += str("\n9 1 1 1 ", number, " 5011 1 [[1,5010,1]]");
  table("SyntItemNew", rows);
  table("ConstellationBase", "ID Open Rank EquipLevel SeasonEquipLevel\n7 1 1 [[1]] []");
  table("ConstellationStar", "ID Star\n7 1");
  table("ConstellationGuard", "ID GuardOrder\n7 1\n7 2\n7 3\n7 4");
  table("ConstellationSkill", "ID GuardStar\n7 0");
  SessionManager::beginSession();
  receive(msg::GS2U_constellation_info{{{.m_id = 7, .m_star = 1}}});
  // Looking at the damaged tables writes to the log, so the number of new lines tells how often it
  // was done. A look for each recipe would come to at least 50.
  const int64_t before = headless::log::linesWritten();
  choices(std::array<int64_t, 1>{9});
  EXPECT_TRUE(logged("entry"));
  EXPECT_LT(headless::log::linesWritten() - before, 5) << "one look, for 50 recipes";
}

}  // namespace
