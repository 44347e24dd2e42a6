#include "screens/reading.h"

#include <algorithm>

#include "core/ModuleState.h"

namespace reading {

static ModuleState<double> looked;

double now() { return *looked; }
bool hasBeenSince(double moment) {
  constexpr double takes = 0.4, rounding = 1e-6;
  return now() - moment > takes - rounding;
}
void pass(double seconds) {
  constexpr double aPicture = 0.1;
  *looked += std::min(seconds, aPicture);
}

}  // namespace reading
