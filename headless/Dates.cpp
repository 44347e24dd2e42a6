/*
 * Shows no fireworks and dresses no figure: both calls only note a request, made of the call's
 * name and its values with spaces between them.
 */
#include "host/Dates.h"

#include "core/str.h"
#include "headless/GameStates.h"

namespace layer {

using headless::noteRequest;

void GameSceneManager::PlayDateFireworks(int64_t kind, int64_t action, int64_t playerId) {
  noteRequest(str("PlayDateFireworks ", kind, " ", action, " ", playerId));
}

void LocalPlayer::UpdatePlayerProps(const Dressed& dressed) {
  noteRequest(
      str("UpdatePlayerProps ", dressed.career, " ", dressed.weapon, " ", dressed.body, " ",
          dressed.weaponFashion, " ", dressed.bodyFashion));
}

}  // namespace layer
