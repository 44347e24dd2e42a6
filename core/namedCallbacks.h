#pragma once
#include <string_view>

#include "core/Function.h"
#include "core/Value.h"

// One-shot callbacks by name: run once when something ends, a screen that closes for example. The host and modules
// that others bring along use them.
namespace layer::namedCallbacks {

void reg(std::string_view name, Function<void(const Value&)> callback);
void unreg(std::string_view name);
void onmsg(std::string_view name, const Value& argument = {});

}  // namespace layer::namedCallbacks
