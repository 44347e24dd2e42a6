#include "host/PlayerPrefs.h"

#include <map>

#include "core/Value.h"
#include "core/lookUp.h"
#include "headless/ChatFiles.h"
#include "headless/PlayerPrefs.h"

namespace layer {
namespace {

std::map<std::string, Value, std::less<>> prefs;  // the device keeps them when the layer starts anew

const Value& find(std::string_view key) {
  static const Value nothing;
  auto found = lookUp(prefs, key);
  return found ? *found : nothing;
}

}  // namespace

void headless::forgetPrefs() {
  prefs.clear();
  forgetChats();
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

void Save() {}  // nothing is written: they last until the program ends, as the characters do

}  // namespace PlayerPrefs
}  // namespace layer
