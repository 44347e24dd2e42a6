#pragma once
#include "core/message.h"

namespace ItemBagBaseClass {
extern const Handlers replies;  // to what the player asked for: a sale, stacks put together
}
