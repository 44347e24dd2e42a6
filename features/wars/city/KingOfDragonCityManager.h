#pragma once
#include <cstdint>
#include <optional>

#include "core/List.h"
#include "core/notBuilt.h"

// The war for the dragon city.
namespace KingOfDragonCityManager {

// Calls the player once a round of the city's auction opens, so many seconds from now.
inline void SetBidTuiSong(double /*seconds*/, int64_t /*group*/) { notBuilt(); }

struct NextDay {
  int64_t week = 0;    // 1 Monday to 7 Sunday
  bool isFar = false;  // more than seven days ahead
};
inline NextDay GetNextDay() { return notBuilt(); }
// Its weekdays in the week of that day since servers merged, today's without one.
inline List<int64_t> GetOpenWeeks(std::optional<int64_t> /*mergedDay*/ = {}) { return notBuilt(); }

inline void TuiSong() { notBuilt(); }  // tells officers on the main screen that war can be declared
inline bool CheckRedPoint_Bid() { return notBuilt(); }

}  // namespace KingOfDragonCityManager
