#pragma once
#include "core/message.h"

namespace layer::CoupleTrialManager {

extern const Handlers cardHandlers;

}  // namespace layer::CoupleTrialManager
