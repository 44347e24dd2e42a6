#pragma once
#include <string>
#include <string_view>

#include "core/timer.h"

namespace layer {

// Times and durations as players read them.
//
// A pattern holds letters for numbers; a doubled letter stands for at least two digits, "mm" for 05:
//   dates      Y year  M month  D day  h hour  m minute  s second
//   durations  d days  h hours of the last day  H all hours  m minutes  c hundredths of a second
//              s seconds, rounded up  S seconds, rounded down
//
// The player's language may write a date in another way: if the game's texts have one for the pattern, that
// is used. A duration below 0 shows as 0.
std::string dateText(std::string_view pattern, double time = timer::time());
std::string durationText(std::string_view pattern, double seconds);

struct DurationParts {
  int64_t days, hours, minutes, seconds;
};
DurationParts splitDuration(double seconds);  // rounded up to whole seconds

std::string inUnits(double seconds, bool noSeconds = false);  // "1 d 2 h 3 min 4 s", without what is 0
int64_t daysIn(double seconds);                               // rounded up
std::string inLargestUnit(double seconds);                    // rounded up: "2 h"
// Begins with the largest unit that isn't 0. The style tells how much follows: 1 all units, 2 only that one,
// 3 two units, 4 three, 5 all, with colons.
std::string durationInStyle(double seconds, int64_t style = 1);

std::string weekdayText(int64_t day);  // 0 Sunday to 6 Saturday

namespace timer {

inline std::string shortDateAndTime(double time) { return dateText("M-D  h:mm", time); }
inline std::string dayOfMonth() { return dateText("DD"); }
inline std::string dashedDateToSecond(double at = time()) { return dateText("Y-MM-DD hh:mm:ss", at); }
inline std::string dottedDateToSecond(double at = time()) { return dateText("Y.MM.DD  hh:mm:ss", at); }
inline std::string timeToSecond(double at = time()) { return dateText("hh:mm:ss", at); }
inline std::string timeToMinute(double at = time()) { return dateText("hh:mm", at); }

inline std::string minutesSeconds(double seconds) { return durationText("mm:ss", seconds); }
inline std::string hoursMinutes(double seconds) { return durationText("hh:mm", seconds); }
inline std::string hoursMinutesSeconds(double seconds) { return durationText("hh:mm:ss", seconds); }
inline std::string countdownText(double seconds) { return durationText("HH:mm:SS", seconds); }
inline std::string clockText(double seconds) { return durationText("HH:mm", seconds); }
inline std::string shortCountdownText(double seconds) { return durationText("mm:SS", seconds); }
inline std::string minutesToHundredths(double seconds) { return durationText("mm:SS:cc", seconds); }
inline std::string hoursToHundredths(double seconds) { return durationText("H:mm:SS:cc", seconds); }

// These are written as the player's language does.
std::string dateAndTime(double at = time());
std::string monthAndDay(double at = time());
std::string fullDate(double at = time());
std::string dateToMinute(double at = time());
std::string dateToSecond(double at = time());
std::string daysHoursMinutes(double seconds);

std::string daysAndHours(double seconds);
std::string hoursInWords(double seconds);
std::string minutesText(double seconds);

}  // namespace timer
}  // namespace layer
