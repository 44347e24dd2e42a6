/*
 * Checks which things from the bags are offered in PushItemPanel, in what order, and what takes an
 * offer away. Bag messages and own feed PushItemManager as the game goes on, while clearAll
 * followed by lookThroughBags starts over from what the bags hold. The tests look at the panel
 * through shown or at the queue through firstPush. A use goes out as U2GS_UseItem and counts as
 * running until GS2U_UseItem answers it.
 */
#include "shared/items/PushItemManager/PushItemManager.h"

#include "headless/Battle.h"
#include "schema/ItemBagMessage.h"
#include "schema/PlayerInfo.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/start/SessionManager.h"
#include "tests/Game.h"
#include "tests/tapAgain.h"

using namespace PushItemManager;

namespace {

struct Pushes : InGame {
  Pushes() : InGame(30, [] { table("globalSetup", "ID Param\nHook_OffTimeLimit 99999\n"); }) {
    headless::fight().forcesPushes = true;
    table(
        "Item",
        "ID Name ItemType DetailedType UseType UseParam1 UseParam2 Level FastPush BagType\n"
        "501 Potion 2 0 1 0 0 1 1 1\n502 Chest 2 0 4 0 0 1 0 1\n503 Elixir 2 0 1 0 0 32 1 1\n"
        "504 Key 2 133 1 32 0 1 1 1\n505 Stone 2 0 0 0 0 1 1 1\n601 Feather 18 0 26 2 7 1 0 1\n"
        "1307 Owl 28 0 0 0 0 1 0 56\n1308 Fox 28 0 0 0 0 1 0 56\n");
    table("WingBaseNew", "ID Name Open Consume\n7 Wing 1 [[601,2]]\n");
    table("LordRing", "ID Score Part Level\n1307 100 2 1\n1308 90 2 1\n");
  }
  // Returns the offered name, or an empty string while the panel is hidden. The name is cut out
  // between the end of the first tag and the start of the next; one without tags survives whole,
  // because npos + 1 wraps to 0 and erase then removes nothing.
  std::string shown() {
    tick();
    tick();
    if (!sees("PushItemPanel", "Push")) return "";
    std::string name = read("PushItemPanel", "Push/Text_Name");
    name.erase(0, name.find('>') + 1);  // its color
    return name.substr(0, name.find('<'));
  }
  void close() { press("PushItemPanel", "Push/Btn_Close"); }
};

}  // namespace

TEST_F(Pushes, WhatMattersMostIsOfferedFirst) {
  opens({103});
  own(505);
  EXPECT_EQ(shown(), "");  // it can't be used
  own(501);
  own(601);
  EXPECT_EQ(shown(), "Potion");  // one feather isn't enough for a wing
  own(601, 2);
  EXPECT_EQ(shown(), "Feather");
  press("PushItemPanel", "Push/Btn_Use");  // it isn't used up, but leads to where the wing is activated
  press("WingMainPanel", "Btn_Quit");
  EXPECT_EQ(shown(), "Potion");
  press("PushItemPanel", "Push/Btn_Use");
  EXPECT_EQ(sent<msg::U2GS_UseItem>().m_itemDBID, ItemBags::usableStacks(501)[0].m_id);
  EXPECT_EQ(shown(), "");
}

TEST_F(Pushes, AnotherStackTakesThePlaceOfOneThatIsGone) {
  receive(msg::GS2U_item_bag_change{1, 200, 0, {{1, 501, 1}}, {}});
  EXPECT_EQ(shown(), "Potion");
  // One message removes stack 1 and brings stack 2. The name stays the same, so only the id in the
  // request below shows that the offer moved to the new stack.
  receive(msg::GS2U_item_bag_change{1, 200, 0, {{2, 501, 1}}, {1}});
  EXPECT_EQ(shown(), "Potion");
  press("PushItemPanel", "Push/Btn_Use");
  EXPECT_EQ(sent<msg::U2GS_UseItem>().m_itemDBID, 2);
}

