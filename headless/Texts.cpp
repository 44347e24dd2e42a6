/*
 * Finds the game's texts by key, first among those set by hand and then among those of the files.
 * The files are read once, at the first use, and kept for the rest of the run. For a key without a
 * text GetStringByName() returns an empty string, while FormatByName() formats the key itself and
 * remembers it in textless().
 */
#include "headless/Texts.h"

#include <filesystem>
#include <fstream>

#include "core/ByName.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "headless/keepLatest.h"
#include "host/Texts.h"

namespace layer {
namespace {

namespace fs = std::filesystem;
using Texts = ByName<std::string>;

struct State {
  Texts given;  // texts that setText() has set; they go before those of the files
  std::vector<std::string> textless;
};
ModuleState<State> state;

// Copies what stands before each backslash and n, adds a line break and goes on behind the pair.
// What is left at the end is added as it is.
std::string unescaped(std::string_view text) {
  std::string plain;
  for (size_t at; (at = text.find("\\n")) != text.npos; text.remove_prefix(at + 2))
    plain.append(text, 0, at) += '\n';
  return plain.append(text);
}

Texts load() {
  Texts texts;
  std::error_code missing;
  // The set sorts the paths, since a directory lists its files in no fixed order. That matters
  // because emplace() keeps the first text of a key that occurs twice. Without the directory the
  // loop has nothing to do.
  for (const fs::path& file : std::set<fs::path>(fs::directory_iterator("data/texts", missing), {})) {
    std::ifstream lines(file);
    for (std::string line; std::getline(lines, line);) {
      // A byte order mark would otherwise become part of the first key, and a carriage return part
      // of the text.
      if (line.starts_with("\xef\xbb\xbf")) line.erase(0, 3);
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
  return lookUp(texts(), key);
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
  // Draws from the texts of the files alone. The test for 0 keeps std::next() from being
  // dereferenced in an empty map.
  return count ? std::next(texts().begin(), math::random(0, count - 1))->second : "";
}

std::string FormatByName(std::string_view key, std::initializer_list<Piece> arguments) {
  auto text = find(key);
  if (!text) headless::keepLatest(state->textless, std::string(key));
  return Format(text ? std::string_view(*text) : key, arguments);
}

}  // namespace ScriptCallHost
}  // namespace layer
