#include <algorithm>
#include <memory>

#include "core/elsewhere.h"
#include "screens/PanelScript.h"
#include "screens/detours.h"
#include "screens/hiding.h"
#include "screens/loading.h"

namespace layer {
namespace {

// The screens that a press has opened: those with a higher number than the latest one before it.
struct Opened {
  int64_t before = PanelScript::latestNumber(), last = before;
  bool isSince(const PanelScript& panel) const { return before < panel.number(); }
  bool has(const PanelScript& panel) const { return isSince(panel) && panel.number() <= last; }
};

// Whether the player is on a screen, or has come to one that something covers for the moment. A screen that
// covers others counts only if the press has opened it.
bool isSomewhere(const Opened& opened) {
  auto isPlace = [&](const PanelScript* panel) {
    return panel->isWindow() && (!detours::coversOthers(panel->scene()) || opened.has(*panel));
  };
  return std::ranges::any_of(PanelScript::showing(), isPlace) ||
         std::ranges::any_of(detours::coveredScreens(), [&](UIScene scene) {
           const auto panel = scene ? dynamic_cast<PanelScript*>(scene.script()) : nullptr;
           return panel && opened.isSince(*panel) && isPlace(panel);
         });
}

}  // namespace

void leadOn(const Callback<>& where, const Callback<>& back) {
  if (!back) return where();
  const auto opened = std::make_shared<Opened>();
  auto lead = [&] {
    where();
    opened->last = PanelScript::latestNumber();
  };
  message::followPress(lead, {.otherwise = [back, opened, before = detours::timesBack()] {
                         if (detours::timesBack() != before || isLoading() || isSomewhere(*opened)) return;
                         const message::Anywhere isNowhere;
                         back();
                       }});
}

}  // namespace layer
