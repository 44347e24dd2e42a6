#pragma once
#include "shared/buying/PriceLadder.h"

// What was just spent is gone, though purse and bag may tell of it some seconds behind the answer. Whoever spends on by
// themselves reckons with it until the next news of that item, or for 10 s.
namespace layer::Spent {

// As the request goes out; the answer says whether it was taken:
//
//   const Callback<> paid = Spent::on(price);
//   send(request, {.then = paid});
[[nodiscard]] Callback<> on(PriceLadder::Costs costs);
int64_t due(int64_t item);   // gone, and not told of yet
int64_t left(int64_t item);  // without it

}  // namespace layer::Spent
