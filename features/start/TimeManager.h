#pragma once
#include <string>
#include <string_view>

#include "host/Callback.h"

// The slow ticks of the features, and what runs after midnight.
namespace TimeManager {

// Runs it 10 seconds after the next midnight. The same tag again takes its place.
void ZeroPointReset(std::string_view tag, Callback<> call);

// Durations in words, in the largest unit that fits; below an hour as "mm:ss" when that is wanted.
std::string FormatDefaultTime(double seconds, bool showMinutes = false, bool mmssBelowAnHour = false);
std::string FormatPassCopyTime(double seconds);

}  // namespace TimeManager
