/*
 * Writes dates and durations as text, either by filling letters in a pattern or by joining phrases
 * for days, hours, minutes and seconds. Durations pass through splitDuration() in most cases,
 * which rounds up to whole seconds; callers that must not round up apply std::floor first. The
 * functions in timer are fixed formats built on these.
 */
#include "core/timeText.h"

#include "core/Module.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "host/Texts.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

struct Number {
  char letter;
  int64_t value;
};

// A doubled letter is padded and a single one isn't: with 7 hours, "hh" gives "07" and "h" gives
// "7". Each listed letter is replaced wherever it stands, so a pattern can't use it in ordinary
// words.
std::string filledPattern(std::string_view pattern, std::initializer_list<Number> numbers) {
  std::string text;
  for (size_t i = 0; i < pattern.size(); ++i) {
    char letter = pattern[i];
    auto number = std::find_if(numbers.begin(), numbers.end(), [=](Number n) { return n.letter == letter; });
    if (number == numbers.end()) {
      text += letter;
    } else if (i + 1 < pattern.size() && pattern[i + 1] == letter) {
      text += twoDigits(number->value);
      ++i;
    } else {
      text += str(number->value);
    }
  }
  return text;
}

constexpr int64_t minute = 60, hour = 3600, day = 86400;
int64_t roundedUp(double seconds, int64_t unit) { return math::ceil(seconds / static_cast<double>(unit)); }

}  // namespace

std::string dateText(std::string_view pattern, double time) {
  auto date = timer::localDate(time);
  // The pattern also serves as the name of a text that may replace it; without such a text it is
  // used as it is.
  const std::string asWrittenHere = ScriptCallHost::GetStringByName(pattern);
  return filledPattern(
      asWrittenHere.empty() ? pattern : asWrittenHere, {{'Y', date.year},
                                                        {'M', date.month},
                                                        {'D', date.day},
                                                        {'h', date.hour},
                                                        {'m', date.min},
                                                        {'s', date.sec}});
}

DurationParts splitDuration(double seconds) {
  // Rounding up keeps a countdown from showing 0 while time remains: 59.2 becomes 1 minute 0
  // seconds. Negative durations become 0.
  int64_t whole = std::max<int64_t>(math::ceil(seconds), 0);
  return {whole / day, whole / hour % 24, whole / minute % 60, whole % minute};
}

std::string durationText(std::string_view pattern, double seconds) {
  // With 's' the seconds are rounded up; patterns without it round down, so that 'S' and 'c' add
  // up to the real time. 61.25 gives "01:02" for "mm:ss" but "01:01:25" for "mm:SS:cc".
  const bool roundsUp = pattern.find('s') != pattern.npos;
  const double whole = std::floor(seconds);
  auto [days, hours, minutes, rest] = splitDuration(roundsUp ? seconds : whole);
  const int64_t thousandths = seconds > 0 ? math::round((seconds - whole) * 1000) : 0;
  // 'h' leaves out full days while 'H' includes them: 26 hours give 2 and 26. A fraction of .9996
  // rounds to 1000 thousandths, so 'c' is held at 99 to keep two digits.
  return filledPattern(
      pattern, {{'d', days},
                {'h', hours},
                {'H', days * 24 + hours},
                {'m', minutes},
                {'s', rest},
                {'S', rest},
                {'c', std::min<int64_t>(thousandths / 10, 99)}});
}

namespace {

constexpr std::string_view inDays = "{0}天", inHours = "{0}小时", inMinutes = "{0}分钟", inSeconds = "{0}秒";

void append(std::string& text, std::string_view more) {
  // Units that end in a Latin letter need a space before the next number, Chinese ones don't. The
  // first part gets none.
  const bool endsInLatin = !text.empty() && static_cast<unsigned char>(text.back()) < 0x80;
  text += str(endsInLatin ? " " : "", more);
}

}  // namespace

std::string inUnits(double seconds, bool noSeconds) {
  auto [days, hours, minutes, rest] = splitDuration(std::floor(seconds));
  std::string text;
  for (auto [number, unit] :
       {std::pair(days, inDays), {hours, inHours}, {minutes, inMinutes}, {noSeconds ? 0 : rest, inSeconds}})
    if (number) append(text, phrase(unit, number));
  return text;
}

int64_t daysIn(double seconds) { return roundedUp(seconds, day); }

