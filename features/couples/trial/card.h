/*
 * Declares a set of message handlers for other files to use.
 */
#pragma once
#include "core/message.h"

namespace layer::LoversManager {

extern const Handlers cardHandlers;

}  // namespace layer::LoversManager
