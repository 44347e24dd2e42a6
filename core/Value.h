#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <variant>

#include "core/List.h"

// What named events carry and what crosses the border with the host: nothing, a truth, a number,
// a text, a list, a function or a reference to an object. Feature state is typed and needs none of it.
class Value {
 public:
  using Values = List<Value>;
  using Function = std::function<Value(std::span<const Value>)>;

  Value() = default;
  Value(std::nullptr_t) {}
  Value(bool truth) : held_(truth) {}
  template <std::integral T>
  Value(T whole) : held_(static_cast<int64_t>(whole)) {}
  Value(double fraction) : held_(fraction) {}
  Value(const char* text) : held_(std::string(text)) {}
  Value(std::string_view text) : held_(std::string(text)) {}
  Value(std::string text) : held_(std::move(text)) {}
  Value(Values list) : held_(std::make_shared<const Values>(std::move(list))) {}
  Value(Function function) : held_(std::make_shared<const Function>(std::move(function))) {}
  template <class T>
  static Value object(std::shared_ptr<const T> object) {
    Value value;
    value.held_ = Object{std::move(object), &typeid(T)};
    return value;
  }
  template <class T>
  static Value object(T object) {
    return Value::object(std::shared_ptr<const T>(std::make_shared<T>(std::move(object))));
  }

  bool empty() const { return held_.index() == 0; }
  // As a condition: nothing and false are false, all else is true.
  bool truth() const {
    auto flag = std::get_if<bool>(&held_);
    return flag ? *flag : !empty();
  }
  // Reading a value of another kind throws; nothing reads as 0, as the empty text, as an empty list.
  int64_t whole() const {
    auto whole = std::get_if<int64_t>(&held_);
    return whole ? *whole : asWhole();
  }
  double real() const;
  const std::string& text() const;
  const Values& list() const;
  Value operator()(std::span<const Value> arguments = {}) const;
  template <class T>
  const T& as() const {
    auto held = std::get_if<Object>(&held_);
    if (!held || *held->type != typeid(T)) wrongKind(typeid(T).name());
    return *static_cast<const T*>(held->object.get());
  }
  template <class T>
  bool is() const {
    auto held = std::get_if<Object>(&held_);
    return held && *held->type == typeid(T);
  }

  bool isTruth() const { return std::holds_alternative<bool>(held_); }
  bool isWhole() const { return std::holds_alternative<int64_t>(held_); }
  bool isReal() const { return std::holds_alternative<double>(held_); }
  bool isNumber() const { return isWhole() || isReal(); }
  bool isText() const { return std::holds_alternative<std::string>(held_); }
  bool isList() const { return std::holds_alternative<std::shared_ptr<const Values>>(held_); }
  bool isFunction() const { return std::holds_alternative<std::shared_ptr<const Function>>(held_); }
  std::string_view kind() const;  // "nil", "boolean", "number", "string", "table", "function", "userdata"

  // Numbers, texts and truths compare by value; lists, functions and objects by identity.
  friend bool operator==(const Value& a, const Value& b) {
    if (a.held_.index() != b.held_.index() && a.isNumber() && b.isNumber()) return a.real() == b.real();
    return a.held_ == b.held_;
  }

 private:
  struct Object {
    std::shared_ptr<const void> object;
    const std::type_info* type = nullptr;
    bool operator==(const Object& other) const { return object == other.object; }
  };
  int64_t asWhole() const;
  [[noreturn]] void wrongKind(std::string_view wanted) const;

  std::variant<
      std::monostate, bool, int64_t, double, std::string, std::shared_ptr<const Values>,
      std::shared_ptr<const Function>, Object>
      held_;
};
