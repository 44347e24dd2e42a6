#include "host/Walking.h"

#include "core/ModuleState.h"
#include "core/Subscription.h"
#include "core/str.h"
#include "headless/GameStates.h"
#include "headless/SceneObjects.h"
#include "host/Screens.h"

namespace layer {

// The player's figure arrives in the next frame, however far it goes.
namespace LocalPlayer {
namespace {

int64_t latestWalk = 0;  // each walk has another number, also after a new start
struct State {
  Place place;
  Callback<bool> end = {};
  Subscription leaves{[] { ++latestWalk; }};  // after a logout the figure doesn't arrive any more
};
AccountState<State> state;

void setOut() {
  Stop();
  headless::leavePlace();
}
void startWalk(std::string request, Place place, Callback<bool> end) {
  setOut();
  headless::noteRequest(std::move(request));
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
void MoveToPlayer(int64_t playerId, Callback<> end) {  // other players have no place here
  startWalk(str("MoveToPlayer ", playerId), state->place, onArrival(std::move(end)));
}
void FlyTo(Place place) {
  setOut();
  headless::noteRequest(str("FlyTo ", place.x, " ", place.z));
  state->place = place;
}
void SetLocalMoveTarget(int64_t monsterId) {
  setOut();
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
