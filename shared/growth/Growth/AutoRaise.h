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
//                  return step.canStart() && ask() ? step : Raise();  // an empty one: there is no further step
//                }};
//   up.answered(succeeded(reply.m_err_code));
//
// Its beginning and its end are an event. It ends as well when no good answer comes to what a step has asked. The next
// one waits until the bag has told what the last one took.
class AutoRaise {
 public:
  // The pause is longer than the same request rests after a good answer.
  AutoRaise(double pause, Function<Raise()> step) : pause_(pause), step_(std::move(step)) {}

  static constexpr std::string_view turned = "RefeshAutoUpText";

  void turn(bool on);  // the first step comes at once
  bool isOn() const { return bool(*running_); }
  void takeAnswer(bool well, double pause = 0);  // a longer one while something shows

 private:
  void raiseNext();
  void raiseNextAfter(double pause, double patience);

  double pause_;
  Function<Raise()> step_;
  struct Taken {  // by the last step
    struct Item {
      Cost cost;
      int64_t held = 0;  // before it
    };
    List<Item> costs = {}, meal = {};

    Taken() = default;
    explicit Taken(const Raise& step);
    bool isTold() const;
  };
  AccountState<std::shared_ptr<Taken>> running_;  // what waits for its turn ends with it
};

}  // namespace layer
