#pragma once

namespace BattleSceneState {

void backInCity();  // the next map away from it explains itself again

}  // namespace BattleSceneState
