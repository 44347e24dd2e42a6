#pragma once
#include <string>
#include <string_view>

namespace layer::mutate {

inline uint32_t seed = 0;        // the seed of this round
inline std::string currentTest;  // mutate-tests: the test that is being run
inline bool testIsOver = true;

[[noreturn]] void fail(const std::string& what);  // prints what went wrong and the seed, and ends the process

// Names what the process does now. It may take one second of the processor's time, or `seconds`; with the
// sanitizers, which slow everything down, five times as long.
class Step {
 public:
  explicit Step(std::string_view doing, std::string_view what = {}, int seconds = 1);
  ~Step();
  Step(const Step&) = delete;
  Step& operator=(const Step&) = delete;

  static void watch();  // from now on a crash or a step that takes too long prints the current step
};

}  // namespace layer::mutate
