#include "host/Setup.h"

#include "host/BattleManager.h"
#include "host/HostGuideManager.h"
#include "host/HostTaskManager.h"
#include "host/Texts.h"
#include "host/Titles.h"
#include "schema/BuffShowManager.h"
#include "schema/GuideManager.h"
#include "schema/Host.h"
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
  static const List<List<int64_t>> none{};
  auto row = globalSetupTextData.Get(key);
  return row ? row->Param2 : none;
}

[[gnu::weak]] int64_t GetCurrentSceneMapAI() {
  auto row = MapsettingData.Get(GameSceneManager::mapId());
  return row ? row->MapAi : 0;
}
[[gnu::weak]] int64_t GetGuideChangeUI(int64_t guideId) {
  auto row = GuideData.Get(guideId);
  return row ? row->change_ui : 0;
}
[[gnu::weak]] std::string GetvipLevelIconShow(int64_t level) {
  return vipLevelNewData.Get(level).orEmpty().IconShow;
}

}  // namespace ScriptCallHost

[[gnu::weak]] int64_t HostTaskManager::GetActiveNeedLevel(int64_t activeId) {
  auto row = ActiveData.Get(activeId);
  return row ? row->Level : 0;
}
[[gnu::weak]] int64_t HostTaskManager::GetActiveOpenaction(int64_t activeId) {
  auto row = ActiveData.Get(activeId);
  return row ? row->Openaction : 0;
}
[[gnu::weak]] BattleManager::BuffEffect BattleManager::GetBuffEffect(int64_t buffId) {
  auto buff = BuffBaseData.Get(buffId);
  if (!buff || buff->EffectType.size() < 2) return {};
  return {
      .description = ScriptCallHost::phrase(buff->Name),
      .attribute = buff->EffectType[0],
      .value = buff->EffectType[1]};
}

}  // namespace layer
