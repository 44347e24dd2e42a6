/*
 * Keeps waiting popups in one queue per type and opens at most one on each CheckPush, which also
 * runs after every accepted push. While the scene from SetLockObj is active, nothing opens.
 */
#include "manager/PopupManager.h"

#include <deque>

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/print.h"

namespace PopupManager {
namespace {
struct Popup {
  Callback<> open, dropped;
};
struct State {
  std::map<PopType, std::deque<Popup>> waiting;
  UIScene shown;
};
AccountState<State> state;
}  // namespace

void PushWindow(PopType type, Callback<> open, Callback<> dropped) {
  if (!open) return print_e(str("弹出调用空:", type));
  if (type < EOldLvUp || type > ECustom2) return print_e(str("错误的弹出类型:", type));
  state->waiting[type].push_back({std::move(open), std::move(dropped)});
  CheckPush();
}

void SetLockObj(UIScene shown) { state->shown = shown; }

void CheckPush() {
  if (state->shown && state->shown.isActive()) return;
  for (auto& [type, openers] : state->waiting) {
    if (openers.empty()) continue;
    // Taken off the queue before it opens, so an opener that calls CheckPush again can't get the
    // same popup twice.
    Callback<> open = std::move(openers.front().open);
    openers.pop_front();
    return open();
  }
}

void ClearAll() {
  // The state is emptied first, so a dropped callback that pushes anew doesn't change the queues
  // being walked.
  for (auto& [type, popups] : std::exchange(*state, {}).waiting)
    for (auto& popup : popups) popup.dropped();
}

}  // namespace PopupManager

MODULE("manager/PopupManager", PopupManager, CheckPush)
