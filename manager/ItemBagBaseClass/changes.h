#pragma once
#include "core/message.h"

namespace ItemBagBaseClass {
extern const Handlers replies;  // to what the player asked for: a sale, stacks put together
List<int64_t> told();           // the bags that the server has told of
}  // namespace ItemBagBaseClass
