/*
 * Pairs each assistant option with a key that ends in the player's id, so that several characters
 * on one device keep separate choices. The functions that return a Setting only build the key and
 * a fallback, often from a config row; the stored value is read or written once isOn() or set()
 * runs.
 */
#include "config/columns.h"
#include "core/textAndNumbers.h"
#include "features/assistant/AssistantManager.h"
#include "host/PlayerPrefs.h"
#include "shared/player/Me.h"

// What the player chose, as the device keeps it.
namespace layer::AssistantManager {
namespace {

std::string keyOfPlayer(const std::string& key) { return key + std::to_string(PlayerInfo::me().id); }

std::string targetsKey(int64_t job) { return keyOfPlayer("AILDDungeonList_" + std::to_string(job)); }

}  // namespace

// With nothing stored the fallback decides; of stored numbers only 1 counts as on.
bool Setting::isOn() const { return PlayerPrefs::GetInt(keyOfPlayer(key_), fallback_) == 1; }
void Setting::set(bool on) const { PlayerPrefs::SetInt(keyOfPlayer(key_), on); }

Setting chore(int64_t id) {
  return {"AILASetting_" + std::to_string(id), HelperBaseNewData.Get(id).orEmpty().Selec == 1};
}
Setting daySweep(int64_t number) { return {"AILB_" + std::to_string(number), true}; }
Setting dungeonSwept(int64_t id) { return {"AILCDungeon_" + std::to_string(id), true}; }
Setting sweepOption(int64_t id, bool fallback) { return {"AILCSetting_" + std::to_string(id), fallback}; }
Setting jobPlayed(int64_t job) {
  return {"AILDList_" + std::to_string(job), HelperTrusteeshipNewData.Get(job).orEmpty().Selec == 1};
}
Setting generalSetting(GeneralSetting number) {
  return {
      "AILD_" + std::to_string(number),
      HelperSetNewData.Get(key(int64_t{ofAll}, int64_t{number})).orEmpty().Selec == 1};
}

List<Option> options(int64_t job, int64_t tab) {
  // Job 3, tab 2, number 5 gives "AILDDungeon_3_2_5" before the player's id; tab 0 leaves its part
  // out.
  std::string prefix = "AILDDungeon_" + std::to_string(job) + "_";
  if (tab) prefix += std::to_string(tab) + "_";
  List<Option> options;
  for (const auto& [number, isOn] : rowsOf<2>(HelperTrusteeshipNewData.Get(job).orEmpty().Set)) {
    const bool fallback = isOn == 1;
    options.push_back({number, fallback, {prefix + std::to_string(number), fallback}});
  }
  return options;
}

std::optional<List<int64_t>> chosenTargets(int64_t job) {
  const std::string kept = PlayerPrefs::GetString(targetsKey(job));
  // Nothing was ever chosen, which differs from an empty choice: that is kept as "0", and its 0 is
  // dropped below.
  if (kept.empty()) return {};
  List<int64_t> ids;
  for (std::string_view piece : split(std::string_view(kept), "|"))
    if (const int64_t id = toWhole(piece)) ids.push_back(id);
  return ids;
}
void chooseTargets(int64_t job, const List<int64_t>& ids) {
  std::string kept;
  for (int64_t id : ids) kept += (kept.empty() ? "" : "|") + std::to_string(id);
  // Keeps an empty choice apart from a missing one, as chosenTargets() reads an empty string as no
  // choice.
  PlayerPrefs::SetString(targetsKey(job), kept.empty() ? "0" : kept);
}

}  // namespace layer::AssistantManager
