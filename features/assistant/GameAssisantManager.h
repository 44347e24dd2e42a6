#pragma once
#include "core/notBuilt.h"

// The stories that the game assistant tells.
namespace GameAssisantManager {

enum Condition { level, task, mount, pet, wing, dragon };  // what opens a story
inline void CheckAddNewStoryDir(Condition) { notBuilt(); }
inline void ShowJumpBtnRedPoint(Condition) { notBuilt(); }

}  // namespace GameAssisantManager
