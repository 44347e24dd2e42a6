#include "core/Value.h"

int64_t Value::asWhole() const {
  if (empty()) return 0;
  double fraction = real();
  if (!(std::abs(fraction) < 0x1p63)) wrongKind("whole number");
  return static_cast<int64_t>(fraction);
}

double Value::real() const {
  if (auto fraction = std::get_if<double>(&held_)) return *fraction;
  if (auto whole = std::get_if<int64_t>(&held_)) return static_cast<double>(*whole);
  if (empty()) return 0;
  wrongKind("number");
}

const std::string& Value::text() const {
  static const std::string none;
  if (auto text = std::get_if<std::string>(&held_)) return *text;
  if (empty()) return none;
  wrongKind("string");
}

const Value::Values& Value::list() const {
  static const Values none{};
  if (auto list = std::get_if<std::shared_ptr<const Values>>(&held_)) return **list;
  if (empty()) return none;
  wrongKind("table");
}

Value Value::operator()(std::span<const Value> arguments) const {
  if (auto function = std::get_if<std::shared_ptr<const Function>>(&held_)) {
    auto alive = *function;
    return (*alive)(arguments);
  }
  wrongKind("function");
}

std::string_view Value::kind() const {
  static constexpr std::string_view kinds[] = {"nil",    "boolean", "number",   "number",
                                               "string", "table",   "function", "userdata"};
  return kinds[held_.index()];
}

void Value::wrongKind(std::string_view wanted) const {
  throw std::invalid_argument("a " + std::string(kind()) + " where a " + std::string(wanted) + " is needed");
}
