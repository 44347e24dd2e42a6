/*
 * Keeps a flag that tells whether a recording is under way, and notes requests to record or play.
 */
#include "host/VoIPManager.h"

#include "core/ModuleState.h"
#include "core/str.h"
#include "headless/GameStates.h"

// Nobody speaks here, so a recording goes nowhere.
namespace layer::VoIPManager {
namespace {
AccountState<bool> records;
}  // namespace

void StartRecord(int64_t channel) {
  *records = true;
  headless::noteRequest(str("StartRecord ", channel));
}
// Clears the flag and returns what it was, so a second call in a row gives false.
bool FinishRecord() { return std::exchange(*records, false); }
void Cancel() { *records = false; }
bool isRecording() { return *records; }
void PlayVoice(int64_t channel, int64_t senderId, int64_t voiceKey) {
  headless::noteRequest(str("PlayVoice ", channel, " ", senderId, " ", voiceKey));
}

}  // namespace layer::VoIPManager
