#pragma once
#include <initializer_list>
#include <span>
#include <string_view>
#include <variant>

#include "core/List.h"
#include "core/Value.h"
#include "host/Callback.h"

namespace layer {

// A call of a feature by name, as a row of a table. Places stand for what the caller has at hand:
//
//   constexpr ArgumentPlace P1{0}, P2{1}, back{2};
//   {48, {"PetManager.OpenMainPanel", {none, P1, P2, back}}}
//   ...
//   const Value given[] = {page, pet, asValue(back)};
//   row.call(given);
struct ArgumentPlace {
  size_t index;
};
inline constexpr std::nullptr_t none = nullptr;

Value asValue(const Callback<>& call);  // nothing when it is empty

class FeatureCall {
 public:
  using Argument = std::variant<ArgumentPlace, Value>;

  FeatureCall(const char* function, std::initializer_list<Argument> arguments = {})
      : function_(function), arguments_(arguments) {}
  FeatureCall() = default;

  explicit operator bool() const { return !function_.empty(); }
  std::string_view function() const { return function_; }
  bool isThere() const;                                       // the feature is, and offers it
  Value operator()(std::span<const Value> given = {}) const;  // as callFeature()

 private:
  std::string_view function_;
  List<Argument> arguments_;
};

}  // namespace layer
