/*
 * Tests the screen on which materials and coins are blended into items. The fixture sets up four
 * recipes, 250 herbs and 5000 coins, and leaves it to each test to open the screen. Presses on the
 * number buttons take effect with the next tick, whereas news about herbs or coins shows at once.
 * Where a test passes a callback on opening, it checks that leaving runs it exactly once.
 */
#include "headless/Gems.h"
#include "headless/Widgets.h"
#include "host/Screens.h"
#include "schema/GuideManager.h"
#include "schema/ItemBags.h"
#include "schema/PlayerInfo.h"
#include "schema/SynthesisManager.h"
#include "screens/detours.h"
#include "shared/cells/Markup.h"
#include "shared/equipment/EquipScreens.h"
#include "shared/items/ItemWayManager.h"
#include "shared/start/SessionManager.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"

namespace {

struct Blend : Game {
  Blend() {
    table(
        "Item",
        "ID Name Character ItemType DetailedType UseParam1 BagType\n"
        "5001 Herb 0 2 0 0 1\n5002 Tea 0 2 0 0 1\n5003 Ruby 0 13 1 4 1\n");
    // Menu, Group and Item are a recipe's place. The first group has no Item 3, so its list ends
    // after 2 and the recipe at 4 stays hidden.
    table(
        "SyntItemBlend",
        "Menu Group Item SyntItem ItemNum NeedItem NeedCoin\n"
        "1 1 1 5002 2 [[5001,100]] [[1,10]]\n1 1 2 5002 1 [[5001,400]] []\n"
        "1 1 4 5002 1 [] []\n2 3 1 5003 1 [[5001,1]] []\n");
    SessionManager::beginSession();
    receive(msg::GS2U_currency_list{{{1, 5000}}});
    herbs(250);
  }
  // Sends the same stack anew, so count replaces what was there instead of adding to it.
  void herbs(int64_t count) {
    receive(msg::GS2U_item_bag_change{1, 100, 0, {{.m_id = 1, .m_cfg_id = 5001, .m_amount = count}}, {}});
  }
  std::string number() { return read("BlendPanel", "Recipe/Number"); }
  void press(std::string_view node) { Game::press("BlendPanel", node); }
};

TEST_F(Blend, AsManyAreMadeAsTheMaterialsAllow) {
  int64_t closed = 0;
  EquipScreens::openRecipe(5002, [&] { ++closed; });
  press("Tree/1/ItemNode/0");
  // The next tick makes it 1 + 10, cut to the 250 / 100 = 2 that the herbs allow.
  press("AddTenButton");
  EXPECT_EQ(number(), "1");
  tick(0.2);
  EXPECT_EQ(number(), "2");  // of 250 herbs
  press("BuyBtn");
  auto request = sent<msg::U2GS_ItemSynt>();
  EXPECT_EQ(std::tuple(request.m_k1, request.m_k2, request.m_k3, request.m_times), std::tuple(1, 1, 1, 2));
  // Too few for the 100 of one blend, yet the number goes no lower than 1.
  herbs(50);
  // The answer comes while the screen is covered, and its effects have to be there once it is
  // uncovered.
  detours::cover(0);
  receive(msg::GS2U_ItemSynt{});
  detours::uncover();
  for (auto icon : {"Materials/0/Icon/UI_fabaohecheng1", "Product/Icon/UI_fabaohecheng2"})
    EXPECT_TRUE(sees("BlendPanel", str("Recipe/", icon))) << "the effects play on the items' cells";
  EXPECT_EQ(number(), "1");
  press("BuyBtn");
  EXPECT_TRUE(sentNothing());
  tick(0.6);
  EXPECT_TRUE(isOpen("GainWayPanel"));
  EXPECT_TRUE(isOpen("CommonAnim"));
  tick(1);
  for (int i = 0; i < 2; ++i) back();
  press("Button_Back");
  EXPECT_EQ(closed, 1);
}

TEST_F(Blend, WhoLeavesForMoreCoinsComesBackToTheRecipe) {
  table("Jump", "ID OpenAction\n7 131\n");
  receive(msg::GS2U_openFunction{131});
  int64_t closed = 0;
  EquipScreens::openRecipe(5003, [&] { ++closed; });
  press("Top/0/Image");
  tick();
  // The detour closes the recipe screen. Quitting the other screen opens it again at the same
  // recipe, still with the callback of the first opening.
  ItemWayManager::go({.jumpId = 7});
  EXPECT_FALSE(isOpen("BlendPanel"));
  tick();
  Game::press("SyntheticMainPanel", "Btn_Quit");
  EXPECT_NE(read("BlendPanel", "Recipe/Product/Name").find("Ruby"), std::string::npos);
  press("Button_Back");
  EXPECT_EQ(closed, 1);
}

TEST_F(Blend, FewerMaterialsAllowFewer) {
  EquipScreens::openRecipe(5003);
  press("AddTenButton");
  tick(0.2);
  EXPECT_EQ(number(), "11");
  herbs(4);
  EXPECT_EQ(number(), "4");
}

TEST_F(Blend, CoinsThatComeAllowMore) {
  receive(msg::GS2U_currency_list{{{1, 5}}});
  EquipScreens::openRecipe(5002);
  press("Tree/1/ItemNode/0");
  auto price = [this] { return read("BlendPanel", "Recipe/Cost/Text"); };
  EXPECT_EQ(price(), Markup::inRed(10));
  receive(msg::GS2U_currency_update{{1, 10}});
  EXPECT_EQ(price(), Markup::inGreen(10));
}

TEST_F(Blend, AHeldButtonCountsFasterAndFaster) {
  herbs(1'000'000);
  EquipScreens::openRecipes(1, 1);
  auto& button = headless::widget(ScriptCallHost::FindUISceneByName("BlendPanel").child("Recipe/AddButton"));
  headless::hold(button, true);
  std::string numbers;
  // Each tick is one step of the held button: first by 1, then by 2, and by 4 from the seventh on.
  for (int i = 0; i < 7; ++i) {
    tick(0.11);
    numbers += number() + " ";
  }
  EXPECT_EQ(numbers, "2 4 6 8 10 12 16 ");
  // 99 is the highest number, though the materials would do for more.
  tick(10);
  for (int i = 0; i < 20; ++i) tick(0.11);
  EXPECT_EQ(number(), "99");
  headless::hold(button, false);
  press("ReduceButton");
  tick(0.2);
  tick(0.2);
  EXPECT_EQ(number(), "98");
  // This leads from 98 to 88, and the held button adds one. The detour ends the hold, so the last
  // second changes nothing.
  press("ReduceTenButton");
  tick(0.2);
  headless::hold(button, true);
  tick(0.2);
  onADetour([] {});
  tick(1);
  EXPECT_EQ(number(), "89") << "no finger is there any more";
}

TEST_F(Blend, TheTreeShowsWhatCanBeMade) {
  headless::setGem(1, 4, {{2, 30}, {9, 1}});
  EquipScreens::openRecipes(1, 1);
  // 250 herbs make the first recipe twice and the second, which takes 400, not at all.
  EXPECT_EQ(column("BlendPanel", "Tree/1/ItemNode", "RedPoint"), "2|");  // up to the first gap
  press("Tree/1/ItemNode/1/Icon/UIItem/Image1");
  press("Select");
  press("SelectItem/Image1");
  EXPECT_FALSE(sees("BlendPanel", "SelectItemNode"));
  EXPECT_TRUE(sees("BlendPanel", "Tree/1/ItemNode/1/Chosen")) << "the menu that shows changes nothing";
  press("Select");
  press("SelectItem/Image2");
  press("Tree/4");
  EXPECT_NE(read("BlendPanel", "Gem/Text1").find("Ruby"), std::string::npos);
  EXPECT_NE(read("BlendPanel", "Gem/Text2").find("+30"), std::string::npos);
  // At one herb each 250 could be made, but the dot stops at 99.
  EXPECT_EQ(read("BlendPanel", "Tree/4/RedPoint"), "99");
  press("Tree/4");
  EXPECT_FALSE(sees("BlendPanel", "Tree/5/ItemNode/0"));
}

TEST_F(Blend, AGroupUnfoldsToTheHeightOfItsRecipes) {
  EquipScreens::openRecipes(1, 1);
  const Node group = ScriptCallHost::FindUISceneByName("BlendPanel").child("Tree/1");
  // Gives the list a height to unfold to: after 0.1 seconds the group is on its way, after 0.4 it
  // is there.
  group.child("ItemNode").setSize({200, 90});
  tick(0.1);
  EXPECT_GT(group.size().height, 0);
  EXPECT_LT(group.size().height, 90);
  tick(0.3);
  EXPECT_EQ(group.size().height, 90);
}

}  // namespace
