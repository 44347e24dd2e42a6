#pragma once
#include "core/timeText.h"
#include "features/wars/border/BorderInvasionManager.h"
#include "host/Texts.h"
#include "shared/player/ServerValue.h"

namespace layer::BorderInvasionManager {

inline constexpr int64_t seasonShop = 37;  // each season has one of its own, which is known by this
inline constexpr ServerValue treasureEntries{valueOfToday, 32};

// Until the treasure snatch, in seconds; 0 while it runs. Nothing: no day of this season has another.
std::optional<int64_t> untilSnatch();

void startTracks();  // those of a season that has just been told

// Below a call on the main menu.
inline std::string startsIn(double seconds) {
  if (seconds <= 0) return ScriptCallHost::phrase("BorderInvasionPM_Runs");
  const bool isLong = seconds >= 3600;
  return ScriptCallHost::phrase(
      "BorderInvasionPM_Starts", isLong ? timer::countdownText(seconds) : timer::minutesSeconds(seconds));
}

}  // namespace layer::BorderInvasionManager
