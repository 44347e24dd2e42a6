#pragma once
#include <string>
#include <string_view>

#include "host/Callback.h"

// The slow ticks of the features, and what runs after midnight.
namespace layer::TimeManager {

// Event: a day has begun, on the calendar or in the server's count. What the player may do on it is told by the
// server, which may begin it later. With ServerValueManager::settled this event then comes again.
inline constexpr std::string_view newDay = "NewDay";
// Event: the server begins its next day. What it has told of the last one counts no more; the new counts follow.
inline constexpr std::string_view serverDayBegins = "ServerDayBegins";

// Runs it 10 seconds after the next midnight, or once the server has told its next day, if that comes first. The same tag
// again takes its place.
void atMidnight(std::string_view tag, Callback<> call);
// The same for a screen's enable(), which midnight runs again: that doesn't put it off by a day. It runs in the next frame
// where the server has just told its new day.
void askEachDay(std::string_view tag, Callback<> call);

// Durations in words, in the largest unit that fits; below an hour as "mm:ss" when that is wanted.
std::string timeInWords(double seconds, bool showMinutes = false, bool mmssBelowAnHour = false);
std::string waitingTimeText(double seconds);

}  // namespace layer::TimeManager
