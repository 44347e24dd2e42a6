#include "host/Skills.h"
#include "schema/BuffShowManager.h"
#include "schema/Skill.h"
#include "shared/cells/ItemDisplay/Skills.h"
#include "shared/cells/Prefabs/loadOnce.h"

namespace layer::ItemDisplay {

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

Node showSkill(Node parent, const SkillCell& told) {
  const Node cell = Prefabs::loadOnce(
      parent, str("SkillPrefab", told.suffix),
      told.isBig ? "UI/Prefabs/Common/SkillPrefabBig" : "UI/Prefabs/Common/SkillPrefab");
  Node button = cell.child("Btn_SkillBg"), icon = button.child("Raw_Icon");
  SkillLook look = told.id ? lookOf(told.type, told.id) : SkillLook();
  bool shows = told.id || !told.texture.empty();
  icon.setActive(shows);
  if (shows)
    icon.setTexture(told.texture.empty() ? "Textures/png/skill/" + look.icon : std::string(told.texture));
  bool hasFrame = told.showsQuality && told.texture.empty();
  button.setSprite(str("Atlas00/00_skillPinzhi", hasFrame ? look.quality : 0));
  button.onPress(told.press);
  button.setPressable(bool(told.press));
  button.child("Ts_Mask").setActive(told.isDark);
  button.child("Ts_Lock").setActive(told.isLocked);
  return cell;
}

}  // namespace layer::ItemDisplay
