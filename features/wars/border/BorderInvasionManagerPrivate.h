#pragma once
#include "core/timeText.h"
#include "features/wars/border/BorderInvasionManager.h"
#include "host/Texts.h"
#include "shared/player/ServerValue.h"

namespace layer::BorderInvasionManager {

inline constexpr int64_t seasonShop = 37;  // stands for the shop of the current season, whose own id changes
inline constexpr ServerValue treasureEntries{valueOfToday, 32};

// Seconds until the next treasure snatch; 0 while one runs. No value: this season has none any more.
std::optional<int64_t> untilSnatch();

void startTracks();  // makes the tracks of rewards for a season that the server has just told

// The line below a button on the main menu: that something runs, or in how long it starts.
inline std::string startsIn(double seconds) {
  if (seconds <= 0) return ScriptCallHost::phrase("BorderInvasionPM_Runs");
  const bool isLong = seconds >= 3600;
  return ScriptCallHost::phrase(
      "BorderInvasionPM_Starts", isLong ? timer::countdownText(seconds) : timer::minutesSeconds(seconds));
}

}  // namespace layer::BorderInvasionManager
