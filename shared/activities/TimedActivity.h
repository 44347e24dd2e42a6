#pragma once
#include <optional>
#include <string>

#include "core/Registered.h"
#include "shared/activities/Schedule.h"

namespace layer {

// An activity whose days or hours aren't all as its schedule in the tables says. Its feature declares it:
//
//   const TimedActivity melee{{.functionId = 95, .weekdays = weekdaysOf}};
//
// The schedule holds for each function that is left out here or returns nothing.
class TimedActivity : public Registered<TimedActivity> {
 public:
  struct Definition {
    int64_t functionId = 0;
    std::optional<bool> (*today)() = nullptr;  // whether it runs today
    // The weekdays on which it runs, in the week of that day since servers merged. They tell its next day.
    List<int64_t> (*weekdays)(int64_t mergedDay) = nullptr;
    // The weekdays that the week's calendar shows. Only the activities in knowingTheirDays
    // (WeeklyActivities.cpp) are asked; they have to give it.
    List<int64_t> (*calendar)() = nullptr;
    std::optional<CommonUI::NextDay> (*next)() = nullptr;  // the next day on which it runs, from tomorrow on
    // The days and hours as the player reads them.
    std::optional<std::string> (*hours)(bool withEnds) = nullptr;
  };
  explicit TimedActivity(Definition definition, std::source_location at = std::source_location::current());

  static const Definition& of(int64_t functionId);  // an empty one for activities that follow their schedule

  const Definition definition;
};

}  // namespace layer
