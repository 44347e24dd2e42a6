/*
 * Keeps all open screens in one shared list and runs their scripts frame by frame. The host
 * functions below find a screen by name, chain or scene, and open, show, hide or close it, which
 * runs the matching script steps at once. updateScreens() does what has to wait: it removes closed
 * screens, finishes loads, runs delayed calls and then updates. Scripts may call back into all of
 * this at any step, so loops that run scripts go over copies of the list, and flags are set before
 * a script runs.
 */
#include "headless/Screens.h"

#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/print.h"
#include "headless/DrawingFaults.h"
#include "headless/EngineFlaws.h"
#include "headless/Frame.h"
#include "headless/ItemCells.h"
#include "headless/Widgets.h"
#include "host/LayerUtils.h"
#include "host/Pattern.h"
#include "host/Screens.h"
#include "host/UILayers.h"
#include "host/UIManager.h"
#include "screens/PanelScript.h"

namespace layer {
namespace headless {
namespace {

struct DelayedCall {
  Callback<> run;
  // Counted down only from the frame below on.
  double seconds;
  int64_t frame;  // the earliest frame in which it runs
  std::string tag;
};
DelayedCall delayedCall(Callback<> run, double seconds, int64_t frames, std::string_view tag = {}) {
  return {std::move(run), seconds, frameNumber() + frames, std::string(tag)};
}

struct LiveScreen : OpenScreen {
  std::unique_ptr<SceneScript> script;
  bool canHide = true, persistent = false, started = false;
  bool closed = false;  // it is deleted in the next frame
  double second = 0;
  std::vector<DelayedCall> calls;

  // The script goes first, while the nodes it may hold on to still exist.
  ~LiveScreen() {
    script.reset();
    scene.destroy();
  }
  bool gone() const { return closed || !scene; }  // its tree may have been destroyed from outside
  void run(SceneStep step, double dt = 0) {
    if (script) script->run(step, dt);
  }
};
using LiveScreenPtr = std::shared_ptr<LiveScreen>;

struct LoadingScreen {
  std::string name, modulePath;
  int64_t chain, layer;
  Callback<UIScene> opened;
  double seconds;  // how long it still loads
};

struct State {
  std::vector<LiveScreenPtr> screens;  // the latest that has opened or shown again is last
  std::vector<LoadingScreen> openings;
  // What hideForOthers() has hidden and ShowBeHideScene() will bring back. Showing or hiding such
  // a screen by itself takes it off.
  std::vector<UIScene> hiddenForOthers;
  bool isHidingForOthers = false;
  std::vector<DelayedCall> calls;
  std::vector<Node> models;  // those that aren't released with their screen
  std::vector<int64_t> lacking;
  // The layers to which UILayers::moveTo has put screens, by name.
  std::map<std::string, int64_t, std::less<>> movedTo;
  std::set<std::string> seen;  // the modules of all screens that have shown

