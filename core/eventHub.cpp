#include "core/eventHub.h"

#include "core/ByName.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/Trail.h"
#include "core/lookUp.h"
#include "core/print.h"

namespace layer {
namespace {

struct State {
  ByName<HandlerList<const Value&>> events;
  std::set<std::string, std::less<>> tags;
  ByName<Value> once;
};
ModuleState<State> state;

// The handlers of an event. An emptied list stays in the map, since a run may still be reading it.
HandlerList<const Value&>* find(std::string_view name) { return lookUp(state->events, name); }

}  // namespace

namespace eventHub {
namespace {

constinit bool isThere = false;
void onLoad() {
  isThere = true;
  for (auto entry : EventHandler::all())
    if (auto handlers = find(entry->event); !handlers || !handlers->holds(entry->handler))
      reg(entry->event, entry->handler);
}

}  // namespace

void reg(std::string_view name, Handler handler) {
  if (!isThere)
    throw std::logic_error("the layer makes its events afresh as it starts: take an EventHandler");
  if (name.empty() || !handler) {
    printErrorTrail();
    throw std::invalid_argument("reg handler error parameter");
  }
  if (auto handlers = find(name)) handlers->add(handler);
  else state->events[std::string(name)].add(handler);
}

void unreg(std::string_view name, Handler handler) {
  if (name.empty()) {
    printTrail();
    throw std::invalid_argument("reg handler error parameter");
  }
  if (auto handlers = find(name)) handlers->remove(handler);
}

void unreg(std::string_view name) {
  if (name.empty()) {
    printTrail();
    throw std::invalid_argument("reg handler error parameter");
  }
  if (auto handlers = find(name)) handlers->clear();
}

void emit(std::string_view name, const Value& argument) {
  auto handlers = find(name);
  if (!handlers || handlers->empty()) return;
  Trail trail("event", name);
  handlers->run(argument);
}
void onmsg(std::string_view name, const Value& argument) { emit(name, argument); }

int64_t handlerCount() {
  int64_t count = 0;
  for (const auto& [name, handlers] : state->events) count += handlers.size();
  return count;
}

Subscription subscribe(std::string_view name, Function<void(const Value&)> handler) {
  auto kept = std::make_unique<Function<void(const Value&)>>(std::move(handler));
  Handler bound = HandlerList<const Value&>::calling(*kept);
  reg(name, bound);
  return Subscription([name = std::string(name), kept = std::move(kept), bound] {
    if (auto handlers = find(name)) handlers->forget(bound);
  });
}

void remember(std::string_view tag) { state->tags.emplace(tag); }
void forget(std::string_view tag) {
  if (auto found = state->tags.find(tag); found != state->tags.end()) state->tags.erase(found);
}
bool knows(std::string_view tag) { return state->tags.contains(tag); }
void forgetAll() { state->tags.clear(); }

void set(std::string_view key, Value value) {
  if (!key.empty() && value.truth()) state->once.insert_or_assign(std::string(key), std::move(value));
}

Value get(std::string_view key) {
  auto found = state->once.find(key);
  if (found == state->once.end()) return {};
  Value value = std::move(found->second);
  state->once.erase(found);
  return value;
}

void clear(std::string_view key) { get(key); }

}  // namespace eventHub

namespace iochandler = eventHub;  // the module's name for callers by name
MODULE(
    "core/handler", iochandler, onLoad, onmsg, knownAs("SetData", remember), knownAs("ClearData", forget),
    knownAs("Tag", knows), knownAs("ClearAllData", forgetAll), set, get, clear)

}  // namespace layer
