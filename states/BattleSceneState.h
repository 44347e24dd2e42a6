#pragma once

namespace BattleSceneState {

void BackInCity();  // the next map away from it explains itself again

}  // namespace BattleSceneState
