/*
 * Runs a call that is kept as data: it builds the arguments, then calls the function by its name.
 */
#include "core/StoredCall.h"

#include "core/Module.h"

namespace layer {

Value asValue(const Callback<>& call) {
  if (!call) return {};
  // The lambda holds its own copy of the callback and ignores what it is given.
  return Value::Function([call](std::span<const Value>) {
    call();
    return Value();
  });
}

bool StoredCall::isThere() const { return findFunction(function_); }

Value StoredCall::operator()(std::span<const Value> given) const {
  List<Value> arguments;
  // With {none, P1, P2, back} and only page and pet given, index 2 is out of range, so back
  // becomes empty.
  for (const Argument& argument : arguments_) {
    if (auto value = std::get_if<Value>(&argument)) arguments.push_back(*value);
    else if (size_t index = std::get<ArgumentPlace>(argument).index; index < given.size())
      arguments.push_back(given[index]);
    else arguments.emplace_back();
  }
  return callFeature(function_, std::span<const Value>(arguments.begin(), arguments.end()));
}

}  // namespace layer
