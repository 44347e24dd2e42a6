#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "core/List.h"

namespace layer {

// When the timed activities run. An activity is named by its function's id. The table FunctionFore has a row
// for each of its time windows on a day; an activity without rows is always open.
namespace CommonUI {

bool todayIsOpen(int64_t activityId);

struct NextDay {
  int64_t onWeekday = 0;  // 1 Monday to 7 Sunday
  int64_t days = 0;       // from today
  bool operator==(const NextDay&) const = default;
};
std::optional<NextDay> nextDayOf(int64_t activityId);  // the next day on which it runs, from tomorrow on

// Seconds until it opens; 0: it is open or has no hours, 1: no next day is known.
int64_t secondsToGo(int64_t activityId);
bool isOpenNow(int64_t activityId);
bool showsInWeek(int64_t activityId);  // whether the week's calendar lists it for this player
// The days and hours as the player reads them. `withEnds`: also when each window ends.
std::string scheduleText(int64_t activityId, bool withEnds = false);

// What a locked function waits for, as the player reads it.
struct OpeningText {
  std::string text;
  int64_t kind = 0;  // 5: it waits for a certain day since the server's opening; 0: for anything else
};
OpeningText openingOf(int64_t functionId, bool detailed = false);

std::string weekdayName(int64_t weekday);            // "Mon" for 1 to "Sun" for 7
int64_t weekdayIn(int64_t days);                     // the weekday after that number of days; 0: today's
int64_t lastOpenDay(const List<int64_t>& openDays);  // the latest of these days of the server, or 0

// The first day on which these activities can run after servers were merged. The merger was on day 1.
int64_t cityWarFirstDay();
int64_t ringFightFirstDay();

// Rewards come in tiers, by the kind of server and the world's level. Each row of `tiers` holds a kind of
// server (0 any, 1 ordinary, 2 world server), the lowest world level and the number of the tier. Returns the
// tier of the last row that fits, or -1; at world level 1 always 1. The kind of server is `serverType`, or
// that of the player's own; while the world server is open, the map with the AI code `mapAi` tells it.
int64_t rewardTier(
    const List<List<int64_t>>& tiers, std::optional<int64_t> mapAi = {},
    std::optional<int64_t> serverType = {});

}  // namespace CommonUI

namespace DailyTaskManager {

// The schedule of an activity as the player reads it; `id` is that of its row in the daily list.
std::string hoursText(int64_t id, bool withEnds = false);

}  // namespace DailyTaskManager
}  // namespace layer
