#pragma once
#include "core/notBuilt.h"

// The quiz.
namespace XOManager {

inline void RequestOpenRankPanel() { notBuilt(); }

}  // namespace XOManager
