#pragma once
#include <string>
#include <string_view>

namespace mutate {

inline uint32_t seed = 0;  // of this round

[[noreturn]] void fail(const std::string& what);  // with the seed

// What goes on now. It has a second, and more under the sanitizers, which slow everything down.
class Step {
 public:
  Step(std::string_view doing, std::string_view what = {});
  ~Step();
  Step(const Step&) = delete;
  Step& operator=(const Step&) = delete;

  static void watch();  // from now on a crash tells what went on
};

}  // namespace mutate
