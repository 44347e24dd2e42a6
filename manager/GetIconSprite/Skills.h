#pragma once
#include <cstdint>
#include <string_view>

#include "core/notBuilt.h"
#include "host/Callback.h"
#include "host/Node.h"

namespace GetIconSprite {

struct SkillCell {
  int64_t type = 0;  // 1 a skill, 2 a correction, 3 a buff; 0: whichever has that number
  int64_t id = 0;    // 0: an empty place
  Callback<> press = {};
  bool showsQuality = true;
  bool isBig = false, isDark = false, isLocked = false;
  std::string_view suffix = {};  // where one parent has several
};
inline Node GetSkillIcon(Node /*parent*/, const SkillCell&) {
  return notBuilt();
}  // one that is there changes

}  // namespace GetIconSprite
