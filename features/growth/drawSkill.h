#pragma once
#include "features/growth/Growth/SkillSlots.h"
#include "host/Node.h"

// A cell for a skill, with its tips; next is what it will become.
void drawSkill(Node node, const SkillOffer& offer, const SkillOffer& next = {});
