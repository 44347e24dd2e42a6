/*
 * Builds the strings that players read: filled-in templates, masked words, shortened numbers,
 * percentages and durations. FormatByName fetches a template by name and leaves the filling to
 * Format, and GetNumberString takes the same way for large numbers.
 */
#include "host/Texts.h"

#include "core/textAndNumbers.h"
#include "core/timeText.h"

namespace layer::ScriptCallHost {

// Besides "{1}" a place may be "{1:00}", which has at least two digits, as for a month.
[[gnu::weak]] std::string Format(std::string_view text, std::initializer_list<Piece> arguments) {
  std::string filled;
  // Inserted arguments aren't scanned again, so braces inside them stay as they are. Places count
  // from 0: "{1}" takes the second argument. A brace that opens no valid place is copied as text.
  for (size_t open; (open = text.find('{')) != text.npos;) {
    size_t place = 0;
    auto [end, error] = std::from_chars(text.data() + open + 1, text.data() + text.size(), place);
    const auto rest = text.substr(static_cast<size_t>(end - text.data()));
    const std::string_view closes = rest.starts_with(":00}") ? ":00}" : "}";
    const bool isPlace = error == std::errc() && rest.starts_with(closes) && place < arguments.size();
    filled.append(text, 0, open);
    if (isPlace) {
      const auto argument = std::data(arguments)[place].text();
      // 7 in "{1:00}" becomes 07, while 12 stays 12.
      if (closes.size() > 1 && argument.size() < 2) filled += '0';
      filled.append(argument);
    } else {
      filled += '{';
    }
    text = isPlace ? rest.substr(closes.size()) : text.substr(open + 1);
  }
  return filled.append(text);
}

[[gnu::weak]] std::string FormatByName(std::string_view key, std::initializer_list<Piece> arguments) {
  const std::string text = GetStringByName(key);
  return Format(text.empty() ? key : text, arguments);
}

[[gnu::weak]] std::string BlockKeywords(std::string_view text) {
  std::string clean(text);
  // An empty word would match forever without moving on, so it is skipped.
  for (const std::string words = GetStringByName("BlockedWords"); auto word : split(words, "|"))
    for (size_t at = 0; !word.empty() && (at = clean.find(word, at)) != clean.npos;)
      clean.replace(at, word.size(), word.size(), '*');
  return clean;
}

// Rounded down: it never tells more than there is.
[[gnu::weak]] std::string GetNumberString(int64_t number) {
  // 123'456 passes 12 to the template.
  return number < 100'000 ? str(number) : FormatByName("itemcount_count", {number / 10'000});
}

[[gnu::weak]] std::string GetPercent(int64_t value, int64_t whole) {
  if (!whole) return "0%";
  // Keeps two decimals: 1 of 3 floors to 3333 hundredths, thus 33.33.
  double hundredths = std::floor(static_cast<double>(value) * 10000 / static_cast<double>(whole));
  return str(hundredths / 100, '%');
}

[[gnu::weak]] std::string FromatTimeStrForBattleUIScene(int64_t seconds) {
  return durationText(seconds < 3600 ? "mm:SS" : "HH:mm:SS", static_cast<double>(seconds));
}

}  // namespace layer::ScriptCallHost
