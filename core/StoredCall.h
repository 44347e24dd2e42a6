#pragma once
#include <initializer_list>
#include <span>
#include <string_view>
#include <variant>

#include "core/List.h"
#include "core/Value.h"
#include "host/Callback.h"

namespace layer {

// A call by name that stands in a table. Its arguments are fixed values, or places that the caller fills:
//
//   constexpr ArgumentPlace P1{0}, P2{1}, back{2};
//   {48, {"PetManager.OpenMainPanel", {none, P1, P2, back}}}
//   ...
//   const Value given[] = {page, pet, asValue(back)};
//   row.call(given);
struct ArgumentPlace {  // stands for given[index]
  size_t index;
};
inline constexpr std::nullptr_t none = nullptr;  // an argument that stays empty

Value asValue(const Callback<>& call);  // an empty value for an empty callback

class StoredCall {
 public:
  using Argument = std::variant<ArgumentPlace, Value>;

  StoredCall(const char* function, std::initializer_list<Argument> arguments = {})
      : function_(function), arguments_(arguments) {}
  StoredCall() = default;

  explicit operator bool() const { return !function_.empty(); }
  std::string_view function() const { return function_; }
  bool isThere() const;                                       // a loaded module offers the function
  Value operator()(std::span<const Value> given = {}) const;  // empty if no module offers it

 private:
  std::string_view function_;
  List<Argument> arguments_;
};

}  // namespace layer
