/*
 * Plays one button voice at a time: the state remembers the sound begun last, and while SFXManager
 * still plays it a new request is ignored.
 */
#include "shared/notices/TweenBtnSoundManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "host/SFXManager.h"

namespace layer {
namespace TweenBtnSoundManager {
namespace {
struct State {
  std::string last;  // its name is the last part of its path
};
ModuleState<State> state;
}  // namespace

void playTweenBtn2DSound(std::string_view path) {
  if (!state->last.empty() && SFXManager::IsPlayingSound(state->last)) return;
  // A path a/b/c gives c. Without a slash rfind returns npos, and npos + 1 wraps to 0, so the
  // whole path is kept.
  state->last = path.substr(path.rfind('/') + 1);
  SFXManager::Play2DSound(path);
}
void stopTweenBtnSound(std::string_view path) { SFXManager::StopSound(path); }
void stopAllTweenBtnSound() {
  if (!state->last.empty()) SFXManager::StopSound(state->last);
}

}  // namespace TweenBtnSoundManager

MODULE(
    "manager/TweenBtnSoundManager", TweenBtnSoundManager, playTweenBtn2DSound, stopTweenBtnSound,
    stopAllTweenBtnSound)

}  // namespace layer
