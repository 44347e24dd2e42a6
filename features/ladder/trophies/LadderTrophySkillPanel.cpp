/*
 * Presents a trophy at the grade it is given: Show() keeps the trophy and hands its model to the
 * Showcase, while changes() supplies the texts and skills. The skills are those of the grade
 * passed in, not of the player's present record.
 */
#include "features/ladder/trophies/LadderTrophyManager.h"
#include "host/Texts.h"
#include "shared/cells/ItemDisplay/Skills.h"
#include "shared/models/Showcase.h"

namespace layer {

using namespace LadderTrophyManager;

namespace {

// Shows a trophy that has a new grade, with its first skill and that of its soul.
class Panel final : public Showcase {
 public:
  Panel() : Showcase({.sound = "*yangchengshengxin"}) {}
  void Show(const Trophy& trophy) {
    // Kept before present(), since skills() reads it when the list is drawn.
    trophy_ = trophy;
    present(model(trophy.cup, Place::newGrade));
  }

 private:
  Controls changes() override {
    return {
        {"Title", label("1v1Cup_Doc64")},
        {"SkillsTitle", label("1v1Cup_Doc63")},
        {"Notice", label("Peaklv9")},
        {"Skills", copies("Skill", &Panel::skills, drawSkill)},
    };
  }
  List<Skill> skills() const { return mainSkillsOf(trophy_.cup, trophy_.grade); }
  static void drawSkill(Node node, const Skill& skill) {
    node.child("Level").setText(ScriptCallHost::phrase("1v1Cup_Doc33", skill.now.level));
    node.child("Name").setText(skillName(skill.now));
    ItemDisplay::showSkill(node.child("Icon"), {.type = skill.now.type, .id = skill.now.skill});
  }

  Trophy trophy_;
};

}  // namespace

SCREEN(LadderTrophySkillPanel, Panel)

}  // namespace layer
