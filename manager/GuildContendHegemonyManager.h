#pragma once
#include <cstdint>
#include <string>

#include "core/List.h"
#include "core/notBuilt.h"

// The guilds' contest for hegemony.
namespace GuildContendHegemonyManager {

inline void GetFirstAndSecondOpenSeverDay() { notBuilt(); }
inline bool IsTodayOpenActivity() { return notBuilt(); }
inline List<int64_t> GetOpenWeeks() { return notBuilt(); }

struct NextDay {
  int64_t week = 0;  // 1 Monday to 7 Sunday
  int64_t days = 0;  // from today
};
inline NextDay GetNextOpenWeekAndDifferenceDay() { return notBuilt(); }
inline bool CheckActivityOpenClash() { return notBuilt(); }  // with the war for the dragon city
inline std::string OpenTimeDesc(bool /*withEnds*/) { return notBuilt(); }

}  // namespace GuildContendHegemonyManager
