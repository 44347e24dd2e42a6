#include "shared/growth/Growth/AutoRaise.h"

#include "core/elsewhere.h"
#include "core/handler.h"
#include "core/helper.h"
#include "core/message.h"
#include "core/timer.h"

List<AutoRaise::Taken> AutoRaise::takenBy(const Raise& step) {
  List<Taken> taken;
  for (const auto& costs : {step.costs, step.meal().items})
    for (const Cost& cost : costs) taken.push_back({cost, cost.held()});
  return taken;
}
// The bag's news may come behind the answer: until then the player seems to have it all.
bool AutoRaise::mayBeMissing(const List<Taken>& taken) {
  constexpr int64_t more = 2;  // times as much the next step may take
  constexpr auto isTold = [](const Taken& one) { return one.cost.held() != one.held; };
  return std::ranges::none_of(taken, isTold) && std::ranges::any_of(taken, [](const Taken& one) {
           return one.held - one.cost.count < math::product(one.cost.count, more);
         });
}

void AutoRaise::turn(bool on) {
  if (on == isOn()) return;
  *running_ = on ? std::make_shared<List<Taken>>() : nullptr;
  iochandler::emit(turned);
  if (on) go();
}

void AutoRaise::answered(bool well, double pause) {
  if (!isOn()) return;
  if (!well) return turn(false);
  // A step that still waits gives way: the player raised it in between.
  *running_ = std::make_shared<List<Taken>>(**running_);
  constexpr double patience = 10;
  goAfter(std::max(pause, pause_), patience);
}

void AutoRaise::goAfter(double pause, double patience) {
  timer::Delay(pause, [=, this, running = std::weak_ptr(*running_)] {
    const auto taken = running.lock();
    if (!taken) return;
    constexpr double soon = 0.1;
    if (patience > 0 && mayBeMissing(*taken)) goAfter(soon, patience - soon);
    else go();
  });
}

void AutoRaise::go() {
  const std::weak_ptr running(*running_);
  auto end = [=, this] {
    if (!running.expired()) turn(false);
  };
  Raise taken;
  const bool isAsked = message::followPress([&] { taken = guarded(step_); }, {.otherwise = end});
  if (taken.isFull() || !isAsked) return end();
  if (const auto last = running.lock()) *last = takenBy(taken);
}
