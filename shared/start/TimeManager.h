#pragma once
#include <string>
#include <string_view>

#include "host/Callback.h"

// The slow ticks of the features, and what runs after midnight.
namespace TimeManager {

// Event: a day has begun, on the calendar or in the server's count. What the player may do on it is told by the
// server, after which VariantDataSetInfo::settled follows.
inline constexpr std::string_view newDay = "NewDay";

// Runs it 10 seconds after the next midnight. The same tag again takes its place.
void ZeroPointReset(std::string_view tag, Callback<> call);
// The same for a screen's enable(), which midnight runs again: that doesn't put it off by a day.
void askEachDay(std::string_view tag, Callback<> call);

// Durations in words, in the largest unit that fits; below an hour as "mm:ss" when that is wanted.
std::string FormatDefaultTime(double seconds, bool showMinutes = false, bool mmssBelowAnHour = false);
std::string FormatPassCopyTime(double seconds);

}  // namespace TimeManager
