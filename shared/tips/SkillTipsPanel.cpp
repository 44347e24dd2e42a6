#include "host/Skills.h"
#include "host/Texts.h"
#include "schema/Skill.h"
#include "screens/PanelScript.h"
#include "shared/cells/ItemDisplay/Skills.h"
#include "shared/tips/Tips.h"

namespace layer {
namespace {

const Screen<Tips::SkillTips> SkillTipsPanel{
    .path = "ui/TipPanel/SkillTips", .chain = Chains::tipsScreens, .layer = 3};

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Background", press(&Panel::Close)},
        {"Tip/Title", says([this] { return tips_.title; })},
        {"Tip/Icon", texture([this] { return str("Textures/png/skill/", facts(tips_.id).icon); })},
        {"Tip/Name", says([this] { return facts(tips_.id).name; })},
        {"Tip/Level", says([this] { return level(tips_.level); })},
        {"Tip/Desc", says([this] { return facts(tips_.id).info; })},
        {"Tip/Next", showsWhile([this] { return tips_.nextId != 0; })},
        {"Tip/Next/Level", says([this] { return level(tips_.nextLevel); })},
        {"Tip/Next/Desc", says([this] { return facts(tips_.nextId).info; })},
    };
  }

  struct Facts {
    std::string icon, name, info;
  };
  Facts facts(int64_t id) const {
    using namespace ScriptCallHost;
    if (tips_.kind != ItemDisplay::correction)
      return {GetSkillSkillIcon(id), GetSkillSkillNameString(id), GetSkillSkillInfoString(id)};
    return {
        SkillCorrData.Get(id).orEmpty().Icon, GetSkillCorrSkillNameString(id),
        GetStringByName(str("SkillCorrInfo", id))};
  }
  static std::string level(int64_t level) { return level > 0 ? str("Lv.", level) : ""; }

  Tips::SkillTips tips_;

 public:
  void Show(const Tips::SkillTips& tips) { tips_ = tips; }
};

}  // namespace

void Tips::showSkillTips(const SkillTips& skill) { layer::SkillTipsPanel.Open(skill); }

SCREEN(SkillTipsPanel, Panel)

}  // namespace layer
