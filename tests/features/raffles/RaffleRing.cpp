/*
 * Checks how many steps the frame of a raffle takes to each prize and how long they last.
 */
#include "features/raffles/RaffleRing.h"

#include <gtest/gtest.h>

using namespace layer;

namespace {

// Adds up the steps one by one, since a step's time depends on how many are done.
double length(int64_t leg, int64_t legs, int64_t steps) {
  double seconds = 0;
  for (int64_t done = 0; done < steps; ++done) seconds += RaffleRing::stepSeconds(leg, legs, steps, done);
  return seconds;
}

TEST(RaffleRing, GoesRoundSomeTimesBeforeItStops) {
  using Places = List<int64_t>;
  // The ring has 14 places: 8 to 3 is 9 steps, and two rounds make 37. Of several legs the last
  // goes straight: 3 to 10 takes 7.
  const struct {
    int64_t from;
    Places to, legs;
  } cases[] = {
      {3, {5}, {44}},
      {3, {8}, {33}},
      {8, {3}, {37}},
      {5, {5}, {42}},
      {1, {3}, {44}},
      {2, {10}, {36}},
      {13, {1}, {30}},
      {12, {3, 3, 10}, {33, 28, 7}},
      {3, {5, 5, 2}, {30, 28, 11}}};
  for (const auto& [from, to, legs] : cases)
    EXPECT_EQ(RaffleRing::legs(from, to), legs) << from << " " << to[0];
}

TEST(RaffleRing, SpeedsUpAndSlowsDown) {
  EXPECT_NEAR(length(0, 1, 28), 3.58, 1e-9);
  EXPECT_NEAR(length(0, 1, 30), 3.68, 1e-9);
  EXPECT_NEAR(length(0, 1, 42), 4.28, 1e-9);
  EXPECT_NEAR(length(0, 3, 30) + length(1, 3, 28) + length(2, 3, 11), 3.5, 1e-9);
}

}  // namespace
