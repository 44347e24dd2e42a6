/*
 * Tests the screen on which pieces are chosen and broken down, and the tips that show a single
 * piece. A rule chooses pieces first, the player adds or takes out others, and a press hands their
 * ids to the owner of the screen. BreakDown::tellDone() later reports success, tells what the
 * request gave and lets the rule choose anew. The screen reaches its data through callbacks, so
 * the tests change the bag behind it and announce that with the event ScrapChanged.
 */
#include "shared/screens/BreakDown.h"

#include "schema/GameMessageManager.h"
#include "schema/ItemBagMessage.h"
#include "schema/ItemBags.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/attributes/PropertyList.h"
#include "shared/screens/PieceTips.h"
#include "tests/Game.h"
#include "tests/wayFrom.h"

namespace {

const Screen<BreakDown> ScrapPanel{.path = BreakDown::screen, .name = "ScrapPanel", .chain = 7};

// Read anew through the callback items, so a test can change it while the screen is open.
List<ItemCellData> bag;
List<int64_t> asked, askedTwice;
int64_t usual;  // pieces of lower qualities are chosen by themselves
Callback<> sends;

// Three rings, 100, 101 and 105, of quality 0, 1 and 5.
struct Scrap : Game {
  Scrap() {
    table("Item", "ID\tName\tPriceType\n1\tRing\t[[0,5]]\n2\tDust\t[]");
    text("ItemDropText", "{0} x{1}");
    text("fuwentext25", "Yes");
    text("fuwentext26", "No");
    text("done", "Done");
    text("FLMZText022", "Pick something");
    bag.clear();
    for (int64_t quality : {0, 1, 5})
      bag.push_back({.m_itemId = 1, .m_id = 100 + quality, .quality = quality});
    asked.clear();
    // Chooses the rings of quality 0 and 1, so 100 and 101 are picked when the screen opens.
    usual = 2;
    sends = [] { send(msg::U2GS_UseItem{.m_itemDBID = std::ssize(asked)}); };
    open();
  }
  static void open() {
    ScrapPanel.Open({
        .items = [] { return bag; },
        .changed = "ScrapChanged",
        .preselected = [](const ItemCellData& ring) { return ring.quality < usual; },
        .precious = [](const ItemCellData& ring) { return ring.quality > 3; },
        .warning = [](const ItemCellData& ring) { return str("Quality ", *ring.quality, "?"); },
        .dayMark = "scrap",
        .gives =
            [](const List<int64_t>& ids) {
              // Ten pieces of dust for each ring: the two rings chosen at first show +20.
              return List<ItemCellData>{{.m_itemId = 2, .m_itemNum = std::ssize(ids) * 10}};
            },
        .ask =
            [](const List<int64_t>& ids) {
              asked = ids;
              sends();
            },
        .twiceCosts = [](const List<int64_t>&) { return List<Cost>(); },
        .askTwice = [](const List<int64_t>& ids) { askedTwice = ids; },
    });
  }
  void tap(int64_t index) { press("ScrapPanel", str("Grid/", index, "/Icon/UIItem/Image1")); }
};

TEST_F(Scrap, GoesAsPickedAndSaysWhatItGave) {
  EXPECT_EQ(read("ScrapPanel", "Gains/0/Gain"), "+20");
  press("ScrapPanel", "Btn_Resolve");
  EXPECT_EQ(asked, (List<int64_t>{100, 101}));
  // Only ring 105 is left when the answer comes. The message must still tell the 20 of the
  // request, not the +0 of what is chosen now.
  bag = {bag[2]};
  BreakDown::tellDone("ScrapChanged", "done");
  EXPECT_EQ(floatTexts(), "Done|<color=#FFFFFF>Dust</color> x20");
  EXPECT_EQ(read("ScrapPanel", "Gains/0/Gain"), "+0");
  press("ScrapPanel", "Btn_Resolve");
  EXPECT_EQ(floatTexts(), "Pick something");
  BreakDown::tellDone("ScrapChanged", "done");
  EXPECT_EQ(floatTexts(), "Done") << "it is told once";
}

TEST_F(Scrap, AGlowFliesToTheGainsAndGoesOut) {
  headless::findScreen("ScrapPanel").child("Move").setActive(false);  // as in a prefab
  press("ScrapPanel", "Btn_Resolve");
  BreakDown::tellDone("ScrapChanged", "done");
  EXPECT_TRUE(sees("ScrapPanel", "Move/Fx_UI_fuwenfenjie_2"));
  tick(2);
  EXPECT_FALSE(sees("ScrapPanel", "Move/Fx_UI_fuwenfenjie_2"));
}

TEST_F(Scrap, WhatWasRefusedIsntToldWithTheNext) {
  press("ScrapPanel", "Btn_Resolve");
  // The refusal has to drop the gains remembered for the request, or the next success would claim
  // them.
  receive(msg::GS2U_GenErrorNotify{5});
  // Reading the texts also empties them, so the last check sees only what comes after this.
  floatTexts();
  BreakDown::tellDone("ScrapChanged", "done");
  EXPECT_EQ(floatTexts(), "Done") << "that went by itself";
}

TEST_F(Scrap, WhatIsTurnedAwayIsntToldWithTheLateAnswerOfTheLast) {
  press("ScrapPanel", "Btn_Resolve");
  receive(msg::GS2U_GenErrorNotify{5});  // refuses another request
  tap(0);
  // The first request may still be answered, so this one is turned away. Its 10 dust must not be
  // told with that late answer, and the 20 were dropped with the error, so "Done" stands alone.
  press("ScrapPanel", "Btn_Resolve");
  floatTexts();
  BreakDown::tellDone("ScrapChanged", "done");
  EXPECT_EQ(floatTexts(), "Done");
}

TEST_F(Scrap, OnlyWhatWentIsTold) {
  press("ScrapPanel", "Btn_Resolve");
  tap(0);
  press("ScrapPanel", "Btn_Resolve");                      // held back, as the first request isn't answered
  // Listeners of one event can belong to different bags. This call names another one, so it
  // neither tells the gains nor lets the rule choose again.
  BreakDown::tellDone("ScrapChanged", {}, "another bag");  // with the same event
  EXPECT_EQ(floatTexts(), "");
  EXPECT_EQ(read("ScrapPanel", "Gains/0/Gain"), "+10") << "101 is still chosen";
  // The 20 belong to the request that was sent with both rings; the one held back would have given
  // 10.
  BreakDown::tellDone("ScrapChanged", {});
  EXPECT_EQ(floatTexts(), "<color=#FFFFFF>Dust</color> x20");
}

TEST_F(Scrap, ThePlayerIsAskedAboutPreciousOnesOnceADay) {
  // Takes out 100 and adds 105, which is above quality 3 and therefore needs a confirmation.
  tap(0);
  tap(2);
  press("ScrapPanel", "Btn_Resolve");
  tick();
  EXPECT_EQ(read("NewConfirm", "Content"), "Quality 5?");
  press("NewConfirm", "No");
  EXPECT_EQ(asked, List<int64_t>());

  // Every ring moves up one place in the grid. The choice is kept by id, so 101 and 105 stay
  // picked.
  bag.erase(bag.begin());
  eventHub::emit("ScrapChanged");
  press("ScrapPanel", "Btn_Resolve");
  tick();
  // Ticked before "Yes", this saves the day mark, so the later press goes through without asking.
  toggle("NewConfirm", "Toggle");
  press("NewConfirm", "Yes");
  EXPECT_EQ(asked, (List<int64_t>{101, 105})) << "what was picked stays so while the bag changes";
  asked.clear();
  press("ScrapPanel", "Btn_Resolve");
  EXPECT_EQ(asked, (List<int64_t>{101, 105}));
}

TEST_F(Scrap, WhatThePlayerTookOutStaysOut) {
  tap(1);
  press("ScrapPanel", "Btn_Resolve");
  EXPECT_EQ(asked, List<int64_t>{100});
  bag.erase(bag.begin());
  // The rule chooses again after a success and would take 101, whose quality is below 2. What the
  // player took out stays excluded, so nothing is asked for.
  BreakDown::tellDone("ScrapChanged", "done");
  asked.clear();
  tick(1);
  press("ScrapPanel", "Btn_Resolve");
  EXPECT_EQ(asked, List<int64_t>());
}

TEST_F(Scrap, WhatThePlayerTookOutStaysOutThoughTheirWayLeadsThroughTheSameScreen) {
  tap(1);
  // With this box ticked the ids go to askTwice instead of ask.
  toggle("ScrapPanel", "Double");
  const WayBack way = wayFrom("ScrapPanel");
  way.leave();
  // Opens and closes the same screen for another visit, which must not overwrite the choice that
  // the way back restores.
  open();
  press("ScrapPanel", "Btn_Quit");
  bag.push_back({.m_itemId = 1, .m_id = 110, .quality = 0});
  way.back();
  press("ScrapPanel", "Btn_Resolve");
  EXPECT_EQ(askedTwice, List<int64_t>{100}) << "nor does what came on the way go";
  BreakDown::tellDone("ScrapChanged", "done");
  tick(1);
  press("ScrapPanel", "Btn_Resolve");
  EXPECT_FALSE(contains(askedTwice, 101));
}

TEST_F(Scrap, TheRuleChoosesOnceAndAgainAfterASuccess) {
  tap(1);
  usual = 1;  // the attributes of ring 101 have come, and the rule keeps it now
  bag.push_back({.m_itemId = 1, .m_id = 110, .quality = 0});
  // A changed bag alone doesn't run the rule: 110 would fit it but isn't chosen until tellDone().
  eventHub::emit("ScrapChanged");
  press("ScrapPanel", "Btn_Resolve");
  EXPECT_EQ(asked, List<int64_t>{100}) << "neither what was taken out goes, nor what came since";
  BreakDown::tellDone("ScrapChanged", "done");
  bag.erase(bag.begin());  // the bag may follow the answer
  eventHub::emit("ScrapChanged");
  tick(1);
  // After the success the rule has picked 110. Ring 100 has left the bag, and 101 no longer fits,
  // as its quality 1 isn't below 1.
  press("ScrapPanel", "Btn_Resolve");
  EXPECT_EQ(asked, List<int64_t>{110});
}

const Screen<PieceTips> RingTips{.path = PieceTips::screen, .name = "RingTips", .chain = 8};

TEST_F(Scrap, TipsTellOfAPieceAndTheWornOne) {
  text("BuffAttributeName8", "Luck");
  // Attribute 8 takes its name from the text BuffAttributeName8, and the "+" passed along goes
  // before its value.
  PropertyList attributes{{8, 15}};
  bool worn = false;
  RingTips.Open(
      {.piece =
           {.cell = bag[2],
            .facts = {"Finger", "Order 3"},
            .sections = {{.title = "Base", .lines = Section::attributes(attributes, "+")}}},
       .worn = PieceCard{.cell = bag[0], .isWorn = true},
       .buttons = {{.name = "Wear", .press = [&] { worn = true; }}}});
  EXPECT_EQ(read("RingTips", "TipsNode/Facts/1"), "Order 3");
  EXPECT_EQ(read("RingTips", "TipsNode/Sections/0/Lines/0/Text"), "Luck");
  EXPECT_EQ(read("RingTips", "TipsNode/Sections/0/Lines/0/Value"), "+15");
  EXPECT_TRUE(sees("RingTips", "TipsNode2/Worn"));
  press("RingTips", "Wear");
  tick();
  EXPECT_TRUE(worn);
  EXPECT_FALSE(isOpen("RingTips"));
  // Without a worn piece the second card must vanish, although the last opening showed it.
  RingTips.Open({.piece = {.cell = bag[2]}});
  EXPECT_FALSE(sees("RingTips", "TipsNode2"));
  const Node tips = headless::findScreen("RingTips");
  // Moves the card by hand, as a layout would; opening again must place the buttons by where the
  // card is then.
  tips.child("TipsNode").setPosition({.x = 9});
  RingTips.Open({.piece = {.cell = bag[2]}});
  EXPECT_EQ(tips.child("Buttons").position().x, 9) << "the buttons stand beside the card";
}

TEST_F(Scrap, OnlyFreeThingsWithAPriceAreSold) {
  WayBack way;
  List<TipsButton> buttons;
  addMarketButton(buttons, 100, 1, false, way);
  EXPECT_TRUE(buttons.empty()) << "the market is closed";
  ServerSwitchManager::setSwitch(44, true);
  // The market needs both the switch and this function before a button can appear.
  opens({129});
  // Refused because the flag says the piece isn't free; the next call because item 2 has an empty
  // price list.
  addMarketButton(buttons, 100, 1, true, way);
  addMarketButton(buttons, 100, 2, false, way);
  EXPECT_TRUE(buttons.empty());
  addMarketButton(buttons, 100, 1, false, way);
  EXPECT_EQ(buttons.size(), 1);
}

}  // namespace
