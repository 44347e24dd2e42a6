#include "host/VoIPManager.h"

#include "core/ModuleState.h"
#include "core/str.h"
#include "headless/GameStates.h"

// Nobody speaks here, so a recording goes nowhere.
namespace layer::VoIPManager {
namespace {
struct State {
  bool records = false, cancelled = false;
};
AccountState<State> state;
}  // namespace

void StartRecord(int64_t channel) {
  *state = {.records = true};
  headless::noteRequest(str("StartRecord ", channel));
}
bool FinishRecord() {
  bool sent = state->records && !state->cancelled;
  *state = {};
  return sent;
}
void Cancel() { state->cancelled = true; }
bool isRecording() { return state->records; }
void PlayVoice(int64_t channel, int64_t senderId, int64_t voiceKey) {
  headless::noteRequest(str("PlayVoice ", channel, " ", senderId, " ", voiceKey));
}

}  // namespace layer::VoIPManager
