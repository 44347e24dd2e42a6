#pragma once
#include "core/message.h"

// The server was silent, or has refused something without telling what: a request was given up, and what follows it
// took back what was noted. Its good answer may still come.
namespace layer::message {

void ifItComesLate(const RecordType& type, const void* record, Callback<> then);

// In `otherwise`: `then` runs once it comes, wherever the player is.
template <class Request>
void ifItComesLate(const Request& request, Callback<> then) {
  ifItComesLate(Request::type, &request, std::move(then));
}

}  // namespace layer::message
