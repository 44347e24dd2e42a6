#include "host/PlayerPrefs.h"

#include <filesystem>
#include <fstream>
#include <sstream>

#include "core/lookUp.h"
#include "core/print.h"
#include "core/recordText.h"
#include "core/str.h"
#include "headless/ChatFiles.h"
#include "headless/PlayerPrefs.h"

namespace {

std::map<std::string, Value, std::less<>> prefs;  // the device outlives the layer
std::string file;

const Value& find(std::string_view key) {
  static const Value nothing;
  auto found = lookUp(prefs, key);
  return found ? *found : nothing;
}

}  // namespace

void headless::forgetPrefs() {
  prefs.clear();
  file.clear();
  forgetChats();
}

void headless::keepPrefsIn(std::string path) {
  file = std::move(path);
  std::stringstream text;
  text << std::ifstream(file).rdbuf();
  const Value stored = unserialize(text.str());
  if (!stored.isList()) {
    if (text.str().empty()) return;
    const std::string kept = file + ".damaged";
    std::error_code failure;
    std::filesystem::rename(file, kept, failure);
    return print_e(str("the preferences can't be read; they are kept as ", kept));
  }
  for (const Value& entry : stored.list())
    if (entry.isList() && entry.list().size() == 2 && entry.list()[0].isText())
      prefs.emplace(entry.list()[0].text(), entry.list()[1]);
}

namespace PlayerPrefs {

bool HasKey(std::string_view key) { return prefs.contains(key); }
void DeleteKey(std::string_view key) {
  if (auto found = prefs.find(key); found != prefs.end()) prefs.erase(found);
}
int64_t GetInt(std::string_view key, int64_t fallback) {
  const Value& value = find(key);
  return value.isWhole() ? value.whole() : fallback;
}
void SetInt(std::string_view key, int64_t value) { prefs[std::string(key)] = value; }
std::string GetString(std::string_view key, std::string_view fallback) {
  const Value& value = find(key);
  return value.isText() ? value.text() : std::string(fallback);
}
void SetString(std::string_view key, std::string_view value) { prefs[std::string(key)] = value; }

void Save() {
  if (file.empty()) return;
  Value::Values entries;
  for (const auto& [key, value] : prefs) entries.push_back(Value::Values{key, value});
  std::string next = file + ".new";  // so that a crash never leaves half a file
  std::ofstream out(next);
  if (!(out << serialize(entries)).flush()) return print_e("the preferences can't be written to " + next);
  std::error_code failure;
  std::filesystem::rename(next, file, failure);
  if (failure) print_e("the preferences can't be saved: " + failure.message());
}

}  // namespace PlayerPrefs
