#include "shared/dungeons/FightEndPanel.h"

#include <algorithm>

#include "core/timer.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/showsAgain.h"
#include "shared/guides/FeatureWays.h"

namespace layer {

void FightEndPanel::leaveIn(double seconds) { leaveAt(timer::time() + seconds); }
void FightEndPanel::leaveAt(double time) {
  constexpr double least = 1;  // a countdown that is over before it shows would lead nowhere
  leavesAt_ = time > 0 ? std::max(time, timer::time() + least) : 0;
  nextFrame([this] {  // not before Show() is over: wayBack() opens the screen as it was opened now
    if (isThere()) showsAgain(wayBack().back);
  });
}
double FightEndPanel::secondsLeft() const {
  return leavesSoon() ? std::max(0.0, leavesAt_ - timer::time()) : 0;
}
void FightEndPanel::leave() {
  if (!isThere()) return Close();
  leavesAt_ = 0;
  redraw();
  FeatureWays::leaveFor(inCity());
}
bool FightEndPanel::isThere() const { return !DungeonManager::isMainCity(); }

}  // namespace layer
