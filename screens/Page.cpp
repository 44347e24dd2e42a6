#include "screens/Page.h"

#include <cmath>
#include <map>
#include <set>

#include "core/ModuleState.h"
#include "core/TemporaryValue.h"
#include "core/Trail.h"
#include "core/elsewhere.h"
#include "core/print.h"
#include "core/timer.h"
#include "host/GameSceneManager.h"
#include "host/Screens.h"
#include "host/Texts.h"
#include "screens/QuickTapGuard.h"
#include "screens/RowCells.h"
#include "screens/Screen.h"
#include "screens/VisitListener.h"
#include "screens/newDay.h"
#include "screens/restingButtons.h"

namespace layer {

Control::Control(std::string_view path) : path(path) {}
Control::Control(const Control&) = default;
Control::Control(Control&&) noexcept = default;
Control& Control::operator=(const Control&) = default;
Control& Control::operator=(Control&&) noexcept = default;
Control::~Control() = default;
void Control::add(Trait& trait) { traits.push_back(std::move(trait)); }

Controls::Controls() = default;
Controls::Controls(std::initializer_list<Control> controls) : vector(controls) {}
Controls::Controls(const Controls&) = default;
Controls::Controls(Controls&&) noexcept = default;
Controls& Controls::operator=(const Controls&) = default;
Controls& Controls::operator=(Controls&&) noexcept = default;
Controls::~Controls() = default;

void releaseWithPage(Node place) {
  for (Node node = place; node; node = node.parent())
    if (auto page = dynamic_cast<Page*>(UIScene(node.key()).script()))
      return void(page->cells_->places.insert(place.key()));
}

Page::Page() : cells_(std::make_shared<RowCells>()) {}

Page::Page(Page& owner, std::string_view path) : owner_(&owner), path_(path) {
  owner.pages_.push_back(this);
  if (owner.built_) root_ = owner.child(path);
}

Page::~Page() {
  if (owner_) std::erase(owner_->pages_, this);
  for (Page* page : pages_) page->owner_ = nullptr;
}

namespace {

// The parts of a page that are hidden: the rows of what lies inside aren't drawn.
struct HiddenParts {
  std::vector<std::string_view> parts;
  bool includes(std::string_view path) const {
    return std::ranges::any_of(parts, [&](std::string_view part) {
      return path.starts_with(part) &&
             (part.empty() || path.size() == part.size() || path[part.size()] == '/');
    });
  }
};

bool isSeen(Node node) { return node && node.isActiveSelf(); }  // a widget that the prefab lacks isn't seen

Node nearestPart(Node root, std::string_view path) {  // the innermost part around that path that exists
  const auto slash = path.rfind('/');
  if (slash == path.npos) return root;
  const Node above = root.child(path.substr(0, slash));
  return above ? above : nearestPart(root, path.substr(0, slash));
}

}  // namespace

void Page::build() {
  if (std::exchange(built_, true)) return;
  HiddenParts lacking;
  for (Control& control : controls()) {
    // Some engines throw if there is no such node.
    const Node node = guarded([&] { return child(control.path); });
    if (!node && !lacking.includes(control.path)) {
      printError(str("the prefab lacks ", name(), "/", control.path));
      lacking.parts.push_back(control.path);
    }
    // Gates first: they may hide the widget, and then the row's other traits aren't drawn.
    std::ranges::stable_partition(control.traits, &Trait::isGate);
    for (Trait& trait : control.traits) {
      if (trait.bind) runRow({node, control.path, std::move(trait.bind)});
      if (trait.red) {
        trait.draw = [this, dot = dots_.size()](Node) { dots_[dot].draw(); };
        dots_.push_back({node, std::move(trait.red)});
      }
      hasLive_ = hasLive_ || trait.isLive;
      if (trait.draw)
        draws_.push_back(
            {node, control.path, std::move(trait.draw), trait.isGate, trait.isLive,
             std::make_shared<RowCells>()});
      if (trait.hide) hides_.push_back({node, control.path, std::move(trait.hide)});
      if (trait.quit)  // the back key leads out also if the prefab lacks the button
        quits_.push_back(
            {node ? node : nearestPart(root_, control.path), control.path,
             [quit = std::move(trait.quit)](Node) { quit(); }});
    }
  }
  for (Page* page : pages_) {
    guarded([&] {
      page->root_ = child(page->path_);
      if (page->root_) page->root_.setActive(page->on_);
    });
  }
  const TemporaryValue now(keeps_, &keptFromAwake_);
  guarded([&] { awake(); });
}

void Page::turnOn(bool on) {
  on_ = on;
  if (!owner_ || !owner_->built_ || !root_) return;
  root_.setActive(on);
  if (on) {
    if (owner_->shown_) enter();
    return;
  }
  const TemporaryValue now(Visits::hidesForGood, true);
  leave();
}

static bool newDay = false;  // while enable() runs again because of a new day
bool isNewDay() { return newDay; }

void Page::enter() {
  // The outermost page whose enter() is running. It is drawn with all that it holds once every enable() has
  // run.
  static const Page* appearing = nullptr;
  if (shown_ || !root_) return;
  const Page* owner = owner_;
  while (owner && owner != appearing) owner = owner->owner_;
  const Page* before = owner ? appearing : std::exchange(appearing, this);
  const message::Anywhere appears;
  shown_ = true;
  if (auto visited = dynamic_cast<VisitListener*>(this)) visited->beginVisit();
  build();
  isDrawn_ = false;
  guarded([&] {
    const TemporaryValue now(newDay, false);
    const TemporaryValue keeps(keeps_, &kept_);
    enable();
  });
  for (Page* page : std::vector(pages_))
    if (page->on_) page->enter();
  if (owner) return;
  appearing = before;
  auto drawRest = [](auto& drawRest, Page& page) -> void {
    if (!page.isDrawn_) return page.redraw();
    for (Page* part : std::vector(page.pages_))
      if (part->shown_) drawRest(drawRest, *part);
  };
  drawRest(drawRest, *this);
}

void Page::leave() {
  const auto visited = dynamic_cast<VisitListener*>(this);
  if (!shown_) {
    if (!Visits::hidesForGood) return;
    for (Page* page : std::vector(pages_)) page->leave();
    if (visited) visited->end();
    return;
  }
  shown_ = false;
  if (visited) visited->noteHidden(Visits::hidesForGood);
  for (Page* page : std::vector(pages_)) page->leave();
  for (const Step& step : hides_) runRow(step);
  for (const Step& step : draws_) step.cells->release();
  if (cells_) cells_->release();
  std::exchange(kept_, {}).clear();  // the end of a subscription may show this page again
  guarded([&] { disable(); });       // last, as others that it tells may show this page again
  if (visited) visited->endIfOver();
}

void Page::enableAnew() {
  if (!shown_) return;
  const Subscription covered = detours::keepCovered();
  std::exchange(kept_, {}).clear();  // the end of a subscription may add another
  guarded([&] {
    const TemporaryValue now(newDay, true);
    const TemporaryValue keeps(keeps_, &kept_);
    enable();
  });
  for (Page* page : std::vector(pages_)) page->enableAnew();
}

void Page::forget() {
  keptFromAwake_.clear();
  for (Page* page : pages_) page->forget();
}

void Page::redraw() {
  if (!shown_ || !ready()) return;
  isDrawn_ = true;
  // What drawing opens belongs to this screen, even if it is an answer for elsewhere that makes it draw.
  const message::Anywhere shows;
  HiddenParts hidden;
  for (const Step& step : draws_) {
    if (hidden.includes(step.path)) continue;
    const TemporaryValue now(isDrawing_, true);
    drawRow(step);
    if (step.isGate && !isSeen(step.node)) hidden.parts.push_back(step.path);
  }
  for (Page* page : std::vector(pages_)) page->redraw();
}

void Page::drawLive() {
  if (!shown_ || !ready()) return;
  HiddenParts hidden;
  for (size_t i = 0; hasLive_ && i < draws_.size(); ++i) {
    const Step& step = draws_[i];
    if (hidden.includes(step.path)) continue;
    const bool before = isSeen(step.node);
    if (step.isLive) {
      const TemporaryValue now(isDrawing_, true);
      drawRow(step);
    }
    const bool after = isSeen(step.node);
    // The part shows only now: its rows haven't been drawn.
    if (step.isGate && after && !before) return redraw();
    if (step.isGate && !after) hidden.parts.push_back(step.path);
  }
  for (Page* page : std::vector(pages_)) page->drawLive();
}

void Page::RedDot::draw() {
  drawn.reset();
  drawn = isRed();
  node.setRedPoint(*drawn);
}
bool Page::RedDot::isOutdated() const {
  if (!drawn || !node || !node.isActive()) return false;
  try {
    return isRed() != *drawn;
  } catch (...) {
    return true;  // drawing it will log the error
  }
}
bool Page::isOutdated() const {
  return std::ranges::any_of(dots_, &RedDot::isOutdated) ||
         std::ranges::any_of(pages_, [](const Page* page) { return page->shown_ && page->isOutdated(); });
}

bool Page::pressQuit() {
  if (std::any_of(
          pages_.rbegin(), pages_.rend(), [](Page* page) { return page->shown_ && page->pressQuit(); }))
    return true;
  const Step* innermost = nullptr;
  auto depth = [](const Step& step) { return std::ranges::count(step.path, '/'); };
  for (const Step& step : quits_)  // of several buttons at the same depth the first row has it
    if (step.node && step.node.isActive() && (!innermost || depth(step) > depth(*innermost)))
      innermost = &step;
  if (!innermost) return false;
  if (!rests(innermost->node)) runRow(Step(*innermost));  // a copy, as the press may delete this page
  return true;
}

WayBack Page::wayBack() { return owner_ ? owner_->wayBack() : WayBack(); }

std::string Page::name() const { return owner_ ? str(owner_->name(), "/", path_) : root_.name(); }

void Page::runRow(const Step& step) const {
  if (!step.node) return;  // the prefab lacks it
  try {
    step.run(step.node);
  } catch (...) {
    const std::string row = str(name(), "/", step.path);
    Trail trail("row", row);
    logHandlerFailure();
  }
}

void Page::drawRow(const Step& step) const {
  const RowCells::Drawing now(step.cells, RowCells::Drawing::all);
  runRow(step);
}

Trait Page::label(std::string_view key) {
  return {.bind = [key = std::string(key)](Node node) { node.setText(ScriptCallHost::phrase(key)); }};
}

Trait Page::hidden() {
  return {.bind = [](Node node) { node.setActive(false); }};
}

Trait Page::arrows(std::string_view up, std::string_view down) {
  return {.bind = [this, up = std::string(up), down = std::string(down)](Node list) {
    list.setScrollArrows(child(up), child(down));
  }};
}

Trait Page::pressed(Function<void()> handler, bool leadsOut) {
  const auto press = [this, handler](Node node) {
    Page* screen = this;
    while (screen->owner_) screen = screen->owner_;
    if (onlyCounts(node) || QuickTapGuard::takesPress(*screen)) handler();
  };
  return {
      .bind =
          [press = whileHere(press)](Node node) {
            node.onPress([press, node] {
              if (!rests(node)) press(node);
            });
          },
      .quit = leadsOut ? handler : nullptr};
}

void Page::drawToggle(Node toggle, bool isOn, Function<void(bool)> listener) {
  toggle.clearToggleListeners();
  toggle.setOn(isOn);
  toggle.onToggle(byPlayer(listener));
}

namespace {

// Logs what the engine does otherwise than host/README.md asks for, once for each node.
ModuleState<std::set<std::string>> complaints;
void complain(Node node, std::string_view flaw) {
  std::string complaint = str("the engine ", flaw, " ", node.name(), ": see host/README.md");
  if (complaints->insert(complaint).second) printError(complaint);
}

// Checks that the engine tells of a toggle in the frame in which the layer turns it. If it does so later,
// that counts as the player's tap.
struct Heard {
  bool isOn = false;                        // as in the prefab
  std::optional<double> unheardSince = {};  // since when the toggle is turned, without a word of the engine

