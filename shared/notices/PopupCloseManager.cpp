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

// In place of any other.
void SetCloseCallFunc(int64_t kind, Callback<> call) { *state = {std::move(call), kind}; }
void ClearCloseFunc(int64_t kind) {  // only one of that kind
  if (kind == state->CurCallPanel) state->CallFunc = nullptr;
}
}  // namespace

void CheckPopPanel() { std::exchange(state->CallFunc, {})(); }

}  // namespace PopupCloseManager

MODULE("manager/PopupCloseManager", PopupCloseManager, SetCloseCallFunc, ClearCloseFunc, CheckPopPanel)

}  // namespace layer
