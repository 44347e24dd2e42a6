#include "core/timeText.h"

#include "core/helper.h"
#include "core/print.h"
#include "host/Texts.h"

using ScriptCallHost::String;

namespace {

struct Number {
  char letter;
  int64_t value;
};

std::string written(std::string_view pattern, std::initializer_list<Number> numbers) {
  std::string text;
  for (size_t i = 0; i < pattern.size(); ++i) {
    char letter = pattern[i];
    auto number = std::find_if(numbers.begin(), numbers.end(), [=](Number n) { return n.letter == letter; });
    if (number == numbers.end()) {
      text += letter;
    } else if (i + 1 < pattern.size() && pattern[i + 1] == letter) {
      text += get_10(number->value);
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
  auto date = timer::date_table(time);
  return written(
      pattern, {{'Y', date.year},
                {'M', date.month},
                {'D', date.day},
                {'h', date.hour},
                {'m', date.min},
                {'s', date.sec}});
}

TimeForm convertTimeForm(double seconds) {
  int64_t whole = std::max<int64_t>(math::ceil(seconds), 0);
  return {whole / day, whole / hour % 24, whole / minute % 60, whole % minute};
}

std::string durationText(std::string_view pattern, double seconds) {
  auto [days, hours, minutes, upTo] = convertTimeForm(seconds);
  return written(
      pattern, {{'d', days},
                {'h', hours},
                {'H', days * 24 + hours},
                {'m', minutes},
                {'s', upTo},
                {'S', std::max<int64_t>(math::floor(seconds), 0) % minute}});
}

std::string sec2str(double seconds, bool noSeconds) {
  int64_t whole = std::max<int64_t>(math::floor(seconds), 0);
  std::string text;
  for (auto [number, unit] :
       {std::pair(whole / day, "天"),
        {whole / hour % 24, "小时"},
        {whole / minute % 60, "分钟"},
        {noSeconds ? 0 : whole % minute, "秒"}})
    if (number) text += str(number, unit);
  return text;
}

int64_t sec2day(double seconds) { return roundedUp(seconds, day); }

std::string time2strrule(double seconds) {
  if (seconds <= 0) return {};
  if (seconds > day) return str(roundedUp(seconds, day), "天");
  if (seconds > hour) return str(roundedUp(seconds, hour), "小时");
  if (seconds > minute) return str(roundedUp(seconds, minute), "分钟");
  return str(roundedUp(seconds, 1), "秒");
}

std::string GetWeekSrting(int64_t day) {
  if (day == 0) return String("AutoExport649");
  if (day > 0 && day < 7) return String(str("AutoExport", 642 + day));
  print_e("GetWeekSrting:Case default");
  return {};
}

namespace timer {

std::string GetTimeStr_DH(double seconds) {
  auto [days, hours, minutes, rest] = convertTimeForm(seconds);
  return hours == 0 ? String("VipMain_Desc8", days) : String("DWZD_Text46", days, hours);
}

std::string GetTimeHMString(double seconds) {
  int64_t whole = math::floor(seconds);
  if (whole <= hour) return GetTimeMString(seconds);
  if (whole < day && whole % hour == 0) return String("Shouhu23", whole / hour);
  return String("AutoExport1293", whole / hour, whole % hour / minute);
}

std::string GetTimeMString(double seconds) {
  return String("Shouhu22", math::floor(std::max(seconds, 0.0) / minute));
}

}  // namespace timer
