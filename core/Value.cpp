/*
 * Keeps texts, lists, functions and objects in a counted Of<T> on the heap, while kind_ tells
 * which content is valid. The constructors here hand their content to one template that allocates
 * it. The readers check kind_ before they cast; those for numbers, texts and lists give a default
 * for an empty value and throw for a wrong kind.
 */
#include "core/Value.h"

namespace layer {

template <class T>
struct Value::Of : Held {
  T value;
  // Held has no virtual destructor, so the cast back to Of is what gets T destroyed.
  static void end(Held* held) { delete static_cast<Of*>(held); }
};

struct Value::Object {
  std::shared_ptr<const void> object;
  const std::type_info* type;
};

template <class T>
Value::Value(Kind kind, T held) : kind_(kind) {
  held_ = new Of<T>{{&Of<T>::end}, std::move(held)};
}

// The cast is unchecked: T must be the type that kind_ stands for.
template <class T>
const T& Value::held() const {
  return static_cast<const Of<T>*>(held_)->value;
}

Value::Value(std::string_view text) : Value(std::string(text)) {}
Value::Value(std::string text) : Value(Kind::text, std::move(text)) {}
Value::Value(Values list) : Value(Kind::list, std::move(list)) {}
Value::Value(Function function) : Value(Kind::function, std::move(function)) {}
Value::Value(std::shared_ptr<const void> object, const std::type_info& type)
    : Value(Kind::object, Object{std::move(object), &type}) {}

// Only the exact type matches, so an object isn't found by its base class.
const void* Value::find(const std::type_info& type) const {
  return kind_ == Kind::object && *held<Object>().type == type ? held<Object>().object.get() : nullptr;
}

int64_t Value::asWhole() const {
  if (empty()) return 0;
  double fraction = real();
  // Written as a negation so that NaN throws too; 2.9 becomes 2, and -2.9 becomes -2.
  if (!(std::abs(fraction) < 0x1p63)) throwWrongKind("whole number");
  return static_cast<int64_t>(fraction);
}

double Value::real() const {
  if (isReal()) return real_;
  if (isWhole()) return static_cast<double>(whole_);
  if (empty()) return 0;
  throwWrongKind("number");
}

const std::string& Value::text() const {
  static const std::string none;
  if (isText()) return held<std::string>();
  if (empty()) return none;
  throwWrongKind("string");
}

const Value::Values& Value::list() const {
  static const Values none{};
  if (isList()) return held<Values>();
  if (empty()) return none;
  throwWrongKind("table");
}

Value Value::operator()(std::span<const Value> arguments) const {
  if (!isFunction()) throwWrongKind("function");
  // This copy keeps the function alive if the call overwrites the value it came from.
  auto alive = held<Function>();
  return alive(arguments);
}

std::string_view Value::kind() const {
  // Stands in the order of Kind, where whole and real are both "number".
  static constexpr std::string_view kinds[] = {"nil",    "boolean", "number",   "number",
                                               "string", "table",   "function", "userdata"};
  return kinds[static_cast<size_t>(kind_)];
}

void Value::throwWrongKind(std::string_view wanted) const {
  throw std::invalid_argument("a " + std::string(kind()) + " where a " + std::string(wanted) + " is needed");
}

bool operator==(const Value& a, const Value& b) {
  using Kind = Value::Kind;
  // A whole 2 equals a real 2.0, but true doesn't equal 1.
  if (a.kind_ != b.kind_) return a.isNumber() && b.isNumber() && a.real() == b.real();
  switch (a.kind_) {
    case Kind::nothing: return true;
    case Kind::truth: return a.truth_ == b.truth_;
    case Kind::whole: return a.whole_ == b.whole_;
    case Kind::real: return a.real_ == b.real_;
    case Kind::text: return a.text() == b.text();
    case Kind::object: return a.held<Value::Object>().object == b.held<Value::Object>().object;
    // Two lists with equal items differ unless one is a copy of the other.
    default: return a.held_ == b.held_;
  }
}

}  // namespace layer
