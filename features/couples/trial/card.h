#pragma once
#include "core/message.h"

namespace LoversManager {

extern const Handlers cardHandlers;

}  // namespace LoversManager
