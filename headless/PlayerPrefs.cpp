#include "host/PlayerPrefs.h"

#include "headless/PlayerPrefs.h"

namespace {

struct Kept {
  int64_t number = 0;
  std::string text;
};
std::map<std::string, Kept, std::less<>> prefs;  // the device outlives the layer

}  // namespace

void headless::forgetPrefs() { prefs.clear(); }

namespace PlayerPrefs {

bool HasKey(std::string_view key) { return prefs.contains(key); }
void DeleteKey(std::string_view key) {
  if (auto found = prefs.find(key); found != prefs.end()) prefs.erase(found);
}
int64_t GetInt(std::string_view key, int64_t fallback) {
  auto found = prefs.find(key);
  return found == prefs.end() ? fallback : found->second.number;
}
void SetInt(std::string_view key, int64_t value) { prefs[std::string(key)] = {value, {}}; }
std::string GetString(std::string_view key, std::string_view fallback) {
  auto found = prefs.find(key);
  return found == prefs.end() ? std::string(fallback) : found->second.text;
}
void SetString(std::string_view key, std::string_view value) {
  prefs[std::string(key)] = {0, std::string(value)};
}
void Save() {}

}  // namespace PlayerPrefs