  ~State() { std::exchange(screens, {}); }  // what their end calls finds no screen any more
};
ModuleState<State> state;

LiveScreenPtr find(UIScene scene) {
  for (const auto& screen : state->screens)
    if (screen->scene == scene) return screen;
  return nullptr;
}

// A closed screen is still found until dropClosed() takes it off the list, so its script can use
// its scene in the disable and destroy steps. After that this throws.
LiveScreen& liveScreen(UIScene scene) {
  if (auto screen = find(scene)) return *screen;
  throw std::logic_error("this screen is gone");
}

// Unlike the search by scene, this passes over closed screens, so a name can be opened anew in the
// same frame in which its old screen was closed.
LiveScreenPtr find(std::string_view name, const int64_t* chain = nullptr) {
  for (const auto& screen : state->screens)
    if (!screen->gone() && screen->name == name && (!chain || screen->chain == *chain)) return screen;
  return nullptr;
}

// The flag is set before the script runs, so a script that shows its own screen here doesn't
// enable it twice.
void enable(LiveScreen& screen) {
  if (screen.shown || screen.gone()) return;
  screen.shown = true;
  state->seen.insert(screen.modulePath);
  screen.scene.setActive(true);
  screen.second = 0;
  screen.run(SceneStep::enable);
}

// A screen that was hidden moves to the end of the list, and so ahead of others with the same
// layer and chain. One that already shows keeps its place.
void show(const LiveScreenPtr& screen) {
  std::erase(state->hiddenForOthers, screen->scene);
  if (screen->shown || screen->gone()) return;
  std::erase(state->screens, screen);
  state->screens.push_back(screen);
  enable(*screen);
}

void hide(const LiveScreenPtr& screen) {
  std::erase(state->hiddenForOthers, screen->scene);  // ShowBeHideScene doesn't bring it back any more
  if (!screen->shown) return;
  screen->shown = false;
  // The tree may be gone already, but the script still gets its disable step.
  if (screen->scene) screen->scene.setActive(false);
  screen->run(SceneStep::disable);  // the script may show the screen again
}

void close(const LiveScreenPtr& screen) {
  if (screen->closed) return;
  // Set before hide(), so that gone() holds and the script can't show the screen again from its
  // disable step. The object itself stays until dropClosed(), as the script that closes it may
  // still be running.
  screen->closed = true;
  hide(screen);
}

// This makes a new screen even if one with that name is open; callers that want to reuse one look
// for it first. A layer set by UILayers::moveTo goes before the one passed in.
LiveScreenPtr open(std::string_view name, int64_t chain, std::string_view modulePath, int64_t layer) {
  auto screen = std::make_shared<LiveScreen>();
  screen->name = name;
  screen->modulePath = modulePath;
  screen->chain = chain;
  auto moved = lookUp(state->movedTo, name);
  screen->layer = moved ? *moved : layer;
  screen->scene = UIScene(make(name).key());
  screen->scene.setActive(false);
  // It joins the list before awake, so that its script can already find it there.
  state->screens.push_back(screen);
  if (!modulePath.empty()) {
    screen->script = makeSceneScript(modulePath, screen->scene);
    if (!screen->script) print(str("no module ", modulePath, " for the screen ", name));
  }
  screen->run(SceneStep::awake);
  // If awake closes the screen, start is left out, enable() does nothing, and sceneOf() gives an
  // empty scene.
  if (!screen->closed) screen->run(SceneStep::start);
  enable(*screen);
  return screen;
}

UIScene sceneOf(const LiveScreenPtr& screen) { return screen->gone() ? UIScene() : screen->scene; }

// Runs the calls that are due. Those that are added meanwhile wait for the next time.
void runDue(std::vector<DelayedCall>& calls, double dt) {
  // Due calls are taken out first and run afterwards, as a call may add to this very vector while
  // it is being gone through. With steps of 0.2, a call with 0.5 seconds left goes to 0.3, 0.1 and
  // then below 0, so it runs in the third step.
  std::vector<Callback<>> due;
  std::erase_if(calls, [&](DelayedCall& call) {
    if (call.frame > frameNumber()) return false;
    call.seconds -= dt;
    if (call.seconds > 0) return false;
    due.push_back(std::move(call.run));
    return true;
  });
  for (const auto& run : due) run();
}

// Compares whole names between the bars: "Shop|Bag" holds "Bag" but not "Ba".
bool isAmong(std::string_view names, std::string_view name) {
  while (!names.empty()) {
    auto bar = names.find('|');
    if (names.substr(0, bar) == name) return true;
    names.remove_prefix(bar == names.npos ? names.size() : bar + 1);
  }
  return false;
}

void dropClosed() {
  for (const auto& screen : std::vector(state->screens)) {
    if (!screen->gone()) continue;
    // If only the tree was destroyed from outside, the script still gets disable ahead of destroy.
    // For a screen that was closed properly this does nothing.
    close(screen);
    screen->run(SceneStep::destroy);
    std::erase(state->screens, screen);
  }
}

template <class Question>
void hideForOthers(Question question) {
  // The old value is put back at the end, not false, because a script that is being disabled may
  // hide others in turn, and the outer round is still going on then.
  const bool before = std::exchange(state->isHidingForOthers, true);
  for (const auto& screen : std::vector(state->screens)) {
    if (!screen->shown || !screen->canHide || !question(*screen)) continue;
    hide(screen);
    // Only after hide(), which strikes the screen off this list.
    state->hiddenForOthers.push_back(screen->scene);
  }
  state->isHidingForOthers = before;
}

}  // namespace

std::vector<OpenScreen> openScreens() {
  std::vector<OpenScreen> screens;
  for (const auto& screen : state->screens)
    if (!screen->gone()) screens.push_back(*screen);
  // Layer goes first, then chain: (5, 2) lies over (5, 1), and (6, 0) over both. The sort is
  // stable, so among equals the order of the list decides.
  std::ranges::stable_sort(screens, {}, [](const OpenScreen& s) { return std::pair(s.layer, s.chain); });
  return screens;
}

UIScene findScreen(std::string_view name) {
  auto screen = find(name);
  return screen ? screen->scene : UIScene();
}

const std::set<std::string>& screensSeen() { return state->seen; }

void updateScreens(double dt) {
  dropClosed();
  for (LoadingScreen& opening : state->openings) opening.seconds -= dt;
  // The count is taken beforehand, so a callback that keeps asking for new screens can't keep this
  // loop going. The list may also run empty early, if a callback cancels other loads.
  for (auto due = std::ssize(state->openings); due > 0 && !state->openings.empty(); --due) {
    // Screens open in the order in which they were asked for: one that still loads holds up those
    // behind it, even if their time is over.
    if (state->openings.front().seconds > 0) break;
    LoadingScreen opening = std::move(state->openings.front());
    // First, as the screen may close another one that is still loading.
    state->openings.erase(state->openings.begin());
    UIScene scene =
        ScriptCallHost::TryOpenUIScene(opening.name, opening.chain, opening.modulePath, opening.layer);
    // Empty if the screen closed itself while it opened; then the callback isn't run.
    if (scene) opening.opened(scene);
  }
  runDue(state->calls, dt);
  // A copy, since the steps may open, close and reorder screens. One that is opened from here on
  // gets its first update in the next frame.
  auto screens = state->screens;
  for (const auto& screen : screens) {
    // Hidden screens still run their delayed calls; only closing stops them.
    if (!screen->closed) runDue(screen->calls, dt);
    if (screen->shown) screen->run(SceneStep::update, dt);
    constexpr double longest = 3;  // after a longer standstill the other seconds are left out
    // With 0.7 left over and a dt of 2.5, 3.2 is cut to 3, which gives three steps and leaves 0. A
    // script that hides its screen ends the loop.
    for (screen->second = std::min(screen->second + dt, longest); screen->shown && screen->second >= 1;
         --screen->second)
      screen->run(SceneStep::secondUpdate);
  }
  // A round of its own, so that lateUpdate finds all screens updated.
  for (const auto& screen : screens)
    if (screen->shown) screen->run(SceneStep::lateUpdate);
  findFaults();
}

HandedOut handedOut() { return {itemCellCount(), std::ssize(state->models)}; }

void lackModel(int64_t configId) { state->lacking.push_back(configId); }

// Loads are dropped as well, whatever screen they are for. The closed screens leave the list in
// the next updateScreens().
void leaveScene() {
  state->openings.clear();
  for (const auto& screen : std::vector(state->screens))
    if (!screen->persistent) close(screen);
}

void closeScreens() {
  findFaults();
  state->openings.clear();
  for (const auto& screen : std::vector(state->screens)) close(screen);
  dropClosed();
}

}  // namespace headless

using namespace headless;

int64_t UIScene::chain() const { return liveScreen(*this).chain; }
SceneScript* UIScene::script() const {
  auto screen = find(*this);
  return screen ? screen->script.get() : nullptr;
}
// Puts it behind others of the same layer and chain; a higher layer or chain still counts for
// more.
void UIScene::moveBack() const {
  auto screen = find(*this);
  std::erase(state->screens, screen);
  if (screen) state->screens.insert(state->screens.begin(), screen);
}
void UIScene::setCanHide(bool canHide) const { liveScreen(*this).canHide = canHide; }
void UIScene::setPersistent(bool persistent) const { liveScreen(*this).persistent = persistent; }

Node UIScene::createPattern(const Pattern& pattern, Node origin) const {
  static constexpr std::string_view kinds[] = {"model",   "you",     "player", "hero",     "npc",
                                               "monster", "mount",   "wings",  "pet",      "dragon",
                                               "weapon",  "horcrux", "relic",  "guardian", "dragon gear"};
  // The value of pattern.kind is the index, so the names must stay in the order of those values.
  std::string_view kind = kinds[pattern.kind];
  // An id in `lacking` counts for all kinds. isLacking() is asked with kind and id joined,
  // "hero7", while the widget shows "hero 7".
  if (std::ranges::count(state->lacking, pattern.configId) || isLacking(str(kind, pattern.configId)))
    return {};
  if (key() && !origin) return {};
  Node model = make(kind, origin);
  widget(model).model = pattern.configId ? str(kind, ' ', pattern.configId) : std::string(kind);
  // Each piece adds words, and zeros are left out: hero 7 with wing 3 and star 2 reads "hero 7
  // with wing 3 of star 2".
  std::string& shown = widget(model).model;
  for (int64_t fashion : pattern.fashions) shown += str(" in ", fashion);
  for (const auto& piece : pattern.equipment) shown += str(" with ", piece.itemId);
  if (pattern.elderGods.itemId) shown += str(" with the elder gods' set ", pattern.elderGods.itemId);
  if (pattern.wingId) shown += str(" with wing ", pattern.wingId);
  if (pattern.transform) shown += str(" in shape ", pattern.transform);
  if (pattern.rider) shown += " with a rider";
  for (const auto& clip : pattern.clips) shown += str(" plays ", clip);
  if (pattern.star) shown += str(" of star ", pattern.star);
  model.setScale(pattern.scale);
  // Such a model counts in handedOut() until releasePattern() gets it.
  if (!pattern.autoRelease) state->models.push_back(model);
  return model;
}
void UIScene::releasePattern(Node model) const {
  std::erase(state->models, model);
  model.destroy();
}

Node UIScene::createFootPlatform(int64_t, Node under) const { return make("Platform", under); }
bool UIScene::canTurnFootPlatform(int64_t) { return true; }

// Even with 0 seconds the call waits for the next frame.
void UIScene::delayCall(double seconds, Callback<> call, std::string_view tag) const {
  liveScreen(*this).calls.push_back(delayedCall(std::move(call), seconds, 1, tag));
}
void UIScene::postCall(int64_t frames, Callback<> call, std::string_view tag) const {
  liveScreen(*this).calls.push_back(delayedCall(std::move(call), 0, frames, tag));
}
// An empty tag cancels nothing, as it would fit all calls that were made without one. Calls that
// runDue() has already taken out for this frame still run.
void UIScene::cancelCall(std::string_view tag) const {
  if (!tag.empty())
    std::erase_if(liveScreen(*this).calls, [&](const DelayedCall& call) { return call.tag == tag; });
}

namespace ScriptCallHost {

// If a screen with that name is open, it is only shown and keeps its own chain, module and layer;
// the other arguments count for a new one alone.
UIScene TryOpenUIScene(std::string_view name, int64_t chain, std::string_view modulePath, int64_t layer) {
  auto screen = find(name);
  if (screen) show(screen);
  else screen = headless::open(name, chain, modulePath, layer);
  return sceneOf(screen);
}

void TryAsyncOpenUIScene(
    std::string_view name, std::string_view modulePath, int64_t chain, Callback<UIScene> opened,
    int64_t layer) {
  // Even with no loading time the screen doesn't open before updateScreens() gets to it. Until
  // then, hiding or closing that name cancels the load, and the callback with it.
  state->openings.push_back(
      {std::string(name), std::string(modulePath), chain, layer, std::move(opened),
       engineFlaws.screenSeconds});
}

void TryShowUIScene(std::string_view name) {
  if (auto screen = find(name)) show(screen);
}
void TryHideUIScene(std::string_view name) {
  std::erase_if(state->openings, [&](const LoadingScreen& opening) { return opening.name == name; });
  if (auto screen = find(name)) hide(screen);
}
void TryCloseUIScene(std::string_view name) {
  std::erase_if(state->openings, [&](const LoadingScreen& opening) { return opening.name == name; });
  if (auto screen = find(name)) close(screen);
}

UIScene FindUISceneByName(std::string_view name) { return findScreen(name); }
// FindUISceneByName also gives hidden screens, this one doesn't.
UIScene OnlyFindActiveUIScene(std::string_view name) {
  auto screen = find(name);
  return screen && screen->shown ? screen->scene : UIScene();
}
bool UIIsOpenByName(std::string_view name) { return bool(OnlyFindActiveUIScene(name)); }

// These calls belong to no screen, so they run even if the one that asked for them has closed.
void PostCallScriptFunction(Callback<> call, int64_t frames) {
  state->calls.push_back(delayedCall(std::move(call), 0, frames));
}

Node SyncLoadUIPrefab(std::string_view prefab, Node parent) {
  if (!parent || isLacking(prefab)) return {};
  // "ui/Cell" becomes "Cell(Clone)". Without a slash, npos + 1 is 0 and the whole name stays.
  return headless::make(str(prefab.substr(prefab.rfind('/') + 1), "(Clone)"), parent);
}
void AddUIEmotion(Node parent, int64_t emotionId) { parent.setSprite(str("emotion ", emotionId)); }

}  // namespace ScriptCallHost

void UILayers::moveTo(std::string_view name, int64_t layer) {
  // Remembered for screens that open later; the loop below moves those that are open now.
  headless::state->movedTo[std::string(name)] = layer;
  for (const auto& screen : headless::state->screens)
    if (screen->name == name) screen->layer = layer;
}

bool UILayers::isAnyOpen(int64_t chain) {
  return std::ranges::any_of(headless::state->screens, [chain](const auto& screen) {
    return screen->chain == chain && screen->shown && !screen->gone();
  });
}

namespace LayerUtils {

int64_t UI() { return Named("UI"); }
int64_t Named(std::string_view name) {
  constexpr std::string_view names[] = {"UI",     "UI_2",   "UI_3",   "UI_4",    "UI3D",
                                        "UI3D_2", "UI3D_3", "UI3D_4", "LocalVFX"};
  // Numbers follow the order of the names from 5 on: "UI" is 5, "UI_2" 6, "UI3D" 9. An unknown
  // name gets 14, one past the last.
  return 5 + (std::ranges::find(names, name) - names);
}
void Set(Node node, int64_t layer) { putOnLayer(widget(node), layer); }

}  // namespace LayerUtils

namespace UIManager {

UIScene FindUISceneByNameInScript(std::string_view name, int64_t chain) {
  auto screen = find(name, &chain);
  return screen ? screen->scene : UIScene();
}
// Opens another screen even if one with this name is there, unlike TryOpenUIScene.
UIScene OpenSceneInScript(
    std::string_view prefab, int64_t chain, std::string_view modulePath, int64_t layer) {
  return sceneOf(headless::open(prefab.substr(prefab.rfind('/') + 1), chain, modulePath, layer));
}
void CloseScene(UIScene scene) {
  if (auto screen = find(scene)) close(screen);
}
// Persistent screens are closed too, which leaveScene() doesn't do.
void CloseAllScene() {
  for (const auto& screen : std::vector(state->screens)) close(screen);
}
void CloseSceneInScript(std::string_view name, int64_t chain) {
  if (auto screen = find(name, &chain)) close(screen);
}
void ShowUIScene(UIScene scene) {
  if (auto screen = find(scene)) show(screen);
}
void HideUIScene(UIScene scene) {
  if (auto screen = find(scene)) hide(screen);
}

void HideAllUIScene(UIScene but, std::string_view butNames) {
  hideForOthers(
      [&](const OpenScreen& screen) { return screen.scene != but && !isAmong(butNames, screen.name); });
}
void HideTopScene(int64_t fromChain, std::string_view butNames) {
  hideForOthers(
      [&](const OpenScreen& screen) { return screen.chain >= fromChain && !isAmong(butNames, screen.name); });
}
void ShowBeHideScene() {
  if (state->isHidingForOthers) return;  // a screen that is being hidden had hidden others: they stay hidden
  // The list is emptied first, because show() erases from it and the scripts it runs may hide
  // others anew.
  for (UIScene scene : std::exchange(state->hiddenForOthers, {}))
    if (auto screen = find(scene)) show(screen);
}

}  // namespace UIManager
}  // namespace layer
