#pragma once
#include "core/message.h"

namespace layer {
namespace ItemBags {
extern const Handlers replies;  // to what the player asked for: a sale, stacks put together
}

}  // namespace layer
