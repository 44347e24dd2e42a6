#pragma once

namespace layer::BattleSceneState {

void forgetTeaching();  // the player is back in a city: the next map may explain itself

}  // namespace layer::BattleSceneState
