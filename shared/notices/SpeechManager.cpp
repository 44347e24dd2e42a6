#include "shared/notices/SpeechManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "host/SFXManager.h"

namespace layer {
namespace SpeechManager {
namespace {
struct State {
  std::string last;  // the sound that began last: the last part of its path
};
ModuleState<State> state;
}  // namespace

bool isSpeaking() { return !state->last.empty() && SFXManager::IsPlayingSound(state->last); }
void playSpeech(std::string_view path) {
  if (isSpeaking()) return;
  state->last = path.substr(path.rfind('/') + 1);
  SFXManager::Play2DSound(path);
}
void stopSpeech(std::string_view path) { SFXManager::StopSound(path); }
void stopAllSpeech() {
  if (!state->last.empty()) SFXManager::StopSound(state->last);
}

}  // namespace SpeechManager

namespace TweenBtnSoundManager = SpeechManager;  // its name outside the layer
MODULE(
    "manager/TweenBtnSoundManager", TweenBtnSoundManager, knownAs("playTweenBtn2DSound", playSpeech),
    knownAs("stopTweenBtnSound", stopSpeech), knownAs("stopAllTweenBtnSound", stopAllSpeech))

}  // namespace layer
