#pragma once
#include "config/ServerValueKind.h"
#include "core/Registered.h"
#include "host/Callback.h"
#include "shared/player/ServerValue.h"

namespace layer {

// Runs a call each time the server tells a value that it keeps by number. The value can already be read then:
//
//   const HearsServerValue pets{valueOfPlayer, 134, [](int64_t pet) { setInBattle(pet); }};
//   const HearsServerValue entries{entriesToday, redraw};  // a ServerValue; the call hears all its bits
class HearsServerValue : public Registered<HearsServerValue> {
 public:
  enum When { always, updates, fullSets };  // fullSets: only when all values are told, as at login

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
