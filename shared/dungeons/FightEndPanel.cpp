#include "shared/dungeons/FightEndPanel.h"

#include <algorithm>

#include "core/timer.h"
#include "shared/dungeons/FBManager/FBManager.h"
#include "shared/guides/OpenUI.h"

void FightEndPanel::leavesIn(double seconds) { leavesAt_ = timer::time() + seconds; }
double FightEndPanel::secondsLeft() const {
  return leavesSoon() ? std::max(0.0, leavesAt_ - timer::time()) : 0;
}
void FightEndPanel::leave() {
  const Callback<> next = inCity();
  leavesAt_ = 0;
  redraw();
  if (FBManager::IsMainCity()) Close();
  OpenUI::leaveFor(next);
}
