#include "shared/growth/Growth/AutoRaise.h"

#include "core/elsewhere.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "core/timer.h"

namespace layer {

AutoRaise::Taken::Taken(const Raise& step) {
  for (const Cost& cost : step.costs)
    if (cost.count > 0) costs.push_back({cost, cost.held()});
  for (const Cost& food : step.meal().items) meal.push_back({food, food.held()});
}
// Whether the bags have told what the last step took. Their news may come after the answer, and that of a
// currency separately. Until then the player seems to have it all.
bool AutoRaise::Taken::isTold() const {
  constexpr auto isTold = [](const Item& item) { return item.cost.held() != item.held; };
  return std::ranges::all_of(costs, isTold) &&
         (meal.empty() || std::ranges::any_of(meal, isTold));  // the server may take less of it
}

void AutoRaise::turn(bool on) {
  if (on == isOn()) return;
  *running_ = on ? std::make_shared<Taken>() : nullptr;
  eventHub::emit(turned);
  if (on) raiseNext();
}

void AutoRaise::takeAnswer(bool well, double pause) {
  if (!isOn()) return;
  if (!well) return turn(false);
  // Ends a step that still waits: the player has pressed the button in between, and this is the
  // answer to that.
  *running_ = std::make_shared<Taken>(**running_);
  constexpr double patience = 10;
  raiseNextAfter(std::max(pause, pause_), patience);
}

void AutoRaise::raiseNextAfter(double pause, double patience) {
  timer::delay(pause, [=, this, running = std::weak_ptr(*running_)] {
    const auto taken = running.lock();
    if (!taken) return;
    constexpr double soon = 0.1;
    if (patience > 0 && !taken->isTold()) raiseNextAfter(soon, patience - soon);
    else raiseNext();
  });
}

void AutoRaise::raiseNext() {
  const std::weak_ptr running(*running_);
  auto end = [=, this] {
    if (!running.expired()) turn(false);
  };
  Raise taken;
  const bool isAsked = message::followPress([&] { taken = guarded(step_); }, {.otherwise = end});
  if (taken.isFull() || !isAsked) return end();
  if (const auto last = running.lock()) *last = Taken(taken);
}

}  // namespace layer
