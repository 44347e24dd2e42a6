/*
 * Both functions ignore their arguments and return what notBuilt() gives.
 */
#include "core/notBuilt.h"
#include "ui/DeepHolyPanel/DeepHolyMrg.h"

namespace DeepHolyMrg {

Raise nextDan(const Spot&) { return notBuilt(); }
Raise nextCast(const Spot&, int64_t) { return notBuilt(); }

}  // namespace DeepHolyMrg
