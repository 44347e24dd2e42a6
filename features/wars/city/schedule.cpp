#include "core/timer.h"
#include "features/wars/city/DragonCityManagerPrivate.h"
#include "shared/activities/TimedActivity.h"
#include "shared/activities/WorldServer.h"

// The first war after a merger of servers is on a fixed day (cityWarFirstDay), whatever its weekday. Three
// days without a war follow. From then on it is fought on the weekdays of the schedule.
namespace layer::DragonCityManager {
namespace {

constexpr int64_t daysOfWeek = 7, quietDays = 3;

struct Day {
  int64_t number = 0, weekday = 0;  // days since servers merged; 1 Monday to 7 Sunday
  int64_t sundayBefore() const { return number - weekday; }
  bool isInWeekOf(int64_t day) const { return sundayBefore() < day && day <= sundayBefore() + daysOfWeek; }
};
Day dayOf(int64_t number) { return {number, CommonUI::weekdayIn(number - timer::daysSinceMerger())}; }

// The place in the list of the next of these weekdays after today; 0 if it is in the next week.
int64_t placeOfNext(const List<int64_t>& weekdays, int64_t today) {
  const auto next = std::ranges::upper_bound(weekdays, today);
  return next == weekdays.end() ? 0 : next - weekdays.begin();
}

// The first of these weekdays once the quiet days are over.
int64_t afterQuietDays(const List<int64_t>& weekdays, int64_t quiet) {
  int64_t days = quiet + 1;
  while (days < quiet + daysOfWeek && !contains(weekdays, CommonUI::weekdayIn(days))) ++days;
  return CommonUI::weekdayIn(days);
}

}  // namespace

const FunctionForeRow& hours() { return FunctionForeData.Get(key(gate.functionId, 1)).orEmpty(); }

List<int64_t> warWeekdays(std::optional<int64_t> mergedDay) {
  if (!isOpen()) return {};
  const auto& weekdays = hours().WeekUnite;
  const Day first = dayOf(CommonUI::cityWarFirstDay()), lastQuiet = dayOf(first.number + quietDays);
  const int64_t asked = mergedDay.value_or(timer::daysSinceMerger());
  if (!first.isInWeekOf(asked) && !lastQuiet.isInWeekOf(asked)) return weekdays;
  List<int64_t> open;
  if (first.isInWeekOf(asked)) open.push_back(first.weekday);
  if (lastQuiet.isInWeekOf(asked))
    for (int64_t weekday : weekdays)
      if (weekday > lastQuiet.weekday) open.push_back(weekday);
  return open;
}

List<int64_t> weekdaysBeside(int64_t functionId, int64_t mergedDay) {
  const FunctionForeRow schedule = FunctionForeData.Get(key(functionId, 1)).orEmpty();
  if (!WorldServerManager::isOpenWorldServer()) return schedule.Week;
  const auto ofWar = warWeekdays(mergedDay);
  List<int64_t> days = schedule.WeekUnite;
  erase_if(days, [&](int64_t day) { return contains(ofWar, day); });
  return days;
}

NextDay nextDay() {
  const auto& row = hours();
  const auto& weekdays = row.WeekUnite;
  const int64_t today = timer::dayOfWeek(), first = CommonUI::cityWarFirstDay(),
                since = timer::daysSinceMerger() - first;
  if (since < 0) return {CommonUI::weekdayIn(-since), -since > daysOfWeek};
  if (weekdays.empty()) return {1};
  if (since <= quietDays) return {afterQuietDays(weekdays, quietDays - since)};
  if (contains(weekdays, today) && timer::timeOfDay() <= row.TimeStart) return {today};
  return {weekdays[placeOfNext(weekdays, today)]};
}

namespace {
const TimedActivity days{
    {.functionId = gate.functionId,
     .today = []() -> std::optional<bool> {
       const int64_t since = timer::daysSinceMerger() - CommonUI::cityWarFirstDay();
       // On the last quiet day the schedule holds again. Only warWeekdays() and nextDay() still count that day.
       if (since >= quietDays) return {};
       return since == 0;
     },
     .weekdays = [](int64_t mergedDay) { return warWeekdays(mergedDay); },
     .calendar = [] { return warWeekdays(); }}};
}  // namespace

}  // namespace layer::DragonCityManager
