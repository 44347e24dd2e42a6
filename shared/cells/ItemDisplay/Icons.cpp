/*
 * Builds the texture paths that cells and screens use for pictures of items, skills, buffs and
 * heads. A function gets an icon's name from the host or a config table, and texturePath joins it
 * to its folder; buffs share the folder of skills, and heads that of items. Talismans get a sprite
 * name made from their type.
 */
#include "shared/cells/ItemDisplay/Icons.h"
#include "core/textAndNumbers.h"
#include "host/Items.h"
#include "host/Skills.h"
#include "schema/ItemDisplay.h"
#include "schema/PlayerInfo.h"
#include "schema/TalismanManager.h"
#include "shared/cells/ItemDisplay/Skills.h"
#include "shared/player/Currencies.h"

namespace layer::ItemDisplay {
namespace {

// The check for an empty name covers the callers that read from an empty row.
std::string texturePath(std::string_view folder, std::string_view icon) {
  return icon.empty() ? "" : str("Textures/png/", folder, '/', icon);
}

}  // namespace

std::string itemTexture(std::string_view icon) { return texturePath("itemicon", icon); }
std::string iconOfItem(int64_t itemId) {
  return itemTexture(ScriptCallHost::GetItemIconTexture(CurrencyType::asItem(itemId)));
}
std::string skillTexture(int64_t skillId) {
  return texturePath("skill", ScriptCallHost::GetSkillSkillIcon(skillId, "95001"));
}
std::string buffTexture(int64_t buffId) { return texturePath("skill", lookOf(buff, buffId).icon); }

std::string careerHead(int64_t career) {
  return itemTexture(CharacterSwitchData.Get(career).orEmpty().HeadInit);
}
std::string fateHead(int64_t fateLevel, int64_t career) {
  const auto fate = FateLevelData.Get(fateLevel);
  std::string head;
  // Goes through all entries, so the last match counts; without a row for the fate level none
  // matches.
  for (const auto& entry : CharacterSwitchData.Get(career).orEmpty().HeadIcon)
    if (fate && toWhole(entry[0]) == fate->Character) head = itemTexture(entry[1]);
  return head;
}
std::string talismanIcon(int64_t itemId) {
  auto row = TalismanBaseData.Get(itemId);
  return row ? str("OboneTextures/Talisman_sicon", row->Type) : "";
}

}  // namespace layer::ItemDisplay
