#include "shared/growth/Growth/AutoRaise.h"

#include "core/elsewhere.h"
#include "core/handler.h"
#include "core/message.h"
#include "core/timer.h"

void AutoRaise::turn(bool on) {
  if (on == isOn()) return;
  *running_ = on ? std::make_shared<bool>() : nullptr;
  iochandler::emit(turned);
  if (on) go();
}

void AutoRaise::answered(bool well, double pause) {
  if (!isOn()) return;
  if (!well) return turn(false);
  *running_ = std::make_shared<bool>();  // a step that still waits gives way: the player raised it in between
  timer::Delay(std::max(pause, pause_), [this, running = std::weak_ptr(*running_)] {
    if (!running.expired()) go();
  });
}

void AutoRaise::go() {
  const std::weak_ptr running(*running_);
  auto end = [=, this] {
    if (!running.expired()) turn(false);
  };
  bool isTaken = false;
  const bool isAsked = message::followPress([&] { isTaken = guarded(step_); }, {.otherwise = end});
  if (!isTaken || !isAsked) end();
}
