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
  auto callbacks = std::exchange(*found, {});  // none runs twice, also when one fires this again
  struct Drop {  // what came meanwhile goes too, whether or not the callbacks succeed
    std::string_view name;
    ~Drop() { unreg(name); }
  } drop{name};
  for (const auto& callback : callbacks) callback(argument);
}

}  // namespace namedCallbacks

namespace uicallback = namedCallbacks;  // as others call it
MODULE("core/handler", uicallback, reg, unreg, onmsg)

}  // namespace layer
