#include "shared/notices/PopupCloseManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"

namespace layer {
namespace PopupCloseManager {
namespace {
struct State {
  Callback<> CallFunc;
  int64_t CurCallPanel = 0;
};
AccountState<State> state;

// Replaces the call that was left here before, of whatever kind.
void setCallback(int64_t kind, Callback<> call) { *state = {std::move(call), kind}; }
void cancelCallback(int64_t kind) {  // a call of another kind stays
  if (kind == state->CurCallPanel) state->CallFunc = nullptr;
}
}  // namespace

void runCallback() { std::exchange(state->CallFunc, {})(); }

}  // namespace PopupCloseManager

MODULE(
    "manager/PopupCloseManager", PopupCloseManager, knownAs("SetCloseCallFunc", setCallback),
    knownAs("ClearCloseFunc", cancelCallback), knownAs("CheckPopPanel", runCallback))

}  // namespace layer
