#pragma once
#include "core/List.h"
#include "core/Registered.h"
#include "core/Value.h"

namespace layer {

// The items with which something of a feature grows. The feature declares them, and events that
// renew its red dots. When the number of these items has changed, the events are raised, as soon as
// the bags don't change any more:
//
//   const FedBy food{{.functionId = 273, .materials = {142, 143, 146}, .events = {{changed}}}};
class FedBy : public Registered<FedBy> {
 public:
  struct Event {
    std::string_view name;
    Value argument = {};
  };
  struct Definition {
    int64_t functionId = 0;        // no events while this function is locked; 0: it has none
    List<int64_t> materials = {};  // detailed types of usable items
    List<int64_t> itemTypes = {};  // types of items that aren't usable
    List<Event> events = {};
  };
  explicit FedBy(Definition definition, std::source_location at = std::source_location::current())
      : Registered(at), definition(std::move(definition)) {}

  const Definition definition;
};

}  // namespace layer
