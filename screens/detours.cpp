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
#include "core/guarded.h"
#include "core/message.h"
#include "host/Screens.h"
#include "host/UIManager.h"
#include "screens/AnyChoice.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "screens/VisitState.h"
#include "screens/inPlace.h"
#include "screens/leaveForGood.h"
#include "screens/loading.h"
#include "screens/newDay.h"
#include "screens/tabs.h"

namespace layer {
namespace {

// An example of what State holds. From the shop, an item leads the player elsewhere, there to the shop once
// more, and back:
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

// The counters go on. All others only mean something while a call runs.
int64_t latestDetour = 0, latestGroup = 0;
int64_t leaving = 0, returning = 0;  // how many `leave` and `back` run inside each other
bool leavesForGood = false;
int64_t lowestReturned = 0;  // the earliest detour from which screens have come back
int64_t returnCount = 0;     // how often the player was led back
int64_t showingAgain = 0;    // the detour whose screens show again, one by one
// A screen closes to make room for itself: its tabs close with it, and open anew.
bool isReplaced = false;
UIScene beingLeft, comingBack;
constexpr int64_t none = INT64_MAX;
int64_t returnsFrom = none;  // the detour from which the player comes back, if it is known
// While the host hides screens that something covers, or shows them again: the chain from which on it does
// so. Screens that hide and show meanwhile don't do so because the player comes or goes.
int64_t coveredFrom = none;
const detours::Step* currentStep = nullptr;  // while a screen's enable() or disable() runs

auto find(UIScene scene) { return std::ranges::find(state->screens, scene, &LeftScreen::scene); }
bool isLeft(UIScene scene) { return find(scene) != state->screens.end(); }

// Some screens close others when they hide, such as a picture behind them. If a screen hides only for a
// while, those only hide as well: they come back with it, and close with it.
struct TakenAlong {
  UIScene taken, by;
};
ModuleState<std::vector<TakenAlong>> takenAlong;

std::vector<UIScene> takenBy(UIScene screen) {
  std::vector<UIScene> all;
  for (const auto& [taken, by] : *takenAlong)
    if (by == screen && taken) all.push_back(taken);
  return all;
}
void closeForGood(UIScene scene);
void closeTakenBy(UIScene screen) {
  const std::vector<UIScene> all = takenBy(screen);
  std::erase_if(*takenAlong, [=](const TakenAlong& entry) { return entry.by == screen; });
  for (UIScene scene : all) {
    std::erase_if(state->screens, [=](const LeftScreen& left) { return left.scene == scene; });
    closeForGood(scene);
  }
}

// The host deletes a script only in the next frame. Until then it hears nothing, so it is told at once that
// its screen has closed.
void closeForGood(UIScene scene, const Callback<>& close) {
  closeTakenBy(scene);
  SceneScript* script = scene ? scene.script() : nullptr;
  close();
  if (script) script->run(SceneStep::disable, 0);
}
void closeForGood(UIScene scene) {
  closeForGood(scene, [=] { UIManager::CloseScene(scene); });
}

void hide(UIScene scene) {
  const TemporaryValue now(beingLeft, scene);
  const TemporaryValue leaves(leaving, leaving + 1);  // what it closes as it hides comes back with it
  UIManager::HideUIScene(scene);
}

// Whether the screen shows, or would if nothing covered it.
bool isHere(UIScene scene) {
  return scene &&
         (scene.isActive() || isCovered(scene) || std::ranges::count(*takenAlong, scene, &TakenAlong::taken));
}
// Hides a screen for a detour; one that is covered is hidden already, and has to be told.
void goAwayFrom(UIScene scene) {
  const bool wasCovered = !scene.isActive();
  hide(scene);
  const TemporaryValue now(beingLeft, scene);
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
    lowestReturned = std::min(lowestReturned, entry.detour);
    const TemporaryValue now(comingBack, entry.scene);
    if (!entry.scene) {
      const TemporaryValue from(returnsFrom, entry.detour);
      entry.openAgain();
      continue;
    }
    restoreKept([&](const KeptState& before) { return before.key == entry.scene.key(); });
    AnyChoice::forget(entry.scene);
    UIManager::ShowUIScene(entry.scene);
  }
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
void leaveCovered();
void showOthers(int64_t detour) {  // from the hindmost to the foremost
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

// `leave` and `back` may be called on different ways around the same screen, so `detour`, by which one of
// them tells the other, isn't always known. If a way is left inside of another, the outermost `leave` hides
// all other windows that show: what opens next might lie beneath them. With leaveForGood() only the screen
// closes that the way knows, and with `all`, which knows none, every screen that shows.
WayBack around(const WayBack& way, bool all) {
  const auto detour = std::make_shared<int64_t>(INT64_MAX);
  WayBack kept;
  if (way.leave)
    kept.leave = [=] {
      if (leavesForGood && !all) return way.leave();
      const bool isOutermost = !leaving;
      // A late answer opens nothing, so there is nothing to make room for.
      if (isOutermost && message::isElsewhere()) return;
      if (isOutermost) ++latestDetour;
      const TemporaryValue now(leaving, leaving + 1);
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
        if (!returning) lowestReturned = INT64_MAX;
        const TemporaryValue now(returning, returning + 1);
        ++returnCount;
        const int64_t own = std::exchange(*detour, INT64_MAX);
        lowestReturned = std::min(lowestReturned, own);
        const TemporaryValue from(returnsFrom, own == none ? returnsFrom : own);
        showOthers(own);
        way.back();
      }
      if (!returning) closeFrom(lowestReturned);
    };
  return kept;
}

bool isCovering = false;  // the host is hiding screens right now
void hideTop(int64_t fromChain, std::string_view but) {
  const TemporaryValue now(coveredFrom, fromChain);
  const TemporaryValue begins(isCovering, true);
  UIManager::HideTopScene(fromChain, but);
}

// A screen that covers others as long as it shows.
struct Covering {
  int64_t number;
  UIScene by;
  bool isThere() const { return by && by.isActiveSelf(); }
};
struct Coverings {
  std::vector<Covering> all;
  int64_t last = 0;
  bool isOver = false;               // a covering has ended: what it hid may show again
  std::vector<UIScene> hidden = {};  // the screens that are covered
};
ModuleState<Coverings> coverings;
int64_t staying = 0;  // above 0: what is covered stays so

// A guide may cover screens as well, until its map is left. It is no screen.
struct Guide {
  bool covers = false;
  int64_t fromChain = 0;
  std::string but = {};
};
MapState<Guide> guide;

// The names of all screens that show, but for one, as the host takes them: "|Shop|Bag".
std::string showingBut(UIScene but = {}) {
  std::string names;
  for (const PanelScript* panel : PanelScript::showing())
    if (const UIScene scene = panel->scene(); scene && scene != but) names += str("|", scene.name());
  return names;
}

// While covered screens show again, those that showed already: a screen that comes back may cover others in
// its turn, but not these.
std::string openedMeanwhile;

void showCovered() {  // shows what was covered, unless something else still covers it
  if (staying > 0 || std::ranges::any_of(coverings->all, &Covering::isThere)) return;
  if (!std::exchange(coverings->isOver, false)) return;
  const std::string but = guide->but + showingBut();
  if (!isCovering) {  // the host can't show screens while it hides some
    const auto hidden = std::exchange(coverings->hidden, {});
    {
      const TemporaryValue now(coveredFrom, int64_t{0});
      const TemporaryValue stays(openedMeanwhile, but);
      UIManager::ShowBeHideScene();
    }
    for (UIScene scene : hidden)  // what hasn't come back was hidden by its feature meanwhile
      if (scene && !scene.isActiveSelf() && !isLeft(scene) && !std::ranges::count(coverings->hidden, scene)) {
        closeTakenBy(scene);
        Visits::end(scene);
      }
  }
  // The screens that have ended had covered more than the guide does.
  if (guide->covers) hideTop(guide->fromChain, but);
}

}  // namespace

void tabs::hideIfLeft(UIScene screen) {
  if (!screen.isActive()) return;
  if (isLeft(screen)) return hide(screen);  // it was opened once more just before the player left
  const std::string_view name = nameOfHost(screen);
  if (name.empty()) return;
  const auto host = std::ranges::find_if(
      state->screens, [=](const LeftScreen& entry) { return entry.scene && entry.name == name; });
  if (host != state->screens.end()) {
    const LeftScreen entry{screen, screen.name(), host->detour, host->group, host->returnsByItself};
    const auto isOther = [&](const LeftScreen& other) { return other.group != entry.group; };
    // Behind those that were left with the host, so that they come back in their order.
    state->screens.insert(std::find_if(host, state->screens.end(), isOther), entry);
    return hide(screen);
  }
  const UIScene covered = ScriptCallHost::FindUISceneByName(name);
  const bool covers = guide->covers || std::ranges::any_of(coverings->all, &Covering::isThere);
  if (!covers || !covered || covered.isActiveSelf()) return;
  hideTop(screen.chain(), guide->but + showingBut(screen));
}

WayBack keeping(const WayBack& way) { return around(way, false); }
WayBack leavingAll(const WayBack& way) { return way.leave ? around(way, true) : way; }
void leaveForGood(const Callback<>& leave) {
  const TemporaryValue now(leavesForGood, true);
  leave();
}
bool isPause() { return currentStep && currentStep->isPause; }
bool isCovered() { return currentStep && currentStep->isCovered; }
bool isCovered(UIScene screen) { return screen && std::ranges::count(coverings->hidden, screen); }

namespace {
PanelScript* panelOf(UIScene scene) { return scene ? dynamic_cast<PanelScript*>(scene.script()) : nullptr; }
// Leaves the screens that a guide covers, too: once it ends, they would show above what opens next.
void leaveCovered() {
  const auto covered = coverings->hidden;
  for (auto scene = covered.rbegin(); scene != covered.rend(); ++scene) {
    if (!*scene || scene->chain() <= Chains::battleInfoScreens) continue;
    PanelScript* panel = panelOf(*scene);
    leave(*scene, true, panel ? static_cast<Page*>(panel)->wayBack().back : Callback<>());
  }
}
}  // namespace

// The screens that a press has opened: those with a higher number than the latest one before it.
struct Opened {
  int64_t before = PanelScript::latestNumber(), last = before;
  bool isSince(const PanelScript& panel) const { return before < panel.number(); }
  bool has(const PanelScript& panel) const { return isSince(panel) && panel.number() <= last; }
};
// Whether the player is on a screen, or has come to one that something covers for the moment. A screen that
// covers others counts only if the press has opened it.
static bool isSomewhere(const Opened& opened) {
  auto isPlace = [&](const PanelScript* panel) {
    const bool covers = std::ranges::count(coverings->all, panel->scene(), &Covering::by);
    return panel->isWindow() && (!covers || opened.has(*panel));
  };
  return std::ranges::any_of(PanelScript::showing(), isPlace) ||
         std::ranges::any_of(coverings->hidden, [&](UIScene scene) {
           const PanelScript* panel = panelOf(scene);
           return panel && opened.isSince(*panel) && isPlace(panel);
         });
}
void leadOn(const Callback<>& where, const Callback<>& back) {
  if (!back) return where();
  const auto opened = std::make_shared<Opened>();
  auto lead = [&] {
    where();
    opened->last = PanelScript::latestNumber();
  };
  message::followPress(lead, {.otherwise = [back, opened, before = returnCount] {
                         if (returnCount != before || isLoading() || isSomewhere(*opened)) return;
                         const message::Anywhere isNowhere;
                         back();
                       }});
}

Subscription detours::keepCovered() {
  ++staying;
  return Subscription([] {
    --staying;
    showCovered();
  });
}

Subscription covering(UIScene by, int64_t fromChain, std::string_view but) {
  const int64_t number = ++coverings->last;
  // Ahead of hiding, as a screen that hides may end a covering of its own.
  coverings->all.push_back({number, by});
  Subscription end([number] {
    std::erase_if(coverings->all, [=](const Covering& entry) { return entry.number == number; });
    coverings->isOver = true;
    guarded(showCovered);  // destructors call this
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
  coverings->isOver = true;
  showCovered();
}

// Whether a screen that is being covered closes this one right now: then it is covered as well, and comes
// back.
bool isTakenAlong(UIScene screen) {
  return currentStep && currentStep->kind == Step::hides && currentStep->isCovered &&
         screen.chain() >= currentStep->coveredFrom;
}

// Closes the hidden tabs of a covered screen that closes: they don't come back without it.
void closeCoveredTabs(UIScene screen) {
  if (!screen || screen.isActive()) return;
  for (UIScene tab : tabs::of(screen, false)) closeForGood(tab);
}

void close(UIScene screen) {
  if (!screen) return;
  if (isTakenAlong(screen)) {
    if (screen != currentStep->screen) takenAlong->push_back({screen, currentStep->screen});
    return;
  }
  const auto left = find(screen);
  const bool isLeft = left != state->screens.end();
  if (screen == beingLeft) {  // a screen that always closes when it hides
    if (isLeft) state->screens.erase(left);
  } else if (leaving) {
    if (currentStep && currentStep->kind == Step::hides && currentStep->screen)
      takenAlong->push_back({screen, currentStep->screen});
    if (isLeft) return hide(screen);
    if (isHere(screen)) return leave(screen, false);
  } else if (isLeft) {
    if (returning) state->screens.erase(left);  // `back` closes it: whoever opens it then opens it anew
    else *left = {{}, left->name, left->detour, left->group, false, {}, !isReplaced};
  }
  if (!isLeft) closeCoveredTabs(screen);
  closeForGood(screen);
}
void close(std::string_view screen) {
  const UIScene scene = ScriptCallHost::FindUISceneByName(screen);
  if (scene && (leaving || isTakenAlong(scene))) return close(scene);
  if (scene && isLeft(scene)) {
    close(scene);
    return ScriptCallHost::TryCloseUIScene(screen);  // it may be loading once more
  }
  closeCoveredTabs(scene);
  // By its name, as it may still be loading.
  closeForGood(scene, [=] { ScriptCallHost::TryCloseUIScene(screen); });
}

bool bringBack(std::string_view screen) {
  const auto found = std::find_if(
      state->screens.rbegin(), state->screens.rend(),
      [=](const LeftScreen& entry) { return entry.name == screen; });
  if (found == state->screens.rend()) return false;
  if (returning && (found->scene || found->staysClosed)) {
    const int64_t group = found->group;
    showOthers(found->detour);  // others were left with it, which the way back may not know
    show(group);
    return true;
  }
  const UIScene before = std::exchange(found->scene, {});  // a new one opens in its place
  if (!found->returnsByItself) state->screens.erase(std::next(found).base());
  const TemporaryValue now(isReplaced, true);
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
    lowestReturned = std::min(lowestReturned, left.detour);
    showOthers(left.detour);  // others were left with it, which the way back may not know
  }
  return left.key;
}

Step::Step(UIScene screen, Kind kind)
    : screen(screen),
      kind(kind),
      coveredFrom(std::exchange(layer::coveredFrom, none)),
      isCovered(coveredFrom != none && kind != shows),
      isPause(isCovered || screen == beingLeft || screen == comingBack),
      before_(std::exchange(currentStep, this)) {
  std::erase(coverings->hidden, screen);
  if (kind != hides)  // it shows again, with all that it had taken along
    std::erase_if(*takenAlong, [=, this](const TakenAlong& entry) {
      return !entry.taken || entry.by == screen || (entry.taken == screen && !isCovered);
    });
  if (kind == hides && isCovered) coverings->hidden.push_back(screen);
}
Step::~Step() {
  currentStep = before_;
  layer::coveredFrom = coveredFrom;
  if (kind != hides || !std::ranges::count(coverings->all, screen, &Covering::by)) return;
  // A screen that covers others hides. They show again right now: its subscription may last longer, until an
  // answer comes.
  coverings->isOver = true;
  showCovered();
}

}  // namespace detours
}  // namespace layer
