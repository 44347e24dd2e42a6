/*
 * Fills a card that compares something before and after it has grown. Show() keeps a copy of the
 * notice, and the controls read from that copy whenever they are drawn. Each attribute row starts
 * from the values after the growth and looks up its earlier value by id.
 */
#include "core/textAndNumbers.h"
#include "shared/screens/GrownNotice.h"

#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/ItemDisplay/Skills.h"
#include "shared/cells/Prefabs/Attributes.h"

namespace layer {
namespace {

// Shows what has just grown, with its attributes and skill before and now.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", says([this] { return grown_.title; })},
        {"Name", says([this] { return grown_.name; })},
        {"Picture", showsWhile([this] { return !grown_.picture.empty(); }),
         texture([this] { return grown_.picture; })},
        {"Attributes", copies(
                           "Attribute", [this] { return grown_.after; }, &Panel::drawAttribute)},
        {"SkillBefore", Trait{.draw = [this](Node node) { draw(node, grown_.skillBefore); }}},
        {"Skill", Trait{.draw = [this](Node node) { draw(node, grown_.skill); }}},
        {"Btn_Quit", press(&Panel::Close)},
    };
  }
  // Serves both the old and the new skill. An id of 0 hides the node and returns before the icon
  // or name is looked up, so a thing without a skill leaves its place empty.
  void draw(Node node, const SkillOffer& skill) {
    node.setActive(skill.skill > 0);
    if (!skill.skill) return;
    ItemDisplay::showSkill(node.child("Icon"), {.type = skill.type, .id = skill.skill});
    node.child("Name").setText(skillName(skill));
    node.child("Level").setText(str("Lv.", skill.level));
  }
  // Both values are rounded down before they become text: 10.9 growing to 11.2 reads as 10 and 11.
  void drawAttribute(Node row, const PropertyList::Property& now) {
    row.child("Name").setText(ItemDisplay::attributeName(now.id));
    row.child("Before").setText(Prefabs::attributeValueText(now.id, math::floor(grown_.before[now.id])));
    row.child("Value").setText(Prefabs::attributeValueText(now.id, math::floor(now.value)));
  }

  GrownNotice grown_;

 public:
  void Show(const GrownNotice& grown) { grown_ = grown; }
};

const Screen<GrownNotice> anyCard{.path = GrownNotice::screen};

}  // namespace

SCREEN(anyCard, Panel)

}  // namespace layer
