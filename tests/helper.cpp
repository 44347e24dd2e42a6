/*
 * Pins down what the text, number and list helpers return, mostly at their edges: empty input,
 * positions out of range, exact halves, and values too large for the result type.
 */
#include "core/helper.h"

#include <gtest/gtest.h>

namespace {

TEST(Texts, Join) {
  // A whole double keeps its ".0", unlike an integer, and large ones turn to exponents. Fourteen
  // significant digits are written, so 0.1 + 0.2 gives 0.3.
  EXPECT_EQ(str("a", 5, ' ', 12.0, ' ', 0.25, ' ', 1e20, ' ', -7.0, true), "a5 12.0 0.25 1e+20 -7.0true");
  EXPECT_EQ(str(INT64_MIN, " ", 0.1 + 0.2, " ", -1.2345678901234567e-300),
            "-9223372036854775808 0.3 -1.2345678901235e-300");
}

TEST(Texts, AreSplitAtAWholeDelimiter) {
  EXPECT_EQ(split("a,,b,", ","), (List<std::string_view>{"a", "", "b", ""}));
  EXPECT_EQ(split("a=>b=c", "=>"), (List<std::string_view>{"a", "b=c"}));
  // Empty text has one empty part, but an empty delimiter gives no parts at all.
  EXPECT_EQ(split("", ","), List<std::string_view>{""});
  EXPECT_TRUE(split("a", "").empty());
}

TEST(Texts, AreCutBetweenCharacters) {
  std::string_view text = "一二三四五";
  // Positions count characters from 1, and negative ones count from the end: 2 to -2 of five is 2
  // to 4.
  EXPECT_EQ(SubStringUTF8(text, 2, -2), "二三四");
  EXPECT_EQ(SubStringUTF8(text, -1), "五");
  EXPECT_EQ(SubStringUTF8(text, 0, 1), "一");
  EXPECT_EQ(SubStringUTF8(text, 4, 9), "四五");
  EXPECT_EQ(SubStringUTF8(text, 3, 2), "");
  EXPECT_EQ(SubStringUTF8(text, 1, 0), "");
  EXPECT_EQ(SubStringUTF8("añ😀b", 2, 3), "ñ😀");
  // ASCII characters count half: 3 * 0.5 + 2 = 3.5.
  EXPECT_EQ(widthSingle("abc一二"), 3.5);
  EXPECT_EQ(SubStringGetTotalIndex(text.substr(0, 4)), 2);  // ends inside a character
  EXPECT_EQ(SubStringUTF8(text.substr(0, 4), 2), text.substr(3, 1));
}

TEST(Numbers, ShortenByTenThousands) {
  EXPECT_EQ(ConvertBigNum(9999), "9999");
  EXPECT_EQ(ConvertBigNum(10000), "1.0万");
  EXPECT_EQ(ConvertBigNum(123456), "12.3万");
  // 9999.9999 rounds up to 10000.0, as the unit is chosen before rounding.
  EXPECT_EQ(ConvertBigNum(99999999), "10000.0万");
  EXPECT_EQ(ConvertBigNum(100000000), "1.0亿");
  EXPECT_EQ(ConvertBigNum(-20000), "-20000");
  EXPECT_EQ(ConvertBigNum(50.0), "50.0");
}

TEST(Numbers, RoundAsTold) {
  EXPECT_EQ(GetPreciseDecimal(2.25, 1), 2.2);  // an exact half
  EXPECT_EQ(GetPreciseDecimal(2.5), 2);
  EXPECT_EQ(GetPreciseDecimal(1e300, 1), 1e300);
  EXPECT_EQ(GetPreciseDecimal_Floor(2.29, 1), 2.2);
  EXPECT_EQ(math::round(2.5), 3);
  // Halves go up, towards zero here, where std::round would give -3.
  EXPECT_EQ(math::round(-2.5), -2);
  EXPECT_EQ(math::floor(1e30), INT64_MAX);
  EXPECT_EQ(math::floor(NAN), 0);
}

TEST(Lists, FindTheStepThatAValueReaches) {
  struct Row {
    int64_t from, price;
  };
  // The rows are out of order on purpose. 15 reaches the row from 10 and costs 200; 0 reaches none
  // and gets the price of the highest row, 300.
  const List<Row> rows{{20, 300}, {1, 100}, {10, 200}};
  for (auto [value, price] : {std::pair(1, 100), {15, 200}, {20, 300}, {25, 300}, {0, 300}})
    EXPECT_EQ(get_match_num_inscript(rows, &Row::from, &Row::price, value), price) << value;
  EXPECT_EQ(get_match_num_inscript(List<Row>(), &Row::from, &Row::price, 5), 0);
}

TEST(Lists, ShuffleKeepsEveryItemAndReachesEveryOrder) {
  std::set<std::vector<int>> orders;
  // Three items have six orders. The chance that 1000 even shuffles miss one is negligible.
  for (int i = 0; i < 1000; ++i) orders.insert(Shuffle(std::vector{1, 2, 3}));
  EXPECT_EQ(orders.size(), 6u);
}

}  // namespace
