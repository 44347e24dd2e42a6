#pragma once
#include "shared/buying/PriceLadder.h"

// The server may take money and items off the purse and the bags some seconds after it has answered a
// purchase. Whatever buys by itself, such as the assistant, must not count on them meanwhile. This remembers
// what was just spent, until the next news of that item or for 10 s.
namespace layer::Spent {

// Call this before the request goes out, and what it returns once the server has agreed:
//
//   const Callback<> paid = Spent::on(price);
//   send(request, {.then = paid});
[[nodiscard]] Callback<> on(PriceLadder::Costs costs);
int64_t due(int64_t item);   // how many are spent, but still count as the player's
int64_t left(int64_t item);  // how many the player really has

}  // namespace layer::Spent
