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
class UIScene;
struct Entity;
struct Vector3;
struct WayBack;

// A module makes itself known under a path, with the functions that others may call by name:
//
//   MODULE("manager/ShopManager", ShopManager, canBuy, knownAs("CheckShopShowByShopId", mayEnterShop))
//
// These are now called "ShopManager.canBuy" and "ShopManager.CheckShopShowByShopId". Callers may write the
// first letter as a capital: "ShopManager.CanBuy". A function named onLoad isn't meant for callers: it runs
// when the layer loads the module.
//
// Callers by name give and get plain values, lists of them, and objects of types that the host knows. A pair
// reaches them as a list of two, and they give a WayBack as two arguments: `leave` and `back`. Where a
// function has other types, one of the same name converts them, in a namespace of its own: byName::CanBuy.

namespace offering {

std::string textOrNumber(const Value& value);  // the text, or the digits of a number

template <class T>
T narrowed(int64_t whole) {
  if (!std::in_range<T>(whole)) throw std::out_of_range("an argument can't be " + std::to_string(whole));
  return static_cast<T>(whole);
}

template <class T>
constexpr bool isList = false;
template <class T>
constexpr bool isList<List<T>> = true;

// Records of messages, and what the host hands over.
template <class T>
concept KnownToHost = requires { T::type; } || requires { T::shape; } || std::is_same_v<T, Entity> ||
                      std::is_same_v<T, UIScene> || std::is_same_v<T, Vector3>;

// What callers by name get for `result`.
template <class T>
Value toValue(T&& result) {
  using Plain = std::remove_cvref_t<T>;
  if constexpr (std::is_enum_v<Plain>) {
    return Value(static_cast<int64_t>(result));
  } else if constexpr (std::is_constructible_v<Value, T> && !std::is_pointer_v<Plain>) {
    return Value(std::forward<T>(result));
  } else if constexpr (std::is_same_v<Plain, Node>) {
    return result ? Value::object(result) : Value();
  } else if constexpr (requires { result.first, result.second; }) {
    return Value::Values{toValue(result.first), toValue(result.second)};
  } else if constexpr (std::ranges::range<Plain>) {
    Value::Values items;
    for (const auto& item : result) items.push_back(toValue(item));
    return items;
  } else {
    static_assert(KnownToHost<Plain>, "callers by name can't use this type: offer a function of byName::");
    return Value::object(Plain(std::forward<T>(result)));
  }
}

template <class... A>
Callback<A...> callback(const Value& function, const Callback<A...>*) {
  if (function.empty()) return {};
  return [function](A... arguments) {
    const std::array<Value, sizeof...(A)> given{toValue(arguments)...};
    function(given);
  };
}

// Unlike a Callback, a Function throws when it fails: its caller deals with that.
template <class... A>
Function<void(A...)> callback(const Value& function, const Function<void(A...)>*) {
  if (function.empty()) return {};
  return [function](A... arguments) {
    const std::array<Value, sizeof...(A)> given{toValue(arguments)...};
    function(given);
  };
}

template <class T>
concept AnyCallback = requires(const T* type) { callback(Value(), type); };

// A view in a list or an optional would outlive its text: such functions take a std::string.
template <class T>
constexpr bool isKept = !std::is_same_v<T, std::string_view>;

template <class T>
constexpr bool isOptional = false;
template <class T>
constexpr bool isOptional<std::optional<T>> = true;

// Converts the argument at `index` to the type that the function takes. A missing one is an empty value: it
// becomes an empty std::optional or an empty Node, and 0 or an empty text for plain types, whatever the
// function's own default is.
template <class T>
decltype(auto) argument(std::span<const Value> given, size_t index) {
  static const Value nothing;
  const Value& value = index < given.size() ? given[index] : nothing;
  using Plain = std::remove_cvref_t<T>;
  if constexpr (std::is_same_v<Plain, Value>) return value;
  else if constexpr (isOptional<Plain>) {
    using Held = typename Plain::value_type;
    static_assert(isKept<Held> && !std::is_same_v<Held, WayBack>);
    return value.empty() ? Plain() : Plain(argument<Held>(given, index));
  } else if constexpr (std::is_same_v<Plain, Node>) return value.empty() ? Plain() : value.as<Plain>();
  else if constexpr (std::is_same_v<Plain, WayBack>) {
    using Step = decltype(Plain::leave);
    return Plain{argument<Step>(given, index), argument<Step>(given, index + 1)};
  } else if constexpr (isList<Plain>) {
    if (value.is<Plain>()) return Plain(value.as<Plain>());  // from callers in C++
    Plain list;
    static_assert(isKept<typename Plain::value_type>);
    const std::span<const Value> items(value.list());
    for (size_t i = 0; i < items.size(); ++i) list.push_back(argument<typename Plain::value_type>(items, i));
    return list;
  } else if constexpr (std::is_same_v<Plain, bool>) return value.truth();
  else if constexpr (std::is_integral_v<Plain>) return narrowed<Plain>(value.whole());
  else if constexpr (std::is_floating_point_v<Plain>) return value.real();
  else if constexpr (std::is_convertible_v<const std::string&, Plain>) return textOrNumber(value);
  else if constexpr (AnyCallback<Plain>) return callback(value, static_cast<const Plain*>(nullptr));
  else {
    static_assert(KnownToHost<Plain>, "callers by name can't give this type: offer a function of byName::");
    return value.as<Plain>();
  }
}

// At which argument each parameter begins.
template <class... A>
constexpr std::array<size_t, sizeof...(A)> places() {
  [[maybe_unused]] size_t next = 0;
  return {std::exchange(next, next + (std::is_same_v<std::remove_cvref_t<A>, WayBack> ? 2 : 1))...};
}

template <class R, class... A, size_t... I>
Value call(R (*function)(A...), std::span<const Value> given, std::index_sequence<I...>) {
  [[maybe_unused]] constexpr auto at = places<A...>();
  if constexpr (std::is_void_v<R>) {
    function(argument<A>(given, at[I])...);
    return {};
  } else {
    return toValue(function(argument<A>(given, at[I])...));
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

template <auto function>
struct OrNothing;
template <class R, class... A, R (*function)(A...)>
struct OrNothing<function> {
  static Value call(A... arguments) {
    R result = function(std::forward<A>(arguments)...);
    return result == R() ? Value() : Value(std::move(result));
  }
};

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

// Within MODULE(...), for a function that returns 0 or an empty text for "none": callers by name get nothing
// then, since they would take either for true: knownAs("GetFirst", orNothing<firstOwned>)
template <auto function>
constexpr auto orNothing = offering::OrNothing<function>::call;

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
