/*
 * Gives up one owner; the last one runs the object's end.
 */
#include "core/Shared.h"

#include "core/Function.h"

namespace layer {

void Shared::release() {
  if (--held_->owners == 0) held_->end(held_);
}

void callsNothing() { throw std::bad_function_call(); }

}  // namespace layer
