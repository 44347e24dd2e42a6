#pragma once
#include <functional>
#include <optional>

class AnyModuleState {
 public:
  static void renewAll();

 protected:
  AnyModuleState();
  ~AnyModuleState() = default;
  virtual void renew() = 0;

 private:
  AnyModuleState* next_;
};

// The state of a module, made afresh whenever the layer starts.
template <class State>
class ModuleState final : AnyModuleState {
 public:
  template <class... A>
  explicit ModuleState(A... arguments) : make_([=] { return State{arguments...}; }), state_() {
    renew();
  }
  ~ModuleState() {}
  State* operator->() { return &*state_; }
  State& operator*() { return *state_; }
  const State* operator->() const { return &*state_; }
  const State& operator*() const { return *state_; }

 private:
  void renew() override {
    struct Made {  // builds the state in its place, so it need not move
      const std::function<State()>& make;
      operator State() const { return make(); }
    };
    state_.emplace(Made{make_});
  }

  std::function<State()> make_;
  union {
    std::optional<State> state_;  // never destroyed: states end subscriptions in one another
  };
};
