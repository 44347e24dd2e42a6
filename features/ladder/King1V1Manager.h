#pragma once
#include <cstdint>
#include <optional>

#include "core/notBuilt.h"
#include "shared/activities/OpenWindow.h"

// The ladder of the king's duels.
namespace King1V1Manager {

inline bool FuncIsOpen() { return notBuilt(); }
inline int64_t King1V1State() { return notBuilt(); }  // 0 between the seasons

struct Season {
  int64_t m_seasonStartTime = 0;
};
inline const Season* GetBaseInfo() { return notBuilt(); }  // nothing until the server told of it

// The last week of a month has the fights of the best; nothing on a weekday without.
inline bool CheckIsLastWeek() { return notBuilt(); }
inline std::optional<OpenWindow::Hours> GetPeakedActiveTime(int64_t /*weekday*/) { return notBuilt(); }

}  // namespace King1V1Manager
