#include "screens/hiding.h"

#include <algorithm>
#include <utility>

#include "core/ModuleState.h"
#include "host/Screens.h"
#include "host/UIManager.h"
#include "screens/detours.h"

namespace layer {
namespace detours {
namespace {

const Change* currentChange = nullptr;

struct TakenAlong {
  UIScene taken, by;
};
ModuleState<std::vector<TakenAlong>> takenAlong;

}  // namespace

const Change* Change::current() { return currentChange; }

Change::Change(UIScene screen, Kind kind)
    : screen(screen),
      kind(kind),
      cause(std::exchange(detours::cause, {})),  // what hides and shows meanwhile has causes of its own
      isCovered(cause.kind == Cause::covering && kind != shows),
      isPause(isCovered || (cause.kind == Cause::detour && cause.screen == screen)),
      before_(std::exchange(currentChange, this)) {
  noteCovered(*this);
  if (kind != hides)  // it shows again, with all that it had taken along
    std::erase_if(*takenAlong, [=, this](const TakenAlong& entry) {
      return !entry.taken || entry.by == screen || (entry.taken == screen && !isCovered);
    });
}
Change::~Change() {
  currentChange = before_;
  detours::cause = cause;
  if (kind == hides) endCoveringBy(screen);
}

void takeAlong(UIScene screen) {
  const Change* change = currentChange;
  if (change && change->kind == Change::hides && change->screen && change->screen != screen)
    takenAlong->push_back({screen, change->screen});
}
bool isTaken(UIScene screen) { return std::ranges::count(*takenAlong, screen, &TakenAlong::taken); }
std::vector<UIScene> takenBy(UIScene screen) {
  std::vector<UIScene> all;
  for (const auto& [taken, by] : *takenAlong)
    if (by == screen && taken) all.push_back(taken);
  return all;
}
void closeTakenBy(UIScene screen) {
  const std::vector<UIScene> all = takenBy(screen);
  std::erase_if(*takenAlong, [=](const TakenAlong& entry) { return entry.by == screen; });
  for (UIScene taken : all) closeForGood(taken);
}

void closeForGood(UIScene screen, std::string_view name) {
  if (screen) forgetLeft(screen);
  closeTakenBy(screen);
  SceneScript* script = screen ? screen.script() : nullptr;
  if (name.empty()) UIManager::CloseScene(screen);
  else ScriptCallHost::TryCloseUIScene(name);
  // The host deletes a script only in the next frame. Until then it hears nothing, so it is told at once.
  if (script) script->run(SceneStep::disable, 0);
}

}  // namespace detours

bool isPause() { return detours::currentChange && detours::currentChange->isPause; }
bool isCovered() { return detours::currentChange && detours::currentChange->isCovered; }

}  // namespace layer
