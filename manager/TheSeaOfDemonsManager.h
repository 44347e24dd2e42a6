#pragma once
#include <string>

#include "core/notBuilt.h"

namespace TheSeaOfDemonsManager {

inline std::string ActivityName() { return notBuilt(); }

// The player stands where the next layer begins.
inline bool IsEnterTrigger() { return notBuilt(); }
inline void SetIsEnterTrigger(bool) { notBuilt(); }
inline void OpenGoNextDialoguePanel() { notBuilt(); }

}  // namespace TheSeaOfDemonsManager
