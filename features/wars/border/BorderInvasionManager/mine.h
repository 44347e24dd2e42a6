#pragma once
#include "core/timeText.h"
#include "features/player/ServerValue.h"
#include "features/wars/border/BorderInvasionManager.h"
#include "host/Texts.h"

namespace BorderInvasionManager {

inline constexpr ServerValue treasureEntries{Variant_Type_DynamicPlayer, 32};

void startTracks();  // those of a season that has just been told

// Below a call on the main menu.
inline std::string startsIn(double seconds) {
  if (seconds <= 0) return ScriptCallHost::String("BorderInvasionPM_Runs");
  return ScriptCallHost::String("BorderInvasionPM_Starts", timer::timeS_MS(seconds));
}

}  // namespace BorderInvasionManager
