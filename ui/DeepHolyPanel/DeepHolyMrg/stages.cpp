/*
 * The stage query and the two panel openers ignore their arguments and call notBuilt().
 */
#include "core/notBuilt.h"
#include "ui/DeepHolyPanel/DeepHolyMrg.h"

namespace DeepHolyMrg {

Raise nextStage(const Holy&) { return notBuilt(); }
void OpenDeepHolyUnlockPanel(int64_t, Callback<>) { notBuilt(); }
void OpenDeepHolyUpPanel(int64_t) { notBuilt(); }

}  // namespace DeepHolyMrg
