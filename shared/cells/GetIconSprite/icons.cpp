/*
 * Finds the texture paths of icons for items, skills, buffs, career heads and talismans. The
 * functions look up an icon's name in the host or a config table and pass it to one helper that
 * puts the folder in front; the talisman's sprite name is built from its row's type instead.
 */
#include "shared/cells/GetIconSprite/Icons.h"
#include "core/helper.h"
#include "host/Items.h"
#include "host/Skills.h"
#include "schema/GetIconSprite.h"
#include "schema/PlayerInfo.h"
#include "schema/TreasureManager.h"
#include "shared/cells/GetIconSprite/Skills.h"
#include "shared/player/Currencies.h"

namespace layer::GetIconSprite {
namespace {

// An empty name stays empty, so a missing row doesn't turn into the path of a bare folder.
std::string under(std::string_view folder, std::string_view icon) {
  return icon.empty() ? "" : str("Textures/png/", folder, '/', icon);
}

}  // namespace

std::string GetByIconPath(std::string_view icon) { return under("itemicon", icon); }
std::string Get(int64_t itemId) {
  return GetByIconPath(ScriptCallHost::GetItemIconTexture(CurrencyType::asItem(itemId)));
}
std::string GetSkillSprite(int64_t skillId) {
  return under("skill", ScriptCallHost::GetSkillSkillIcon(skillId, "95001"));
}
std::string GetBuffTexture(int64_t buffId) { return under("skill", lookOf(buff, buffId).icon); }

std::string GetCareerHeadTexture(int64_t career) {
  return GetByIconPath(CharacterSwitchData.Get(career).orEmpty().HeadInit);
}
std::string GetPlayerHead(int64_t fateLevel, int64_t career) {
  const auto fate = FateLevelData.Get(fateLevel);
  std::string head;
  // If several entries match the fate's character, the last one wins.
  for (const auto& told : CharacterSwitchData.Get(career).orEmpty().HeadIcon)
    if (fate && toWhole(told[0]) == fate->Character) head = GetByIconPath(told[1]);
  return head;
}
std::string talismanIcon(int64_t itemId) {
  auto row = TalismanBaseData.Get(itemId);
  return row ? str("OboneTextures/Talisman_sicon", row->Type) : "";
}

}  // namespace layer::GetIconSprite
