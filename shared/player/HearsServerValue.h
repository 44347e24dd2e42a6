#pragma once
#include "config/ServerValueKind.h"
#include "core/Registered.h"
#include "host/Callback.h"
#include "shared/player/ServerValue.h"

namespace layer {

// Hears a value that the server keeps by number, each time when it comes and once it is kept:
//
//   const HearsServerValue pets{valueOfPlayer, 134, [](int64_t pet) { setInBattle(pet); }};
//   const HearsServerValue entries{entriesToday, redraw};  // a ServerValue; it hears the whole number
class HearsServerValue : public Registered<HearsServerValue> {
 public:
  enum When { always, updates, fullSets };  // some changed, or all of them are told, as at login

  HearsServerValue(
      ServerValueKind type, int64_t index, Callback<int64_t> hears, When when = always,
      std::source_location at = std::source_location::current());
  HearsServerValue(
      const ServerValue& value, Callback<int64_t> hears, When when = always,
      std::source_location at = std::source_location::current())
      : HearsServerValue(value.type, value.index, std::move(hears), when, at) {}

  const ServerValueKind type;
  const int64_t index;
  const Callback<int64_t> hears;
  const When when;
};

}  // namespace layer
