#include "screens/detours.h"

#include <algorithm>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "config/Chains.h"
#include "core/ModuleState.h"
#include "core/TemporaryValue.h"
#include "core/elsewhere.h"
#include "host/Screens.h"
#include "host/UIManager.h"
#include "screens/AnyChoice.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "screens/VisitState.h"
#include "screens/hiding.h"
#include "screens/inPlace.h"
#include "screens/leaveForGood.h"
#include "screens/tabs.h"

// A detour leads the player from where they are to other screens, and back:
//
//   leave      All windows that show hide, with their tabs and what they take along. `screens` lists them, and
//              `kept` how each was left.
//   meanwhile  The way may lead through the same screen once more. As there is only one of each name, the
//              hidden one closes to make room, and what was kept of it stays. Or its feature closes it: then it
//              doesn't come back.
//   back       What is hidden shows again. What had to make room opens anew, and finds what was kept. What
//              nobody has come back to closes, on this detour and on all that began later.
//
// `leave` and `back` may be called on different ways around the same screen. So `back` doesn't always know the
// number of its detour, and then learns it from the first screen that comes back.
//
// Whenever a screen is to open, bringBack() is asked first whether the player comes back to it: then it shows
// as they had left it. Otherwise a new one opens, and inPlaceOf() restores what was kept for it, if anything.
namespace layer {

using namespace detours;

namespace {

// From the shop, an item leads the player elsewhere, there to the shop once more, and back:
//
//                        screens                      kept
//   they leave the shop  {scene, "Shop", detour 1}    {"Shop", key, detour 1}
//   it opens once more   nothing: that scene closes   the same
//   they come back       nothing: it opens anew       nothing: it is as they had left it
//
// If a screen above the shop leads them away, its way back doesn't know the shop. Then `screens` has
// {no scene, "Shop", detour 1} until they come back, and `openAgain` opens it.
struct LeftScreen {  // a screen that is hidden until the player comes back
  UIScene scene;     // empty once another has taken its place
  std::string name;
  int64_t detour;
  int64_t group;              // a screen and its tabs come back together
  bool returnsByItself;       // it comes back also if nobody opens it
  Callback<> openAgain = {};  // for an empty scene
  bool staysClosed = false;   // its feature has closed it meanwhile
};
struct KeptState {  // how a screen was left, for itself or for one that opens in its place
  std::string name = {};
  uint64_t key = 0;
  int64_t detour = 0, group = 0;
  std::vector<Callback<>> restorers = {};  // restore what its feature keeps for it
  // For a tab whose host has opened anew: that host, as the tab will open anew, too.
  std::string host = {};
};
struct State {
  std::vector<LeftScreen> screens;  // the latest last
  std::vector<KeptState> kept = {};
  ~State() {
    for (const LeftScreen& entry : std::exchange(screens, {}))
      if (entry.scene) {
        Visits::noteClosing(entry.scene);  // their visits end once the next map is known
        UIManager::CloseScene(entry.scene);
      }
  }
};
MapState<State> state;
int64_t latestDetour = 0, latestGroup = 0;

auto find(UIScene scene) { return std::ranges::find(state->screens, scene, &LeftScreen::scene); }

// While `leave` runs:
bool leaving = false;
bool leavesForGood = false;

// While `back` runs:
constexpr int64_t none = INT64_MAX;
bool returning = false;
int64_t returnsFrom = none;   // the detour from which the player comes back, if it is known
int64_t earliestBack = none;  // the earliest detour from which screens have come back
int64_t showingAgain = none;  // the detour whose screens show again, one by one
int64_t backs = 0;            // how often the player was led back

// While a screen closes to make room for itself: its tabs close with it, and open anew.
bool makesRoom = false;

// ---- Leaving ----

void hide(UIScene scene) {
  const TemporaryValue why(detours::cause, {.kind = Cause::detour, .screen = scene});
  const TemporaryValue now(leaving, true);  // what it closes as it hides comes back with it
  UIManager::HideUIScene(scene);
}

// Whether the screen shows, or would if nothing covered it.
bool isHere(UIScene scene) { return scene && (scene.isActive() || isCovered(scene) || isTaken(scene)); }
// Hides a screen for a detour; one that is covered is hidden already, and has to be told.
void goAwayFrom(UIScene scene) {
  const bool wasCovered = !scene.isActive();
  hide(scene);
  const TemporaryValue why(detours::cause, {.kind = Cause::detour, .screen = scene});
  if (SceneScript* script = wasCovered ? scene.script() : nullptr) script->run(SceneStep::disable, 0);
}

// Hides a screen until the player comes back, with its tabs and with the screens that it has taken along: a
// covered screen no longer hides and shows these by itself.
void leave(UIScene scene, bool returnsByItself, const Callback<>& openAgain = {}) {
  std::vector<UIScene> together{scene};
  auto add = [&](UIScene screen) {
    if (!std::ranges::count(together, screen)) together.push_back(screen);
  };
  for (size_t i = 0; i < together.size(); ++i) {
    for (bool shows : {true, false})
      for (UIScene tab : tabs::of(together[i], shows))
        if (isHere(tab)) add(tab);
    for (UIScene screen : takenBy(together[i])) add(screen);
  }
  ++latestGroup;
  std::erase_if(together, isLeft);
  for (UIScene screen : together) {
    state->screens.push_back({screen, screen.name(), latestDetour, latestGroup, returnsByItself});
    state->kept.push_back(
        {screen.name(), screen.key(), latestDetour, latestGroup, AnyVisitState::restorersOf(screen.name())});
    AnyChoice::keepChoices(screen);
  }
  if (auto own = find(scene); own != state->screens.end()) own->openAgain = openAgain;
  for (UIScene screen : together)
    if (isHere(screen)) goAwayFrom(screen);
}

// Leaves all other windows that show. When one hides, another may show that it had covered, and is left as
// well. What opens meanwhile stays.
void leaveOthers() {
  const int64_t last = PanelScript::latestNumber();
  auto isNext = [=](const PanelScript* panel) {
    return panel->number() <= last && panel->isWindow() && !isLeft(panel->scene());
  };
  for (int64_t most = 100; most > 0; --most) {
    const auto& showing = PanelScript::showing();
    const auto next = std::find_if(showing.rbegin(), showing.rend(), isNext);
    if (next == showing.rend()) return;
    const PanelScript* host = tabs::hostOf((*next)->scene());
    const UIScene left = host && !isLeft(host->scene()) ? host->scene() : (*next)->scene();
    leave(left, true, static_cast<Page*>(*next)->wayBack().back);
  }
}
// Leaves the screens that a guide covers, too: once it ends, they would show above what opens next.
void leaveCovered() {
  const auto covered = coveredScreens();
  for (auto scene = covered.rbegin(); scene != covered.rend(); ++scene) {
    if (!*scene || scene->chain() <= Chains::battleInfoScreens) continue;
    const auto panel = dynamic_cast<PanelScript*>(scene->script());
    leave(*scene, true, panel ? static_cast<Page*>(panel)->wayBack().back : Callback<>());
  }
}

// ---- Coming back ----

// Takes the latest screen for which isIt() is true: restores what features had kept for it, and returns how
// it was left.
KeptState restoreKept(auto isIt) {
  auto& all = state->kept;
  const auto found = std::find_if(all.rbegin(), all.rend(), isIt);
  if (found == all.rend()) return {};
  KeptState before = std::move(*found);
  all.erase(std::next(found).base());
  for (const Callback<>& restore : before.restorers) restore();
  return before;
}

void show(int64_t group) {  // shows again what was left together
  std::vector<LeftScreen> together;
  std::erase_if(state->screens, [&](const LeftScreen& entry) {
    if (entry.group != group) return false;
    together.push_back(entry);
    return true;
  });
  for (const LeftScreen& entry : together) {
    earliestBack = std::min(earliestBack, entry.detour);
    if (!entry.scene) {
      const TemporaryValue from(returnsFrom, entry.detour);
      entry.openAgain();
      continue;
    }
    restoreKept([&](const KeptState& before) { return before.key == entry.scene.key(); });
    AnyChoice::forget(entry.scene);
    const TemporaryValue why(detours::cause, {.kind = Cause::detour, .screen = entry.scene});
    UIManager::ShowUIScene(entry.scene);
  }
}
void showAll(int64_t detour) {  // what comes back by itself, from the hindmost to the foremost
  if (detour == showingAgain) return;
  const TemporaryValue now(showingAgain, detour);
  while (true) {
    const auto next = std::find_if(
        state->screens.rbegin(), state->screens.rend(),
        [=](const LeftScreen& entry) { return entry.returnsByItself && entry.detour == detour; });
    if (next == state->screens.rend()) return;
    show(next->group);
  }
}

// Closes the screens that were left on this detour and later ones, and forgets what was kept for them.
void closeFrom(int64_t detour) {
  std::erase_if(
      state->kept, [=](const KeptState& entry) { return entry.detour >= detour && entry.host.empty(); });
  std::vector<UIScene> closed;
  std::erase_if(state->screens, [&](const LeftScreen& entry) {
    if (entry.detour < detour) return false;
    if (entry.scene && !entry.scene.isActive()) closed.push_back(entry.scene);
    return true;
  });
  for (UIScene scene : closed) closeForGood(scene);
}

// If a way is left inside of another, the outermost `leave` hides all other windows that show: what opens next
// might lie beneath them. With leaveForGood() only the screen closes that the way knows, and with `all`, which
// knows none, every screen that shows.
WayBack around(const WayBack& way, bool all) {
  const auto detour = std::make_shared<int64_t>(none);
  WayBack kept;
  if (way.leave)
    kept.leave = [=] {
      if (leavesForGood && !all) return way.leave();
      const bool isOutermost = !leaving;
      // A late answer opens nothing, so there is nothing to make room for.
      if (isOutermost && message::isElsewhere()) return;
      if (isOutermost) ++latestDetour;
      const TemporaryValue now(leaving, true);
      *detour = latestDetour;
      way.leave();
      if (!isOutermost) return;
      leaveOthers();
      leaveCovered();
      if (leavesForGood) closeFrom(latestDetour);
    };
  if (way.back || all)
    kept.back = [=] {
      {
        if (!returning) earliestBack = none;
        const TemporaryValue now(returning, true);
        ++backs;
        const int64_t own = std::exchange(*detour, none);
        earliestBack = std::min(earliestBack, own);
        const TemporaryValue from(returnsFrom, own == none ? returnsFrom : own);
        showAll(own);
        way.back();
      }
      if (!returning) closeFrom(earliestBack);
    };
  return kept;
}

}  // namespace

WayBack keeping(const WayBack& way) { return around(way, false); }
WayBack leavingAll(const WayBack& way) { return way.leave ? around(way, true) : way; }
void leaveForGood(const Callback<>& leave) {
  const TemporaryValue now(leavesForGood, true);
  leave();
}

// ---- What opens and closes, meanwhile and on the way back ----

void tabs::hideIfLeft(UIScene screen) {
  if (!screen.isActive()) return;
  if (isLeft(screen)) return hide(screen);  // it was opened once more just before the player left
  const std::string_view name = nameOfHost(screen);
  if (name.empty()) return;
  const auto host = std::ranges::find_if(
      state->screens, [=](const LeftScreen& entry) { return entry.scene && entry.name == name; });
  if (host == state->screens.end()) return coverLateTab(screen, ScriptCallHost::FindUISceneByName(name));
  const LeftScreen entry{screen, screen.name(), host->detour, host->group, host->returnsByItself};
  const auto isOther = [&](const LeftScreen& other) { return other.group != entry.group; };
  // Behind those that were left with the host, so that they come back in their order.
  state->screens.insert(std::find_if(host, state->screens.end(), isOther), entry);
  hide(screen);
}

namespace detours {

bool isLeft(UIScene screen) { return find(screen) != state->screens.end(); }
int64_t timesBack() { return backs; }

void forgetLeft(UIScene screen) {
  std::erase_if(state->screens, [=](const LeftScreen& entry) { return entry.scene == screen; });
}

// Whether a screen that is being covered closes this one right now: then this one is covered, too.
static bool isCoveredToo(UIScene screen) {
  const Change* change = Change::current();
  return change && change->kind == Change::hides && change->isCovered &&
         screen.chain() >= change->cause.fromChain;
}

// Closes the hidden tabs of a covered screen that closes: they don't come back without it.
static void closeCoveredTabs(UIScene screen) {
  if (!screen || screen.isActive()) return;
  for (UIScene tab : tabs::of(screen, false)) closeForGood(tab);
}

void close(UIScene screen) {
  if (!screen) return;
  if (isCoveredToo(screen)) return takeAlong(screen);
  const Change* change = Change::current();
  const bool closesItself = change && change->screen == screen && change->kind == Change::hides;
  const bool wasLeft = isLeft(screen);
  if (leaving && !closesItself) {
    takeAlong(screen);
    if (wasLeft) return hide(screen);
    if (isHere(screen)) return leave(screen, false);
  }
  // Its feature closes it meanwhile. When it makes room or `back` closes it, it opens anew instead.
  if (wasLeft && !leaving && !returning && !makesRoom) {
    const auto left = find(screen);
    *left = {{}, left->name, left->detour, left->group, false, {}, true};
  }
  if (!wasLeft) closeCoveredTabs(screen);
  closeForGood(screen);
}
void close(std::string_view screen) {
  const UIScene scene = ScriptCallHost::FindUISceneByName(screen);
  if (scene && (leaving || isCoveredToo(scene))) return close(scene);
  if (scene && isLeft(scene)) {
    close(scene);
    return ScriptCallHost::TryCloseUIScene(screen);  // it may be loading once more
  }
  closeCoveredTabs(scene);
  closeForGood(scene, screen);
}

bool bringBack(std::string_view screen) {
  const auto found = std::find_if(
      state->screens.rbegin(), state->screens.rend(),
      [=](const LeftScreen& entry) { return entry.name == screen; });
  if (found == state->screens.rend()) return false;
  if (returning && (found->scene || found->staysClosed)) {
    const int64_t group = found->group;
    showAll(found->detour);  // others were left with it, which the way back may not know
    show(group);
    return true;
  }
  const UIScene before = std::exchange(found->scene, {});  // a new one opens in its place
  if (!found->returnsByItself) state->screens.erase(std::next(found).base());
  const TemporaryValue now(makesRoom, true);
  if (before && !before.isActive()) closeForGood(before);
  return false;
}

uint64_t inPlaceOf(std::string_view screen) {
  // These are left over from an earlier visit.
  std::erase_if(state->kept, [=](const KeptState& entry) { return entry.host == screen; });
  const bool isBack = returning && (returnsFrom != none || !ScriptCallHost::UIIsOpenByName(screen));
  const KeptState left = restoreKept([&](const KeptState& entry) {
    if (entry.name != screen) return false;
    return !entry.host.empty() || (isBack && (returnsFrom == none || entry.detour == returnsFrom));
  });
  if (!left.key) return 0;
  // Its tabs will open anew, too; the host of a tab that opens alone doesn't.
  for (KeptState& entry : state->kept)
    if (entry.group == left.group && left.host.empty() && !ScriptCallHost::UIIsOpenByName(entry.name))
      entry.host = screen;
  if (returning) {
    earliestBack = std::min(earliestBack, left.detour);
    showAll(left.detour);  // others were left with it, which the way back may not know
  }
  return left.key;
}

}  // namespace detours
}  // namespace layer