std::string inLargestUnit(double seconds) {
  if (seconds <= 0) return {};
  // Exactly one day still shows as 24 hours, as the comparisons are strict. Above that a part
  // counts as a whole: 5400 seconds give 2 hours.
  if (seconds > day) return phrase(inDays, roundedUp(seconds, day));
  if (seconds > hour) return phrase(inHours, roundedUp(seconds, hour));
  if (seconds > minute) return phrase(inMinutes, roundedUp(seconds, minute));
  return phrase(inSeconds, roundedUp(seconds, 1));
}

std::string durationInStyle(double seconds, int64_t style) {
  constexpr int64_t largestOnly = 2, threeUnits = 4, withColons = 5;
  const auto [days, hours, minutes, rest] = splitDuration(seconds);
  const std::pair<int64_t, std::string_view> units[] = {
      {days, inDays}, {hours, inHours}, {minutes, inMinutes}, {rest, inSeconds}};
  // Leading units that are 0 are skipped, but seconds always remain, so a duration of 0 still
  // shows something.
  const int64_t first = days ? 0 : hours ? 1 : minutes ? 2 : 3;
  std::string text;
  if (style == withColons) {
    if (days) text = phrase(inDays, days);
    // Both calls round the seconds up, so the chosen pattern fits the numbers: 59.5 becomes 60,
    // takes "m:s" and gives "1:0".
    append(text, durationText(first < 2 ? "h:m:s" : first == 2 ? "m:s" : "s", seconds));
    return text;
  }
  // Styles above 5 show nothing from one hour on, and all units below that.
  if (style > withColons && first < 2) return text;
  // Styles 2 to 4 show one to three units, counted from the first that isn't 0. Later zeros stay:
  // 3605 in style 3 gives 1 hour 0 minutes.
  const int64_t most = style >= largestOnly && style <= threeUnits ? style - 1 : std::ssize(units);
  for (const auto& [number, unit] :
       std::span(units).subspan(first, std::min(most, std::ssize(units) - first)))
    append(text, phrase(unit, number));
  return text;
}

std::string weekdayText(int64_t day) {
  // Day 0 has a key of its own, as the formula below would give 642; day 3 gives 645. Anything
  // outside 0 to 6 is logged and gives an empty text.
  if (day == 0) return phrase("AutoExport649");
  if (day > 0 && day < 7) return phrase(str("AutoExport", 642 + day));
  printError("GetWeekSrting:Case default");
  return {};
}

namespace timer {

std::string dateAndTime(double at) { return dateText(phrase("Y年M月D 日  h : mm"), at); }
std::string monthAndDay(double at) { return dateText(phrase("MM月DD日"), at); }
std::string fullDate(double at) { return dateText(phrase("Y年MM月DD日"), at); }
std::string dateToMinute(double at) { return dateText(phrase("Y年MM月DD日-hh时mm分"), at); }
std::string dateToSecond(double at) { return dateText(phrase("Y年MM月DD日-hh时mm分ss秒"), at); }
std::string daysHoursMinutes(double seconds) {
  // Rounded down, so a minute shows only once it is complete.
  auto [days, hours, minutes, rest] = splitDuration(std::floor(seconds));
  return phrase("{0}天{1}时{2}分", twoDigits(days), twoDigits(hours), twoDigits(minutes));
}

std::string daysAndHours(double seconds) {
  auto [days, hours, minutes, rest] = splitDuration(seconds);
  return hours == 0 ? phrase("VipMain_Desc8", days) : phrase("DWZD_Text46", days, hours);
}

std::string hoursInWords(double seconds) {
  int64_t whole = math::floor(seconds);
  // Exactly one hour still reads as 60 minutes. From one day on the last phrase is used even for
  // full hours, and hours run past 24.
  if (whole <= hour) return minutesText(seconds);
  if (whole < day && whole % hour == 0) return phrase("Shouhu23", whole / hour);
  return phrase("AutoExport1293", whole / hour, whole % hour / minute);
}

std::string minutesText(double seconds) {
  return phrase("Shouhu22", math::floor(std::max(seconds, 0.0) / minute));
}

}  // namespace timer

// core/start.cpp loads this module by the same path, so the two must change together.
MODULE(
    "core/timer", timer, knownAs("GetTimeMsStr", minutesToHundredths),
    knownAs("time2HMSms", hoursToHundredths))
GLOBALS("core/timer", knownAs("convertSecondToTime", durationInStyle))

}  // namespace layer
