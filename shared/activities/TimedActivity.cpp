#include "shared/activities/TimedActivity.h"

namespace layer {

TimedActivity::TimedActivity(Told told, std::source_location at) : Listed(at), told(told) {}

const TimedActivity::Told& TimedActivity::of(int64_t functionId) {
  static constexpr Told bySchedule{};
  for (const TimedActivity* activity : all())
    if (activity->told.functionId == functionId) return activity->told;
  return bySchedule;
}

}  // namespace layer
