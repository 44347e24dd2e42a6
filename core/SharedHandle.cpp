/*
 * Gives up one owner of a held_ that mustn't be null.
 */
#include "core/SharedHandle.h"

#include "core/Function.h"

namespace layer {

void SharedHandle::release() {
  if (--held_->owners == 0) held_->end(held_);
}

void throwEmptyCall() { throw std::bad_function_call(); }

}  // namespace layer
