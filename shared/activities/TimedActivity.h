#pragma once
#include <optional>
#include <string>

#include "core/Registered.h"
#include "shared/activities/Schedule.h"

namespace layer {

// What a timed activity knows better than its schedule, told in the source of its feature:
//
//   const TimedActivity melee{{.functionId = 95, .weekdays = weekdaysOf}};
//
// Where it gives nothing, that day is as the schedule says.
class TimedActivity : public Registered<TimedActivity> {
 public:
  struct Definition {
    int64_t functionId = 0;
    std::optional<bool> (*today)() = nullptr;                // whether it runs today
    List<int64_t> (*weekdays)(int64_t mergedDay) = nullptr;  // for its next day, in the week of that one
    List<int64_t> (*calendar)() = nullptr;                   // as the week's calendar shows them
    std::optional<CommonUI::NextDay> (*next)() = nullptr;    // after today's windows
    std::optional<std::string> (*hours)(bool withEnds) = nullptr;  // how they read
  };
  explicit TimedActivity(Definition definition, std::source_location at = std::source_location::current());

  static const Definition& of(int64_t functionId);  // an empty one for whoever follows the schedule

  const Definition definition;
};

}  // namespace layer
