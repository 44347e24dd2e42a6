#include "core/start.h"

#include "core/HandlerList.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/Trail.h"

namespace layer {
namespace core {
namespace {

// The modules that load all others, in this order. They stand below, in config/main.cpp, screens/main.cpp,
// and in modules.cpp and screens.cpp of shared/start.
constexpr std::string_view loadLists[] = {
    "core/main", "Config/main", "common/main", "manager/main", "ui/main"};

constexpr std::string_view modules[] = {"core/timer", "core/message", "core/handler"};

void onLoad() {
  for (auto path : modules) LoadScript(path);
}

}  // namespace
}  // namespace core

MODULE("core/main", core, onLoad)

Layer init_script() {
  if (!Trail::empty()) throw std::logic_error("the layer can't start anew from inside itself");
  AnyModuleState::renewAll();
  for (auto list : core::loadLists) LoadScript(list);
  return {
      .call =
          [](std::string_view path, std::span<const Value> arguments) {
            return guarded([&] { return callByPath(path, arguments); });
          },
      .equal = [](const Value& a, const Value& b) { return a == b; }};
}

}  // namespace layer
