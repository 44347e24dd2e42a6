#include "screens/numberWords.h"

#include "core/Module.h"
#include "core/print.h"
#include "host/Texts.h"

namespace layer {
namespace numberWords {

std::string chineseNumeral(int64_t number) {
  if (number > 9999) {
    printError("out of index...");
    return "Uppercase Error";
  }
  auto digit = [](int64_t value) { return ScriptCallHost::phrase(str("YYHD_hdzk", 7 + value)); };
  if (number <= 0) return digit(0);
  if (digit(1) == "1") return str(number);  // the language has no other numerals

  struct Place {
    int64_t value;
    std::string_view name;
  };
  std::string text;
  bool skipped = false;  // one zero stands for all places that are 0 between two others
  for (auto [place, name] :
       {Place{1000, "YYHD_hdzk19"}, {100, "YYHD_hdzk18"}, {10, "YYHD_hdzk17"}, {1, ""}}) {
    int64_t count = number / place % 10;
    if (count == 0) {
      skipped = !text.empty();
      continue;
    }
    if (std::exchange(skipped, false)) text += digit(0);
    if (place != 10 || count != 1 || !text.empty()) text += digit(count);  // 15 is "ten five"
    if (place > 1) text += ScriptCallHost::phrase(name);
  }
  return text;
}

std::string romanNumeral(int64_t number) {
  static constexpr std::pair<int64_t, std::string_view> letters[] = {
      {1000, "M"}, {900, "CM"}, {500, "D"}, {400, "CD"}, {100, "C"}, {90, "XC"}, {50, "L"},
      {40, "XL"},  {10, "X"},   {9, "IX"},  {5, "V"},    {4, "IV"},  {1, "I"}};
  if (number > 100000) return str(number);  // the text would have more than a hundred M
  std::string text;
  for (auto [value, letter] : letters)
    for (; number >= value; number -= value) text += letter;
  return text;
}

}  // namespace numberWords

namespace numUppercase = numberWords;  // the module's name for callers by name
MODULE(
    "common/numUppercase", numUppercase, knownAs("NumToUppercase", chineseNumeral),
    knownAs("NumToRoma", romanNumeral))

}  // namespace layer
