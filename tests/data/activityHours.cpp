/*
 * Compares opening hours kept in two tables, then looks for battles that overlap. Both tests take
 * row 1 of an activity from FunctionForeData. The first holds it against the setup texts, the
 * second against the rows of the other battles.
 */
#include "host/Setup.h"
#include "schema/FunctionFore.h"
#include "tests/Game.h"

namespace {

using ScriptCallHost::GetGlobalSetupTextParam2;
using Data = Game;

// Some screens read their hours from the table globalSetupText, but the calendar and the servers from
// FunctionFore.
TEST_F(Data, HasTheSameHoursInTheSetupAsInTheSchedule) {
  const std::tuple<int64_t, const char*, const char*> cases[] = {
      {69, "ManorActionOpenAndCloseTime", "ManorWarOpenDay"},
      {111, "HeavenOpenTime", "HeavenOpenDay"},
      {186, "GuildDefense_OpenTime", "GuildDefense_OpenWeek"}};
  for (auto [function, hours, days] : cases) {
    const auto row = FunctionForeData.Get(key(function, 1));
    ASSERT_TRUE(row) << function;
    EXPECT_EQ(GetGlobalSetupTextParam2(hours)[0], (List<int64_t>{row->TimeStart, row->TimeEnd})) << hours;
    std::set<int64_t> open;
    for (const int64_t day : GetGlobalSetupTextParam2(days)[0]) open.insert(day ? day : 7);  // 0 is Sunday
    EXPECT_EQ(open, std::set<int64_t>(row->Week.begin(), row->Week.end())) << days;
  }
  EXPECT_EQ(
      ScriptCallHost::GetGlobalSetupParam("ManorWarOpenTime"), FunctionForeData.Get(key(69, 1))->TimeStart);
}

// No two battles of guilds and realms are at the same time.
TEST_F(Data, LetsNobodyMissABattleForAnother) {
  constexpr int64_t battles[] = {78, 69, 189, 101, 283};
  for (const int64_t one : battles)
    for (const int64_t other : battles) {
      if (one >= other) continue;
      const auto &first = *FunctionForeData.Get(key(one, 1)), &second = *FunctionForeData.Get(key(other, 1));
      // The end doesn't belong to the span: a battle may start at the very time another ends.
      if (first.TimeStart >= second.TimeEnd || second.TimeStart >= first.TimeEnd) continue;
      // Each list of weekdays is compared with its own kind, so a day in the Week of one and the
      // WeekUnite of the other is no clash.
      for (const auto days : {&FunctionForeRow::Week, &FunctionForeRow::WeekUnite})
        for (const int64_t day : first.*days)
          EXPECT_FALSE(contains(second.*days, day)) << one << " and " << other << " on weekday " << day;
    }
}

}  // namespace
