/*
 * Turns typed words into numbers, seconds and values for the layer. Pieces of durations and places
 * go through number(), so a malformed one throws std::invalid_argument; WordMissing derives from
 * it, so one handler catches both.
 */
#include "app/CommandArguments.h"

#include <charconv>

#include "core/str.h"
#include "core/timer.h"
#include "host/Node.h"

namespace layer {

// Both parts are views into `text`, so they must not outlive it.
commandArguments::TwoParts commandArguments::cutInTwo(std::string_view text, std::string_view between) {
  size_t at = text.rfind(between);
  if (at == text.npos) throw WordMissing(str("\"", trimmed(between), "\" is missing"));
  return {trimmed(text.substr(0, at)), trimmed(text.substr(at + between.size()))};
}

double commandArguments::number(std::string_view text) {
  double number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The whole text has to be used up, and from_chars also reads "inf" and "nan", which are refused
  // here.
  if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(number))
    throw std::invalid_argument(str("\"", text, "\" is no number"));
  return number;
}

double commandArguments::duration(std::string_view text) {
  constexpr double day = 86400, hour = 3600, minute = 60;
  for (std::string_view before : {"until ", "for "})
    if (text.starts_with(before)) text = trimmed(text.substr(before.size()));
  if (const size_t colon = text.find(':'); colon != text.npos) {
    const double at = number(text.substr(0, colon)) * hour + number(text.substr(colon + 1)) * minute;
    const double left = at - static_cast<double>(timer::timeOfDay());
    // A time already past today means tomorrow: "20:00" asked at 21:00 gives -3600 + 86400 =
    // 82800.
    return left > 0 ? left : left + day;
  }
  const size_t end = std::min(text.find_first_not_of("0123456789."), text.size());
  const auto unit = trimmed(text.substr(end));
  const double size = unit.starts_with('h') ? hour : unit.starts_with('m') ? minute : 1;
  // A size of 1 is right only for seconds or no unit; otherwise the unit wasn't recognized.
  if (!unit.empty() && !unit.starts_with('s') && size == 1)
    throw std::invalid_argument(str("\"", text, "\" is no number"));
  return number(text.substr(0, end)) * size;
}

Value commandArguments::argument(const std::string& word) {
  if (word == "true" || word == "false") return word == "true";
  const char* end = word.data() + word.size();
  auto reads = [&](auto& number) {
    return std::from_chars(word.data(), end, number) == std::from_chars_result{end, std::errc()};
  };
  int64_t whole = 0;
  double real = 0;
  // Whole numbers go first, so that "3" stays an integer; "3.0" leaves a rest here and becomes a
  // double.
  if (reads(whole)) return whole;
  if (reads(real) && std::isfinite(real)) return real;
  if (std::ranges::count(word, ',') != 2) return word;
  // Cuts from the end: "3,0,5" gives "3,0" and z = 5, then x = 3 and y = 0.
  const auto [flat, z] = cutInTwo(word, ",");
  const auto [x, y] = cutInTwo(flat, ",");
  return Value::object(Vector3{number(x), number(y), number(z)});
}

}  // namespace layer
