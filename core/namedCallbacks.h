#pragma once
#include <string_view>

#include "core/Function.h"
#include "core/Value.h"

// Callbacks that wait under a name, and run once when something ends, such as when a screen closes. They are
// for features that others bring along (features/others.md).
namespace layer::namedCallbacks {

void reg(std::string_view name, Function<void(const Value&)> callback);
void unreg(std::string_view name);
void onmsg(std::string_view name, const Value& argument = {});  // runs them all

}  // namespace layer::namedCallbacks
