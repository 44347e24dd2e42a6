/*
 * Links every module state into one list and, at a renewal, makes those afresh whose lifetime it
 * covers.
 */
#include "core/ModuleState.h"

#include "core/guarded.h"

namespace layer {
namespace {
// Nothing takes a state off this list, so each one must outlive the last renewal.
AnyModuleState* newest = nullptr;
}

AnyModuleState::AnyModuleState(Lifetime span) : next_(std::exchange(newest, this)), span_(span) {}

// With account (1), spans 1 to 4 are renewed and run (0) stays; with map (2), only map states are.
void AnyModuleState::renew(Lifetime span) {
  const bool endsOthers = span <= account;  // a new start or account also ends all that lives shorter
  for (AnyModuleState* state = newest; state; state = state->next_)
    if (endsOthers ? state->span_ >= span : state->span_ == span) guarded([&] { state->renew(); });
}
void AnyModuleState::renewAll() { renew(run); }
void AnyModuleState::renewAccount() { renew(account); }
void AnyModuleState::renewMap() { renew(map); }
void AnyModuleState::renewDay() { renew(day); }
void AnyModuleState::renewWay() { renew(way); }

static int64_t uses = 0;
void AnyModuleState::useWay() { ++uses; }
int64_t AnyModuleState::wayUses() { return uses; }

}  // namespace layer
