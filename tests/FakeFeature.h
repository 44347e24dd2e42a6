#pragma once
#include <array>

#include "core/Module.h"
#include "core/str.h"

using namespace layer;

// Features that stand in for real ones in tests. They note each call, and give the answer that the test has
// set.
namespace fakeFeatures {

inline std::string asked;
inline Value answer;
inline void forget() { asked.clear(), answer = {}; }

// LoadScript(path) puts them in place of the real ones. Each file of tests has a path of its own.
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
