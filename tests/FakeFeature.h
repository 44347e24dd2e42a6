#pragma once
#include <array>

#include "core/Module.h"
#include "core/str.h"

using namespace layer;

// Features that tests put in the place of the real ones. They write down what they are asked.
namespace fakeFeatures {

inline std::string asked;
inline Value answer;
inline void forget() { asked.clear(), answer = {}; }

// The path sets those of one test apart: LoadScript(path) puts them in place.
template <size_t N>
class FakeFeature {
 public:
  FakeFeature(std::string_view path, std::string_view name, std::string_view functions)
      : module_(path, name, functions, offered_) {
    for (OfferedFunction& offered : offered_) {
      offered.function = reinterpret_cast<AnyFunction>(&offered);
      offered.call = [](AnyFunction self, std::span<const Value> arguments) {
        asked += reinterpret_cast<const OfferedFunction*>(self)->name;
        for (const Value& argument : arguments) asked += " " + write(argument);
        asked += '\n';
        return answer;
      };
    }
  }

 private:
  static std::string write(const Value& value) {
    if (value.isWhole()) return str(value.whole());
    if (value.isTruth()) return value.truth() ? "1" : "0";
    return value.empty() ? "-" : std::string(value.kind());
  }

  std::array<OfferedFunction, N> offered_{};
  Module module_;
};

}  // namespace fakeFeatures
