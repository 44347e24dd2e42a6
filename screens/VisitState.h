#pragma once
#include <initializer_list>
#include <string_view>
#include <vector>

#include "core/ModuleState.h"
#include "host/Callback.h"

namespace layer {

// What a manager keeps while the player visits its screens, such as where they had come from. Whoever leaves them for a
// while finds it as it was, also where their way has led through the same screen once more:
//
//   VisitState<At> at{Panel.name};
//
// What only the screen needs its card hands over.
class AnyVisitState {
 public:
  AnyVisitState(const AnyVisitState&) = delete;

  // For the ground: each makes it so again for that screen as it is now.
  static std::vector<Callback<>> of(std::string_view screen);

 protected:
  explicit AnyVisitState(std::initializer_list<std::string_view> screens);
  ~AnyVisitState() = default;
  virtual Callback<> asItIs() = 0;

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
  Callback<> asItIs() override {
    return [this, kept = *state_] { *state_ = kept; };
  }

  AccountState<State> state_;
};

}  // namespace layer
