#pragma once
#include <span>
#include <string_view>

#include "core/Value.h"

namespace layer {

// What init_script() gives the host.
struct Layer {
  int64_t status = 1;
  // Calls a function by name: "Module.Function". If it fails, that is logged and the result is empty.
  Value (*call)(std::string_view path, std::span<const Value> arguments);
  bool (*equal)(const Value& a, const Value& b);
  bool started = true;
};

// Starts the layer, or starts it anew: all state is replaced, and all modules load in a fixed order.
Layer init_script();

}  // namespace layer
