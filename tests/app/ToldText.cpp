/*
 * Checks how tells() finds an expected text in what was told, with words in braces for numbers and
 * "..." for a gap.
 */
#include "app/ToldText.h"

#include <gtest/gtest.h>

#include <utility>

using namespace layer;

namespace {

TEST(ToldText, WordsStandForNumbersAndGaps) {
  constexpr std::string_view told =
      "The arena\n  Fights left: 3\n\n> fight\n* Coins +12\n  Fights left: 2, score 12/40\n";
  // Line breaks and indents count as one space. {less}, {more}, {other} and {same} compare with
  // the number before: 3, then 2 is less. {same} without an earlier number fails.
  const std::pair<const char*, bool> cases[] = {
      {"The arena Fights left: 3", true},
      {"Fights left: 4", false},
      {"Fights left: {number} ... Fights left: {less}", true},
      {"Fights left: {number} ... Fights left: {more}", false},
      {"Fights left: {number} ... Fights left: {other}", true},
      {"Coins +{number} ... score {same}/", true},
      {"Coins +{some} ... score {number}/{same}", false},
      {"score {same}/", false},
      {"score 12 ... The arena", false},
      {"left: {some}, score", true},  // not the first number behind "left:"
      {"Coins +1 ... left", true}};
  for (const auto& [expected, isTold] : cases) EXPECT_EQ(tells(told, expected), isTold) << expected;
  // {some} doesn't stand for zero.
  EXPECT_FALSE(tells("Fights left: 0", "Fights left: {some}"));
  EXPECT_TRUE(tells("", ""));
}

}  // namespace
