/*
 * Takes a screen through its life: an Opening has the host open the scene and hands its card to
 * the PanelScript, and from then on run() turns the host's steps into showing, drawing, hiding and
 * ending. The lists at the top hold plain pointers that the functions below share; a panel's
 * destructor takes it out of them. Much here depends on how a screen hides: covered by something,
 * away while the player is elsewhere, or for good. In the first two cases its visit goes on, and
 * missed calls can wait until it shows again.
 */
#include "screens/PanelScript.h"

#include <ranges>

#include "config/Chains.h"
#include "core/TemporaryValue.h"
#include "core/Trail.h"
#include "core/elsewhere.h"
#include "core/lookUp.h"
#include "host/GameSceneManager.h"
#include "host/UIManager.h"
#include "screens/AnyChoice.h"
#include "screens/QuickTapGuard.h"
#include "screens/RedrawEvent.h"
#include "screens/VisitListener.h"
#include "screens/hiding.h"
#include "screens/inPlace.h"
#include "screens/loading.h"
#include "screens/reading.h"
#include "screens/tabs.h"

namespace layer {
namespace {

const RedrawEvent givenUp{message::givenUp, RedrawEvent::nextFrame};  // a button may have waited for it
const RedrawEvent heard{message::recordHandled, RedrawEvent::often};  // any record may change what shows

// Head of a linked list that the constructors of PanelClass build. It starts as a constant null,
// so a PanelClass that is a global of another source file can already add itself while the program
// starts.
const PanelClass* newestClass = nullptr;
std::array<OfferedFunction, 0> noFunctions;
std::vector<PanelScript*> shownPanels;       // the latest last
std::vector<PanelScript*> allPanels;         // also hidden
std::vector<PanelScript*> closedPanels;      // deleted in the next frame; their visits haven't ended yet
std::vector<PanelScript*> leavingOnceShown;  // Back() was called while they were hidden
std::vector<UIScene> persistentScreens;
std::vector<VisitListener*> visitListeners;
int64_t panelsMade = 0;
const auto loading = std::make_shared<char>();  // shared by all callbacks that wait for a screen to load

void tellPlace() {  // the player is on the latest screen that is a place of its own
  auto places = shownPanels | std::views::reverse | std::views::filter(&PanelScript::isWindow);
  // 0 can't be mistaken for a panel, as their numbers start at 1.
  message::setPlace(places.empty() ? 0 : places.front()->number());
}

const PanelClass* find(std::string_view modulePath) {
  // The map is built at the first call, so a class that registers later isn't found. If two share
  // a path, the newest wins: the walk meets it first, and emplace() keeps what is there.
  static const auto classes = [] {
    std::unordered_map<std::string_view, const PanelClass*> byPath;
    for (auto panel = newestClass; panel; panel = panel->next) byPath.emplace(panel->modulePath, panel);
    return byPath;
  }();
  return valueAt(classes, modulePath);
}

}  // namespace

std::vector<const PanelClass*> panelClasses() {
  std::vector<const PanelClass*> classes;
  for (auto panel = newestClass; panel; panel = panel->next) classes.push_back(panel);
  return classes;
}

PanelClass::PanelClass(
    std::string_view path, decltype(make) make, const std::type_info& given, decltype(show) show,
    bool takesArgument)
    : module(path, "", "", noFunctions),
      modulePath(path),
      make(make),
      given(given),
      show(show),
      takesArgument(takesArgument),
      next(std::exchange(newestClass, this)) {}

std::unique_ptr<SceneScript> makeSceneScript(std::string_view path, UIScene scene) {
  const PanelClass* panelClass = find(path);
  if (!panelClass) return nullptr;
  auto panel = panelClass->make();
  panel->open(*panelClass, scene);
  return panel;
}

void Opening::open() const {
  if (message::isElsewhere() && !ScriptCallHost::UIIsOpenByName(name)) return;
  if (detours::bringBack(name)) return;
  // Asked before the visit begins anew and handed on as a number; 0 means that there are no
  // earlier choices to restore.
  const uint64_t left = detours::inPlaceOf(name);
  Visits::beginAnew(name);
  tabs::runOpening(name, [this, left] {
    // Loading may outlast this Opening, so the callback carries a copy of it. Its copy of
    // `loading` counts as one screen that still loads, until the callback itself is destroyed.
    auto show = [*this, waits = loading, left](UIScene scene) {
      AnyChoice::noteFirstChoices(scene, [&] { handOver(scene); });
      if (scene && left) AnyChoice::restore(scene, left);
    };
    if (later) ScriptCallHost::TryAsyncOpenUIScene(name, path, chain, std::move(show), layer);
    else show(ScriptCallHost::TryOpenUIScene(name, chain, path, layer));
  });
}
void Opening::openAnother(std::string_view prefab) const {
  handOver(UIManager::OpenSceneInScript(prefab, chain, path, layer));
}
void Opening::handOver(UIScene scene) const {
  if (!scene || !kind) return;
  if (auto panel = dynamic_cast<PanelScript*>(scene.script())) guarded([&] { panel->takeOpening(*this); });
  tabs::hideIfLeft(scene);
}

PanelScript::PanelScript() : number_(++panelsMade) { allPanels.push_back(this); }
PanelScript::~PanelScript() {
  for (auto list : {&shownPanels, &allPanels, &closedPanels, &leavingOnceShown}) std::erase(*list, this);
  std::erase(persistentScreens, scene_);
}
const std::vector<PanelScript*>& PanelScript::showing() { return shownPanels; }
int64_t PanelScript::latestNumber() { return panelsMade; }
// One reference is the global's own. While a callback waits for its screen, the count is at least
// 2.
bool isLoading() { return loading.use_count() > 1; }

void PanelScript::open(const PanelClass& panelClass, UIScene scene) {
  class_ = &panelClass;
  root_ = scene_ = scene;
  // A screen that takes an argument isn't ready until takeOpening() has brought one.
  ready_ = !panelClass.takesArgument;
}

void PanelScript::takeOpening(const Opening& opening) {
  // show() below gets just a pointer to what the card holds, so the types must match before
  // anything of this screen changes.
  if (class_->given != *opening.kind)
    throw std::logic_error(str("the card of ", scene_.name(), " hands over what its screen doesn't take"));
  opened_ = opening;
  QuickTapGuard::beginReading(*this);
  // isWindow() depends on the layer of opened_, so a new card can change what counts as the
  // player's place.
  tellPlace();
  ready_ = true;
  isDrawn_ = false;
  ++timesOpened_;
  // The new handlers go into an empty list. The old ones live on in `before` until this function
  // returns, so they end only after the new ones are set up.
  const auto before = std::exchange(keptFromShow_, {});
  {
    const TemporaryValue now(keeps_, &keptFromShow_);
    guarded([&] { class_->show(*this, opening.given.get()); });
  }
  // Show() may have had the page drawn already; then it isn't drawn twice.
  if (!isDrawn_) redraw();
}

void PanelScript::startShowing() {
  shownPanels.push_back(this);
  QuickTapGuard::beginReading(*this);
  // These may still be the handlers set up on hiding, which put askAgain into missed_ rather than
  // redraw.
  redrawHandlers_.clear();
  if (std::exchange(isAway_, false)) opened_.askAgain();
  {
    const bool wasCovered = std::exchange(isCovered_, false);
    const detours::Change change(
        scene_, wasCovered ? detours::Change::showsUncovered : detours::Change::shows);
    enter();
  }
  redrawsSoon_ = redrawsAfterPause_ = false;
  tellPlace();
  for (const RedrawEvent* followed : RedrawEvent::all())
    redrawHandlers_.push_back(
        eventHub::subscribe(followed->event, [this, when = followed->when](const Value&) {
          if (when == RedrawEvent::asOpened) {
            enableAnew();
            opened_.askAgain();
          }
          (when == RedrawEvent::often ? redrawsAfterPause_ : redrawsSoon_) = true;
        }));
  // The list is taken out first, as calls may go back into it. If the first of three opens another
  // screen that hides this one, the other two wait for the next time it shows.
  for (const auto& call : std::exchange(missed_, {})) {
    if (isShown()) call();
    else missed_.push_back(call);  // one of the calls has led the player on
  }
  // Back() was put off while the screen was hidden. If a call above has hidden it again, its entry
  // stays in the list for the next time.
  if (isShown() && std::erase(leavingOnceShown, this)) Back();
}

// Puts the call off only while the player is elsewhere. While the screen is merely covered, the
// call runs at once.
Callback<> PanelScript::onceBack(Callback<> call) {
  return [this, call] {
    if (isAway_) missed_.push_back(call);
    else call();
  };
}

bool PanelScript::run(SceneStep step, double dt) noexcept {
  Trail trail("screen", class_->modulePath);
  bool used = false;
  guarded([&] {
    switch (step) {
      case SceneStep::awake: build(); break;
      case SceneStep::start: start(); break;
      case SceneStep::enable:
        if (!isShown()) startShowing();
        break;
      case SceneStep::update:
        if (!shownPanels.empty() && this == shownPanels.front())
          reading::addFrame(dt);  // one screen counts the frames for all
        update(dt);
        // Spaces out the drawings that frequent events ask for: with 0.1 s of the pause left, a
        // record waits that long, and the next one up to 0.25 s. After a quiet time the pause is
        // below 0, and the next update draws. Requests for the next frame don't wait.
        redrawPause_ -= dt;
        if (redrawsAfterPause_ && redrawPause_ <= 0) {
          redrawsSoon_ = true;
          redrawPause_ = 0.25;
        }
        // Both flags are cleared before drawing, so a request that comes up while it draws counts
        // for the next update.
        if (std::exchange(redrawsSoon_, false)) {
          redrawsAfterPause_ = false;
          redraw();
        }
        // Red dots are checked about four times a second. With frames of 0.1 s that is every third
        // one, as the sum restarts at 0.
        if ((sinceLook_ += dt) < 0.25) break;
        sinceLook_ = 0;
        if (isOutdated()) redraw();
        lookAgain();
        break;
      case SceneStep::lateUpdate: lateUpdate(); break;
      case SceneStep::secondUpdate:
        if (GameSceneManager::IsLoading()) break;  // the loading screen covers everything
        drawLive();
        secondUpdate();
        break;
      case SceneStep::disable: {
        // isCovered_ is set only while the screen is hidden, so this is a second disable. Unless
        // the player merely goes elsewhere, it falls through to the end of the visit below.
        if (std::exchange(isCovered_, false)) {
          const detours::Change change(scene_, detours::Change::hides);
          isAway_ = isPause() && !isCovered();
          if (isAway_) break;  // something had covered it, and now the player goes elsewhere
        }
        if (!isShown()) {  // it hears this a second time: it has closed
          keptFromShow_.clear();
          const detours::Change change({}, detours::Change::shows);
          const TemporaryValue now(Visits::hidesForGood, true);
          leave();
          forget();
          break;
        }
        const detours::Change change(scene_, detours::Change::hides);
        std::erase(shownPanels, this);
        if (scene_ && isWindow()) reading::noteUncovered();
        tellPlace();
        redrawHandlers_.clear();
        isCovered_ = isCovered();
        isAway_ = isPause() && !isCovered_;
        // Only for a screen that isn't away: one that is asks again anyway in startShowing().
        for (const RedrawEvent* followed : RedrawEvent::all())
          if (opened_.askAgain && !isAway_ && followed->when == RedrawEvent::asOpened)
            redrawHandlers_.push_back(eventHub::subscribe(followed->event, [this](const Value&) {
              missed_.push_back(opened_.askAgain);
            }));  // asks the server once it shows again
        const TemporaryValue now(Visits::hidesForGood, !isCovered_ && !isAway_);
        leave();
        break;
      }
      case SceneStep::destroy: {
        const TemporaryValue now(Visits::hidesForGood, true);
        leave();
        // destroy() runs before forget(), while the handlers of awake() still exist.
        destroy();
        forget();
        break;
      }
      case SceneStep::onEscKeyDown:
        // The first that takes the key ends the chain. A press that the guard refuses counts as
        // used, so it leads nowhere else.
        used = !QuickTapGuard::takesPress(*this) || onEscKeyDown() || pressQuit() || goBack();
        break;
    }
  });
  return used;
}

VisitListener::VisitListener() { visitListeners.push_back(this); }
VisitListener::~VisitListener() { std::erase(visitListeners, this); }
// A copy, so that listeners made during a loop over it don't disturb that loop.
std::vector<VisitListener*> VisitListener::all() { return visitListeners; }
void VisitListener::beginVisit() {
  if (ends_) end();  // it shows again before its last visit has ended
  isVisited_ = true;
}
void VisitListener::noteHidden(bool forGood) { ends_ = forGood; }
void VisitListener::endIfOver() {
  if (ends_) end();
}
void VisitListener::end() {
  // Both flags are cleared ahead of gone(), so it runs once for each visit, even if it leads back
  // here.
  ends_ = false;
  if (std::exchange(isVisited_, false)) guarded([&] { gone(); });
}

static void endFor(PanelScript& panel) { static_cast<SceneScript&>(panel).run(SceneStep::disable, 0); }
static void endClosed() {
  // Ending a visit may close further panels. They land in the emptied list and wait for the next
  // call.
  for (PanelScript* panel : std::exchange(closedPanels, {})) endFor(*panel);
}
void Visits::endHidden() {
  for (PanelScript* panel : std::vector(allPanels)) {
    if (panel->isShown() || std::ranges::count(persistentScreens, panel->scene())) continue;
    UIManager::CloseScene(panel->scene());
    closedPanels.push_back(panel);  // their visits end later: what that opens is meant for the next map
  }
}
void Visits::endWithAccount() {
  for (VisitListener* visited : VisitListener::all()) visited->end();
}
void Visits::end(UIScene screen) {
  const detours::Change change({}, detours::Change::shows);
  for (VisitListener* visited : VisitListener::all()) {
    const auto page = dynamic_cast<Page*>(visited);
    // Climbs from the page to its outermost parent. It ends the visits of the screen and of the
    // pages inside it; a listener that is no page has no node and is passed over.
    Node node = page ? page->root() : Node();
    while (node && node != screen) node = node.parent();
    if (node) visited->end();
  }
}
void Visits::keepOnAllMaps(UIScene screen) {
  screen.setPersistent(true);
  persistentScreens.push_back(screen);
}
void Visits::noteClosing(UIScene screen) {
  if (auto panel = dynamic_cast<PanelScript*>(screen.script())) closedPanels.push_back(panel);
}
void Visits::beginAnew(std::string_view screen) {
  endClosed();
  const UIScene scene = ScriptCallHost::FindUISceneByName(screen);
  const auto panel = scene ? dynamic_cast<PanelScript*>(scene.script()) : nullptr;
  // The old Back() must not close the screen that is about to open, so it is dropped, and the
  // visit that it would have ended ends here.
  if (panel && std::erase(leavingOnceShown, panel)) end(scene);
}

bool PanelScript::goBack() {
  // Without a way back of its own, a tab passes the key on to its host. False tells run() that
  // nobody used it.
  if (back_) return Back(), true;
  PanelScript* host = tabs::hostOf(scene_);
  return host && host->run(SceneStep::onEscKeyDown, 0);
}

WayBack PanelScript::wayBack() {
  if (PanelScript* host = tabs::hostOf(scene_)) return host->wayBack();
  auto asOpened = [this] {
    return opened_.kind ? opened_ : Opening{str(class_->modulePath), scene_.name(), scene_.chain()};
  };
  // Shared by both callbacks: leaving may still fill in the card that the return then opens. Only
  // leaving needs this page; the return works after it is gone.
  const auto again = std::make_shared<Opening>(asOpened());
  auto leave = [=, this] {
    if (!again->kind) *again = asOpened();  // this way was made in enable(), ahead of Show()
    Close();
  };
  return keeping({whileHere(leave), [again] { again->open(); }});
}

Callback<> wayBackFrom(std::string_view screen) {
  const UIScene scene = ScriptCallHost::OnlyFindActiveUIScene(screen);
  const auto panel = scene ? dynamic_cast<PanelScript*>(scene.script()) : nullptr;
  return panel ? panel->back_ : Callback<>();
}

bool PanelScript::isWindow() const {
  const PanelScript* host = tabs::hostOf(scene_);
  // A tab is judged by the quit buttons of its host, but by its own layer and chain.
  return !(host ? host : this)->quits_.empty() &&
         (opened_.layer > 0 || scene_.chain() > Chains::battleInfoScreens);
}

void PanelScript::Close() { detours::close(scene_); }
void PanelScript::Back() {
  if (!isShown() && (isAway_ || isCovered_)) {  // later, as nothing may open over what the player does now
    leavingOnceShown.push_back(this);
    return;
  }
  // Taken out before Close(), so that it runs once, and only after this screen has closed.
  auto back = std::exchange(back_, {});
  Close();
  back();
}
void PanelScript::Hide() {
  if (isAway_) return Close();  // hidden, it would come back with the other screens
  // Must be asked before HideUIScene(), which changes the answer.
  const bool isHidden = !isShown();
  UIManager::HideUIScene(scene_);
  if (isHidden) Visits::end(scene_);  // if it was covered, its visit hasn't ended by hiding
}

}  // namespace layer
