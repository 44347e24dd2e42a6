#pragma once
#include <string>
#include <string_view>

namespace layer::mutate {

inline uint32_t seed = 0;           // of this round
inline std::string testGoneOnFrom;  // that it goes on from
inline bool testIsOver = true;

[[noreturn]] void fail(const std::string& what);  // with the seed

// What goes on now. It has a second, or as many more, and more under the sanitizers, which slow everything down.
class Step {
 public:
  explicit Step(std::string_view doing, std::string_view what = {}, int seconds = 1);
  ~Step();
  Step(const Step&) = delete;
  Step& operator=(const Step&) = delete;

  static void watch();  // from now on a crash tells what went on
};

}  // namespace layer::mutate
