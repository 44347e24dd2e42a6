#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// Values that the device keeps by key from one run of the game to the next. Most are set without a Save(),
// and phones end games without a word: so write them whenever the game leaves the foreground, too.
namespace layer::PlayerPrefs {

bool HasKey(std::string_view key);  // the layer doesn't call it
void DeleteKey(std::string_view key);
int64_t GetInt(std::string_view key, int64_t fallback = 0);
void SetInt(std::string_view key, int64_t value);
std::string GetString(std::string_view key, std::string_view fallback = {});
void SetString(std::string_view key, std::string_view value);
void Save();

}  // namespace layer::PlayerPrefs
