#pragma once

namespace layer::BattleSceneState {

void forgetTeaching();  // the next map away from it explains itself again

}  // namespace layer::BattleSceneState
