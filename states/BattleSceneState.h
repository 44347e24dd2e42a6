#pragma once

namespace layer::BattleSceneState {

void backInCity();  // the next map away from it explains itself again

}  // namespace layer::BattleSceneState
