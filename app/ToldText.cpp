/*
 * Searches a told text for an expected one by trying one starting place after another. isHere()
 * compares letter by letter up to a wildcard and hands on the rest: to isSomewhere() after " ...
 * ", to itself after a number.
 */
#include "app/ToldText.h"

#include <charconv>
#include <cstdint>
#include <string>

namespace layer {
namespace {

constexpr std::string_view blanks = " \n";

// Blanks at the ends are reduced too, but not cut off: "a \n b" becomes "a b".
std::string withSingleBlanks(std::string_view text) {
  std::string line;
  for (const char letter : text)
    if (blanks.find(letter) == blanks.npos) line += letter;
    else if (!line.ends_with(' ')) line += ' ';
  return line;
}

// What is expected consists of words, and of these.
struct Wildcard {
  std::string_view name;
  bool (*fits)(int64_t number, int64_t last) = nullptr;  // none: anything does
};
// The first one includes its blanks, so dots that touch a word are compared as letters.
constexpr Wildcard wildcards[] = {
    {" ... "},
    {"{number}", [](int64_t, int64_t) { return true; }},
    {"{some}", [](int64_t number, int64_t) { return number != 0; }},
    {"{same}", [](int64_t number, int64_t last) { return number == last; }},
    {"{other}", [](int64_t number, int64_t last) { return number != last; }},
    {"{more}", [](int64_t number, int64_t last) { return number > last; }},
    {"{less}", [](int64_t number, int64_t last) { return number < last; }}};

const Wildcard* wildcardAt(std::string_view text) {
  for (const Wildcard& wildcard : wildcards)
    if (text.starts_with(wildcard.name)) return &wildcard;
  return nullptr;
}

bool isSomewhere(std::string_view told, std::string_view expected, int64_t last);

// Whether `told` begins with what is expected. `last`: the number that was read last.
bool isHere(std::string_view told, std::string_view expected, int64_t last) {
  for (; !expected.empty(); told.remove_prefix(1), expected.remove_prefix(1)) {
    if (const Wildcard* wildcard = wildcardAt(expected)) {
      expected.remove_prefix(wildcard->name.size());
      if (!wildcard->fits) return isSomewhere(told, expected, last);
      int64_t number = 0;
      // Takes a minus sign and as many digits as follow. No digits, or a number beyond 64 bits, is
      // an error and fits nothing. What was read becomes `last` for the rest: after 5, {less} fits
      // 3.
      const auto [end, error] = std::from_chars(told.data(), told.data() + told.size(), number);
      return error == std::errc() && wildcard->fits(number, last) &&
             isHere({end, told.data() + told.size()}, expected, number);
    }
    if (told.empty() || told[0] != expected[0]) return false;
  }
  return true;
}
bool isSomewhere(std::string_view told, std::string_view expected, int64_t last) {
  for (; !told.empty(); told.remove_prefix(1))
    if (isHere(told, expected, last)) return true;
  return expected.empty();
}

}  // namespace

bool tells(std::string_view told, std::string_view expected) {
  // As `last` begins at 0, a {more} that comes first fits numbers above 0.
  return isSomewhere(withSingleBlanks(told), withSingleBlanks(expected), 0);
}

}  // namespace layer
