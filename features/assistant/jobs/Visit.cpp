/*
 * Leads the player out to the visited map and back, where each call handles one step and returns
 * the next, or a result that ends the job.
 */
#include "features/assistant/jobs/Visit.h"

#include "shared/dungeons/DungeonManager/DungeonManager.h"

namespace layer {

using namespace AssistantHost;

bool Visit::isThere() const {
  constexpr int64_t codes = 1000;
  const auto& now = DungeonManager::map();
  return (map <= codes ? now.ai : now.id) == map && isOn(now.id);
}

int64_t Visit::step(int64_t at) const {
  switch (at) {
    case 1:
      // A player who is already there skips both leaving and entering.
      if (isThere()) return there;
      return leave() ? 2 : 1;
    case 2:
      if (!DungeonManager::canEnterMap(map)) return HostJob::nothingNow;
      enter();
      return 3;
    case 3: return onceThere(isThere(), there);
    case there: return inCity() ? int64_t{HostJob::done} : there;
    default: return leave() ? int64_t{HostJob::done} : leaves;
  }
}

}  // namespace layer
