/*
 * Fills a skill cell: showSkill loads the prefab and sets its nodes, and lookOf finds icon and
 * quality in the tables.
 */
#include "host/Skills.h"
#include "schema/BuffShowManager.h"
#include "schema/Skill.h"
#include "shared/cells/ItemDisplay/Skills.h"
#include "shared/cells/Prefabs/loadOnce.h"

namespace layer::ItemDisplay {

// With kind 0 the tables are tried as skill, correction, then buff, until one gives an icon. A row
// with an empty icon doesn't end the search.
SkillLook lookOf(int64_t kind, int64_t id) {
  SkillLook look;
  if (kind == 0 || kind == skill)
    look = {ScriptCallHost::GetSkillSkillIcon(id), SkillBaseData.Get(id).orEmpty().SkillCharacter};
  if (look.icon.empty() && (kind == 0 || kind == correction))
    if (auto row = SkillCorrData.Get(id)) look = {row->Icon, row->SkillCharacter};
  if (look.icon.empty() && (kind == 0 || kind == buff))
    if (auto row = BuffBaseData.Get(id))
      look = {row->BUFF_ICON, ScriptCallHost::GetBuffCorrSkillCharacter(id)};
  return look;
}

Node showSkill(Node parent, const SkillCell& cell) {
  const Node made = Prefabs::loadOnce(
      parent, str("SkillPrefab", cell.suffix),
      cell.isBig ? "UI/Prefabs/Common/SkillPrefabBig" : "UI/Prefabs/Common/SkillPrefab");
  Node button = made.child("Btn_SkillBg"), icon = button.child("Raw_Icon");
  SkillLook look = cell.id ? lookOf(cell.type, cell.id) : SkillLook();
  bool shows = cell.id || !cell.texture.empty();
  icon.setActive(shows);
  if (shows)
    icon.setTexture(cell.texture.empty() ? "Textures/png/skill/" + look.icon : std::string(cell.texture));
  // The frame takes number 0 if a texture replaces the icon or the quality isn't wanted. An empty
  // cell gets the same frame, as its look has quality 0.
  bool hasFrame = cell.showsQuality && cell.texture.empty();
  button.setSprite(str("Atlas00/00_skillPinzhi", hasFrame ? look.quality : 0));
  button.onPress(cell.press);
  // A cell without a callback can't be pressed.
  button.setPressable(bool(cell.press));
  button.child("Ts_Mask").setActive(cell.isDark);
  button.child("Ts_Lock").setActive(cell.isLocked);
  return made;
}

}  // namespace layer::ItemDisplay
