/*
 * Presents a trophy that has reached a new grade, with its model and its main skills. Show() keeps
 * a copy of the trophy and hands the model to Showcase, and the list of skills is later read from
 * that copy.
 */
#include "features/ladder/trophies/King1V1TrophyDevelopManager.h"
#include "host/Texts.h"
#include "shared/cells/GetIconSprite/Skills.h"
#include "shared/models/Showcase.h"

namespace layer {

using namespace King1V1TrophyDevelopManager;

namespace {

// A trophy has a new grade: its first skill, and that of its soul.
class Panel final : public Showcase {
 public:
  Panel() : Showcase({.sound = "*yangchengshengxin"}) {}
  void Show(const Trophy& trophy) {
    // Stored before present(), so that skills() can't find the previous trophy when the controls
    // are drawn.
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
    // The level and name are those of the grade just reached; what a higher grade would bring,
    // `next`, isn't shown.
    node.child("Level").setText(ScriptCallHost::phrase("1v1Cup_Doc33", skill.now.level));
    node.child("Name").setText(skillName(skill.now));
    GetIconSprite::showSkill(node.child("Icon"), {.type = skill.now.type, .id = skill.now.skill});
  }

  Trophy trophy_;
};

}  // namespace

SCREEN(King1V1SkillArrivedPanel, Panel)

}  // namespace layer
