#pragma once
#include "core/notBuilt.h"

// The stories that the game assistant tells.
namespace GameAssisantManager {

enum Condition { level };  // what opens a story
inline void CheckAddNewStoryDir(Condition) { notBuilt(); }

}  // namespace GameAssisantManager
