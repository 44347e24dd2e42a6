/*
 * Plays through the ways gains reach the player on screen: chests, items flying into the bag, and
 * a form for contact numbers. Chests are driven by two server messages, one with the number
 * waiting and one with the contents, and the tests vary when these arrive.
 */
#include "shared/gains/BossChestPanel.h"
#include "core/Module.h"
#include "headless/Screens.h"
#include "schema/BossChestPanel.h"
#include "schema/ContactNumbersPanel.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/SharedScreens.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"

namespace {

struct Gifts : InGame {
  Gifts() { table("Item", "ID Name\n1001 Coins\n1002 Souls\n2001 Sword\n"); }
  std::string counts() { return column("CommonAnim", "itemInfo", "Cell/UIItem/Count"); }
};

}  // namespace

// The count is asked for first, and a count of zero opens nothing. Two presses before the answer
// make one request, and a press after it gives a text.
TEST_F(Gifts, AChestOpensOnceAndGivesEachThingInOneSum) {
  callFeature("CommonUI.openRedPackPanel");
  sent<msg::U2GS_getPacketCount>();
  receive(msg::GS2U_sendPacketCount{});
  EXPECT_FALSE(isOpen("RedPackPanel"));
  receive(msg::GS2U_sendPacketCount{.m_packetCount = 3, .m_killNum = 2});
  EXPECT_EQ(read("RedPackPanel", "totalNum"), "X3");
  press("RedPackPanel", "Button");
  press("RedPackPanel", "Button");
  sent<msg::U2GS_operatePacket>();
  EXPECT_TRUE(sentNothing());
  unseen([&] {
    receive(msg::GS2U_operatePacketResult{
        .m_coin_list = {{1, 100}, {2, 5}, {1, 50}}, .m_item_list = {{2001, 2}, {2001, 3}}});
  });
  press("RedPackPanel", "Button");
  EXPECT_EQ(floatTexts(), "You have opened this chest already.");
  EXPECT_TRUE(sentNothing());
  tick(3);
  EXPECT_FALSE(isOpen("RedPackPanel"));
  // Coin types 1 and 2 become items 1001 and 1002. Equal things are added up: 100 + 50 coins, 5
  // souls and 2 + 3 swords.
  EXPECT_EQ(counts(), "150|5|5");
}

// The new count of 4 arrives while the contents of the last chest are still to be shown. The gains
// must appear, and the panel must stay with X4 instead of closing.
TEST_F(Gifts, AChestThatComesWhileTheLastOneOpensStays) {
  receive(msg::GS2U_sendPacketCount{.m_packetCount = 3});
  receive(msg::GS2U_operatePacketResult{.m_coin_list = {{1, 100}}});
  receive(msg::GS2U_sendPacketCount{.m_packetCount = 4});
  tick(3);
  EXPECT_EQ(counts(), "100");
  EXPECT_EQ(read("RedPackPanel", "totalNum"), "X4");
}

// The callback belongs to an entry and not to an item, so twelve items and then one make two
// landings.
TEST_F(Gifts, FlyIntoTheBagOneEntryAfterTheOther) {
  int landed = 0;
  CommonUI::FlyingItems goods{.items = List<ItemCellData>(12), .callback = [&] { ++landed; }};
  for (auto& item : goods.items) item = {.m_itemId = 2001, .m_itemNum = 1};
  CommonUI::FlyingItemsPanel.Open(goods);
  goods.items.resize(1);
  CommonUI::FlyingItemsPanel.Open(goods);
  tick(1);
  // Twelve items are in the first entry, but ten cells are in use.
  EXPECT_EQ(headless::handedOut().itemCells, 10);
  tick(2.5);
  EXPECT_EQ(landed, 1);
  tick(2);
  EXPECT_EQ(landed, 2);
}

TEST_F(Gifts, ThePlayersNumbersAreConfirmedAndStayOutOfTheLog) {
  const std::string_view panel = "ChachePlayerIDCardPanel";
  auto enter = [&](std::string_view number, std::string_view phone) {
    type(panel, "inputPanel/imNum", number);
    type(panel, "inputPanel/phoneNum", phone);
    press(panel, "inputPanel/Button");
  };
  // Gives each text its own key as its content, so the refusals can be told apart by key.
  for (auto key : {"Use_Grade7", "Use_Grade8", "Use_Grade12"}) text(key, key);
  CommonNotice::ContactNumbersPanel.Open(77);
  enter("", "");
  enter("12345", "123456");
  EXPECT_EQ(floatTexts(), "Use_Grade7|Use_Grade8");
  enter("12345 ", "1234567");
  // Cancelling leads back to the form with the numbers kept, so the next press confirms the same
  // ones.
  press(panel, "EnsurePanel/CancelInputBtn");
  press(panel, "inputPanel/Button");
  EXPECT_EQ(read(panel, "EnsurePanel/phoneNum/num"), "1234567");
  press(panel, "EnsurePanel/Button");
  auto sentNow = sent<msg::U2GS_UseRegisterItem>();
  // The 77 given to Open comes back in the request as the item to use up.
  EXPECT_EQ(sentNow.m_itemDBID, 77);
  EXPECT_EQ(sentNow.m_imNumber, "12345 ") << "as it was typed";
  EXPECT_FALSE(logged("1234567"));
  receive(msg::GS2U_UseRegisterItem{});
  EXPECT_FALSE(isOpen(panel));
}
