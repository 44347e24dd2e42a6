#pragma once
#include <initializer_list>
#include <string_view>
#include <vector>

#include "core/ModuleState.h"
#include "host/Callback.h"

namespace layer {

// What a manager keeps for a visit of its screens, such as where the player had come from. If the player goes
// on from there, and their way leads through the same screen once more, that has a state of its own; once
// they are back, they find the earlier one:
//
//   VisitState<At> at{Panel.name};
//
// What only the screen needs stands in what its card hands over.
class AnyVisitState {
 public:
  AnyVisitState(const AnyVisitState&) = delete;

  // Only screens/ calls it: for each state of that screen a callback that brings back what it is now.
  static std::vector<Callback<>> restorersOf(std::string_view screen);

 protected:
  explicit AnyVisitState(std::initializer_list<std::string_view> screens);
  ~AnyVisitState() = default;
  virtual Callback<> restorer() = 0;

 private:
  const std::vector<std::string_view> screens_;
  AnyVisitState* const next_;
};

template <class State>
class VisitState final : AnyVisitState {
 public:
  template <class... Names>
  explicit VisitState(Names... screens) : AnyVisitState({screens...}) {}

  State* operator->() { return &*state_; }
  State& operator*() { return *state_; }

 private:
  Callback<> restorer() override {
    return [this, kept = *state_] { *state_ = kept; };
  }

  AccountState<State> state_;
};

}  // namespace layer