TEST_F(Pushes, ASecondTapTakesNoOfferAway) {
  table(
      "Item", "ID Name ItemType UseType Level FastPush BagType\n501 Potion 2 1 1 1 1\n502 Tonic 2 1 1 1 1\n");
  own(501);
  const int64_t tonic = own(502);
  EXPECT_EQ(shown(), "Potion");
  press("PushItemPanel", "Push/Btn_Use");
  const auto first = sent<msg::U2GS_UseItem>();
  EXPECT_EQ(shown(), "Tonic");
  press("PushItemPanel", "Push/Btn_Use");
  EXPECT_TRUE(sentNothing());
  EXPECT_EQ(shown(), "Tonic") << "the potion is still being used";
  receive(msg::GS2U_UseItem{.m_itemDBID = first.m_itemDBID, .m_itemDataID = 501});
  tick(1);
  press("PushItemPanel", "Push/Btn_Use");
  EXPECT_EQ(sent<msg::U2GS_UseItem>().m_itemDBID, tonic);
  EXPECT_EQ(shown(), "");
}

TEST_F(Pushes, ASecondTapAnswersNoOtherOffer) {
  table(
      "Item", "ID Name ItemType UseType Level FastPush BagType\n501 Potion 2 1 1 1 1\n502 Tonic 2 1 1 1 1\n");
  const int64_t potion = own(501);
  own(502);
  EXPECT_EQ(shown(), "Potion");
  press("PushItemPanel", "Push/Btn_Use");
  sent<msg::U2GS_UseItem>();
  receive(msg::GS2U_UseItem{.m_itemDBID = potion, .m_itemDataID = 501});
  EXPECT_EQ(shown(), "Tonic");
  // The tonic now sits under the same buttons, so a hasty tap meant for the potion would otherwise
  // use or close it. The potion's use is already answered, so no running request can be what holds
  // the tap back.
  for (auto button : {"Push/Btn_Use", "Push/Btn_Close"}) {
    tapAgain("PushItemPanel", button);
    EXPECT_EQ(shown(), "Tonic") << button;
    EXPECT_TRUE(sentNothing()) << button;
  }
}

TEST_F(Pushes, WhatIsOfferedTellsHowManyAreLeft) {
  for (int64_t left : {80, 55}) {
    // The stack keeps its id, so the second round has to bring the offer already on show from x80
    // to x55.
    receive(msg::GS2U_item_bag_change{1, 200, 0, {{1, 501, left}}, {}});
    EXPECT_EQ(shown(), "Potion");
    EXPECT_NE(headless::show().find(str("x", left)), std::string::npos) << headless::show();
  }
}

TEST_F(Pushes, WhatTheBagsHoldIsOfferedThoughALoginTellsItLast) {
  clearAll();
  lookThroughBags();  // runs on the first map, while the bags are still unknown
  receive(msg::GS2U_item_bag_list{{{.m_bag_type = 1, .m_capacity = 200, .m_item_list = {{1, 501, 1}}}}});
  tick();
  EXPECT_EQ(shown(), "Potion");
}

TEST_F(Pushes, WhatThePlayerHasClosedStaysSoOnceTheMarketLooksIntoTheBags) {
  lookThroughBags();
  const int64_t potion = own(501);
  EXPECT_EQ(shown(), "Potion");
  close();
  int64_t answers = 0;
  ItemBags::askForBagItems({1}, [&](const msg::GS2U_item_bag_list&) { ++answers; });
  // The same kind of message as at a login, but now it answers askForBagItems. It names the closed
  // potion again, which must not count as newly come.
  receive(msg::GS2U_item_bag_list{{{.m_bag_type = 1, .m_capacity = 200, .m_item_list = {{potion, 501, 1}}}}});
  EXPECT_EQ(answers, 1);
  EXPECT_EQ(shown(), "");
}

