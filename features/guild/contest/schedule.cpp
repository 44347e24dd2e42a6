/*
 * Works out on which days and at which hours the guild contest is held. The first two contests lie
 * on days counted from the server's opening, and `firstContestDays` finds them; after the later
 * one, the weekdays of the function's table row hold. The other functions ask in which of these
 * phases today lies and answer with a yes or no, a list of weekdays, the next day or a text.
 * `today` joins the table's hours with what is kept in `contest`. At the end, a `TimedActivity`
 * takes these answers as its callbacks.
 */
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "features/guild/contest/GuildContestManagerPrivate.h"
#include "features/wars/city/DragonCityManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/FunctionFore.h"
#include "shared/activities/TimedActivity.h"
#include "shared/activities/WorldServer.h"
#include "shared/player/ServerValueManager.h"

namespace layer {

using ScriptCallHost::GetGlobalSetupParam, ScriptCallHost::phrase;

namespace GuildContestManager {
namespace {

constexpr int64_t daysOfWeek = 7, cityWar = DragonCityManager::gate.functionId;
constexpr double secondsOfDay = 86400;

// The result is empty if the table has no such row. Callers either test it or take `orEmpty()`.
LookupResult<FunctionForeRow> window(int64_t functionId = gate.functionId) {
  return FunctionForeData.Get(key(functionId, 1));
}

// The second contest of a server is on the first day that has this weekday (0: Sunday), from the base day on.
struct SecondDay {
  int64_t baseDay = 0, weekday = 0;
};
SecondDay secondDay() {
  const auto& rows = ScriptCallHost::GetGlobalSetupTextParam2("GuildCraftOpen2");
  // A 7 for Sunday becomes 0, because `firstContestDays` compares with a weekday modulo 7, which
  // is never 7.
  return rows.empty() ? SecondDay() : SecondDay{rows[0][0], rows[0][1] == daysOfWeek ? 0 : rows[0][1]};
}

// After the two first contests the table's weekdays hold; if it lists none, there is a contest each day.
NextContestDay tomorrow(int64_t weekday) { return {weekday % daysOfWeek + 1, 1}; }
NextContestDay inNextWeek(const List<int64_t>& weekdays, int64_t weekday) {
  if (weekdays.empty()) return tomorrow(weekday);
  // The rest of this week plus the first listed weekday: from weekday 5 to weekday 2 it is 7 - 5 +
  // 2 = 4 days.
  return {weekdays[0], daysOfWeek - weekday + weekdays[0]};
}

}  // namespace

// An opening time of 0 gives an empty list, which callers must test before they use `first.back()`
// or `first[0]`.
List<int64_t> firstContestDays() {
  const int64_t opened = ServerValueManager::info().serverOpenedAt;
  if (!opened) return {};
  const auto [baseDay, weekday] = secondDay();
  int64_t later = 0;
  // Day 1 is the opening day itself, hence the `- 1`. If the server opened on a Monday, with base
  // day 3 and weekday 6, the loop passes Wednesday, Thursday and Friday and stops at `later` 3, so
  // the second contest is on day 6. The limit of seven steps ends the search if the setup holds a
  // weekday that never matches.
  while (later < daysOfWeek &&
         timer::dayOfWeek(double(opened) + (double(baseDay) + double(later - 1)) * secondsOfDay) %
                 daysOfWeek !=
             weekday)
    ++later;
  return {GetGlobalSetupParam("GuildCraftOpen1"), math::sum(baseDay, later)};
}

// The table's `Week` holds on joined servers as well, though their calendar shows other days.
bool isContestDay() {
  const auto first = firstContestDays();
  auto row = window();
  // A day on which the city war is open is no contest day, not even one of the first two.
  if (first.empty() || !row || (window(cityWar) && CommonUI::todayIsOpen(cityWar))) return false;
  const int64_t day = timer::daysSinceOpening();
  return contains(first, day) ||
         (day > first.back() && (row->Week.empty() || contains(row->Week, timer::dayOfWeek())));
}

List<int64_t> contestWeekdays() {
  const auto first = firstContestDays();
  if (first.empty()) return {};
  const int64_t day = timer::daysSinceOpening();
  if (day > first.back()) {
    const auto& row = window().orEmpty();
    return WorldServerManager::isOpenWorldServer() ? row.WeekUnite : row.Week;
  }
  List<int64_t> weekdays;
  // Only days from today to the end of this week are listed. On a Thursday that is day 2, contests
  // on days 3 and 7 give 4 + 1 = 5, which is kept, and 4 + 5 = 9, which falls in the next week and
  // is left out.
  for (int64_t open : first)
    if (const int64_t weekday = math::sum(timer::dayOfWeek(), math::difference(open, day));
        day <= open && weekday <= daysOfWeek)
      weekdays.push_back(weekday);
  return weekdays;
}

NextContestDay nextContestDay() {
  const auto first = firstContestDays();
  if (first.empty()) return {};
  const auto& row = window().orEmpty();
  const int64_t day = timer::daysSinceOpening(), weekday = timer::dayOfWeek();
  if (day > first.back()) {
    // Today does not count, even before the contest starts. The first greater weekday is taken, so
    // `Week` has to be in ascending order for it to be the nearest.
    for (int64_t open : row.Week)
      if (open > weekday) return {open, open - weekday};
    return inNextWeek(row.Week, weekday);
  }
  for (int64_t open : first)
    if (const int64_t days = math::difference(open, day); days > 0) {
      // A sum past 7 wraps into the next week: weekday 6 and 3 days ahead give 9, which is weekday
      // 2.
      const int64_t then = math::sum(weekday, days);
      return {then > daysOfWeek ? then - daysOfWeek : then, days};
    }
  // This is reached only on the day of the second contest: earlier days have returned in the loop,
  // later ones before it.
  if (isContestDay() && timer::timeOfDay() > row.TimeEnd) return inNextWeek(row.Week, weekday);
  return {daysOfWeek, 0};
}

// Compares hours only; whether both fall on the same day is for the caller to check. The ends
// count, so a war that ends at the minute the contest starts is a clash.
bool clashesWithWar() {
  auto war = window(cityWar), own = window();
  return war && own && war->TimeEnd >= own->TimeStart && own->TimeEnd >= war->TimeStart;
}

// `sunday` is the number that the caller's list uses for Sunday. Other numbers outside 1 to 6 are
// skipped: with `sunday` 0, the list 5, 7, 0 names weekdays 5 and 0.
std::string weekdayNames(const List<int64_t>& weekdays, int64_t sunday) {
  std::string names;
  for (int64_t weekday : weekdays)
    if (weekday == sunday || (1 <= weekday && weekday < daysOfWeek))
      names += (names.empty() ? "" : phrase("、")) + weekdayText(weekday % daysOfWeek);
  return names;
}
std::string spanText(int64_t start, int64_t end) {
  return str(durationText("HH:mm", double(start)), "~", durationText("HH:mm", double(end)));
}

std::string scheduleText(bool withEnds) {
  const auto first = firstContestDays();
  if (first.empty()) return "";
  std::string hours;
  auto row = window();
  if (row) hours = durationText("HH:mm", double(row->TimeStart));
  if (row && withEnds) hours += "-" + durationText("HH:mm", double(row->TimeEnd));

  // Once today's contest is over, the text is chosen as if it were tomorrow. With contests on days
  // 3 and 6, the evening of day 3 already tells of the second one.
  const bool isOver = row && isContestDay() && timer::timeOfDay() > row->TimeEnd;
  const int64_t day = isOver ? timer::daysSinceOpening() + 1 : timer::daysSinceOpening();
  if (day <= first[0]) return phrase("AutoExport1422", first[0]) + hours;
  if (day > first.back()) return phrase("每{0}{1}", weekdayNames(row.orEmpty().Week), hours);
  const auto [baseDay, weekday] = secondDay();
  return phrase("AutoExport2007", baseDay) + phrase("{0}{1}", weekdayText(weekday), hours);
}

Today today() {
  const auto& row = window().orEmpty();
  // A start time kept in `contest` goes before the table's, and the end moves along with it: for a
  // table span from 20:00 to 20:30, a start at 20:10 gives an end at 20:40.
  const int64_t begin = contest->begin ? contest->begin : row.TimeStart;
  return {
      .status = contest->status,
      .begin = begin,
      .end = math::sum(begin, math::difference(row.TimeEnd, row.TimeStart)),
      .firstBattle = GetGlobalSetupParam("GuildCraft_FirstBattle"),
      .secondBattle = GetGlobalSetupParam("GuildCraft_SecondBattle")};
}

bool inBattleTime() {
  const Today day = today();
  const int64_t now = timer::timeOfDay();
  // The pause lies between the two battles, the first measured from the start and the second back
  // from the end. With a start at 72000, an end at 73800 and 600 for each battle, it lasts from
  // 72600 until 73200.
  const bool inPause =
      now >= math::sum(day.begin, day.firstBattle) && now < math::difference(day.end, day.secondBattle);
  return day.begin && day.status == Matched && day.begin <= now && now < day.end && !inPause;
}

namespace {

// If the war for the dragon city is on the same day and at the same hour, the contest is a week later. There
// is no such war before servers have merged.
std::optional<CommonUI::NextDay> nextOpenDay() {
  auto [weekday, days] = nextContestDay();
  const auto war = DragonCityManager::nextDay();
  // Only a contest within this calendar week is compared with the war. On a clash the weekday
  // stays and the distance grows by seven, say from 2 days to 9.
  const bool inWarsWeek = timer::daysSinceMerger() > 0 && war.weekday == weekday && !war.isFar &&
                          timer::dayOfWeek() + days <= daysOfWeek;
  if (inWarsWeek && clashesWithWar()) days += daysOfWeek;
  return CommonUI::NextDay{weekday, days};
}

const TimedActivity days{
    {.functionId = gate.functionId,
     .today = []() -> std::optional<bool> { return isContestDay(); },
     .calendar = contestWeekdays,
     .next = nextOpenDay,
     .hours = [](bool withEnds) -> std::optional<std::string> { return scheduleText(withEnds); }}};

}  // namespace

}  // namespace GuildContestManager
}  // namespace layer
