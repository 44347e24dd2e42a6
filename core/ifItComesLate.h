#pragma once
#include "core/message.h"

// A request without a clear answer is given up after a while, and its `otherwise` takes back what the feature
// had noted. The server may still say yes later: this hears that.
namespace layer::message {

void ifItComesLate(const RecordType& type, const void* record, Callback<> then);

// Called in the request's `otherwise`: `then` runs if the good answer still comes, wherever the player is by
// then.
template <class Request>
void ifItComesLate(const Request& request, Callback<> then) {
  ifItComesLate(Request::type, &request, std::move(then));
}

}  // namespace layer::message
