/*
 * Checks the helpers for texts, numbers, bit fields, record texts and step tables, mostly by lists
 * of inputs with the results they must give. The tests share no fixture and don't depend on each
 * other. Just the one for numerals starts the layer, because the words it expects come from texts
 * that it sets first.
 */
#include "core/textAndNumbers.h"

#include <gtest/gtest.h>

#include "core/bits.h"
#include "core/recordText.h"
#include "core/start.h"
#include "headless/Texts.h"
#include "schema/MSG_LS2GS.h"
#include "schema/MSG_LS2User.h"
#include "screens/numberWords.h"

using namespace layer;

namespace {

TEST(Texts, Join) {
  EXPECT_EQ(str("a", 5, ' ', 12.0, ' ', 0.25, ' ', 1e20, ' ', -7.0, true), "a5 12.0 0.25 1e+20 -7.0true");
  // Reals keep 14 significant digits, so the sum reads 0.3 and not 0.30000000000000004.
  EXPECT_EQ(
      str(INT64_MIN, " ", 0.1 + 0.2, " ", -1.2345678901234567e-300),
      "-9223372036854775808 0.3 -1.2345678901235e-300");
}

TEST(Texts, AreSplitAtAWholeDelimiter) {
  EXPECT_EQ(split("a,,b,", ","), (List<std::string_view>{"a", "", "b", ""}));
  EXPECT_EQ(split("a=>b=c", "=>"), (List<std::string_view>{"a", "b=c"}));
  // An empty text still has one piece, the empty one, while an empty delimiter gives no pieces at
  // all.
  EXPECT_EQ(split("", ","), List<std::string_view>{""});
  EXPECT_TRUE(split("a", "").empty());
}

TEST(Texts, AreCutBetweenCharacters) {
  std::string_view text = "一二三四五";
  // Positions count characters from 1 and include both ends; negative ones count from the end, so
  // -2 is the fourth of five. A start of 0 acts as 1, and an end past the text is cut back to it.
  EXPECT_EQ(substring(text, 2, -2), "二三四");
  EXPECT_EQ(substring(text, -1), "五");
  EXPECT_EQ(substring(text, 0, 1), "一");
  EXPECT_EQ(substring(text, 4, 9), "四五");
  EXPECT_EQ(substring(text, 3, 2), "");
  EXPECT_EQ(substring(text, 1, 0), "");
  EXPECT_EQ(substring(text, 1, -7), "");
  EXPECT_EQ(substring("añ😀b", 2, 3), "ñ😀");
  // ASCII letters count half and the Chinese ones whole: 3 * 0.5 + 2 = 3.5.
  EXPECT_EQ(displayWidth("abc一二"), 3.5);
  EXPECT_EQ(characterCount(text.substr(0, 4)), 2);  // the text ends inside a character
  // Four bytes are one whole character of three bytes and the first byte of the next, which counts
  // as a character of its own.
  EXPECT_EQ(substring(text.substr(0, 4), 2), text.substr(3, 1));
}

TEST(Numbers, ShortenByTenThousands) {
  EXPECT_EQ(shortNumber(9999), "9999");
  EXPECT_EQ(shortNumber(10000), "10k");
  EXPECT_EQ(shortNumber(123456), "123k");
  // The unit is chosen before rounding: the number is below 100000000, so it stays in thousands,
  // and 99999.999 of them round to 100000.
  EXPECT_EQ(shortNumber(99999999), "100000k");
  EXPECT_EQ(shortNumber(100000000), "100M");
  EXPECT_EQ(shortNumber(-20000), "-20000");
  EXPECT_EQ(shortNumber(50.0), "50.0");
}

TEST(Numbers, TellHowManyItTakes) {
  for (auto [whole, each, count] :
       {std::array{7, 3, 3}, {6, 3, 2}, {1, 3, 1}, {0, 3, 0}, {-4, 3, 0}, {7, 0, 0}, {7, -1, 0}})
    EXPECT_EQ(math::howMany(whole, each), count) << whole << " by " << each;
  // Rounding up by adding to the dividend first would overflow here.
  EXPECT_EQ(math::howMany(INT64_MAX, 2), INT64_MAX / 2 + 1);
}

TEST(Numbers, SharesOfThemAreWholeWhereTheyComeOutEven) {
  // Parts are ten-thousandths, so 11500 of 220 is 253. The comparison is exact: multiplying 100 by
  // 0.29 in floating point gives 28.999999999999996, which would fail.
  for (auto [value, part, share] :
       {std::tuple(220.0, 11500, 253.0),
        {100, 2900, 29},
        {100, 11500, 115},
        {50, 23000, 115},
        {500, 9300, 465},
        {12.5, -10000, -12.5},
        {9e12 + 7, 10000, 9e12 + 7}})
    EXPECT_EQ(math::share(value, part), share) << value << " by " << part;
}

TEST(Numbers, RoundAsTold) {
  EXPECT_EQ(rounded(2.25, 1), 2.2);  // an exact half
  // rounded() takes a half to the even neighbour, whereas math::round takes it upwards, also below
  // zero.
  EXPECT_EQ(rounded(2.5), 2);
  EXPECT_EQ(rounded(1e300, 1), 1e300);
  EXPECT_EQ(math::round(2.5), 3);
  EXPECT_EQ(math::round(-2.5), -2);
  // Results are 64-bit integers, so a real beyond their range ends at the limit, and NaN becomes
  // 0.
  EXPECT_EQ(math::floor(1e30), INT64_MAX);
  EXPECT_EQ(math::floor(NAN), 0);
}

TEST(Numbers, AreWrittenInWordsAndLetters) {
  init_script();
  const std::string_view digits[] = {"零", "一", "二", "三", "四", "五", "六",
                                     "七", "八", "九", "十", "百", "千"};
  // Keys 7 to 17 hold the words for 0 to 10; 18 and 19 hold hundred and thousand.
  for (int i = 0; i < 13; ++i) headless::setText(str("YYHD_hdzk", 7 + i), digits[i]);
  // A skipped place is read as one zero, as in 105 and 1005, but zeros at the end are silent. Ten
  // to nineteen drop the leading one, which 115 keeps. 10000 is past the range.
  for (auto [number, text] :
       {std::pair(0, "零"),
        {7, "七"},
        {10, "十"},
        {15, "十五"},
        {20, "二十"},
        {105, "一百零五"},
        {115, "一百一十五"},
        {1005, "一千零五"},
        {1050, "一千零五十"},
        {1500, "一千五百"},
        {2000, "二千"},
        {9999, "九千九百九十九"},
        {10000, "Uppercase Error"}})
    EXPECT_EQ(numberWords::chineseNumeral(number), text);
  for (auto [number, text] : {std::pair(14, "XIV"), {949, "CMXLIX"}, {4000, "MMMM"}, {0, ""}})
    EXPECT_EQ(numberWords::romanNumeral(number), text);

  constexpr std::string_view keys[] = {"", "YYHD_hdzk8"};
  EXPECT_EQ(textAt(keys, 1), "一");
  EXPECT_EQ(textAt(keys, 0), "");
  EXPECT_EQ(textAt(keys, 2), "");
}

TEST(Numbers, HoldFlagsAndCounters) {
  EXPECT_TRUE(bit::isBitSet(8, 3));
  EXPECT_FALSE(bit::isBitSet(8, 32));
  EXPECT_FALSE(bit::isBitSet(-1, 0));
  constexpr int64_t camp = 7 << 16 | 3;
  // Starts count from 1, unlike those of isBitSet: 17 with a length of 16 takes the upper half. A
  // range that leaves the 32 bits gives 0, as 18 with 16 would end at bit 33.
  EXPECT_EQ(bit::numberInBits(camp, 17, 16), 7);
  EXPECT_EQ(bit::numberInBits(camp, 1, 16), 3);
  EXPECT_EQ(bit::numberInBits(0xABCD, 9, 8), 0xAB);
  EXPECT_EQ(bit::numberInBits(2, 1, 1), 1);  // with a length of 1, the lowest bit is 0
  EXPECT_EQ(bit::numberInBits(UINT32_MAX, 1, 32), UINT32_MAX);
  EXPECT_EQ(bit::numberInBits(UINT32_MAX, 18, 16), 0);
  EXPECT_EQ(bit::numberInBits(UINT32_MAX, 0, 4), 0);
}

TEST(Records, AreWrittenAsDataTexts) {
  const msg::LS2GS_sendItemToPlayer record{
      .m_title = "a\n\"b\"",
      .m_coin_list = {{.m_money_type = 1, .m_money_num = 500}},
      .m_player_list = {7, 8}};
  EXPECT_EQ(
      normalizedText(record, "return "),
      "return "
      "{m_title=\"a\\\n\\\"b\\\"\",m_content=\"\",m_coin_list={[1]={m_money_type=1,m_money_num=500,},},"
      "m_player_list={[1]=7,[2]=8,},m_item_List={},}");
  EXPECT_EQ(normalizedText(msg::U2LS_Login{.m_accessToken = "hush"}).find("hush"), std::string::npos);
}

TEST(Records, ReadBackWhatAnotherVersionWrote) {
  // Unknown fields are skipped, even nested ones. A real goes into an integer field if it is
  // whole, as 5.0 is; 5.5 makes the whole read fail.
  msg::LS2GS_sendItemToPlayer record;
  EXPECT_TRUE(readNormalized(
      "return {m_title=\"Hi\",m_new={m_a=1,m_b={[1]={m_c=2,},},},"
      "m_coin_list={[1]={m_money_num=5.0,m_more=1,},[2]={m_money_type=3,},},}",
      {{record.type.shape, &record}}));
  EXPECT_EQ(record.m_title, "Hi");
  ASSERT_EQ(record.m_coin_list.size(), 2);
  EXPECT_EQ(record.m_coin_list[0].m_money_num, 5);
  EXPECT_EQ(record.m_coin_list[1].m_money_type, 3);
  EXPECT_FALSE(
      readNormalized("return {m_coin_list={[1]={m_money_num=5.5,},},}", {{record.type.shape, &record}}));
}

TEST(Records, ValuesComeBackFromTheirTexts) {
  // An octal escape has at most three digits, so \0017 is byte 1 followed by the digit 7. Writing
  // that byte must not let the digit run into its escape.
  const Value value =
      Value::Values{5, -2.5, 12.0, true, "say \"hi\"\\\n\0017\t", Value::Values{}, Value::Values{1}};
  std::string text = serialize(value);
  EXPECT_EQ(serialize(unserialize(text)), text);
  EXPECT_EQ(unserialize(text).list()[4], value.list()[4]);
  EXPECT_TRUE(unserialize(text).list()[2].isReal());
  EXPECT_EQ(serialize(Value::Values{7, "a"}), "{\n[1]=7,\n[2]=\"a\",\n}");
  EXPECT_EQ(serialize(unserialize("{[2]=7,[4]=8,}")), "{\n[2]=7,\n[4]=8,\n}");
  EXPECT_THROW(serialize(Value::object(5)), std::invalid_argument);
}

TEST(Records, OnlyDataIsRead) {
  // A million open levels must be refused too, without using up the stack.
  std::string deep;
  for (int i = 0; i < 1000000; ++i) deep += "{[1]=";
  for (std::string_view text : std::initializer_list<std::string_view>{
           "", "print(1)", "5+5", "{[1]=f(),}", "{[0]=1,}", "{[2]=1,[1]=1,}", "{[9999]=1,}",
           "{[800]=1,[1600]=1,}", "{[1]=1", "\"open", "\"\\999\"", "1 2", "\"\\n\"", deep})
    EXPECT_TRUE(unserialize(text).empty()) << text.substr(0, 20);
}

TEST(Lists, FindTheStepThatAValueReaches) {
  struct Row {
    int64_t from, price;
  };
  // The rows are unsorted on purpose: 15 gets the price of the highest start not above it, 10. A
  // value below every start gets 300, not the price of the lowest row.
  const List<Row> rows{{20, 300}, {1, 100}, {10, 200}};
  for (auto [value, price] : {std::pair(1, 100), {15, 200}, {20, 300}, {25, 300}, {0, 300}})
    EXPECT_EQ(resultOfStep(rows, &Row::from, &Row::price, value), price) << value;
  EXPECT_EQ(resultOfStep(List<Row>(), &Row::from, &Row::price, 5), 0);
}

}  // namespace
