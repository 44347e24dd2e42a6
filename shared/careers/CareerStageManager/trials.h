#pragma once
#include <optional>

#include "core/message.h"
#include "shared/careers/CareerStageManager/CareerStageManager.h"

namespace layer::CareerStageManager {

using Tasks = msg::GS2U_UpCareerTaskInfoSync;
const std::optional<Tasks>& tasksOfStage();  // the next one's, once the server has told them

bool trialWaits();  // for the player to do something
extern const Handlers gemHandlers;

}  // namespace layer::CareerStageManager
