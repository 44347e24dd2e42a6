/*
 * Checks what the player sees on getting items: pages of gained items, names that float up, and
 * the questions asked when something is missing or already owned. Gains are cut into pages of ten,
 * which join one queue of popups. What was passed along with a gain runs after its last page, and
 * what callAfterPopups was given runs once the queue is empty. Callbacks from the fixture add
 * their word to one string, so a comparison with it checks their order and number together.
 */
#include "core/Module.h"
#include "headless/GameStates.h"
#include "headless/PlayerView.h"
#include "schema/ItemBags.h"
#include "schema/MountGrowthManager.h"
#include "schema/PetManager.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/cells/Markup.h"
#include "shared/gains/GotItems.h"
#include "shared/notices/NoticeScreens.h"
#include "shared/notices/NpcDialoguePanel.h"
#include "shared/screens/SharedScreens.h"
#include "tests/shared/notices/Notices.h"

using namespace CommonNotice;

namespace {

TEST_F(Notices, TheNextScreenWaitsForLaterGainsToo) {
  callAfterPopups(does("next"));
  // Twelve items make two pages and the gain after them a third. One shows at once, which leaves
  // two waiting, and the count goes down to 0 while the last one shows.
  List<ItemCellData> gained(12);
  for (auto& item : gained) item = {.m_itemId = 20001};
  showGained(gained);
  showGained({{.m_itemId = 20001}});
  for (int64_t left = 2; left >= 0; --left) {
    EXPECT_EQ(waitingPopups(), left);
    EXPECT_EQ(did, "");
    // A page takes a tap as closing only after its cells have come in, so the loop waits before it
    // presses.
    tick(3);
    press("CommonAnim", "BG");
    tick(1);
  }
  EXPECT_EQ(did, "next");
}

TEST_F(Notices, GainsThatSomebodysSpeechCoversComeBack) {
  showGained({{.m_itemId = 20001}}, does("first"));
  // The speech hides the first gain without ending it. Its callback has not run, and it comes back
  // before the second gain has its turn.
  NpcDialoguePanel.Open({.text = "Well done!"});
  tick();
  showGained({{.m_itemId = 20001}}, does("second"));
  tick(3);
  EXPECT_EQ(waitingPopups(), 1);
  NpcDialoguePanel.Close();
  tick(3);
  press("CommonAnim", "BG");
  EXPECT_EQ(did, "first");
  tick(3);
  press("CommonAnim", "BG");
  EXPECT_EQ(did, "first second");
}

TEST_F(Notices, GainsShowInPagesAndThenTheNextScreenOpens) {
  table("Item", "ID Name\n100 Experience\n1011 Diamond\n20001 Sword");
  List<ItemCellData> gained(18);
  for (auto& item : gained) item = {.m_itemId = 20001};
  // The 21 items make pages of 10, 10 and 1. They are sorted, so Experience, added last, comes
  // first. A currency is given by a short number: 11 shows the name of item 1011.
  for (ItemCellData more : {ItemCellData{0, 5}, {11, 7}, {100, 500}}) gained.push_back(more);
  callAfterPopups(does("next"));
  showGained(gained, does("closed"));
  EXPECT_EQ(waitingPopups(), 2);
  const std::string cells = "scrollview/view/itemInfo/";
  press("CommonAnim", "BG");  // too early to close it
  tick(1);
  // The cells come in one by one: after a second the fourth is there and the eighth is not.
  EXPECT_TRUE(sees("CommonAnim", cells + "3"));
  EXPECT_FALSE(sees("CommonAnim", cells + "7"));
  EXPECT_TRUE(sees("CommonAnim", cells + "3/Cell/UI_shanguang"));
  EXPECT_EQ(read("CommonAnim", cells + "0/Name"), Markup::inWhite("Experience"));
  EXPECT_EQ(read("CommonAnim", cells + "2/Name"), Markup::inWhite("Diamond"));
  // A tap while cells are still coming in shows the whole page, ten cells. The next tap turns to
  // the second page.
  press("CommonAnim", "BG");
  EXPECT_EQ(headless::handedOut().itemCells, 10);
  press("CommonAnim", "BG");
  tick(3);
  press("CommonAnim", "BG");
  EXPECT_EQ(did, "");
  tick(1);
  // The last page holds the one item left over, so there is no second cell.
  EXPECT_FALSE(sees("CommonAnim", cells + "1"));
  press("CommonAnim", "BG");
  EXPECT_EQ(did, "closed next");
  EXPECT_FALSE(isOpen("CommonAnim"));

  did.clear();
  gained.resize(12);
  showGained(gained, does("closed"));
  // Hiding one page does not end the gain: the page with the other two items follows, and the
  // callback still waits.
  GotItemsPanel.Hide();
  tick(2);
  EXPECT_EQ(headless::handedOut().itemCells, 2) << "the next page took the place of the hidden one";
  EXPECT_EQ(did, "");
  leavingAll({[] {}}).leave();  // as if the player goes elsewhere from an item's tips
  EXPECT_EQ(did, "closed");
  EXPECT_FALSE(isOpen("CommonAnim"));

  did.clear();
  gained.resize(2);
  showGained(gained, does("closed"));
  const WayBack way = leavingAll({[] {}, [] {}});
  way.leave();
  // Coming back must neither show the gain again nor run its callback a second time.
  way.back();
  EXPECT_EQ(did, "closed") << "what follows them runs once";
  EXPECT_FALSE(isOpen("CommonAnim")) << "gains show once";

  // An empty list opens nothing and leaves a line in the log.
  showGained({});
  EXPECT_TRUE(logged("恭喜获得数据为空，不弹出"));
}

TEST_F(Notices, GotItemsFloatOneAfterTheOther) {
  table("Item", "ID Name\n20001 Sword\n20002 Bow");
  floatItems({{.m_itemId = 20001, .m_itemNum = 3}});
  floatItems({{.m_itemId = 20002}});
  tick(1.5);
  // A count that was not given shows as 1, as the Bow does below.
  EXPECT_EQ(read("UpFloatIconPanel", "Item/Name"), Markup::inWhite("Sword") + " x3");
  tick(5);
  EXPECT_EQ(read("UpFloatIconPanel", "Item/Name"), Markup::inWhite("Bow") + " x1");
  tick(5);
  EXPECT_FALSE(isOpen("UpFloatIconPanel"));
}

TEST_F(Notices, NothingMissingNeedsNoPurchase) {
  // With nothing to buy the action runs at once, and false says that no offer was made.
  EXPECT_FALSE(offerMissing({}, does("go")));
  EXPECT_EQ(did, "go");
  table("Item", "ID BagType\n20007 1\n");
  callByPath("MsgManager.initGlobalMsg");
  receive(msg::GS2U_item_bag_list{{{1, 50, 0, {{1, 20007, 9}}}}});
  // Entries for the same item are added up: 5 + 4 = 9 is just what the bag holds, while 5 + 5 = 10
  // is one too many. The second case makes an offer and does not run its action.
  EXPECT_FALSE(
      offerMissing({{.m_itemId = 20007, .m_itemNum = 5}, {.m_itemId = 20007, .m_itemNum = 4}}, does("on")));
  EXPECT_TRUE(
      offerMissing({{.m_itemId = 20007, .m_itemNum = 5}, {.m_itemId = 20007, .m_itemNum = 5}}, does("off")));
  EXPECT_EQ(did, "go on");
}

TEST_F(Notices, WhatThePlayerHasAlreadyTurnsIntoSomethingElse) {
  table(
      "Item",
      "ID Name UseType UseParam1\n37 Horse 37 1\n39 Fox 39 1\n40 Owl 39 2\n150 Hay 0 0\n151 Fish 0 0\n");
  table("MountBaseNew", "ID Open\n1 1\n");
  // What a second mount turns into is the first item of its row for star 0, here 30 Hay. The Fish
  // after it is not shown.
  table("MountStarNew", "ID Star NeedItem\n1 0 [[150,30],[151,1]]\n");
  table("PetBase", "ID Open\n1 1\n2 1\n");
  table("PetStar", "ID Star NeedItem\n1 0 [[151,20]]\n");
  callByPath("MsgManager.initGlobalMsg");
  // This has to come before the update below, while the player owns no pet.
  EXPECT_FALSE(askIfOwned(900, 39)) << "a new pet";
  receive(msg::GS2U_PetUpdate{{{{.m_id = 1}, {.m_id = 2}}}});
  receive(msg::GS2U_MountNewUpdate{{{{.m_id = 1}}}});
  // Pet 2 is owned, but PetStar has no row for it.
  EXPECT_FALSE(askIfOwned(900, 40)) << "nothing tells what it turns into";
  for (auto [item, turnsInto, count] : {std::tuple(37, "Hay", "30"), {39, "Fish", "20"}}) {
    EXPECT_TRUE(askIfOwned(900, item));
    tick();
    EXPECT_NE(headless::show().find(turnsInto), std::string::npos) << headless::show();
    EXPECT_EQ(read("NewConfirm", "ItemCount"), count);
    // Each question is closed so that the next round reads its own.
    press("NewConfirm", "Cancel");
  }
}

}  // namespace
