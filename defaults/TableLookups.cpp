/*
 * Answers questions that the config tables can settle: setup parameters, level limits, buff
 * attributes and whether the player is at certain places. A missing row turns into the caller's
 * fallback, 0, an empty value or false, so callers needn't check the id first. The two place
 * checks read their lists through GetGlobalSetupTextParam2 and thus follow an engine that replaces
 * it.
 */
#include "host/Setup.h"

#include "config/columns.h"
#include "host/Activities.h"
#include "host/BattleManager.h"
#include "host/Dates.h"
#include "host/Equipment.h"
#include "host/GuildCamp.h"
#include "host/HostGuideManager.h"
#include "host/HostTaskManager.h"
#include "host/LocalPlayer.h"
#include "host/Texts.h"
#include "host/Titles.h"
#include "schema/BuffShowManager.h"
#include "schema/DungeonManager.h"
#include "schema/GuideManager.h"
#include "schema/Host.h"
#include "schema/RedPoint.h"
#include "schema/TaskManager.h"
#include "schema/VipManager.h"

namespace layer {
namespace ScriptCallHost {

[[gnu::weak]] int64_t GetGlobalSetupParam(std::string_view key, int64_t fallback) {
  auto row = globalSetupData.Get(key);
  return row ? row->Param : fallback;
}
[[gnu::weak]] std::string GetGlobalSetupTextParam(std::string_view key) {
  auto row = globalSetupTextData.Get(key);
  return row ? row->Param : "";
}
[[gnu::weak]] const List<List<int64_t>>& GetGlobalSetupTextParam2(std::string_view key) {
  // The result is a reference, so the list for a missing key has to outlive the call.
  static const List<List<int64_t>> none{};
  auto row = globalSetupTextData.Get(key);
  return row ? row->Param2 : none;
}

[[gnu::weak]] int64_t GetCurrentSceneMapAI() {
  auto row = MapsettingData.Get(GameSceneManager::mapId());
  return row ? row->MapAi : 0;
}
[[gnu::weak]] int64_t GetMapSettingTimeLimit(int64_t mapId) {
  return DungeonBaseNewData.Get(mapId).orEmpty().LifeTime;
}
[[gnu::weak]] int64_t GetGuideChangeUI(int64_t guideId) {
  auto row = GuideData.Get(guideId);
  return row ? row->change_ui : 0;
}
[[gnu::weak]] std::string GetvipLevelIconShow(int64_t level) {
  return vipLevelNewData.Get(level).orEmpty().IconShow;
}
[[gnu::weak]] int64_t GetVipNeedExp(int64_t level) { return vipLevelNewData.Get(level).orEmpty().NeedExp; }
[[gnu::weak]] int64_t GetBuffAttrPara(int64_t buffId, int64_t attribute) {
  // The first row for the attribute wins and later ones aren't added up. With {3, 1, 50} and {3,
  // 1, 20}, attribute 3 gives 50. The kind isn't looked at.
  for (const auto& [added, kind, value] : rowsOf<3>(BuffBaseData.Get(buffId).orEmpty().AttrPara))
    if (added == attribute) return value;
  return 0;
}
// A piece grows as far as its table has steps. Red dots ask for this often: it reads no other rows.
static int64_t stepsIn(auto& table, int64_t itemId) {
  // Counts from step 0 up to the first missing row. Rows 0, 1 and 2 give 3, a gap ends the count
  // early, and an item without row 0 gives 0.
  int64_t steps = 0;
  while (table.Get(key(itemId, steps))) ++steps;
  return steps;
}
[[gnu::weak]] int64_t GetEquipCharaMaxLevel(int64_t itemId) { return stepsIn(EquipCharaData, itemId); }
[[gnu::weak]] int64_t GetEquipStarMaxStar(int64_t itemId) { return stepsIn(EquipStarData, itemId); }

}  // namespace ScriptCallHost

// Carts start on two maps. Those of the second one go over the border.
[[gnu::weak]] bool GameSceneManager::IsInConvoyMap() {
  // The map id is the first number of the first row. Both emptiness checks must come before it is
  // read, as a missing key gives a list without rows.
  return std::ranges::any_of(std::array{"Convoy_way1", "Convoy_way2"}, [](auto key) {
    const auto& way = ScriptCallHost::GetGlobalSetupTextParam2(key);
    return !way.empty() && !way[0].empty() && way[0][0] == mapId();
  });
}
// Each place of the setup "SearchPoint" lies in the area around the fire.
[[gnu::weak]] bool GameSceneManager::CheckPlayerIsInCampTrigger(int64_t) {
  // Distance is measured on the ground, without height, and the limit itself still counts. From a
  // point at (10, 20), a player at (12, 22) is about 2.83 away and therefore inside.
  constexpr double near = 3;
  const auto me = LocalPlayer::place();
  for (const auto& [x, z] : rowsOf<2>(ScriptCallHost::GetGlobalSetupTextParam2("SearchPoint")))
    if (std::hypot(double(x) - me.x, double(z) - me.z) <= near) return true;
  return false;
}

[[gnu::weak]] int64_t HostTaskManager::GetActiveNeedLevel(int64_t activeId) {
  auto row = ActiveData.Get(activeId);
  return row ? row->NeedLevel : 0;
}
[[gnu::weak]] int64_t HostTaskManager::GetActiveOpenaction(int64_t activeId) {
  auto row = ActiveData.Get(activeId);
  return row ? row->Openaction : 0;
}
[[gnu::weak]] BattleManager::BuffEffect BattleManager::GetBuffEffect(int64_t buffId) {
  const auto& buff = BuffBaseData.Get(buffId).orEmpty();
  const std::string name = ScriptCallHost::phrase(buff.Name);
  auto attributes = rowsOf<3>(buff.AttrPara);
  // front() needs at least one row. A buff without attributes returns its name and leaves the
  // other fields at their defaults.
  if (attributes.empty()) return {name};
  const auto [attribute, kind, value] = attributes.front();
  return {name, attribute, value};
}

}  // namespace layer
