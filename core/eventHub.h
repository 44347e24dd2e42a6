#pragma once
#include <string_view>

#include "core/Function.h"
#include "core/HandlerList.h"
#include "core/Subscription.h"
#include "core/Value.h"

// The named-event hub: a manager announces a change under a name, and every handler of the name runs.
namespace layer::eventHub {

using Handler = HandlerList<const Value&>::Handler;

void reg(std::string_view name, Handler handler);
void unreg(std::string_view name, Handler handler);
void unreg(std::string_view name);                              // all of them
void emit(std::string_view name, const Value& argument = {});   // all that hear it run
void onmsg(std::string_view name, const Value& argument = {});  // emit(), as others call it by name
int64_t handlerCount();                                         // of all names together
void reportFailure(std::string_view error);

[[nodiscard]] Subscription subscribe(std::string_view name, Function<void(const Value&)> handler);

void remember(std::string_view tag);
void forget(std::string_view tag);
bool knows(std::string_view tag);
void forgetAll();

void set(std::string_view key, Value value);  // nothing and false change nothing
Value get(std::string_view key);              // a value is read once
void clear(std::string_view key);

}  // namespace layer::eventHub
