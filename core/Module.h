#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <type_traits>
#include <utility>

#include "core/callFeature.h"
#include "host/Callback.h"

namespace layer {

class Node;

// A module makes itself known under a path, with the functions that others may call by name:
//
//   MODULE("manager/ShopManager", ShopManager, canBuy, knownAs("CheckShopShowByShopId", mayEnterShop))
//
// These are now called "ShopManager.canBuy" and "ShopManager.CheckShopShowByShopId". Callers may write the
// first letter as a capital: "ShopManager.CanBuy". A function named onLoad isn't meant for callers: it runs
// when the layer loads the module. Callers by name give and take plain values; where a function has other
// types, one of the same name converts them, in a namespace of its own: byName::CanBuy.

namespace offering {

template <class T>
T narrowed(int64_t whole) {
  if (!std::in_range<T>(whole)) throw std::out_of_range("an argument can't be " + std::to_string(whole));
  return static_cast<T>(whole);
}

template <class... A>
Callback<A...> callback(const Value& function, const Callback<A...>*) {
  if (function.empty()) return {};
  return [function](A... arguments) {
    const std::array<Value, sizeof...(A)> given{Value(arguments)...};
    function(given);
  };
}

// Unlike a Callback, a Function throws when it fails: its caller deals with that.
template <class... A>
Function<void(A...)> callback(const Value& function, const Function<void(A...)>*) {
  if (function.empty()) return {};
  return [function](A... arguments) {
    const std::array<Value, sizeof...(A)> given{Value(arguments)...};
    function(given);
  };
}

template <class T>
concept AnyCallback = requires(const T* type) { callback(Value(), type); };

template <class T>
constexpr bool isOptional = false;
template <class T>
constexpr bool isOptional<std::optional<T>> = true;

// Converts the argument at `index` to the type that the function takes. A missing one is an empty value: it
// becomes an empty std::optional or an empty Node, and 0 or an empty text for plain types.
template <class T>
decltype(auto) argument(std::span<const Value> given, size_t index) {
  static const Value nothing;
  const Value& value = index < given.size() ? given[index] : nothing;
  using Plain = std::remove_cvref_t<T>;
  if constexpr (std::is_same_v<Plain, Value>) return value;
  else if constexpr (isOptional<Plain>)
    return value.empty() ? Plain() : Plain(argument<typename Plain::value_type>(given, index));
  else if constexpr (std::is_same_v<Plain, Node>) return value.empty() ? Plain() : value.as<Plain>();
  else if constexpr (std::is_same_v<Plain, bool>) return value.truth();
  else if constexpr (std::is_integral_v<Plain>) return narrowed<Plain>(value.whole());
  else if constexpr (std::is_floating_point_v<Plain>) return value.real();
  else if constexpr (std::is_convertible_v<const std::string&, Plain>) return value.text();
  else if constexpr (AnyCallback<Plain>) return callback(value, static_cast<const Plain*>(nullptr));
  else return value.as<Plain>();
}

template <class R, class... A, size_t... I>
Value call(R (*function)(A...), std::span<const Value> given, std::index_sequence<I...>) {
  if constexpr (std::is_void_v<R>) {
    function(argument<A>(given, I)...);
    return {};
  } else if constexpr (std::is_constructible_v<Value, R>) {
    return Value(function(argument<A>(given, I)...));
  } else if constexpr (std::is_same_v<R, Node>) {
    const R node = function(argument<A>(given, I)...);
    return node ? Value::object(node) : Value();
  } else {
    return Value::object(function(argument<A>(given, I)...));
  }
}

template <class R, class... A>
constexpr OfferedFunction offer(R (*function)(A...)) {
  OfferedFunction offered{};
  offered.function = reinterpret_cast<AnyFunction>(function);
  offered.call = [](AnyFunction f, std::span<const Value> given) {
    return call(reinterpret_cast<R (*)(A...)>(f), given, std::index_sequence_for<A...>());
  };
  return offered;
}

template <class R, class Record>
requires requires { Record::type; }
OfferedFunction offer(R (*function)(const Record&)) {
  OfferedFunction offered{};
  offered.function = reinterpret_cast<AnyFunction>(function);
  offered.call = [](AnyFunction f, std::span<const Value> given) {
    reinterpret_cast<R (*)(const Record&)>(f)(argument<const Record&>(given, 0));
    return Value();
  };
  offered.handles = &Record::type;
  offered.handle = [](void* f, const void* record) {
    reinterpret_cast<R (*)(const Record&)>(f)(*static_cast<const Record*>(record));
  };
  return offered;
}

// A screen's card: calling it by name opens the screen.
template <class Card>
requires requires { typename Card::Opens; }
OfferedFunction offer(const Card& card) {
  OfferedFunction offered{};
  offered.function = reinterpret_cast<AnyFunction>(const_cast<Card*>(&card));
  offered.call = [](AnyFunction f, std::span<const Value> given) {
    const auto& called = *reinterpret_cast<const Card*>(f);
    if constexpr (std::is_empty_v<typename Card::Opens>) called.Open();
    else called.Open(argument<typename Card::Opens>(given, 0));
    return Value();
  };
  return offered;
}

template <class... F>
std::array<OfferedFunction, sizeof...(F)> offers(const F&... functions) {
  return {offer(functions)...};
}

}  // namespace offering

// Within MODULE(...): callers by name use this name in place of the function's own.
template <class F>
const F& knownAs(std::string_view, const F& function) {
  return function;
}

#define MODULE(path, space, ...)                                                  \
  namespace {                                                                     \
  auto space##OfferedFunction = [] {                                              \
    using namespace space;                                                        \
    return offering::offers(__VA_ARGS__);                                         \
  }();                                                                            \
  const Module space##Module{path, #space, #__VA_ARGS__, space##OfferedFunction}; \
  }

// The same for functions that the host calls by their bare name, without a module's name ahead of it.
#define GLOBALS(path, ...)                                            \
  namespace {                                                         \
  auto globalsOffered = offering::offers(__VA_ARGS__);                \
  const Module globalsModule{path, "", #__VA_ARGS__, globalsOffered}; \
  }

}  // namespace layer