  void noteState(bool isOnNow) {
    if (isOnNow == isOn) unheardSince.reset();
    else if (!unheardSince) unheardSince = timer::time();
  }
  void noteTurn(Node toggle, bool isOnNow) {
    isOn = isOnNow;
    if (const auto since = std::exchange(unheardSince, {}); since && *since < timer::time())
      complain(toggle, "tells only in a later frame that it has turned");
  }
};

}  // namespace

Trait Page::toggled(Function<void(bool)> listener) {
  const auto heard = std::make_shared<Heard>();
  return {
      .bind =
          [heard, listener = byPlayer(listener)](Node node) {
            node.onToggle([=](bool on) {
              heard->noteTurn(node, on);
              listener(on);
            });
          },
      .draw = [heard](Node node) { heard->noteState(node.isOn()); }};
}

Trait Page::slid(Function<void(double)> listener) {
  return {.bind = [listener = byPlayer(listener)](Node node) { node.onSlide(listener); }};
}

Trait Page::chosen(Function<void(int64_t)> listener) {
  return {.bind = [listener = byPlayer(listener)](Node node) { node.onChoose(listener); }};
}

Trait Page::typed(int64_t mostLetters) {
  return typing([] {}, mostLetters);
}

Trait Page::typing(Function<void()> listener, int64_t mostLetters) {
  return {.bind = [=, listener = byPlayer(listener)](Node node) {
    node.onType([listener](const std::string&) { listener(); }, mostLetters);
  }};
}

Trait Page::listed(Function<int64_t()> count, Function<void(Node, int64_t)> draw) {
  const auto shown = std::make_shared<std::map<int64_t, Node>>();
  const Function<void(Node, int64_t)> fill = [this, draw](Node row, int64_t index) {
    const TemporaryValue now(isDrawing_, true);
    draw(row, index);
  };
  return {.draw = [count, fill = whileHere(fill), shown](Node node) {
    const int64_t all = count();
    std::vector<Node> gone;
    for (auto row = shown->lower_bound(all); row != shown->end(); row = shown->erase(row))
      gone.push_back(row->second);
    clearCellsOn(gone);
    node.setRows(all, [=, cells = RowCells::drawn()](Node row, int64_t index) {
      // Some rows are filled only once they scroll into view.
      const RowCells::Drawing now(cells, RowCells::Drawing::listed);
      (*shown)[index] = row;
      fill(row, index);
    });
    if (all > 0 && shown->empty()) complain(node, "fills no row before setRows returns, of");
  }};
}

namespace {

// What the trait countsDown() counts.
struct Count {
  int64_t showing = 0;  // how often its screen had been opened when this count began
  double asked = 0;     // what secondsLeft() had answered then
  double end = 0;       // when it ends
  bool runs = false;    // it counts, and hasn't told yet that the time is up

