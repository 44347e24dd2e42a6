#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "core/List.h"

namespace layer {

// When the timed activities run. Each has a row for every time window of its day; one without rows is always
// open.
namespace CommonUI {

bool todayIsOpen(int64_t activityId);

struct NextDay {
  int64_t onWeekday = 0;  // 1 Monday to 7 Sunday
  int64_t days = 0;       // from today
  bool operator==(const NextDay&) const = default;
};
std::optional<NextDay> nextDayOf(int64_t activityId);  // on which it runs next, after today's windows

int64_t secondsToGo(int64_t activityId);  // seconds until it opens; 0 while it is open
bool isOpenNow(int64_t activityId);       // the same question, asked often
bool showsInWeek(int64_t activityId);     // the week's calendar may tell of it
std::string scheduleText(int64_t activityId, bool withEnds = false);

struct OpeningText {
  std::string text;
  int64_t kind = 0;  // 5: the day after the server's opening that the player waits for
};
OpeningText openingOf(int64_t functionId, bool detailed = false);

std::string weekdayName(int64_t weekday);            // "Mon" for 1 to "Sun" for 7
int64_t weekdayIn(int64_t days);                     // the weekday so many days after today
int64_t lastOpenDay(const List<int64_t>& openDays);  // the last one

// The days after servers merged on which these activities run first.
int64_t cityWarFirstDay();
int64_t ringFightFirstDay();

// Rewards have tiers by the kind of server and the world's level: rows of a kind of server (0 any, 1
// ordinary, 2 world server), the lowest world level and the tier. -1 when none fits. A battle map knows its
// kind of server.
int64_t rewardTier(
    const List<List<int64_t>>& tiers, std::optional<int64_t> mapAi = {},
    std::optional<int64_t> serverType = {});

}  // namespace CommonUI

namespace DailyTaskManager {

// The hours of an activity of the daily list, by its row there.
std::string hoursText(int64_t id, bool withEnds = false);

}  // namespace DailyTaskManager
}  // namespace layer
