/*
 * Shows the tips of a skill or of a correction, with the level and description of a next one if
 * there is any. Tips::showSkillTips() opens the screen, Show() keeps a copy of the data, and the
 * controls draw from it. The kind decides which source the texts come from, and it holds for the
 * current and the next entry alike.
 */
#include "host/Skills.h"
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
        {"Tip/Icon", texture([this] { return str("Textures/png/skill/", icon()); })},
        {"Tip/Name", says(&Panel::skillName)},
        {"Tip/Level", says([this] { return level(tips_.level); })},
        {"Tip/Desc", says([this] { return info(tips_.id, tips_.level); })},
        {"Tip/Next", showsWhile([this] { return tips_.nextId != 0; })},
        {"Tip/Next/Level", says([this] { return level(tips_.nextLevel); })},
        {"Tip/Next/Desc", says([this] { return info(tips_.nextId, tips_.nextLevel); })},
    };
  }

  bool isCorrection() const { return tips_.kind == ItemDisplay::correction; }
  // A correction's icon is read from its table row, a skill's comes from the host. Both are only
  // the end of a path, which controls() completes with the folder.
  std::string icon() const {
    return isCorrection() ? SkillCorrData.Get(tips_.id).orEmpty().Icon
                          : ScriptCallHost::GetSkillSkillIcon(tips_.id);
  }
  std::string skillName() const {
    return isCorrection() ? ScriptCallHost::GetSkillCorrSkillNameString(tips_.id)
                          : ScriptCallHost::GetSkillSkillNameString(tips_.id);
  }
  std::string info(int64_t id, int64_t level) const {
    return isCorrection() ? ScriptCallHost::GetSkillCorrSkillInfoString(id, level)
                          : ScriptCallHost::GetSkillSkillInfoString(id, level);
  }
  // Level 3 gives "Lv.3"; 0 or less gives an empty text.
  static std::string level(int64_t level) { return level > 0 ? str("Lv.", level) : ""; }

  Tips::SkillTips tips_;

 public:
  void Show(const Tips::SkillTips& tips) { tips_ = tips; }
};

}  // namespace

// Within Tips a bare name would be looked up there first, so `layer::` names the screen defined
// above.
void Tips::showSkillTips(const SkillTips& skill) { layer::SkillTipsPanel.Open(skill); }

SCREEN(SkillTipsPanel, Panel)

}  // namespace layer
