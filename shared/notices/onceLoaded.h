#pragma once
#include "core/timer.h"
#include "host/GameSceneManager.h"

namespace layer {

// For what asks or tells something on a screen, which would close with the old map while the next one loads.
inline void onceLoaded(Callback<> show) {
  if (GameSceneManager::IsLoading()) timer::delay(0, std::move(show));
  else show();
}

}  // namespace layer