  double left(int64_t nowShowing, double seconds) {
    const double now = timer::time();
    const bool goesOn = showing == nowShowing && asked == seconds;
    // Rounded, as a difference of two times isn't exact.
    if (goesOn) return std::round((end - now) * 1024) / 1024;
    const bool hasEnded = showing == nowShowing && seconds <= 0 && runs && end <= now;
    showing = nowShowing;
    asked = seconds;
    if (!hasEnded) {
      end = now + seconds;
      runs = false;
    }
    return seconds;
  }
};

}  // namespace

Trait Page::counting(std::string textKey, Function<double()> secondsLeft, Node::Timer timer, Callback<> end) {
  const auto count = std::make_shared<Count>();
  const Callback<> ended = [count, end] {
    if (GameSceneManager::IsLoading()) return;  // then the screen closes with the old map, or is drawn again
    if (std::exchange(count->runs, false)) end();
  };
  auto draw = [=, this](Node node) {
    const std::string text = ScriptCallHost::phrase(textKey);
    if (const double left = count->left(timesOpened(), secondsLeft()); left > 0) {
      count->runs = true;
      return node.countDown(text, left, timer, ended);
    }
    node.stopCountDown();
    node.setText(ScriptCallHost::GetStringWithParams(text, "00", "00", "00"));
    // The time was up while the widget was hidden.
    if (count->runs) ScriptCallHost::PostCallScriptFunction(ended);
  };
  return {.draw = draw, .hide = [](Node node) { node.stopCountDown(); }};
}

}  // namespace layer
