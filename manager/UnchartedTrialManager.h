#pragma once
#include <cstdint>
#include <optional>

#include "core/notBuilt.h"

namespace UnchartedTrialManager {

inline std::optional<int64_t> ReturnRecordDayTime() { return notBuilt(); }  // the weekday of its counts
inline void SetRecordDayTime(int64_t /*weekday*/) { notBuilt(); }
inline void ResetAlready() { notBuilt(); }

}  // namespace UnchartedTrialManager
