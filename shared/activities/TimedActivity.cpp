/*
 * Finds what a feature has declared for a function. Without a match the shared empty definition is
 * returned, so callers need only test its members.
 */
#include "shared/activities/TimedActivity.h"

namespace layer {

TimedActivity::TimedActivity(Definition definition, std::source_location at)
    : Registered(at), definition(definition) {}

const TimedActivity::Definition& TimedActivity::of(int64_t functionId) {
  static constexpr Definition bySchedule{};
  for (const TimedActivity* activity : all())
    if (activity->definition.functionId == functionId) return activity->definition;
  return bySchedule;
}

}  // namespace layer
