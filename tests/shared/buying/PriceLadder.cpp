/*
 * Checks how a price is looked up per purchase step, written as text and paid. The tests fill the
 * config table or the player's purse and bag, call the ladder, and compare the costs or the calls
 * of the callbacks. Currencies appear in costs as item ids, 1000 plus the currency's number.
 */
#include "shared/buying/PriceLadder.h"

#include "shared/growth/Growth/Cost.h"
#include "tests/Game.h"

namespace {

struct Ladder : InGame {};

TEST_F(Ladder, EachStepHasItsPriceAndTheLastOneGoesOn) {
  table(
      "ConsumptionTime", "ID Step CostCurrType CostCurrCons\n24 1 0 10\n24 2 0 15\n24 5 11 7\n9 3 0 1000\n");
  using PriceLadder::price, PriceLadder::Costs;
  EXPECT_EQ(price(24, 0), (Costs{{1000, 10}}));
  // One was bought before, so the next four are numbers 2 to 5: three at step 2's price, 3 x 15 =
  // 45, and one at step 5's, 7 of currency 11.
  EXPECT_EQ(price(24, 1, 4), (Costs{{1000, 45}, {1011, 7}}));
  EXPECT_EQ(price(24, 900, 3), (Costs{{1011, 21}}));
  EXPECT_EQ(price(24, -5, 1), (Costs{{1000, 10}}));
  EXPECT_EQ(price(24, 1, 0), Costs{});
  EXPECT_EQ(price(8, 0, 2), Costs{});
}

TEST_F(Ladder, OnlyWhatIsAskedForIsNamed) {
  EXPECT_EQ(PriceLadder::text({{1000, 20}, {1011, 0}}), "<Item size=30 style=1 cfgid=1000>20");
  EXPECT_EQ(PriceLadder::text({{1011, 0}}), "nothing");
}

TEST_F(Ladder, DiamondsPayForBoundOnesOnlyBesideWhatElseTheyPayFor) {
  int paid = 0;
  const PriceLadder::Costs costs{{1000, 20}, {1011, 7}};
  money(0, 15);
  money(11, 11);
  // Of the 20 bound ones 15 are there, so 5 diamonds must fill in beside the 7 asked for anyway:
  // 12 in all, one more than the player has.
  PriceLadder::pay(costs, [&] { ++paid; }, {});
  tick();
  EXPECT_TRUE(isOpen("GainWayPanel")) << "one diamond short";
  money(11, 12);
  PriceLadder::pay(costs, [&] { ++paid; }, {});
  EXPECT_EQ(paid, 0) << "asks first";
  money(0, 20);
  PriceLadder::pay(costs, [&] { ++paid; }, {});
  EXPECT_EQ(paid, 1);
  PriceLadder::pay({{1000, -20}}, [&] { ++paid; }, {});
  EXPECT_EQ(paid, 1) << "miscalculated";
  PriceLadder::pay({}, [&] { ++paid; }, {});
  EXPECT_EQ(paid, 2);
}

TEST_F(Ladder, APriceOfSeveralThingsIsPaidWhole) {
  money(0, 20);
  own(2001, 2);
  List<int64_t> missing;
  int paid = 0;
  auto pays = [&] {
    payOrElse({{1000, 20}, {2001, 3}}, [&] { ++paid; }, [&](int64_t item) { missing.push_back(item); });
  };
  pays();
  EXPECT_EQ(missing, List<int64_t>{2001});
  own(2001, 3);
  pays();
  EXPECT_EQ(paid, 1);
  money(0, 19);
  pays();
  EXPECT_EQ(missing, (List<int64_t>{2001, 1000}));
}

}  // namespace
