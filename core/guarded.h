#pragma once
#include <type_traits>

namespace layer {

void logHandlerFailure();  // logs the exception that is being handled, and what the layer was doing

// Runs the step and returns its result. If it throws, the error is logged and the result is false, 0 or
// empty, so that the caller's next steps still run.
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
