#pragma once
#include "host/Node.h"
#include "shared/growth/Growth/SkillSlots.h"

namespace layer {

// Draws a skill with its name, its level and a button for its tips. `next`: what it becomes with
// its next level.
void drawSkill(Node node, const SkillOffer& offer, const SkillOffer& next = {});

}  // namespace layer
