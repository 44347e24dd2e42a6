#pragma once
#include "core/message.h"

namespace layer::CoupleTrialManager {

extern const Handlers cardHandlers;  // for the messages of the month card

}  // namespace layer::CoupleTrialManager