TEST_F(Pushes, OnlyTheBestForAPlaceIsOffered) {
  own(1308, 1, BagType::Ring);
  own(1307, 1, BagType::Ring);
  EXPECT_EQ(shown(), "") << "rings come unnoticed";
  clearAll();
  lookThroughBags();
  // Both rings fit part 2, and the owl's score of 100 beats the fox's 90. Closing the owl's offer
  // doesn't bring up the fox's.
  EXPECT_EQ(shown(), "Owl");
  close();
  EXPECT_EQ(shown(), "");
}

TEST_F(Pushes, WhatIsTooHighWaitsForTheLevel) {
  own(503);
  own(504);
  EXPECT_EQ(shown(), "");
  // Item 504 has 32 as UseParam1 and comes at 31, while item 503 has 32 as its Level and has to
  // wait for 32 itself. Dropping the first offer in between lets firstPush show the other.
  receive(msg::PlayerBaseInfo{.m_level = 31});
  offerRemembered();
  EXPECT_EQ(firstPush()->item.m_cfg_id, 504);  // it is offered from one level below its best one on
  dropFirst();
  receive(msg::PlayerBaseInfo{.m_level = 32});
  offerRemembered();
  EXPECT_EQ(firstPush()->item.m_cfg_id, 503);
}

TEST_F(Pushes, DailyThingsAreOfferedOnceADay) {
  own(502);
  EXPECT_EQ(shown(), "Chest");
  close();
  // Forgets the offers but not that the chest has had its turn today, so looking through the bags
  // again finds nothing to offer.
  clearAll();
  lookThroughBags();
  EXPECT_FALSE(firstPush());
}

TEST_F(Pushes, WhatLiesOutsideTheBagsWaits) {
  constexpr int64_t warehouse = 50;
  receive(msg::GS2U_item_bag_change{warehouse, 50, 0, {{1, 501, 1}}, {}});
  receive(msg::GS2U_item_bag_change{BagType::BagStore, 50, 0, {{2, 1307, 1}}, {}});
  clearAll();
  lookThroughBags();
  EXPECT_FALSE(firstPush());
  // Moves stack 2 out of the store. A ring that is newly got stays unnoticed, but one moved into
  // the ring bag is offered without another look through the bags.
  receive(msg::GS2U_item_bag_transfer{0, BagType::BagStore, {2}, BagType::Ring});
  EXPECT_EQ(shown(), "Owl");
}

TEST_F(Pushes, HiddenItemsComeBack) {
  stopOffering(501);
  own(501);
  EXPECT_EQ(shown(), "");
  offerAgain(501);
  EXPECT_EQ(firstPush()->item.m_cfg_id, 501);
  headless::fight().forcesPushes = false;
  applyMapRules();
  EXPECT_FALSE(sees("PushItemPanel", "Push"));
  headless::fight().forcesPushes = true;  // the next map allows pushes
  lookThroughBags();
  EXPECT_EQ(shown(), "Potion");
  setPushVisible(false);  // as a screen with a 3D model does
  EXPECT_EQ(shown(), "");
  setPushVisible(true);
  EXPECT_EQ(shown(), "Potion");
}

TEST_F(Pushes, NothingIsOfferedWhoseButtonWouldRefuse) {
  table(
      "Item",
      "ID Name ItemType DetailedType UseType UseParam1 UseParam2 Level BagType\n"
      "601 Feather 18 0 26 2 7 1 1\n602 Down 18 0 26 2 8 1 1\n51 Boots 50 8 0 0 0 1 31\n"
      "52 Book 2 175 1 0 3 1 1\n");
  table("WingBaseNew", "ID Name Open Consume\n7 Wing 1 [[601,2]]\n8 Later 0 [[602,2]]\n");
  opens({103, 310});
  own(602, 2);
  own(51, 1, BagType::SacredLoose);
  own(52);
  EXPECT_EQ(shown(), "") << "wings that nobody sees yet, a place that isn't there, a shield that is off";
  // The counterpart to the silence above: wing 7 has Open 1 and costs two feathers, so the same
  // kind of item is offered once its wing can be activated. Wing 8 has Open 0.
  own(601, 2);
  EXPECT_EQ(shown(), "Feather");
}

