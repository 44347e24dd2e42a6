#pragma once
#include <memory>

#include "core/Function.h"
#include "core/ModuleState.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/notices/say.h"

namespace layer {

// Raises something again and again, one step after each answer, until the next one can't be taken.
//
//   AutoRaise up{0.3, [] {
//                  const Raise step = next();
//                  return step.canStart() && ask() ? step : Raise();  // an empty one ends it
//                }};
//   up.takeAnswer(succeeded(reply.m_err_code));
//
// It raises the event `turned` when it begins and ends. It also ends when a request is refused or gets no
// answer. The next step waits until the bags have changed by what the last one took.
class AutoRaise {
 public:
  // `pause`: seconds between two steps. It has to be longer than a request rests after a good answer, or the
  // next step would be turned away.
  AutoRaise(double pause, Function<Raise()> step) : pause_(pause), step_(std::move(step)) {}

  static constexpr std::string_view turned = "RefeshAutoUpText";

  void turn(bool on);  // the first step comes at once
  bool isOn() const { return bool(*running_); }
  void takeAnswer(bool well, double pause = 0);  // a longer pause, for as long as a showcase shows

 private:
  void raiseNext();
  void raiseNextAfter(double pause, double patience);

  double pause_;
  Function<Raise()> step_;
  struct Taken {  // what the last step takes from the bags
    struct Item {
      Cost cost;
      int64_t held = 0;  // how many the player had before the step
    };
    List<Item> costs = {}, meal = {};

    Taken() = default;
    explicit Taken(const Raise& step);
    bool isTold() const;
  };
  AccountState<std::shared_ptr<Taken>> running_;  // empty: it is off, and a step that waits doesn't run
};

}  // namespace layer
