#include "shared/notices/PopupCloseManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"

namespace PopupCloseManager {
namespace {
struct State {
  Callback<> CallFunc;
  PopupCbType CurCallPanel = {};
};
AccountState<State> state;
}  // namespace

void SetCloseCallFunc(PopupCbType kind, Callback<> call) { *state = {std::move(call), kind}; }
void ClearCloseFunc(PopupCbType kind) {
  if (kind == state->CurCallPanel) state->CallFunc = nullptr;
}
void CheckPopPanel() { std::exchange(state->CallFunc, {})(); }

}  // namespace PopupCloseManager

MODULE("manager/PopupCloseManager", PopupCloseManager, CheckPopPanel)
