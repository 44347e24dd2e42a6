#pragma once
#include "core/message.h"

// Records that arrive while a map loads are handled once it has loaded: a screen that they open would close
// with the old map. A handler may ask here about the record that it handles.
namespace layer::message {

double secondsSinceArrival();
// It came over a new connection, which first tells again what may have been lost with the old one.
bool tellsMissed();
// The server tells it of its own accord: it answers no such request, and isn't told again. Only then may it
// open a screen by itself.
template <class Request>
bool comesUnasked() {
  return !layer::asked<Request>() && !tellsMissed();
}

void handleKeptArrivals();  // handles all records that wait for the map, at once

}  // namespace layer::message
