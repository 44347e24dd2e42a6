#include "core/Module.h"

#include "core/HandlerList.h"
#include "core/ModuleState.h"
#include "core/Trail.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/print.h"

namespace layer {

struct Modules {
  static const Module*& newest() {
    static const Module* module = nullptr;
    return module;
  }
  static const Module* next(const Module* module) { return module->next_; }
};

namespace {

// All modules of the program, by path; several may share one.
const std::unordered_multimap<std::string_view, const Module*>& modulesByPath() {
  static const auto modules = [] {
    std::unordered_multimap<std::string_view, const Module*> byPath;
    for (auto module = Modules::newest(); module; module = Modules::next(module))
      byPath.emplace(module->path(), module);
    return byPath;
  }();
  return modules;
}

struct State {
  std::set<std::string_view> paths;  // the paths that are loaded
  // Loaded modules by name, the latest first. Several sources of one namespace may each offer functions under
  // the same name.
  std::unordered_map<std::string_view, std::vector<const Module*>> loaded;
  std::unordered_map<std::string_view, const OfferedFunction*> globals;  // those of GLOBALS(...), by name
  int64_t loading = 0;  // how many calls of LoadScript run inside each other
  std::string missing;  // the paths that these calls haven't found
};
ModuleState<State> state;

constexpr std::string_view firstLoaded = "core/main";
void reportIfNotStarted(std::string_view path) {
  if (state->paths.empty() && path != firstLoaded)
    eventHub::reportFailure(str("init_script() has to be called before ", path));
}

void putFirst(std::vector<const Module*>& modules, const Module* module) {
  std::erase(modules, module);
  modules.insert(modules.begin(), module);
}

// Missing modules are logged in one line, at the end of the outermost LoadScript.
struct Loading {
  Loading() { ++state->loading; }
  ~Loading() {
    if (--state->loading == 0 && !state->missing.empty())
      guarded([] {
        print(
            str("no module ", std::exchange(state->missing, {}),
                ", which is normal for features that others bring along (features/others.md)"));
      });
  }
};

}  // namespace

std::string offering::textOrNumber(const Value& value) {
  if (value.isNumber()) return value.isWhole() ? str(value.whole()) : str(value.real());
  return value.text();
}

void Module::enrol(std::string_view functions) {
  const auto next = [&functions] {
    const auto comma = functions.find(',');
    const auto name = trimmed(functions.substr(0, comma));
    functions.remove_prefix(comma == functions.npos ? functions.size() : comma + 1);
    return name;
  };
  for (OfferedFunction& offered : offered_) {
    offered.name = next();
    if (constexpr std::string_view prefix = "knownAs(\""; offered.name.starts_with(prefix)) {
      offered.name = offered.name.substr(prefix.size(), offered.name.rfind('"') - prefix.size());
      next();
    } else if (const auto colons = offered.name.rfind("::"); colons != offered.name.npos) {
      offered.name.remove_prefix(colons + 2);
    }
  }
  next_ = Modules::newest();
  Modules::newest() = this;
}

const OfferedFunction* Module::find(std::string_view function) const {
  const auto isIt = [function](std::string_view name) {
    if (function.empty() || function.substr(1) != name.substr(1)) return false;
    return function[0] == name[0] || function[0] == name[0] - ('a' - 'A');
  };
  for (const OfferedFunction& offered : offered_)
    if (isIt(offered.name)) return &offered;
  return nullptr;
}

bool LoadScript(std::string_view path) {
  reportIfNotStarted(path);
  Loading loading;
  auto [first, last] = modulesByPath().equal_range(path);
  if (first == last) {
    state->missing += str(state->missing.empty() ? "" : ", ", path);
    return false;
  }
  Trail trail("module", path);
  state->paths.insert(first->first);
  for (auto it = first; it != last; ++it) {
    const Module* module = it->second;
    if (module->name().empty())
      for (const OfferedFunction& offered : module->offered()) state->globals[offered.name] = &offered;
    else putFirst(state->loaded[module->name()], module);
    if (auto load = module->find("OnLoad")) load->call(load->function, {});
  }
  return true;
}

void loadRest(std::string_view folder) {
  std::set<std::string_view> paths;
  for (const auto& [path, module] : modulesByPath())
    if (path.starts_with(folder) && !state->paths.contains(path)) paths.insert(path);
  for (auto path : paths) LoadScript(path);
}

const Module* findModule(std::string_view name) {
  const auto modules = lookUp(state->loaded, name);
  return modules ? modules->front() : nullptr;
}

const OfferedFunction* findFunction(std::string_view path) {
  auto dot = path.find('.');
  if (dot == path.npos) {
    return valueAt(state->globals, path);
  }
  if (const auto modules = lookUp(state->loaded, path.substr(0, dot)))
    for (const Module* module : *modules)
      if (const OfferedFunction* offered = module->find(path.substr(dot + 1))) return offered;
  return nullptr;
}

Value callByPath(std::string_view path, std::span<const Value> arguments) {
  std::string_view rest = path;
  auto piece = [&] {
    auto dot = rest.find('.');
    std::string_view name = rest.substr(0, dot);
    rest = dot == rest.npos ? std::string_view() : rest.substr(dot + 1);
    return std::pair(name, dot != std::string_view::npos);
  };
  auto wrongPath = [&](std::string_view kind) {
    printError("错误的调用路径：" + std::string(path) + std::string(kind));
    return Value();
  };

  auto [name, more] = piece();
  arguments = arguments.first(std::min<size_t>(arguments.size(), 6));
  const Module* module = findModule(name);
  if (!more) {
    if (module) throw std::invalid_argument("a module can't be called: " + std::string(path));
    const OfferedFunction* global = findFunction(name);
    return global ? global->call(global->function, arguments) : Value();
  }
  if (!module) return wrongPath("nil");
  auto [function, deeper] = piece();
  const OfferedFunction* offered = findFunction(path.substr(0, name.size() + 1 + function.size()));
  if (deeper) return wrongPath(offered ? "function" : "nil");
  if (!offered) return {};
  return offered->call(offered->function, arguments);
}

Value callFeature(std::string_view path, std::span<const Value> arguments) {
  reportIfNotStarted(path);
  if (const OfferedFunction* offered = findFunction(path))
    return guarded([&] { return offered->call(offered->function, arguments); });
  if (findModule(path.substr(0, path.find('.')))) printWarning("missing: " + std::string(path));
  return {};
}

}  // namespace layer
