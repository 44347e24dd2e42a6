#include "headless/Texts.h"

#include <filesystem>
#include <fstream>

#include "core/ByName.h"
#include "core/ModuleState.h"
#include "core/helper.h"
#include "core/timeText.h"
#include "headless/keepLatest.h"
#include "host/Texts.h"

namespace {

using Texts = ByName<std::string>;

struct State {
  Texts given;  // instead of those of the files
  std::vector<std::string> textless;
};
ModuleState<State> state;

std::string unescaped(std::string_view text) {
  std::string plain;
  for (size_t at; (at = text.find("\\n")) != text.npos; text.remove_prefix(at + 2))
    plain.append(text, 0, at) += '\n';
  return plain.append(text);
}

Texts load() {
  Texts texts;
  std::error_code missing;
  for (const auto& file : std::filesystem::directory_iterator("data/texts", missing)) {
    std::ifstream lines(file.path());
    for (std::string line; std::getline(lines, line);) {
      if (line.ends_with('\r')) line.pop_back();
      if (auto tab = line.find('\t'); tab != line.npos)
        texts.emplace(line.substr(0, tab), unescaped(std::string_view(line).substr(tab + 1)));
    }
  }
  return texts;
}

const Texts& texts() {
  static const Texts loaded = load();
  return loaded;
}

const std::string* find(std::string_view key) {
  if (auto found = state->given.find(key); found != state->given.end()) return &found->second;
  auto found = texts().find(key);
  return found == texts().end() ? nullptr : &found->second;
}

}  // namespace

void headless::setText(std::string_view key, std::string_view text) {
  state->given.insert_or_assign(std::string(key), text);
}

std::set<std::string> headless::textKeys() {
  std::set<std::string> keys;
  for (const auto& [key, text] : texts()) keys.insert(key);
  return keys;
}
std::vector<std::string>& headless::textless() { return state->textless; }

namespace ScriptCallHost {

std::string GetStringByName(std::string_view key) {
  auto text = find(key);
  return text ? *text : "";
}

std::string GetRandomString() {
  auto count = std::ssize(texts());
  return count ? std::next(texts().begin(), math::random(0, count - 1))->second : "";
}

std::string Format(std::string_view text, std::initializer_list<Piece> arguments) {
  std::string filled;
  for (size_t open; (open = text.find('{')) != text.npos;) {
    size_t place = 0;
    auto [end, error] = std::from_chars(text.data() + open + 1, text.data() + text.size(), place);
    bool isPlace =
        error == std::errc() && end != text.data() + text.size() && *end == '}' && place < arguments.size();
    filled.append(text, 0, open);
    if (isPlace) filled.append(std::data(arguments)[place].text());
    else filled += '{';
    text.remove_prefix(isPlace ? static_cast<size_t>(end - text.data()) + 1 : open + 1);
  }
  return filled.append(text);
}

std::string FormatByName(std::string_view key, std::initializer_list<Piece> arguments) {
  auto text = find(key);
  if (!text) headless::keepLatest(state->textless, std::string(key));
  return Format(text ? std::string_view(*text) : key, arguments);
}

std::string BlockKeywords(std::string_view text) {
  std::string clean(text);
  for (const std::string words = GetStringByName("BlockedWords"); auto word : split(words, "|"))
    for (size_t at = 0; !word.empty() && (at = clean.find(word, at)) != clean.npos;)
      clean.replace(at, word.size(), word.size(), '*');
  return clean;
}

std::string GetNumberString(int64_t number) { return ConvertBigNum(number); }

std::string GetPercent(int64_t value, int64_t whole) {
  if (!whole) return "0%";
  double hundredths = std::floor(static_cast<double>(value) * 10000 / static_cast<double>(whole));
  return str(hundredths / 100, '%');
}

std::string FromatTimeStrForBattleUIScene(int64_t seconds) {
  return durationText(seconds < 3600 ? "mm:SS" : "HH:mm:SS", static_cast<double>(seconds));
}

}  // namespace ScriptCallHost
