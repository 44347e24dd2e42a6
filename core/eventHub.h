#pragma once
#include <string_view>

#include "core/Function.h"
#include "core/HandlerList.h"
#include "core/Subscription.h"
#include "core/Value.h"

// Named events: a manager raises one when something has changed, and every handler of that name runs.
namespace layer::eventHub {

using Handler = HandlerList<const Value&>::Handler;

void reg(std::string_view name, Handler handler);
void unreg(std::string_view name, Handler handler);
void unreg(std::string_view name);                              // all handlers of that name
void emit(std::string_view name, const Value& argument = {});   // runs all handlers of that name
void onmsg(std::string_view name, const Value& argument = {});  // the same as emit(), for calls by name
int64_t handlerCount();                                         // of all events together
// Logs an error, and what the layer was doing.
void reportFailure(std::string_view error);

[[nodiscard]] Subscription subscribe(std::string_view name, Function<void(const Value&)> handler);

// Tags. Only callers by name use them.
void remember(std::string_view tag);
void forget(std::string_view tag);
bool knows(std::string_view tag);
void forgetAll();

// A value waits under its key until it is read, once. Setting nothing or false leaves the earlier one.
void set(std::string_view key, Value value);
Value get(std::string_view key);  // empty if none waits
void clear(std::string_view key);

}  // namespace layer::eventHub
