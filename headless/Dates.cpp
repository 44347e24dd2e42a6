#include "host/Dates.h"

#include "core/Module.h"
#include "headless/GameStates.h"
#include "host/Screens.h"

namespace layer {

using headless::noteRequest;

void GameSceneManager::PlayDateFireworks(int64_t kind, int64_t action, int64_t playerId) {
  noteRequest(str("PlayDateFireworks ", kind, " ", action, " ", playerId));
}
// The action is over in the next frame.
void GameSceneManager::ActiveDatingAction(int64_t, int64_t action, int64_t) {
  ScriptCallHost::PostCallScriptFunction(
      [action] { callFeature("CPDateManager.DatingActionFinish", {action}); });
}

void LocalPlayer::UpdatePlayerProps(const Dressed& dressed) {
  noteRequest(
      str("UpdatePlayerProps ", dressed.career, " ", dressed.weapon, " ", dressed.body, " ",
          dressed.weaponFashion, " ", dressed.bodyFashion));
}

}  // namespace layer
