/*
 * Brings the player out of their present map and into the activity's, one step per call, and ends
 * the job once they are back in the city.
 */
#include "features/assistant/jobs/MapActivity.h"

#include "shared/dungeons/DungeonManager/DungeonManager.h"

namespace layer {

using namespace JobRunner;

bool MapActivity::isThere() const {
  constexpr int64_t codes = 1000;
  const auto& now = DungeonManager::map();
  // A map of 1000 is compared with the current map's ai, one of 1001 with its id.
  return (map <= codes ? now.ai : now.id) == map && isOnMap(now.id);
}

int64_t MapActivity::step(int64_t at) const {
  switch (at) {
    case 1:
      if (isThere()) return there;
      return leave() ? 2 : 1;
    case 2:
      if (!DungeonManager::canEnterMapOrSays(map)) return AssistantJob::nothingNow;
      enter();
      return 3;
    case 3: return onceThere(isThere(), there);
    case there: return inCity() ? int64_t{AssistantJob::done} : there;
    default: return leave() ? int64_t{AssistantJob::done} : leaves;
  }
}

}  // namespace layer
