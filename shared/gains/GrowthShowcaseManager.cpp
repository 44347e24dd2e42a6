/*
 * Keeps one callback back while a growth showcase is due and runs it once the showcase is over or
 * hasn't opened in time.
 */
#include "shared/gains/GrowthShowcaseManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/timer.h"

namespace layer {
namespace GrowthShowcaseManager {
namespace {

struct State {
  bool isDue = false;
  Callback<> waiting;
};
AccountState<State> state;

}  // namespace

void expectShowcase() {
  constexpr double patience = 5;
  constexpr std::string_view tag = "CommonArrivedManager";
  state->isDue = true;
  timer::cancelDelay(tag);
  timer::delay(
      patience,
      [] {
        if (!GrowthShowcasePanel.isThere()) endShowcase();
      },
      tag);
}

void afterShowcase(Callback<> show) {
  if (state->isDue) state->waiting = std::move(show);
  else show();
}

// The state is reset before the callback runs, so an afterShowcase() made inside it runs at once
// instead of being stored.
void endShowcase() { std::exchange(*state, {}).waiting(); }

}  // namespace GrowthShowcaseManager

namespace CommonArrivedManager = GrowthShowcaseManager;  // its name outside the layer
MODULE("manager/CommonArrivedManager", CommonArrivedManager)

}  // namespace layer
