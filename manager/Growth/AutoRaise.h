#pragma once
#include <functional>
#include <memory>

#include "core/ModuleState.h"

// Raises something again and again, one step after each answer, until the next one can't be taken.
//
//   AutoRaise up{0.3, [] { return next().canStart() && (ask(), true); }};
//   up.answered(succeeded(reply.m_err_code));
//
// Its beginning and its end raise "RefeshAutoUpText".
class AutoRaise {
 public:
  AutoRaise(double pause, std::function<bool()> step) : pause_(pause), step_(std::move(step)) {}

  void turn(bool on);  // the first step comes at once
  bool isOn() const { return bool(*running_); }
  void answered(bool well, double pause = 0);  // a longer one while something shows

 private:
  void go();

  double pause_;
  std::function<bool()> step_;
  AccountState<std::shared_ptr<bool>> running_;  // what waits for its turn ends with it
};
