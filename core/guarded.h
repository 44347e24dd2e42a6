#pragma once
#include <type_traits>

namespace layer {

void logHandlerFailure();  // tells of the exception in flight

// For one step or question of many: when it fails, that is logged, the answer is no, 0 or empty, and the next
// one still runs.
template <class F>
std::invoke_result_t<F> guarded(F&& step) {
  try {
    return step();
  } catch (...) {
    logHandlerFailure();
  }
  return std::invoke_result_t<F>();
}

}  // namespace layer
