/*
 * A box with an icon, a name and a description, filled for a skill, a skill correction or an
 * attribute. showBox() looks the texts up by type and id and keeps them in three strings, which
 * the controls read when the box is drawn.
 */
#include "shared/screens/SkillTipsPage.h"

#include "host/Skills.h"
#include "host/Texts.h"
#include "schema/Prefabs.h"
#include "shared/cells/Prefabs/Attributes.h"

namespace layer {

Controls SkillTipsPage::controls() {
  return {
      {"icon", texture([this] { return str("Textures/png/skill/", icon_); })},
      {"name", says([this] { return name_; })},
      {"desc", says([this] { return desc_; })},
  };
}

void SkillTipsPage::showBox(Prefabs::SkillType type, int64_t id, double x, std::optional<double> y) {
  using namespace ScriptCallHost;
  // Cleared first, so an unknown id or type doesn't show the texts of the previous call.
  icon_ = name_ = desc_ = "";
  if (type == Prefabs::skill) {
    icon_ = GetSkillSkillIcon(id, "1001");
    name_ = GetSkillSkillNameString(id);
    desc_ = GetSkillSkillInfoString(id, ScriptCallHost::phrase("无"));
  } else if (auto fix = SkillFixData.Get(id); fix && type == Prefabs::skillCorrection) {
    icon_ = fix->Icon;
    name_ = fix->Name;
    desc_ = fix->DataInfo;
  } else if (auto attribute = AttributeInfoData.Get(id); attribute && type == Prefabs::attribute) {
    icon_ = attribute->Icon;
    name_ = attribute->NameString;
    desc_ = GetAttributeInfoInfoStringWithInfoCorr(id);
  }
  // Without `y` the box keeps its present height on the screen and moves only sideways.
  root().setPosition({x, y.value_or(root().position().y), 0});
  turnOn(true);
  redraw();
}

}  // namespace layer
