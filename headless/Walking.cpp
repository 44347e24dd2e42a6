#include "host/Walking.h"

#include "core/ModuleState.h"
#include "core/Subscription.h"
#include "core/str.h"
#include "headless/GameStates.h"
#include "headless/SceneObjects.h"
#include "host/Screens.h"

namespace layer {

// Whoever walks here arrives in the next frame.
namespace LocalPlayer {
namespace {

int64_t latestWalk = 0;  // another number for each, over every start
struct State {
  Place place;
  Callback<bool> end = {};
  Subscription leaves{[] { ++latestWalk; }};  // who has left never arrives
};
AccountState<State> state;

void startWalk(std::string what, Place place, Callback<bool> end) {
  Stop();
  headless::noteRequest(std::move(what));
  state->end = std::move(end);
  ScriptCallHost::PostCallScriptFunction([walk = latestWalk, place] {
    if (latestWalk != walk) return;
    state->place = place;
    std::exchange(state->end, {})(true);
    headless::arriveAt(place);
  });
}
Callback<bool> onArrival(Callback<> end) {
  return [end = std::move(end)](bool arrived) {
    if (arrived) end();
  };
}

}  // namespace

Place place() { return state->place; }
void WalkTo(Place place, Callback<bool> end) {
  startWalk(str("MoveTo ", place.x, " ", place.z), place, std::move(end));
}
void MoveTo(Place place, Callback<> end) { WalkTo(place, onArrival(std::move(end))); }
void MoveToPlayer(int64_t playerId, Callback<> end) {  // nobody else stands anywhere
  startWalk(str("MoveToPlayer ", playerId), state->place, onArrival(std::move(end)));
}
void FlyTo(Place place) {
  Stop();
  headless::noteRequest(str("FlyTo ", place.x, " ", place.z));
  state->place = place;
}
void SetLocalMoveTarget(int64_t monsterId) {
  Stop();
  headless::noteRequest(str("SetLocalMoveTarget ", monsterId));
}
void Stop() {
  ++latestWalk;
  std::exchange(state->end, {})(false);
}

}  // namespace LocalPlayer

void headless::startAt(LocalPlayer::Place place) {
  LocalPlayer::Stop();
  LocalPlayer::state->place = place;
}

}  // namespace layer
