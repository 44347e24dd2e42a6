#pragma once
#include <cstdint>
#include <string>

#include "host/Callback.h"
#include "host/Node.h"

namespace layer::ItemDisplay {

enum SkillKind : int64_t { skill = 1, correction, buff };

struct SkillCell {
  int64_t type = 0;  // a SkillKind; 0: whichever has that number
  int64_t id = 0;    // 0: an empty place
  Callback<> press = {};
  bool showsQuality = true;
  bool isBig = false, isDark = false, isLocked = false;
  std::string_view suffix = {};   // where one parent has several
  std::string_view texture = {};  // in place of its icon
};
Node showSkill(Node parent, const SkillCell& cell);  // one that is there changes

// Whose icon, quality and name a skill's number means; nothing where no table has it.
struct SkillLook {
  std::string icon = {};
  int64_t quality = 0;
};
SkillLook lookOf(int64_t kind, int64_t id);

}  // namespace layer::ItemDisplay
