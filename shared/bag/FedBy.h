#pragma once
#include "core/List.h"
#include "core/Registered.h"
#include "core/Value.h"

namespace layer {

// What a feature grows with. When the player has more or less of it, the feature's events ask its red dots
// again, once the bags have come to rest:
//
//   const FedBy food{{.functionId = 273, .materials = {142, 143, 146}, .events = {{changed}}}};
class FedBy : public Registered<FedBy> {
 public:
  struct Event {
    std::string_view name;
    Value argument = {};
  };
  struct Definition {
    int64_t functionId = 0;        // nobody asks while it is locked; 0: never
    List<int64_t> materials = {};  // usable items, by their detailed types
    List<int64_t> itemTypes = {};  // others
    List<Event> events = {};
  };
  explicit FedBy(Definition definition, std::source_location at = std::source_location::current())
      : Registered(at), definition(std::move(definition)) {}

  const Definition definition;
};

}  // namespace layer
