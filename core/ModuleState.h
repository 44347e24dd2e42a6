#pragma once
#include <cstdint>
#include <memory>
#include <utility>

namespace layer {

class AnyModuleState {
 public:
  enum Lifetime { run, account, map, day, way };
  static void renewAll();      // the layer starts
  static void renewAccount();  // another account, or another character of it, comes
  static void renewMap();      // the player may enter another map
  static void renewDay();      // a day has begun
  static void renewWay();      // the player goes nowhere any more
  static int64_t wayUses();    // so often somebody has asked for what belongs to a way

 protected:
  explicit AnyModuleState(Lifetime span = run);
  ~AnyModuleState() = default;
  virtual void renew() = 0;
  static void useWay();

 private:
  static void renew(Lifetime span);
  AnyModuleState* next_;
  Lifetime span_;
};

// The state of a module, made afresh whenever the layer starts.
template <class State, AnyModuleState::Lifetime span = AnyModuleState::run>
class ModuleState final : AnyModuleState {
 public:
  ModuleState() : AnyModuleState(span) { renew(); }
  ~ModuleState() {}
  State* operator->() { return &**this; }
  State& operator*() {
    if constexpr (span == way) useWay();
    return state_;
  }
  const State* operator->() const { return &state_; }
  const State& operator*() const { return state_; }

 private:
  void renew() override {
    if (std::exchange(made_, false)) std::destroy_at(&state_);
    std::construct_at(&state_);
    made_ = true;
  }

  bool made_ = false;
  union {
    State state_;  // never destroyed at the end: states end subscriptions in one another
  };
};

// What belongs to the account: also made afresh before another one logs in, and before another character of
// it enters, ahead of that character's login records. What must happen at its end is a Subscription in it.
template <class State>
using AccountState = ModuleState<State, AnyModuleState::account>;

// What belongs to a map, a fight in it for example: also made afresh as soon as the player may enter another
// one. What comes while that loads is kept, and so is everything when the connection is made anew.
template <class State>
using MapState = ModuleState<State, AnyModuleState::map>;

// What counts for a day, such as what was done today: also made afresh at midnight, before anybody hears of the
// new day.
template <class State>
using DayState = ModuleState<State, AnyModuleState::day>;

// Where the player wants to go, and what they want there: also made afresh once they go nowhere any more. They
// weren't let in, or have thought better of it (shared/ways/FindWayManager.h).
template <class State>
using WayState = ModuleState<State, AnyModuleState::way>;

}  // namespace layer
