#pragma once
#include "core/message.h"

namespace layer {
namespace ItemBags {
extern const Handlers replies;  // hear the answers to the player's requests about bags, such as a sale
}

}  // namespace layer
