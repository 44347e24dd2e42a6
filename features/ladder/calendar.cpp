/*
 * Derives a season's dates from its start: the end of the regular stage, the knockout rounds later
 * in that week and the start of the next season. Everything hangs on the last week that lastWeek()
 * finds for a month, from which LastWeek::day() counts weekdays. Nothing is stored, so each call
 * reads the season and the setup anew. Weekdays run from Monday, 1, to Sunday, 7, and times within
 * a day are in seconds.
 */
#include "core/timer.h"
#include "features/ladder/LadderManager.h"
#include "host/Setup.h"

// The times of a season. All of them are worked out from the season's start and the setup.
namespace layer::LadderManager {
namespace {

// The week of a month in which the regular stage ends: the last one in which the weekday for
// that still belongs to the month.
struct LastWeek {
  // The month can be 0 or 13 when a neighbouring month is asked for; timeOf() is relied on to
  // carry it into the right year.
  int64_t year = 0, month = 0, monday = 0;
  double day(int64_t weekday, int64_t second = 0) const {
    return timer::timeOf({.year = year, .month = month, .day = monday + weekday - 1, .sec = second});
  }
  // The week counts until its Sunday or until the month's end, whichever is later.
  bool holds(double time) const {
    const double nextMonth = timer::timeOf({.year = year, .month = month + 1, .day = 1});
    // Day 8 is the Monday after. If the week starts on the 26th of a month with 31 days, it holds
    // through Sunday the 1st; if it starts on the 22nd, through the 31st.
    return day(1) <= time && time < std::max(day(8), nextMonth);
  }
};

int64_t regularEndDay() { return ScriptCallHost::GetGlobalSetupParam("LMatch1v1_PeakStart"); }

LastWeek lastWeek(int64_t year, int64_t month) {
  // Day 0 of the following month is the last day of this one.
  const double lastDay = timer::timeOf({.year = year, .month = month + 1, .day = 0});
  const int64_t weekday = timer::dayOfWeek(lastDay);
  const int64_t monday = timer::localDate(lastDay).day - weekday + 1;
  // With the regular end on weekday 5, a month ending on Wednesday the 31st has its last Monday on
  // the 29th, but its Friday is in the next month, so the week of the 22nd is taken.
  return {year, month, weekday < regularEndDay() ? monday - 7 : monday};
}

double firstDay(int64_t year, int64_t month, int64_t weekday) {
  const int64_t first = timer::dayOfWeek(timer::timeOf({.year = year, .month = month, .day = 1}));
  // If the 1st is a Thursday and a Monday is wanted, (1 - 4 + 7) % 7 = 4 leads to the 5th. Adding
  // 7 keeps the remainder from being negative.
  return timer::timeOf({.year = year, .month = month, .day = 1 + (weekday - first + 7) % 7});
}

}  // namespace

std::optional<KnockoutDay> knockoutDay(int64_t day) {
  using ScriptCallHost::GetGlobalSetupTextParam2;
  const auto& days = GetGlobalSetupTextParam2(day == 1 ? "LMatch1v1_Peak1" : "LMatch1v1_Peak2");
  const auto& times = GetGlobalSetupTextParam2(day == 1 ? "LMatch1v1_Time1" : "LMatch1v1_Time2");
  // Rows too short for the fixed positions read below count as no knockout day, so callers must
  // check the result.
  if (days.empty() || days[0].size() < 3 || times.empty() || times[0].size() < 8) return {};
  const auto& time = times[0];
  return KnockoutDay{
      .weekday = days[0][0],
      .starts = {time[0], time[1], time[2]},
      .closes = days[0][2],
      .betsOpen = time[7],
      .ready = time[3],
      .game = time[4],
      .pause = time[5],
      .result = time[6]};
}

Calendar calendar() {
  const auto now = season();
  return now ? calendarFrom(double(now->m_start_time)) : Calendar();
}
Calendar calendarFrom(double seasonStart) {
  const auto start = timer::localDate(seasonStart);
  const LastWeek week = lastWeek(start.year, start.month), next = lastWeek(start.year, start.month + 1);

  constexpr int64_t regularEndTime = 23 * 3600 + 1800;  // 23:30
  Calendar calendar{
      .start = seasonStart,
      .regularEnd = week.day(regularEndDay(), regularEndTime),
      .nextStart =
          firstDay(start.year, start.month + 1, ScriptCallHost::GetGlobalSetupParam("LMatch1v1_Start")),
      .nextRegularEnd = next.day(regularEndDay())};
  constexpr int64_t roundsOfDay = 3;
  for (int64_t day : {1, 2})
    if (const auto peak = knockoutDay(day)) {
      // Day 1 fills places 0 to 2 and day 2 places 3 to 5. Without setup for a day its places keep
      // their initial value.
      for (int64_t i = 0; i < roundsOfDay; ++i)
        calendar.rounds[(day - 1) * roundsOfDay + i] = week.day(peak->weekday, peak->starts[i]);
      if (day == 1) calendar.betsOpen = week.day(peak->weekday, peak->betsOpen);
    }
  return calendar;
}

int64_t month() {
  const auto now = season();
  return now ? timer::localDate(double(now->m_start_time)).month : 0;
}

bool isLastWeek() {
  const auto today = timer::localDate();
  // Last month is asked too, as its week can reach into the first days of this one.
  return lastWeek(today.year, today.month).holds(timer::time()) ||
         lastWeek(today.year, today.month - 1).holds(timer::time());
}

bool isKnockoutDay(int64_t weekday) { return weekday > regularEndDay() && isLastWeek(); }

std::optional<OpenWindow::Hours> knockoutHours(int64_t weekday) {
  for (int64_t day : {1, 2})
    if (const auto peak = knockoutDay(day); peak && peak->weekday == weekday)
      return OpenWindow::Hours{peak->starts[0], peak->closes};
  return {};
}

}  // namespace layer::LadderManager
