#include "features/ladder/King1V1Manager.h"

namespace King1V1Manager {

Calendar calendar() { return notBuilt(); }
int64_t month() { return notBuilt(); }
std::optional<PeakDay> peakDay(int64_t /*day*/) { return notBuilt(); }

bool FuncIsOpen() { return notBuilt(); }
bool CheckIsLastWeek() { return notBuilt(); }
std::optional<OpenWindow::Hours> GetPeakedActiveTime(int64_t /*weekday*/) { return notBuilt(); }

}  // namespace King1V1Manager
