#pragma once
#include <cstdint>
#include <memory>
#include <utility>

namespace layer {

class AnyModuleState {
 public:
  enum Lifetime { run, account, map, day, way };
  static void renewAll();      // the layer starts
  static void renewAccount();  // the player logs in or out, or enters with another character
  static void renewMap();      // the server lets the player into a map
  static void renewDay();      // a new day has begun
  static void renewWay();      // the player wasn't let in, or no longer wants to go there
  // How often any WayState was used: shared/ways sees by it whether the way is still wanted.
  static int64_t wayUses();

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

// A module's state. A new one takes its place whenever the layer starts, so nobody has to list what to
// forget. What must happen at its end is a Subscription in it.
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
    State state_;  // not destroyed when the program ends: states hold each other's subscriptions
  };
};

// Belongs to the player's character: also made afresh at each login and logout, and when another character
// than last time enters the game. What the server tells of that character comes afterwards.
template <class State>
using AccountState = ModuleState<State, AnyModuleState::account>;

// Belongs to a map, such as the state of a fight there: also made afresh as soon as the server lets the
// player into a map, even into the same one again. Records that arrive while that map loads already belong to
// the new state. When only the connection is made anew, the state stays.
template <class State>
using MapState = ModuleState<State, AnyModuleState::map>;

// Belongs to a day, such as what the player has done today: also made afresh at midnight, and again when the
// server begins its own day, before any handler hears of it.
template <class State>
using DayState = ModuleState<State, AnyModuleState::day>;

// Belongs to a way, such as where the player wants to go and what they want there: also made afresh once they
// weren't let in, or no longer want to go there (shared/ways/FindWayManager.h).
template <class State>
using WayState = ModuleState<State, AnyModuleState::way>;

}  // namespace layer
