/*
 * Gives the host's storage and clock functions a plain form: they are weak, so a strong definition
 * elsewhere wins at link time. Settings are kept through PlayerPrefs and the logs of fights and
 * prizes through ChatFiles, so replacing just those two stores carries the rest along.
 * Clock::UtcOffset feeds the local calendar in timer, and GetScriptTime and DayOfWeek go back
 * through that calendar.
 */
#include <ctime>

#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "host/ChatFiles.h"
#include "host/Clock.h"
#include "host/GameDataManager.h"
#include "host/GameSettingManager.h"
#include "host/PlayerPrefs.h"
#include "host/ScriptHostManager.h"

// The device: its time zone, and what it keeps. Here that lasts only until the program ends.
namespace layer {
namespace {

using Texts = std::map<std::string, std::string, std::less<>>;
// The map is made on first use, so code that runs while other files are still being initialized
// can call this too.
Texts& prefs() {
  static Texts all;
  return all;
}
Texts& files() {
  static Texts all;
  return all;
}

// Skips empty lines, so the newline that ends a file yields no extra entry.
std::vector<std::string> linesOf(std::string_view file) {
  std::vector<std::string> lines;
  const std::string text = ChatFiles::read(file);
  for (std::string_view line : split(text, "\n"))
    if (!line.empty()) lines.emplace_back(line);
  return lines;
}
// Rewrites the whole file. A newline inside the entry becomes a space, or it would come back as
// two entries. With 101 lines and a limit of 100 the copy starts at index 1; with 3 lines the min
// makes it start at 0 instead of wrapping below zero.
void addLine(std::string_view file, std::string line, size_t most) {  // the oldest go
  std::ranges::replace(line, '\n', ' ');
  std::vector<std::string> lines = linesOf(file);
  lines.push_back(std::move(line));
  std::string text;
  for (size_t i = lines.size() - std::min(lines.size(), most); i < lines.size(); ++i) text += lines[i] + '\n';
  ChatFiles::replace(file, text);
}
std::string fightsOf(int64_t playerId) { return str(playerId, "/arena.txt"); }
std::string prizesOf(int64_t playerId, int64_t wheelId) { return str(playerId, "/wheel", wheelId, ".txt"); }

// The setting's number is part of the key, as in "GameSetting3": renumbering the enum would make
// kept values belong to other settings.
std::string keyOf(GameSettingManager::Setting setting) { return str("GameSetting", int64_t(setting)); }
bool isOn(GameSettingManager::Setting setting) { return PlayerPrefs::GetInt(keyOf(setting)) == 1; }

}  // namespace

namespace PlayerPrefs {

[[gnu::weak]] void DeleteKey(std::string_view key) { prefs().erase(std::string(key)); }
// Numbers and texts share one map, numbers as their digits, so the last write to a key wins
// whichever setter made it.
[[gnu::weak]] int64_t GetInt(std::string_view key, int64_t fallback) {
  return toWhole(GetString(key), fallback);
}
[[gnu::weak]] void SetInt(std::string_view key, int64_t value) { SetString(key, str(value)); }
[[gnu::weak]] std::string GetString(std::string_view key, std::string_view fallback) {
  const auto kept = lookUp(prefs(), key);
  return kept ? *kept : std::string(fallback);
}
[[gnu::weak]] void SetString(std::string_view key, std::string_view value) {
  prefs().insert_or_assign(std::string(key), std::string(value));
}
// Nothing to flush: SetString has already changed the map, and no storage lies behind it.
[[gnu::weak]] void Save() {}

}  // namespace PlayerPrefs

namespace ChatFiles {

[[gnu::weak]] std::string read(std::string_view name) { return valueAt(files(), name); }
// A file that doesn't exist yet is created empty by the lookup, then extended.
[[gnu::weak]] bool append(std::string_view name, std::string_view text) {
  files()[std::string(name)] += text;
  return true;
}
[[gnu::weak]] bool replace(std::string_view name, std::string_view text) {
  files()[std::string(name)] = text;
  return true;
}
[[gnu::weak]] void remove(std::string_view name) { files().erase(std::string(name)); }

}  // namespace ChatFiles

namespace GameDataManager {

[[gnu::weak]] std::vector<std::string> ReadChallengeDatas(int64_t playerId) {
  return linesOf(fightsOf(playerId));
}
[[gnu::weak]] void WriteChallengeData(int64_t playerId, std::string_view fight) {
  addLine(fightsOf(playerId), std::string(fight), 100);
}
// The file holds the oldest prize first; callers get the newest first, unlike ReadChallengeDatas,
// which keeps the file's order.
[[gnu::weak]] std::vector<std::string> GetRotaryData(int64_t playerId, int64_t wheelId) {
  std::vector<std::string> prizes = linesOf(prizesOf(playerId, wheelId));
  std::ranges::reverse(prizes);
  return prizes;
}
[[gnu::weak]] void WriteRotarySelfData(int64_t playerId, int64_t wheelId, std::string_view prize) {
  addLine(prizesOf(playerId, wheelId), std::string(prize), 50);
}

}  // namespace GameDataManager

namespace GameSettingManager {

[[gnu::weak]] bool HideNotice() { return isOn(Setting::hidesNotices); }
[[gnu::weak]] bool HideFlowers() { return isOn(Setting::hidesFlowers); }
[[gnu::weak]] bool RejectStrangerChat() { return isOn(Setting::rejectsStrangers); }
[[gnu::weak]] bool AutoAcceptTeam() { return isOn(Setting::acceptsTeams); }
[[gnu::weak]] bool RefuseGuild() { return isOn(Setting::refusesGuilds); }
[[gnu::weak]] bool AutomaticResurrection() { return {}; }  // only the engine could do it
[[gnu::weak]] void Set(Setting setting, bool on) { PlayerPrefs::SetInt(keyOf(setting), on); }

}  // namespace GameSettingManager

// Seconds east of UTC at that moment, summer time included: 7200 for UTC+2. A time that can't be
// converted counts as UTC. timer caches the answers, so it sees a new zone only after its cache is
// cleared.
[[gnu::weak]] int64_t Clock::UtcOffset(int64_t time) {
  const std::time_t then = time;
  std::tm local{};
  tzset();  // or another time zone would go unnoticed
  return localtime_r(&then, &local) ? local.tm_gmtoff : 0;
}
// Reads the text as local time; -1 if it doesn't fit the format. strptime counts years from 1900
// and months from 0, so March 2024 arrives as 124 and 2. At UTC+2, 12:00:00 gives the moment that
// is 10:00:00 UTC.
[[gnu::weak]] int64_t ScriptCallHost::GetScriptTime(std::string_view text) {
  std::tm local{};
  if (!strptime(std::string(text).c_str(), "%Y-%m-%d %H:%M:%S", &local)) return -1;
  return math::floor(timer::timeOf(
      {.year = local.tm_year + 1900,
       .month = local.tm_mon + 1,
       .day = local.tm_mday,
       .hour = local.tm_hour,
       .min = local.tm_min,
       .sec = local.tm_sec}));
}
// By the server's clock, as the layer's midnight is: the device's may be wrong.
[[gnu::weak]] int64_t ScriptHostManager::DayOfWeek() { return timer::dayOfWeek() % 7; }

}  // namespace layer