TEST_F(Pushes, StayWhileThePlayerLooksWhereToGetMore) {
  table("Item", "ID Name ItemType UseType FastPush BagType GetWay\n501 Potion 2 1 1 1 [7]");
  table("Jump", "ID OpenAction\n7 182");
  opens({182});
  own(501);
  EXPECT_EQ(shown(), "Potion");
  // Leaves by way 7, which leads to PlayerBasePanel; the offer has to outlast the tips, the list
  // of ways and the jump.
  press("PushItemPanel", "Push/Icon/UIItem/Image1");
  press("ItemTips", "Btn_Get");
  tick();
  press("GainWayPanel", "Btn_Go");
  tick();
  EXPECT_TRUE(isOpen("PlayerBasePanel") && isOpen("PushItemPanel"));
}

TEST_F(Pushes, OfflineTimeComesFromCards) {
  table(
      "Item",
      "ID Name ItemType DetailedType UseType UseParam1 BagType GetWay\n"
      "701 Nap 2 39 30 3600 1 []\n702 Rest 2 39 30 7200 1 [5]\n");
  table("globalSetupText", "ID Param2\nOfftimePush [[3]]\n");
  opens({159});
  remindOfOfflineTime();
  EXPECT_EQ(shown(), "Little offline time is left");
  // With no card in the bags the button shows where to get one; with one that still counts, as
  // below, it sends its use instead.
  press("PushItemPanel", "Push/Btn_Use");
  tick();
  EXPECT_TRUE(isOpen("GainWayPanel"));
  press("GainWayPanel", "Btn_Quit");

  // Two cards for offline time, the first of which has run out.
  receive(msg::GS2U_item_bag_change{1, 50, 0, {{1, 701, 1, 0, 1}, {2, 702, 1}}, {}});
  remindOfOfflineTime();
  EXPECT_EQ(shown(), "Little offline time is left");
  press("PushItemPanel", "Push/Btn_Use");
  EXPECT_EQ(sent<msg::U2GS_UseItem>().m_itemDBID, 2);
}

TEST_F(Game, RemindersComeAfterWhatCanBeUsed) {
  table("Item", "ID Name ItemType UseType FastPush BagType\n501 Potion 2 1 1 1\n");
  table("globalSetupText", "ID Param2\nBagOverPush [[5]]\nOfftimePush [[3]]\n");
  SessionManager::beginSession();
  opens({159, 176});
  remindOfOfflineTime();
  // Asking twice leaves one reminder, as the empty queue further down shows.
  remindOfOfflineTime();
  // One of seven cells is taken, so six are free, one more than the five of BagOverPush, and no
  // reminder of a full bag is due.
  receive(msg::GS2U_item_bag_change{1, 7, 0, {{1, 501, 1}}, {}});
  offerSoon({1, 501, 1});
  EXPECT_EQ(firstPush()->type, PushType::Item);
  dropFirst();
  receive(msg::GS2U_item_bag_change{1, 6, 0, {{1, 501, 2}}, {}});  // only five cells are free now
  for (auto type : {PushType::OfflineTime, PushType::FullBag}) {
    EXPECT_EQ(firstPush()->type, type);
    dropFirst();
  }
  EXPECT_FALSE(firstPush());
  remindOfFullBag();
  EXPECT_EQ(firstPush()->type, PushType::FullBag);
  // Seven empty cells are above the limit of five again, which withdraws the reminder without a
  // dropFirst.
  receive(msg::GS2U_item_bag_change{1, 7, 0, {}, {}});
  EXPECT_FALSE(firstPush()) << "there is room again";
}
