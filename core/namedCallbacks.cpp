#include "core/namedCallbacks.h"

#include "core/ByName.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"

namespace layer {
namespace namedCallbacks {

static ModuleState<ByName<std::vector<Function<void(const Value&)>>>> waiting;

void reg(std::string_view name, Function<void(const Value&)> callback) {
  if (name.empty() || !callback) throw std::invalid_argument("reg uicallback handler error parameter");
  (*waiting)[std::string(name)].push_back(std::move(callback));
}

void unreg(std::string_view name) {
  if (auto found = waiting->find(name); found != waiting->end()) waiting->erase(found);
}

void onmsg(std::string_view name, const Value& argument) {
  auto found = lookUp(*waiting, name);
  if (!found) return;
  auto callbacks = std::exchange(*found, {});  // none runs twice, even if one of them calls this again
  struct Drop {                                // callbacks that were added meanwhile are dropped as well
    std::string_view name;
    ~Drop() { unreg(name); }
  } drop{name};
  for (const auto& callback : callbacks) callback(argument);
}

}  // namespace namedCallbacks

namespace uicallback = namedCallbacks;  // the module's name for callers by name
MODULE("core/handler", uicallback, reg, unreg, onmsg)

}  // namespace layer
