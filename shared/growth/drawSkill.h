#pragma once
#include "host/Node.h"
#include "shared/growth/Growth/SkillSlots.h"

namespace layer {

// A cell for a skill, with its tips; next is what it will become.
void drawSkill(Node node, const SkillOffer& offer, const SkillOffer& next = {});

}  // namespace layer
