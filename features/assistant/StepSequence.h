#pragma once
#include <deque>
#include <memory>

#include "core/List.h"
#include "core/message.h"
#include "core/timer.h"
#include "host/Callback.h"

namespace layer {

inline void after(double seconds, Callback<> next) {
  timer::delay(seconds, [next] { next(); });
}

// Steps that follow one another, each once the one before has called its `next`:
//
//   sequence.run({smelt, [](Callback<> next) { buyItem(flag, 3, next, isWanted); }});
//
// Each `next` counts once, and does nothing after the sequence has stopped or is gone. A step that throws, or
// hasn't called its `next` after 30 seconds, is passed over.
class StepSequence {
 public:
  using Step = Function<void(Callback<> next)>;

  StepSequence() = default;
  StepSequence(const StepSequence&) = delete;

  void run(const List<Step>& steps) {
    stop();
    ahead(steps);
    goOn();
  }
  // Steps that come next, before those that are left.
  void ahead(const List<Step>& steps) { steps_.insert(steps_.begin(), steps.begin(), steps.end()); }
  void add(const List<Step>& steps) {  // after all others
    if (!runs()) return run(steps);
    steps_.insert(steps_.end(), steps.begin(), steps.end());
  }
  void stop() {
    steps_.clear();
    step_ = {};
    turn_ = {};
    answer_ = {};
  }
  bool runs() const { return turn_ != nullptr; }
  // For a callback that does more than call `next`: whether the step that runs now still does by then.
  Function<bool()> isHere() const {
    return [turn = std::weak_ptr(turn_)] { return !turn.expired(); };
  }

  // Runs the current step anew in half a second, as it has to wait for something.
  void again() {
    constexpr double aMoment = 0.5;
    ahead({step_});
    after(aMoment, nextStep());
  }

  // For a step that spends something. `then` gets the answer; if none comes, `next` follows. While an earlier
  // request of that kind isn't over, nothing is sent: the step runs `again`, and this returns false.
  template <class Reply, class Request>
  bool ask(const Request& request, Callback<> next, Callback<const Reply&> then) {
    if (underWay<Request>()) {
      again();
      return false;
    }
    const auto waits = std::make_shared<bool>(true);
    const Callback<> goOn = [=] {
      if (std::exchange(*waits, false)) next();
    };
    hear<Reply>(
        [=](const Reply& reply) {
          if (std::exchange(*waits, false)) then(reply);
        },
        [] { return asked<Request>().has_value(); });
    constexpr double heldBack = 3;  // seconds: longer than send() holds such a request back after a refusal
    if (send(request, {.otherwise = [goOn] { after(heldBack, goOn); }})) return true;
    goOn();
    return false;
  }
  template <class Reply>
  void hear(Callback<const Reply&> then, bool (*isMeant)() = [] { return true; }) {
    answer_ = message::subscribe<Reply>([=, this](const Reply& reply) {
      if (!isMeant()) return;  // it answers somebody else
      const Subscription heard = std::exchange(answer_, {});
      then(reply);
    });
  }

 private:
  Callback<> nextStep() {
    return [this, turn = std::weak_ptr(turn_)] {
      if (!turn.expired()) goOn();
    };
  }
  void goOn() {
    answer_ = {};
    if (steps_.empty()) return stop();
    const Step step = step_ = steps_.front();
    steps_.pop_front();
    turn_ = std::make_shared<char>();
    const Callback<> next = nextStep();
    constexpr double patience = 30;
    timer::delay(patience, [next] { next(); });
    bool went = false;
    guarded([&] {
      step(next);
      went = true;
    });
    if (!went) next();
  }

  std::deque<Step> steps_;
  Step step_;  // that runs now
  std::shared_ptr<char> turn_;
  Subscription answer_;
};

}  // namespace layer
