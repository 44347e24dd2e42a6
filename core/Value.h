#pragma once
#include <concepts>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>

#include "core/Function.h"
#include "core/List.h"

namespace layer {

// A value whose type shows only at run time: nothing, a truth, a number, a text, a list, a function or an
// object. Named events carry them, and so do calls by name, in both directions between the host and the
// layer. The state of features is typed and needs none.
class Value : SharedHandle {
 public:
  using Values = List<Value>;
  using Function = layer::Function<Value(std::span<const Value>)>;

  Value() {}
  Value(std::nullptr_t) {}
  Value(bool truth) : kind_(Kind::truth), truth_(truth) {}
  template <std::integral T>
  Value(T whole) : kind_(Kind::whole), whole_(static_cast<int64_t>(whole)) {}
  Value(double fraction) : kind_(Kind::real), real_(fraction) {}
  Value(const char* text) : Value(std::string_view(text)) {}
  Value(std::string_view text);
  Value(std::string text);
  Value(Values list);
  Value(Function function);
  template <class T>
  static Value object(std::shared_ptr<const T> object) {
    return Value(std::move(object), typeid(T));
  }
  template <class T>
  static Value object(T object) {
    return Value::object(std::shared_ptr<const T>(std::make_shared<T>(std::move(object))));
  }

  bool empty() const { return kind_ == Kind::nothing; }
  // As a condition: nothing and false are false, all else is true.
  bool truth() const { return isTruth() ? truth_ : !empty(); }
  // Reading a value as another kind throws. An empty value reads as 0, as an empty text or as an empty list.
  int64_t whole() const { return isWhole() ? whole_ : asWhole(); }
  double real() const;
  const std::string& text() const;
  const Values& list() const;
  Value operator()(std::span<const Value> arguments = {}) const;
  template <class T>
  const T& as() const {
    if (auto object = find(typeid(T))) return *static_cast<const T*>(object);
    throwWrongKind(typeid(T).name());
  }
  template <class T>
  bool is() const {
    return find(typeid(T));
  }

  bool isTruth() const { return kind_ == Kind::truth; }
  bool isWhole() const { return kind_ == Kind::whole; }
  bool isReal() const { return kind_ == Kind::real; }
  bool isNumber() const { return isWhole() || isReal(); }
  bool isText() const { return kind_ == Kind::text; }
  bool isList() const { return kind_ == Kind::list; }
  bool isFunction() const { return kind_ == Kind::function; }
  std::string_view kind() const;  // "nil", "boolean", "number", "string", "table", "function", "userdata"

  // Numbers, texts and truths compare by value; lists, functions and objects by identity.
  friend bool operator==(const Value& a, const Value& b);

 private:
  enum class Kind { nothing, truth, whole, real, text, list, function, object };
  template <class T>
  struct Of;  // where a text, a list, a function or an object is kept
  struct Object;
  template <class T>
  Value(Kind kind, T held);
  template <class T>
  const T& held() const;

  Value(std::shared_ptr<const void> object, const std::type_info& type);
  const void* find(const std::type_info& type) const;  // the object; nullptr if it has another type
  int64_t asWhole() const;
  [[noreturn]] void throwWrongKind(std::string_view wanted) const;

  Kind kind_ = Kind::nothing;
  union {
    bool truth_;
    int64_t whole_ = 0;
    double real_;
  };
};

}  // namespace layer
