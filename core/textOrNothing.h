#pragma once
#include <string>

#include "core/Module.h"

namespace layer::offering {

// Lets orNothing<...> also take functions that return an empty text for "none".
template <class... A, std::string (*function)(A...)>
struct OrNothing<function> {
  static Value call(A... arguments) {
    std::string text = function(std::forward<A>(arguments)...);
    return text.empty() ? Value() : Value(std::move(text));
  }
};

}  // namespace layer::offering
