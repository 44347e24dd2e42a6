#pragma once
#include "core/notBuilt.h"
#include "features/guides/Stories.h"

// The stories that the game assistant tells.
namespace GameAssisantManager {

inline void CheckAddNewStoryDir(Story) { notBuilt(); }
inline void ShowJumpBtnRedPoint(Story) { notBuilt(); }

}  // namespace GameAssisantManager
