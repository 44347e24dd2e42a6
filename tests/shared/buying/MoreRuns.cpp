/*
 * Checks the window that sells further runs: its price, the highest count it allows and the
 * request or callback that buying leads to. The fixture loads one price ladder and gives the
 * player bound diamonds (currency 0) and diamonds (currency 11). Tests open the window with what
 * was already bought and what is left, press its buttons and read the price back. The window also
 * has to follow news that arrives while it is open.
 */
#include "shared/buying/MoreRuns.h"
#include "core/eventHub.h"
#include "schema/BossHuntManager.h"
#include "schema/DungeonManager.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerValueManager.h"
#include "shared/start/SessionManager.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"
#include "tests/tapAgain.h"

namespace {

struct Buying : Game {
  Buying() {
    SessionManager::beginSession();
    // Ladder 5 asks 10, then 20 of currency 0, then 40 of currency 11. Runs past the third step
    // cost the same as the third.
    table("ConsumptionTime", "ID Step CostCurrType CostCurrCons\n5 1 0 10\n5 2 0 20\n5 3 11 40");
    text("today_number", "{0} left");
    text("one_number", "{0} more");
  }
  void owns(int64_t boundDiamonds, int64_t diamonds) {
    receive(msg::GS2U_currency_list{.m_currencyList = {{0, boundDiamonds}, {11, diamonds}}});
  }
  std::string count() { return read("BuyNumber", "AddValue/Image/Text"); }
  std::string cost() { return read("BuyNumber", "CostGold/Image/Text"); }
};

TEST_F(Buying, EachPurchaseCostsTheNextStepOfTheLadder) {
  owns(100, 0);
  MoreRuns::MoreRunsPanel.Open(
      {.priceLadder = 5, .title = "Entries", .bought = 1, .left = 4, .dungeonId = 77});
  EXPECT_EQ(read("BuyNumber", "Tips"), "4 left");
  EXPECT_EQ(cost(), "<color='green'>20</color>");
  press("BuyNumber", "AddButton");
  press("BuyNumber", "AddButton");
  // One run was bought before, so three more cost 20 + 40 + 40 = 100. A fourth would make 140,
  // more than the player has.
  EXPECT_EQ(cost(), "<color='green'>100</color>");
  press("BuyNumber", "AddButton");
  EXPECT_EQ(count(), "3") << "a fourth one is too dear";
  press("BuyNumber", "BuyBtn");
  auto request = sent<msg::U2GS_BuyDungeonCount>();
  EXPECT_EQ(request.m_dungeonID, 77);
  EXPECT_EQ(request.m_count, 3);
  EXPECT_FALSE(isOpen("BuyNumber"));

  MoreRuns::MoreRunsPanel.Open(
      {.priceLadder = 5, .bought = 9, .left = 1, .kind = MoreRuns::Kind::storyFights});
  EXPECT_EQ(cost(), "<color='green'>40</color>") << "the last step goes on";
}

TEST_F(Buying, WhoeverTapsSixTimesAtOnceHasCountedSix) {
  owns(1000, 0);
  MoreRuns::MoreRunsPanel.Open({.priceLadder = 5, .left = 9, .dungeonId = 77});
  tapAgain("BuyNumber", "bgBox/PanelSite/BuyBtn");
  EXPECT_TRUE(isOpen("BuyNumber")) << "nobody has read the price";
  for (int taps = 0; taps < 6; ++taps) tapAgain("BuyNumber", "bgBox/PanelSite/ShowInfo/AddValue/AddButton");
  // The window starts at 1 and six taps add 6. The cost of 230 and the 9 runs left both allow it,
  // so no tap may be lost.
  EXPECT_EQ(count(), "7");
}

TEST_F(Buying, TheMostIsWhatThePlayerCanPay) {
  owns(15, 20);
  // The huge number left makes money the sole limit: two runs cost 10 + 20 = 30 out of 15 + 20,
  // and a third would bring it to 70. Bound diamonds go first, which leaves 15 to be paid in
  // diamonds.
  MoreRuns::MoreRunsPanel.Open(
      {.priceLadder = 5, .left = 1'000'000'000'000, .kind = MoreRuns::Kind::bossMapTimes});
  press("BuyNumber", "Most");
  EXPECT_EQ(count(), "2");
  EXPECT_EQ(read("BuyNumber", "m_ExCost/CostText"), "15") << "diamonds make up for the rest";
  press("BuyNumber", "BuyBtn");
  EXPECT_EQ(sent<msg::U2GS_RequestBuyCMMapTimes>().m_buyTimes, 2);
}

TEST_F(Buying, RunsThatCostDiamondsArePaidWithDiamonds) {
  owns(1000, 79);
  int64_t bought = 0;
  MoreRuns::MoreRunsPanel.Open(
      {.priceLadder = 5, .bought = 2, .left = 4, .buy = [&](int64_t count) { bought = count; }});
  // The 1000 bound diamonds don't help with this step, and 79 diamonds pay for one run at 40.
  press("BuyNumber", "AddTenButton");
  EXPECT_EQ(count(), "1") << "40 each";
  press("BuyNumber", "BuyBtn");
  EXPECT_EQ(bought, 1);
  MoreRuns::MoreRunsPanel.Open({.priceLadder = 5, .bought = 1, .left = 4, .buy = [](int64_t) {}});
  press("BuyNumber", "AddButton");
  // When the runs fall on steps of different currencies, each currency gets its own sum behind its
  // icon.
  EXPECT_EQ(
      cost(),
      "<color='green'><Item size=30 style=1 cfgid=1000>20 <Item size=30 style=1 cfgid=1011>40</color>");
  owns(1000, 39);
  MoreRuns::MoreRunsPanel.Open(
      {.priceLadder = 5, .bought = 2, .left = 4, .buy = [&](int64_t) { ADD_FAILURE(); }});
  EXPECT_EQ(cost(), "<color='red'>40</color>");
  unseen([] { eventHub::emit("NewDay"); });
  EXPECT_FALSE(isOpen("BuyNumber")) << "they may be free by now";
}

TEST_F(Buying, ThePriceFollowsWhatIsCountedMeanwhile) {
  owns(100, 100);
  int64_t today = 0, bought = 0;
  // This hides the fixture's count() inside the test, which is why that one is called through
  // this.
  auto count = [&](int64_t now) {
    today = now;
    owns(100, 100);  // any news makes the window count anew
    tick();
  };
  MoreRuns::MoreRunsPanel.Open(
      {.priceLadder = 5,
       .left = 3,
       .boughtByNow = [&] { return today; },
       .buy = [&](int64_t n) { bought = n; }});
  press("BuyNumber", "AddButton");
  press("BuyNumber", "AddButton");
  EXPECT_NE(cost().find("cfgid=1011>40"), std::string::npos) << cost();
  // A run bought elsewhere lowers what is left from 3 to 2 and cuts the count to match. Prices
  // move on to the second step, so a single run costs 20 instead of 10.
  count(1);
  EXPECT_EQ(read("BuyNumber", "Tips"), "2 left");
  EXPECT_EQ(this->count(), "2");
  press("BuyNumber", "ReduceButton");
  EXPECT_EQ(cost(), "<color='green'>20</color>");
  press("BuyNumber", "BuyBtn");
  EXPECT_EQ(bought, 1);

  MoreRuns::MoreRunsPanel.Open(
      {.priceLadder = 5, .bought = 1, .left = 1, .boughtByNow = [&] { return today; }});
  // One was bought before opening and two are by now, so the one run that was left is gone and the
  // window closes.
  count(2);
  EXPECT_FALSE(isOpen("BuyNumber")) << "none is left";
}

TEST_F(Buying, NothingIsBoughtWithoutMoneyOrPrice) {
  owns(3, 3);
  MoreRuns::MoreRunsPanel.Open({.priceLadder = 5, .left = 4});
  EXPECT_EQ(cost(), "<color='red'>10</color>");

  int64_t finished = 0;
  auto finish = eventHub::subscribe("ioc_buynumberfinish", [&] { ++finished; });
  press("BuyNumber", "BuyBtn");
  EXPECT_EQ(floatTexts(), "You don't have enough diamonds.");
  EXPECT_FALSE(isOpen("BuyNumber"));
  // The finish event comes even though nothing was bought.
  EXPECT_EQ(finished, 1);

  owns(100, 100);
  MoreRuns::MoreRunsPanel.Open({.priceLadder = 5, .left = 0});
  // With no runs left the press itself fails, and the window has to be closed with its cancel
  // button.
  EXPECT_THROW(press("BuyNumber", "BuyBtn"), std::exception) << "none is left";
  press("BuyNumber", "CancelBtn");

  MoreRuns::MoreRunsPanel.Open({.priceLadder = 6, .left = 4});
  EXPECT_TRUE(logged("there is no price ladder 6"));
  EXPECT_FALSE(isOpen("BuyNumber"));
  EXPECT_TRUE(sentNothing());
}

}  // namespace
