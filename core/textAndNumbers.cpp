/*
 * Cuts and measures UTF-8 text, writes numbers for display and does whole-number arithmetic that
 * stops at the limits of int64_t instead of overflowing. The text functions step through
 * characters with takeCharacter(), and conversions from fractions end in math::floor(), which does
 * the limiting. The random numbers share one generator, which seed() restarts.
 */
#include "core/textAndNumbers.h"

#include <random>

#include "core/print.h"
#include "core/readNumber.h"
#include "core/seed.h"
#include "host/Texts.h"

namespace layer {

List<std::string_view> split(std::string_view text, std::string_view delimiter) {
  List<std::string_view> pieces;
  if (delimiter.empty()) return pieces;
  for (size_t at; (at = text.find(delimiter)) != text.npos; text.remove_prefix(at + delimiter.size()))
    pieces.push_back(text.substr(0, at));
  pieces.push_back(text);
  return pieces;
}

namespace {

// Takes the first character off a text, which mustn't be empty. One that is cut short counts as a character.
std::string_view takeCharacter(std::string_view& text) {
  auto lead = static_cast<unsigned char>(text[0]);
  // The first byte tells the length. A stray byte from the middle of a character counts as one by
  // itself, so the loops always advance.
  size_t size = lead < 192 || lead > 247 ? 1 : lead < 224 ? 2 : lead < 240 ? 3 : 4;
  auto character = text.substr(0, size);
  text.remove_prefix(character.size());
  return character;
}

std::string_view afterCharacters(std::string_view text, int64_t count) {
  for (; count > 0 && !text.empty(); --count) takeCharacter(text);
  return text;
}

}  // namespace

int64_t characterCount(std::string_view text) {
  int64_t count = 0;
  for (; !text.empty(); ++count) takeCharacter(text);
  return count;
}

std::string substring(std::string_view text, int64_t first, int64_t last) {
  // Counting walks the whole text, so it is done only if an end is given from the back. In "abcd",
  // first = -2 becomes -2 + 4 + 1 = 3, which leaves "cd".
  int64_t total = first < 0 || last < -1 ? characterCount(text) : 0;
  if (first < 0) first += total + 1;
  if (last < -1) last = std::max<int64_t>(last + total + 1, 0);
  first = std::max<int64_t>(first, 1);
  auto rest = afterCharacters(text, first - 1);
  // Cuts off what follows the last wanted character. If last lies before first, nothing is
  // skipped, so all of the rest is cut and the result is empty.
  if (last != -1) rest.remove_suffix(afterCharacters(rest, last - first + 1).size());
  return std::string(rest);
}

double displayWidth(std::string_view text) {
  // Counted in whole halves; characters of three or four bytes are wide, those of one or two
  // narrow.
  int64_t halves = 0;
  while (!text.empty()) halves += takeCharacter(text).size() > 2 ? 2 : 1;
  return static_cast<double>(halves) / 2;
}

std::string twoDigits(int64_t number) { return number < 10 ? str(0, number) : str(number); }

int64_t toWhole(std::string_view text, int64_t otherwise) {
  int64_t number;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The number must fill the text: "12a", " 12", an empty text and one too large for int64_t all
  // give `otherwise`.
  return error == std::errc() && end == text.data() + text.size() ? number : otherwise;
}

std::string textAt(
    std::span<const std::string_view> keys, int64_t index, std::initializer_list<Piece> arguments) {
  // An empty key counts as missing too, and is logged like an index outside the list.
  if (index >= 0 && index < std::ssize(keys) && !keys[index].empty())
    return ScriptCallHost::FormatByName(keys[index], arguments);
  printError(str("字符串索引不存在！index:", index));
  return {};
}

std::string shortNumber(double number) {
  // Each text has two numbers to fill: languages that count in thousands write the second one ("12k").
  if (number >= 1e8) {
    // Rounded first, so that both numbers agree: 12345 further down gives 1.2 and 12. The product
    // is rounded again because 1.2 has no exact double.
    double count = rounded(number / 1e8, 1);
    return ScriptCallHost::phrase("{0}亿", count, math::round(count * 100));
  }
  if (number >= 1e4) {
    double count = rounded(number / 1e4, 1);
    return ScriptCallHost::phrase("{0}万", count, math::round(count * 10));
  }
  return str(number);
}
std::string shortNumber(int64_t number) {
  // Small numbers are written here, as the version for fractions would add ".0".
  return number < 10000 ? str(number) : shortNumber(static_cast<double>(number));
}

// Rounds by writing the decimals out and reading them back, which avoids the error of scaling by a
// power of ten. The limit of 80 places keeps the digits, sign and point within the buffer.
double rounded(double number, int64_t decimals) {
  char digits[400];  // the largest double has 309 digits before the point
  auto places = static_cast<int>(std::clamp<int64_t>(decimals, 0, 80));
  auto end = std::to_chars(digits, std::end(digits), number, std::chars_format::fixed, places).ptr;
  readNumber(digits, end, number);
  return number;
}
int64_t rounded(double number) { return math::floor(std::nearbyint(number)); }

namespace math {

int64_t floor(double number) {
  number = std::floor(number);
  // Checked before the cast, which is undefined for values out of range. NaN fails both
  // comparisons and ends as 0.
  if (number >= 0x1p63) return INT64_MAX;
  if (number >= -0x1p63) return static_cast<int64_t>(number);
  return std::isnan(number) ? 0 : INT64_MIN;
}
int64_t ceil(double number) { return floor(std::ceil(number)); }
int64_t round(double number) { return floor(number + 0.5); }

int64_t sum(int64_t a, int64_t b) {
  int64_t sum;
  if (!__builtin_add_overflow(a, b, &sum)) return sum;
  // Only numbers of the same sign can overflow, so the sign of one tells the direction.
  return a < 0 ? INT64_MIN : INT64_MAX;
}

int64_t difference(int64_t a, int64_t b) {
  int64_t difference;
  if (!__builtin_sub_overflow(a, b, &difference)) return difference;
  return a < b ? INT64_MIN : INT64_MAX;
}

int64_t product(int64_t a, int64_t b) {
  int64_t product;
  if (!__builtin_mul_overflow(a, b, &product)) return product;
  return (a < 0) == (b < 0) ? INT64_MAX : INT64_MIN;
}

// Rounds up without whole + each - 1, which could overflow: 10 in groups of 3 gives 9 / 3 + 1 = 4.
int64_t howMany(int64_t whole, int64_t each) { return whole > 0 && each > 0 ? (whole - 1) / each + 1 : 0; }
// Not value * 0.0001, which isn't exact.
double share(double value, double part) { return value * part / 10000; }

namespace {
std::mt19937_64& source() {
  static std::mt19937_64 source(std::random_device{}());
  return source;
}
}  // namespace

void seed(uint64_t seed) { source().seed(seed); }

int64_t random(int64_t first, int64_t last) {
  // The distribution requires first <= last. An empty or single-number range gives `first` and
  // draws nothing from the generator.
  return first < last ? std::uniform_int_distribution<int64_t>(first, last)(source()) : first;
}

}  // namespace math
}  // namespace layer
