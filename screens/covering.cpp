#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "core/ModuleState.h"
#include "core/TemporaryValue.h"
#include "core/guarded.h"
#include "host/Screens.h"
#include "host/UIManager.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "screens/detours.h"
#include "screens/hiding.h"
#include "screens/newDay.h"

// The host hides all screens from a chain on, and can only show all of them again. So what is covered stays so
// until the last screen that covers others has gone. If a guide is left then, it covers its part once more.
namespace layer {
namespace {

struct Coverings {
  std::vector<UIScene> by;       // the screens that cover others, each as long as it shows
  std::vector<UIScene> covered;  // those that they hide
  bool isOver = false;           // a covering has ended: what it hid may show again
};
ModuleState<Coverings> coverings;
bool isAnyCovering() {
  return std::ranges::any_of(coverings->by, [](UIScene by) { return by && by.isActiveSelf(); });
}

// A guide may cover screens as well, until its map is left. It is no screen.
struct Guide {
  bool covers = false;
  int64_t fromChain = 0;
  std::string but = {};
};
MapState<Guide> guide;

int64_t staying = 0;    // above 0: what is covered stays so
bool isHiding = false;  // the host is hiding screens right now
// While covered screens show again, those that showed already: a screen that comes back may cover others in
// its turn, but not these.
std::string openedMeanwhile;

void hideTop(int64_t fromChain, std::string_view but) {
  const TemporaryValue now(detours::cause, {detours::Cause::covering, fromChain});
  const TemporaryValue begins(isHiding, true);
  UIManager::HideTopScene(fromChain, but);
}

// The names of all screens that show, but for one, as the host takes them: "|Shop|Bag".
std::string showingBut(UIScene but = {}) {
  std::string names;
  for (const PanelScript* panel : PanelScript::showing())
    if (const UIScene scene = panel->scene(); scene && scene != but) names += str("|", scene.name());
  return names;
}

void showCovered() {  // shows what was covered, unless something else still covers it
  if (staying > 0 || isAnyCovering()) return;
  if (!std::exchange(coverings->isOver, false)) return;
  const std::string but = guide->but + showingBut();
  if (!isHiding) {  // the host can't show screens while it hides some
    const auto before = std::exchange(coverings->covered, {});
    {
      const TemporaryValue now(detours::cause, {detours::Cause::covering});
      const TemporaryValue stays(openedMeanwhile, but);
      UIManager::ShowBeHideScene();
    }
    for (UIScene scene : before)  // what hasn't come back was hidden by its feature meanwhile
      if (scene && !scene.isActiveSelf() && !detours::isLeft(scene) && !isCovered(scene)) {
        detours::closeTakenBy(scene);
        Visits::end(scene);
      }
  }
  // The screens that have ended had covered more than the guide does.
  if (guide->covers) hideTop(guide->fromChain, but);
}
void endCovering() {
  coverings->isOver = true;
  showCovered();
}

}  // namespace

bool isCovered(UIScene screen) { return screen && std::ranges::count(coverings->covered, screen); }

Subscription covering(UIScene by, int64_t fromChain, std::string_view but) {
  coverings->by.push_back(by);  // ahead of hiding, as a screen that hides may end a covering of its own
  Subscription end([by] {
    if (const auto own = std::ranges::find(coverings->by, by); own != coverings->by.end())
      coverings->by.erase(own);
    guarded(endCovering);  // destructors call this
  });
  if (isNewDay()) return end;  // enable() runs again: all is covered already
  hideTop(fromChain, str(by.name(), but.empty() ? "" : "|", but, openedMeanwhile));
  return end;
}

void Visits::endWithMap() {
  *guide = {};
  endHidden();
}

namespace detours {

void cover(int64_t fromChain, std::string_view but) {
  *guide = {true, fromChain, std::string(but)};
  hideTop(fromChain, but);
}
void uncover() {
  *guide = {};
  endCovering();
}

Subscription keepCovered() {
  ++staying;
  return Subscription([] {
    --staying;
    showCovered();
  });
}

const std::vector<UIScene>& coveredScreens() { return coverings->covered; }
bool coversOthers(UIScene screen) { return std::ranges::count(coverings->by, screen); }

void noteCovered(const Change& change) {
  std::erase(coverings->covered, change.screen);
  if (change.kind == Change::hides && change.isCovered) coverings->covered.push_back(change.screen);
}
void endCoveringBy(UIScene screen) {  // right now: its subscription may last longer, until an answer comes
  if (coversOthers(screen)) endCovering();
}
void coverLateTab(UIScene tab, UIScene host) {
  if (!host || host.isActiveSelf() || !(guide->covers || isAnyCovering())) return;
  hideTop(tab.chain(), guide->but + showingBut(tab));
}

}  // namespace detours
}  // namespace layer
