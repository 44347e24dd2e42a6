/*
 * Keeps the account's loose gems in a map by id, which the server's messages fill and change. Each
 * change emits the event that artifacts use too, so a screen that listens for
 * ArtifactManager::changed also follows the gems.
 */
#include "shared/artifacts/ArtifactGemManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/textAndNumbers.h"
#include "host/Items.h"
#include "schema/teams_base.h"
#include "shared/artifacts/ArtifactManager.h"

namespace layer {
namespace ArtifactGemManager {
namespace {
AccountState<std::map<int64_t, msg::EquipmentRecord>> gems;
}

LookupResult<msg::EquipmentRecord> findGem(int64_t uid) {
  auto found = gems->find(uid);
  return found == gems->end() ? nullptr : &found->second;
}
List<msg::EquipmentRecord> allGems() {
  List<msg::EquipmentRecord> all;
  for (const auto& [uid, gem] : *gems) all.push_back(gem);
  return all;
}
// The gem's own experience plus what its level is worth: with m_exp 20, GemExp 100 and an item
// parameter of 3 it gives 20 + 100 * 3 = 320. An unknown gem gives 0.
int64_t expOf(int64_t uid) {
  auto gem = findGem(uid);
  if (!gem) return 0;
  auto row = teams_baseData.Get(gem->m_level);
  const int64_t worth = row ? math::product(row->GemExp, ScriptCallHost::GetItemUseParam2(gem->m_cfgID)) : 0;
  return math::sum(gem->m_exp, worth);
}

void GS2U_EquipmentList(const msg::GS2U_EquipmentList& all) {
  // The message replaces the whole stock, so gems that it leaves out are gone.
  gems->clear();
  for (const auto& gem : all.m_gemList) (*gems)[gem.m_equipmentID] = gem;
  eventHub::emit(ArtifactManager::changed);
}
void storeGem(const msg::EquipmentRecord& gem) {
  (*gems)[gem.m_equipmentID] = gem;
  eventHub::emit(ArtifactManager::changed);
}
void forgetGem(int64_t uid) {
  gems->erase(uid);
  eventHub::emit(ArtifactManager::changed);
}

}  // namespace ArtifactGemManager

namespace GemBagBaseScript = ArtifactGemManager;  // its name outside the layer
MODULE("manager/GemBagBaseScript", GemBagBaseScript)

}  // namespace layer
