/*
 * Keeps a chain of steps going: turn starts it, answered plans the next step after a pause, and a
 * refusal, a reconnect or a general error ends it.
 */
#include "features/growth/Growth/AutoRaise.h"

#include "core/handler.h"
#include "core/message.h"
#include "core/timer.h"
#include "schema/GameMessageManager.h"

AutoRaise::Run AutoRaise::newRun() {
  return std::make_shared<Ends>(Ends{
      iochandler::subscribe(message::reconnected, [this] { turn(false); }),
      message::subscribe<msg::GS2U_GenErrorNotify>([this](auto&) { turn(false); })});
}

void AutoRaise::turn(bool on) {
  if (on == isOn()) return;
  *running_ = on ? newRun() : nullptr;
  iochandler::onmsg(turned);
  if (on) go();
}

void AutoRaise::answered(bool well, double pause) {
  if (!isOn()) return;
  if (!well) return turn(false);
  *running_ = newRun();  // a step that still waits gives way: the player raised it in between
  // The weak pointer ties the delayed step to this run; if the run was replaced or ended
  // meanwhile, the step is dropped.
  timer::Delay(std::max(pause, pause_), [this, running = std::weak_ptr(*running_)] {
    if (!running.expired()) go();
  });
}

void AutoRaise::go() {
  if (!guarded(step_)) turn(false);
}
