#pragma once
#include <array>
#include <memory>

#include "core/Function.h"
#include "core/ModuleState.h"
#include "core/Subscription.h"
#include "shared/notices/say.h"

// Raises something again and again, one step after each answer, until the next one can't be taken.
//
//   AutoRaise up{0.3, [] { return next().canStart() && (ask(), true); }};
//   up.answered(succeeded(reply.m_err_code));
//
// Its beginning and its end are an event. It ends as well when the connection was lost, and
// perhaps an answer with it, and when the server refuses something without telling what.
class AutoRaise {
 public:
  AutoRaise(double pause, Function<bool()> step) : pause_(pause), step_(std::move(step)) {}

  static constexpr std::string_view turned = "RefeshAutoUpText";

  void turn(bool on);  // the first step comes at once
  bool isOn() const { return bool(*running_); }
  void answered(bool well, double pause = 0);  // a longer one while something shows

 private:
  using Ends = std::array<Subscription, 2>;
  using Run = std::shared_ptr<Ends>;  // what waits for its turn ends with it
  Run newRun();
  void go();

  double pause_;
  Function<bool()> step_;
  AccountState<Run> running_;
};
