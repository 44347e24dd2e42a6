/*
 * Adds up capped frame times into a clock against which moments are measured.
 */
#include "screens/reading.h"

#include <algorithm>

#include "core/ModuleState.h"

namespace layer::reading {

struct Looked {
  // With -1, hasBeenUncovered() holds from the start, as 0 - -1 exceeds 0.4.
  double all = 0, beforeUncovered = -1;
};
static ModuleState<Looked> looked;

double now() { return looked->all; }
bool hasBeenSince(double moment, double seconds) {
  // Sums of 0.1 may end just below 0.4; this still lets four such frames suffice.
  constexpr double rounding = 1e-6;
  return now() - moment > seconds - rounding;
}
void noteUncovered() { looked->beforeUncovered = now(); }
bool hasBeenUncovered() { return hasBeenSince(looked->beforeUncovered); }
void addFrame(double seconds) {
  constexpr double aPicture = 0.1;
  looked->all += std::min(seconds, aPicture);
}

}  // namespace layer::reading
