#include "core/ModuleState.h"

namespace {
AnyModuleState* newest = nullptr;
}

AnyModuleState::AnyModuleState() : next_(std::exchange(newest, this)) {}

void AnyModuleState::renewAll() {
  for (AnyModuleState* state = newest; state; state = state->next_) state->renew();
}
