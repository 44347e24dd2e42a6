/*
 * Draws the skill screen straight from SkillManager: the score, a section for the bound slots and
 * one for the learned skills. The panel keeps no copy of its own. In enable() it registers itself
 * as SkillManager's view, and each refresh it gets, like the event that the skill tags changed,
 * simply redraws it.
 */
#include "features/menu/MainMenuTipManager.h"
#include "features/player/PlayerInfo.h"
#include "features/player/SkillManager.h"
#include "host/Skills.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/Sections.h"
#include "shared/cells/GetIconSprite/Skills.h"

using namespace SkillManager;
using ScriptCallHost::String;

namespace {

// The skills of the player: what lies on the buttons of the battle view, and all that were learned. What
// can be raised or filled shines.
class Panel final : public PanelScript, public View {
  Controls controls() override {
    return {
        {"Tip", label("SkillPanel_None"), showsWhile([] { return getSkillListByCareer().empty(); })},
        {"Score", says([] { return String("SkillPanel_Score", getSkillScore()); })},
        {"Sections",
         Trait{
             .draw =
                 [](Node node) {
                   showSections(node, {bound(), learned()});
                 }}},
    };
  }
  void enable() override {
    keep(view.take(*this));
    on(MainMenuTipManager::skillsChanged, &Panel::redraw);
  }
  void refreshSkillList() override { redraw(); }
  void refreshBindedSkillList() override { redraw(); }

  static Section bound() {
    Section section{.title = String("SkillPanel_Bound")};
    const auto& skills = getSkillListByCareer();
    for (auto [slot, index] : getBindedSkillListByCareer()) {
      const bool isOpen = PlayerInfo::me().level >= slotOpensAt(slot);
      // A filled slot shows its skill even if the player is below the slot's level; an empty one
      // shines when open and otherwise shows the level that opens it. An index that no known skill
      // has counts as empty.
      auto skill = skills.find(index);
      section.lines.push_back(
          skill != skills.end() ? line(skill->second)
          : isOpen              ? Section::Line{.text = String("SkillPanel_Empty"), .mark = Section::shining}
                                : Section::Line{
                                      .text = String("SkillPanel_Level", slotOpensAt(slot)), .mark = Section::locked});
    }
    return section;
  }
  static Section learned() {
    Section section{.title = String("SkillPanel_Learned")};
    for (const auto& [index, skill] : getSkillListByCareer()) section.lines.push_back(line(skill));
    return section;
  }
  // Both sections use it, so a bound skill that can be raised shines in its slot and again in the
  // list.
  static Section::Line line(const msg::Skill& skill) {
    return {
        .text = ScriptCallHost::GetSkillSkillNameString(skill.m_skillID),
        .value = String("SkillPanel_Level", skill.m_skillLevel),
        .mark = checkCondition(skill.m_index) ? Section::shining : Section::plain,
        .skillKind = GetIconSprite::skill,
        .skill = skill.m_skillID};
  }
};

}  // namespace

SCREEN(SkillPanel, Panel)
