/*
 * Remembers how to show a screen again and does so once the battle screen is ready after a
 * reconnection.
 */
#include "shared/dungeons/showsAgain.h"

#include "core/EventHandler.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "shared/start/SceneReports.h"

namespace layer {
namespace {

struct State {
  Callback<> show;
  bool isLost = false;  // the connection was lost, and the screen with it
};
MapState<State> state;

const EventHandler lost{message::reconnected, [] { state->isLost = true; }};
const EventHandler onBattleScreen{SceneReports::battleScreenReady, [] {
                                    // The exchange clears the mark before the call, so one
                                    // reconnection shows the screen once, and an ordinary loading
                                    // doesn't.
                                    if (std::exchange(state->isLost, false)) state->show();
                                  }};

}  // namespace

void showsAgain(Callback<> showEnd) { state->show = std::move(showEnd); }

}  // namespace layer
