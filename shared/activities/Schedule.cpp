/*
 * Works out when an activity runs, from its rows in FunctionFore, the weekday and the days since
 * the server opened or merged, and puts that into words. todayIsOpen() settles the day,
 * secondsToWindow() the time within it and nextDayOf() the day after that; isOpenNow() and
 * secondsToGo() build on them. What a feature declares as a TimedActivity is asked before the
 * table. The days come from an activity's first row, and further rows only add hours. The texts of
 * locked functions and the tiers of rewards are found here too.
 */
#include "shared/activities/Schedule.h"

#include "config/columns.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/FunctionFore.h"
#include "schema/GuideManager.h"
#include "schema/Host.h"
#include "schema/Schedule.h"
#include "shared/activities/TimedActivity.h"
#include "shared/activities/WeeklyActivities.h"
#include "shared/activities/WorldServer.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"

namespace layer {

using ScriptCallHost::phrase;

namespace CommonUI {
namespace {

using DailyTaskManager::cityWar, DailyTaskManager::ringFight;

constexpr int64_t day = 24 * 60 * 60;

// An activity's rows have to be numbered from 1 without a gap, since the loops over them stop at
// the first missing number.
LookupResult<FunctionForeRow> window(int64_t activityId, int64_t number = 1) {
  return FunctionForeData.Get(key(activityId, number));
}

const List<int64_t>& weekdays(const FunctionForeRow& row) {
  return WorldServerManager::isOpenWorldServer() ? row.WeekUnite : row.Week;
}

// The weekdays on which the activity runs in the week of `mergedDay`, a day since servers merged.
List<int64_t> weekdaysOf(const FunctionForeRow& row, int64_t mergedDay) {
  // The days may change with the time since the merger, so nextDayOf() asks for this week and the
  // next one separately.
  if (auto own = TimedActivity::of(row.ID).weekdays) return own(mergedDay);
  return weekdays(row);
}

bool holds(const List<int64_t>& list, int64_t value) { return std::ranges::count(list, value); }

std::string joined(const List<std::string>& texts) {
  std::string all;
  for (const auto& text : texts) all += all.empty() ? text : phrase("、") + text;
  return all;
}

std::string daysText(int64_t activityId, const FunctionForeRow& first) {
  int64_t merged = timer::daysSinceMerger(), firstWar = cityWarFirstDay();
  // If the first war can come on day 8, this text holds up to day 8, the next one on days 9 and
  // 10, and from day 11 on the general rules below apply.
  if (activityId == cityWar && merged <= firstWar) return phrase("GuildManor_Desc116", firstWar);
  if (activityId == cityWar && merged < firstWar + 3) {
    auto next = nextDayOf(activityId);
    return phrase("GuildManor_Desc117", next ? next->days : 0);
  }
  // On the last of the opening days the text already turns to the weekdays.
  if (int64_t last = lastOpenDay(first.OpenDay); timer::daysSinceOpening() < last)
    return phrase("NewDailyTasks4", last);

  const auto& week = weekdays(first);
  List<std::string> open;
  for (int64_t weekday : week)
    if (weekday >= 1 && weekday <= 7 &&
        DailyTaskManager::givesWayToNone(activityId, weekday, first.TimeStart, first.TimeEnd))
      open.push_back(weekdayName(weekday));
  if (week.empty() || open.size() >= 7) return phrase("AutoExport657");
  return phrase("AutoExport1059") + joined(open);
}

std::string windowText(const FunctionForeRow& row, bool withEnds) {
  if (row.TimeStart == 0 && row.TimeEnd >= day) return phrase("AutoExport742");
  std::string start = durationText("HH:mm", double(row.TimeStart));
  return withEnds ? str(start, "-", durationText("HH:mm", double(row.TimeEnd))) : start;
}

}  // namespace

int64_t cityWarFirstDay() { return ScriptCallHost::GetGlobalSetupParam("GuildManor_Openday") + 1; }
int64_t ringFightFirstDay() { return ScriptCallHost::GetGlobalSetupParam("ThereFightOpenday") + 1; }

int64_t lastOpenDay(const List<int64_t>& openDays) {
  int64_t last = 0;
  for (int64_t openDay : openDays) last = std::max(last, openDay);
  return last;
}

std::string weekdayName(int64_t weekday) {
  constexpr std::string_view names[] = {"AutoExport1052", "AutoExport1053", "AutoExport1054",
                                        "AutoExport1055", "AutoExport1056", "AutoExport1057",
                                        "AutoExport1273"};
  return weekday >= 1 && weekday <= 7 ? phrase(names[weekday - 1]) : "";
}
// Adding 7 before the second remainder keeps negative days in range: 3 days before a Monday gives
// -3, then 4, and so 5 for Friday.
int64_t weekdayIn(int64_t days) { return ((timer::dayOfWeek() - 1 + days) % 7 + 7) % 7 + 1; }

bool todayIsOpen(int64_t activityId) {
  auto first = window(activityId);
  if (!first) return true;
  // A feature may return nothing for today, and then the rules below decide.
  if (auto own = TimedActivity::of(activityId).today)
    if (auto open = own()) return *open;
  if (activityId == ringFight && timer::daysSinceMerger() < ringFightFirstDay()) return false;

  int64_t serverDay = timer::daysSinceOpening(), today = timer::dayOfWeek();
  // Up to the last of the opening days that list alone counts, without weekdays or clashes. With 2
  // and 5 in it, the activity is closed on days 3 and 4, and the weekdays take over on day 6.
  if (serverDay <= lastOpenDay(first->OpenDay)) return holds(first->OpenDay, serverDay);
  return holds(weekdays(*first), today) &&
         DailyTaskManager::givesWayToNone(activityId, today, first->TimeStart, first->TimeEnd);
}

std::optional<NextDay> nextDayOf(int64_t activityId) {
  auto first = window(activityId);
  if (!first) return {};
  if (auto own = TimedActivity::of(activityId).next)
    if (auto next = own()) return next;

  int64_t today = timer::dayOfWeek();
  if (timer::daysSinceOpening() < lastOpenDay(first->OpenDay)) {
    int64_t serverDay = ServerValueManager::info().serverDaysOpen;
    int64_t from = todayIsOpen(activityId) ? serverDay + 1 : serverDay;
    // The first day that fits is taken, so the table has to list the days in ascending order. On
    // day 3 with 2 and 5 listed, the answer is 2 days from now.
    for (int64_t openDay : first->OpenDay)
      if (openDay >= from) return NextDay{weekdayIn(openDay - serverDay), openDay - serverDay};
    return {};
  }
  int64_t merged = timer::daysSinceMerger(), untilMonday = 8 - today;
  auto givesWay = [&](int64_t weekday) {
    return !DailyTaskManager::givesWayToNone(activityId, weekday, first->TimeStart, first->TimeEnd);
  };
  for (int64_t weekday : weekdaysOf(*first, merged))
    if (weekday > today && !givesWay(weekday)) return NextDay{weekday, weekday - today};
  // Nothing is left this week, so count from next Monday. On a Friday untilMonday is 3, and a run
  // on Tuesday is 3 - 1 + 2 = 4 days away. Today's own weekday comes out as 7 days.
  for (int64_t weekday : weekdaysOf(*first, merged + untilMonday))
    if (!givesWay(weekday)) return NextDay{weekday, untilMonday - 1 + weekday};
  return {};
}

// Seconds until the activity opens today, 0 while it is open; nothing if it doesn't open any more today.
static std::optional<int64_t> secondsToWindow(int64_t activityId) {
  if (!todayIsOpen(activityId)) return {};
  const int64_t now = timer::timeOfDay();
  // Takes the first window that hasn't ended, so the rows have to be in order of time. At 50000, a
  // window that ended at 46800 is passed over and one that starts at 72000 gives 22000.
  for (int64_t number = 1; auto row = window(activityId, number); ++number)
    if (now < row->TimeEnd) return std::max<int64_t>(0, row->TimeStart - now);
  return {};
}
// An empty result isn't equal to 0, so a day without a remaining window counts as closed.
bool isOpenNow(int64_t activityId) { return !window(activityId) || secondsToWindow(activityId) == 0; }

int64_t secondsToGo(int64_t activityId) {
  auto first = window(activityId);
  if (!first) return 0;
  if (auto today = secondsToWindow(activityId)) return *today;
  auto next = nextDayOf(activityId);
  // At least 1, because 0 would mean that it is open. At 80000, with a start at 72000 two days on,
  // the result is 72000 + 172800 - 80000 = 164800.
  return next ? std::max<int64_t>(1, first->TimeStart + next->days * day - timer::timeOfDay()) : 1;
}

bool showsInWeek(int64_t activityId) {
  auto first = window(activityId);
  if (!first || first->ShowCondition.empty()) return true;
  const auto [serverDay, jointDay, level] = columns<3>(first->ShowCondition);
  return timer::daysSinceOpening() >= serverDay && timer::daysSinceMerger() >= jointDay &&
         PlayerInfo::me().level >= level;
}

std::string scheduleText(int64_t activityId, bool withEnds) {
  if (auto own = TimedActivity::of(activityId).hours)
    if (auto hours = own(withEnds)) return *hours;
  auto first = window(activityId);
  if (!first) {
    printError(str("FunctionFore表无此index", activityId, "_1"));
    return "";
  }
  if (activityId == cityWar && !WorldServerManager::isOpenWorldServer()) return "";

  List<std::string> windows;
  for (int64_t number = 1; auto row = window(activityId, number); ++number)
    windows.push_back(windowText(*row, withEnds));
  return phrase("{0}{1}", daysText(activityId, *first), joined(windows));
}

OpeningText openingOf(int64_t functionId, bool detailed) {
  OpeningText open{CommonNotice::unlockText(functionId, detailed)};
  constexpr int64_t onServerDay = 5;
  // A server day still to come replaces the general text. If several rows fit, the last one
  // stands.
  for (const auto& [kind, day] : rowsOf<2>(OpenactionData.Get(functionId).orEmpty().Type1))
    if (kind == onServerDay && day > timer::daysSinceOpening())
      open = {phrase("AutoExport2276", day), onServerDay};
  return open;
}

int64_t rewardTier(
    const List<List<int64_t>>& tiers, std::optional<int64_t> mapAi, std::optional<int64_t> serverType) {
  const auto& info = ServerValueManager::info();
  if (info.worldLevel == 1) return 1;
  int64_t type = serverType.value_or(info.worldServerState + 1);
  // While the world server is open, a map that is found overrules even a serverType that was
  // passed in.
  if (mapAi && WorldServerManager::isOpenWorldServer())
    if (auto map = MapAISettingData.Get(key(*mapAi, 0))) type = map->HUDshow == 1 ? 2 : 1;

  int64_t tier = -1;
  // Later rows replace earlier ones, so higher levels have to come further down. At world level 60
  // and type 2, the rows {0, 1, 1}, {2, 50, 3} and {1, 50, 4} give tier 3.
  for (const auto& row : tiers)
    guarded([&] {
      const auto [ofType, fromLevel, number] = columns<3>(row);
      if ((ofType == 0 || ofType == type) && fromLevel <= info.worldLevel) tier = number;
    });
  if (tier < 0) printError(str("奖励预览，没有奖励序号！服务器类型：", type, "服务器等级", info.worldLevel));
  return tier;
}

}  // namespace CommonUI

std::string DailyTaskManager::hoursText(int64_t id, bool withEnds) {
  auto row = DailyActivityNewData.Get(id);
  // An activity without a row or a function gets the same text as a window that lasts the whole
  // day.
  if (!row || !row->Openaction) return phrase("AutoExport742");
  return CommonUI::scheduleText(row->Openaction, withEnds);
}

}  // namespace layer
