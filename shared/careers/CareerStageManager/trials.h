#pragma once
#include <optional>

#include "core/message.h"
#include "shared/careers/CareerStageManager/CareerStageManager.h"

namespace layer::CareerStageManager {

using Tasks = msg::GS2U_UpCareerTaskInfoSync;
const std::optional<Tasks>& tasksOfStage();  // of the next stage, once the server has told them

bool trialWaits();  // the player can do something in the trial
extern const Handlers gemHandlers;

}  // namespace layer::CareerStageManager
