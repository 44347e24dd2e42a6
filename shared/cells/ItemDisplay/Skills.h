#pragma once
#include <cstdint>
#include <string>

#include "host/Callback.h"
#include "host/Node.h"

namespace layer::ItemDisplay {

enum SkillKind : int64_t { skill = 1, correction, buff };

struct SkillCell {
  int64_t type = 0;  // a SkillKind; 0: the first kind that has this id
  int64_t id = 0;    // 0: the cell is empty
  Callback<> press = {};
  bool showsQuality = true;
  bool isBig = false, isDark = false, isLocked = false;
  std::string_view suffix = {};   // tells several cells in one parent apart
  std::string_view texture = {};  // shows instead of the skill's icon
};
Node showSkill(Node parent, const SkillCell& cell);  // adds a cell, or changes the one that is there

// The icon and the quality of a skill, a correction or a buff; empty if no table has it.
struct SkillLook {
  std::string icon = {};
  int64_t quality = 0;
};
SkillLook lookOf(int64_t kind, int64_t id);

}  // namespace layer::ItemDisplay
