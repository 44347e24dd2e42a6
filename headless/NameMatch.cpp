#include "headless/NameMatch.h"

#include <algorithm>
#include <span>

#include "core/textAndNumbers.h"
#include "headless/Captions.h"

namespace layer::headless {
namespace {

constexpr size_t leastLetters = 3;  // "go" doesn't name the "Dragon gods"

// Whether the text begins with a sign such as "¥", "×" or "★". Other characters beyond ASCII count as
// letters.
bool isSign(std::string_view rest) {
  return rest.starts_with("\xC2") || rest.starts_with("×") || rest.starts_with("\xE2");
}
size_t lengthOf(std::string_view rest) { return rest[0] >= 0 ? 1 : rest[0] == '\xE2' ? 3 : 2; }

// The words of a text in small letters: "Lv:10" has "lv" and "10". A sign between digits belongs to them, as
// in "1/3", and so does "%" behind them: "16%" isn't "16".
std::vector<std::string> wordsOf(std::string_view text) {
  std::vector<std::string> words(1);
  for (size_t at = 0; at < text.size();) {
    const auto rest = text.substr(at);
    std::string& word = words.back();
    const char c = rest[0];
    if (c == '\'') {  // "King's" is one word
      ++at;
    } else if ((isLetter(c) && !isSign(rest)) || isDigit(c) || (c == '%' && !word.empty())) {
      word += static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
      ++at;
    } else {
      const bool isWithin =
          c != ' ' && !word.empty() && isDigit(word.back()) && rest.size() > 1 && isDigit(rest[1]);
      if (isWithin) word += c;
      else if (!word.empty()) words.emplace_back();
      at += std::min(isSign(rest) ? lengthOf(rest) : 1, rest.size());
    }
  }
  if (words.back().empty()) words.pop_back();
  return words;
}

// A name without the count behind it: "Leave (00:06)", "Yes (3)".
std::string_view withoutCount(std::string_view name) {
  const size_t open = name.ends_with(')') ? name.rfind(" (") : name.npos;
  return open == name.npos || std::ranges::any_of(name.substr(open), isLetter) ? name : name.substr(0, open);
}

using Words = std::span<const std::string>;

bool isBegun(const std::string& word, const std::string& by) {
  return word == by || (by.size() >= leastLetters && word.starts_with(by));
}

// Whether the words of `some` occur in `all` in the same order, with or without others in between.
template <class Is>
bool areInOrder(Words some, Words all, Is is) {
  for (const std::string& word : all)
    if (!some.empty() && is(word, some[0])) some = some.subspan(1);
  return some.empty();
}

}  // namespace

TypedWords::TypedWords(std::string_view text) : text_(lower(text)), words_(wordsOf(text)) {}

bool TypedWords::isNumber() const { return headless::isNumber(text_); }
bool TypedWords::isShort() const { return text_.size() < leastLetters; }

NameMatch TypedWords::match(std::string_view name) const {
  const std::string said = lower(name);
  if (said == text_) return NameMatch::exact;
  if (words_.empty()) return NameMatch::none;
  const auto words = wordsOf(name);
  if (words == words_ || wordsOf(withoutCount(name)) == words_) return NameMatch::exact;
  if (areInOrder(words_, words, std::equal_to<std::string>())) return NameMatch::words;
  const bool isFirst = words_.size() == 1 && !isNumber() && !words.empty() && words[0].starts_with(words_[0]);
  if (isFirst || areInOrder(words_, words, isBegun)) return NameMatch::beginnings;
  return text_.size() >= leastLetters && said.find(text_) != said.npos ? NameMatch::part : NameMatch::none;
}

// A number alone never matches here: it would fit too many things.
NameMatch TypedWords::matchBeside(std::string_view name, std::string_view beside) const {
  const auto own = wordsOf(name), others = wordsOf(beside);
  const auto names = split(beside, ", ");
  const auto fit = [&](Words some) {
    const auto isAll = [&](std::string_view entry) {
      auto words = wordsOf(entry);
      if (words.size() > 1 && words.back()[0] == 'x' && headless::isNumber(words.back().substr(1)))
        words.pop_back();  // "Red gem x5"
      return std::ranges::equal(words, some);
    };
    return std::ranges::any_of(names, isAll)   ? NameMatch::wholeBeside
           : areInOrder(some, others, isBegun) ? NameMatch::beside
                                               : NameMatch::none;
  };
  Words rest = words_;
  for (const std::string& word : own)
    if (!rest.empty() && isBegun(word, rest[0])) rest = rest.subspan(1);
    else break;
  const bool isOwnGiven = rest.size() < words_.size();
  return std::min(
      isOwnGiven && !rest.empty() ? fit(rest) : NameMatch::none,
      !words_.empty() && !isNumber() ? fit(words_) : NameMatch::none);
}

}  // namespace layer::headless
