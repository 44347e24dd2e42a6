#pragma once
#include <span>
#include <string_view>

#include "core/Value.h"

namespace layer {

// What the host gets when the layer has started.
struct Layer {
  int64_t status = 1;
  // "Module.Function"; a failure is logged
  Value (*call)(std::string_view path, std::span<const Value> arguments);
  bool (*equal)(const Value& a, const Value& b);
  bool started = true;
};

// Starts the layer afresh: every module loses what it held, and all load in their order.
Layer init_script();

}  // namespace layer
