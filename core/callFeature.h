#pragma once
#include <array>
#include <initializer_list>
#include <span>
#include <string_view>

#include "core/Value.h"

namespace layer {

// For those who call a module's functions by name. core/Module.h is for those who offer some.

struct RecordType;
using AnyFunction = void (*)();

// A function that a module offers.
struct OfferedFunction {
  std::string_view name;
  AnyFunction function;
  Value (*call)(AnyFunction, std::span<const Value>);  // arguments that aren't given are empty
  const RecordType* handles;                           // if it handles a server message: which
  void (*handle)(void* function, const void* record);  // runs it with such a record
};

class Module {
 public:
  template <size_t N>
  Module(
      std::string_view path, std::string_view name, std::string_view functions,
      std::array<OfferedFunction, N>& offered)
      : path_(path), name_(name), offered_(offered) {
    enrol(functions);
  }

  std::string_view path() const { return path_; }
  std::string_view name() const { return name_; }
  std::span<const OfferedFunction> offered() const { return offered_; }
  const OfferedFunction* find(std::string_view function) const;

 private:
  friend struct Modules;
  void enrol(std::string_view functions);

  std::string_view path_, name_;
  std::span<OfferedFunction> offered_;
  const Module* next_ = nullptr;
};

// Loads the modules of that path and runs their onLoad. False: there is none, which is logged.
bool LoadScript(std::string_view path);

// Loads all modules whose path begins with `folder` and that aren't loaded yet, in the order of their paths.
void loadRest(std::string_view folder);

const Module* findModule(std::string_view name);  // a loaded module, such as "ShopManager"; nullptr: none

// How the host calls a function: "Module.Function", with up to six arguments. A module that isn't loaded is
// logged, a function that its module lacks isn't. In both cases the result is empty.
Value callByPath(std::string_view path, std::span<const Value> arguments = {});

// A function of a loaded module, by "Module.Function"; nullptr: there is none.
const OfferedFunction* findFunction(std::string_view path);

// Calls a function by "Module.Function". False: no loaded module offers it.
template <class... A>
bool callIfThere(std::string_view path, const A&... arguments) {
  const OfferedFunction* offered = findFunction(path);
  if (!offered) return false;
  const std::array<Value, sizeof...(A)> given{Value(arguments)...};
  offered->call(offered->function, given);
  return true;
}

// Calls a feature that may be missing or fail: then the result is empty, and a failure is logged.
Value callFeature(std::string_view path, std::span<const Value> arguments);
inline Value callFeature(std::string_view path, std::initializer_list<Value> arguments = {}) {
  return callFeature(path, std::span(arguments.begin(), arguments.end()));
}

}  // namespace layer
