#pragma once
#include <string>
#include <string_view>

#include "host/Callback.h"

// Calls features that need a regular tick, tells of new days, and writes durations in words.
namespace layer::TimeManager {

// Event: a new day has begun, by the calendar or by the server's count of days. The server may begin its own
// day later: once it has told what the player may do on that, this event comes again.
inline constexpr std::string_view newDay = "NewDay";
// Event: the server has begun its next day, so its counts of the last one are void. The new ones follow, or
// have come already if the connection was lost when the day began.
inline constexpr std::string_view serverDayBegins = "ServerDayBegins";

// Runs the call 10 seconds after the next midnight, or once the server has told its next day, if that comes
// first. A later call with the same tag replaces it.
void atMidnight(std::string_view tag, Callback<> call);
// The same for a screen's enable(). Midnight runs that again, which mustn't put the call off by one more day.
// If the server has just told its new day, the call runs in the next frame.
void askEachDay(std::string_view tag, Callback<> call);

// Durations in words, in the largest unit that fits. showMinutes adds the minutes to the hours,
// mmssBelowAnHour writes less than an hour as "mm:ss". waitingTimeText() names up to two units, such as "2m
// 5s".
std::string timeInWords(double seconds, bool showMinutes = false, bool mmssBelowAnHour = false);
std::string waitingTimeText(double seconds);

}  // namespace layer::TimeManager
