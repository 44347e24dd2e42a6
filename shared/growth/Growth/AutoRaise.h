#pragma once
#include <memory>

#include "core/Function.h"
#include "core/ModuleState.h"
#include "shared/notices/say.h"

// Raises something again and again, one step after each answer, until the next one can't be taken.
//
//   AutoRaise up{0.3, [] { return next().canStart() && ask(); }};  // false: there is no further step
//   up.answered(succeeded(reply.m_err_code));
//
// Its beginning and its end are an event. It ends as well when no good answer comes to what a step has asked.
class AutoRaise {
 public:
  // The pause is longer than the same request rests after a good answer.
  AutoRaise(double pause, Function<bool()> step) : pause_(pause), step_(std::move(step)) {}

  static constexpr std::string_view turned = "RefeshAutoUpText";

  void turn(bool on);  // the first step comes at once
  bool isOn() const { return bool(*running_); }
  void answered(bool well, double pause = 0);  // a longer one while something shows

 private:
  void go();

  double pause_;
  Function<bool()> step_;
  AccountState<std::shared_ptr<bool>> running_;  // what waits for its turn ends with it
};
