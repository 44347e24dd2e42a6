/*
 * Drives the layer's time. A frame moves the clock before it updates the network, timers, screens
 * and widgets in that order, so they all see the new elapsed().
 */
#include "headless/Frame.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/start.h"
#include "core/timer.h"
#include "headless/Networker.h"
#include "headless/Screens.h"
#include "headless/Widgets.h"

namespace layer::headless {
namespace {

struct State {
  double elapsed = 0;
  int64_t frame = 0;
};
ModuleState<State> state;

}  // namespace

void startLayer() {
  closeScreens();
  init_script();
}

void runFrame(double dt) {
  ++state->frame;
  state->elapsed += dt;
  net::update();
  guarded([&] { timer::update(dt); });
  updateScreens(dt);
  updateWidgets(dt);
}

void passSeconds(double seconds) {
  constexpr double step = 1.0 / 16;  // exact in binary, so it adds up without rounding
  // Ends while something is left for the last frame: 1 second makes 15 frames here and the 16th
  // below.
  for (; seconds > step; seconds -= step) runFrame(step);
  runFrame(std::max(seconds, 0.0));
}

double elapsed() { return state->elapsed; }
int64_t frameNumber() { return state->frame; }

}  // namespace layer::headless
