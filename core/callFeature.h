#pragma once
#include <array>
#include <initializer_list>
#include <span>
#include <string_view>

#include "core/Value.h"

namespace layer {

// Modules, for whoever calls their functions by name. core/Module.h is for those who write one.

struct RecordType;
using AnyFunction = void (*)();

struct OfferedFunction {
  std::string_view name;
  AnyFunction function;
  Value (*call)(AnyFunction, std::span<const Value>);  // an argument that isn't given is nothing
  const RecordType* handles;                           // the record that a message handler takes
  void (*handle)(void* function, const void* record);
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

// Runs the module of that path; a module that isn't there is skipped with one log line.
bool LoadScript(std::string_view path);

// Loads what stands under that folder and isn't loaded yet, in the order of the paths.
void loadRest(std::string_view folder);

const Module* findModule(std::string_view name);  // a loaded one

// The host's way to any offered function: "Module.Function" and up to six arguments. A path that leads
// through something missing is logged; a function that its module lacks gives nothing.
Value callByPath(std::string_view path, std::span<const Value> arguments = {});

// A loaded module's function by "Module.Function"; nothing when it isn't there.
const OfferedFunction* findFunction(std::string_view path);

// Calls it when it is there, and says whether it was.
template <class... A>
bool callIfThere(std::string_view path, const A&... arguments) {
  const OfferedFunction* offered = findFunction(path);
  if (!offered) return false;
  const std::array<Value, sizeof...(A)> given{Value(arguments)...};
  offered->call(offered->function, given);
  return true;
}

// The same for callers that need nothing from the feature: one that isn't there answers nothing, and so does
// one that fails, which is logged.
Value callFeature(std::string_view path, std::span<const Value> arguments);
inline Value callFeature(std::string_view path, std::initializer_list<Value> arguments = {}) {
  return callFeature(path, std::span(arguments.begin(), arguments.end()));
}

}  // namespace layer
