/*
 * Fills the parts of a skill's node; an offer with skill 0 gets empty texts and no tips button.
 */
#include "shared/growth/drawSkill.h"

#include "shared/tips/Tips.h"

namespace layer {

void drawSkill(Node node, const SkillOffer& offer, const SkillOffer& next) {
  node.child("Name").setText(offer.skill ? skillName(offer) : "");
  node.child("Level").setText(offer.skill ? str("Lv.", offer.level) : "");
  node.child("Btn_Tips").setActive(offer.skill != 0);
  // Captures copies, since the press comes after this call has ended.
  node.child("Btn_Tips").onPress([offer, next] {
    Tips::showSkillTips({offer.type, offer.skill, offer.level, next.skill, next.level});
  });
}

}  // namespace layer
