/*
 * Tests a queue of offers that may carry an end time and are taken in turn.
 */
#include "screens/Offers.h"

#include "tests/Game.h"

namespace {

using OffersTest = Game;

TEST_F(OffersTest, EachWaitsUntilItIsTakenOrItsTimeHasPassed) {
  tick();  // the host tells the time
  int ended = 0;
  Offers<std::string> offers;
  offers.add("dance", timer::time() + 30, [&] { ++ended; });
  offers.add("marry");
  offers.add("fight", timer::time() + 60);
  EXPECT_EQ(*offers.first(), "dance");
  // In descending order marry comes before fight and dance.
  offers.sort(std::greater<>());
  EXPECT_EQ(offers.take(), "marry");
  EXPECT_EQ(offers.take([](auto& offer) { return offer == "sing"; }), std::nullopt);
  // The time of dance ends after 30, that of fight after 60.
  tick(31);
  EXPECT_EQ(ended, 1);
  EXPECT_EQ(offers.take(), "fight");
  EXPECT_TRUE(offers.empty());
}

TEST_F(OffersTest, OfFarTooManyTheLastStay) {
  Offers<int> offers;
  // The last 100 are kept, so of 130 the first is 31.
  for (int i = 1; i <= 130; ++i) offers.add(i);
  EXPECT_EQ(*offers.first(), 31);
}

}  // namespace
