/*
 * Builds the widgets of a page from its table and passes showing, hiding and drawing down a tree
 * of pages. Binding happens once, when a page first enters; its draw and hide steps are stored for
 * later. Owner and pages only point to each other, so the destructor unties both sides.
 */
#include "CommonClass/Page.h"
#include "host/Texts.h"

Page::Page(Page& owner, std::string_view path) : owner_(&owner), path_(path) {
  owner.pages_.push_back(this);
  // A built owner won't go through its pages again, so the root is looked up here.
  if (owner.built_) root_ = owner.child(path);
}

Page::~Page() {
  if (owner_) std::erase(owner_->pages_, this);
  // Pages that outlive their owner must not reach into its list when they are destroyed.
  for (Page* page : pages_) page->owner_ = nullptr;
}

void Page::build() {
  if (std::exchange(built_, true)) return;
  for (Control& control : controls()) {
    Node node = child(control.path);
    for (Trait& trait : control.traits) {
      if (trait.bind) guarded([&] { trait.bind(node); });
      if (trait.draw) draws_.push_back({node, std::move(trait.draw)});
      if (trait.hide) hides_.push_back({node, std::move(trait.hide)});
    }
  }
  // Before awake(), which may already turn pages on or off and needs their roots.
  for (Page* page : pages_) {
    page->root_ = child(page->path_);
    page->root_.setActive(page->on_);
  }
  guarded([&] { awake(); });
}

// Until the owner is built this only notes the wish, and build() applies it. Under a built but
// hidden owner the node is set active, but enter() waits for the owner.
void Page::turn(bool on) {
  on_ = on;
  if (!owner_ || !owner_->built_) return;
  root_.setActive(on);
  if (!on) leave();
  else if (owner_->shown_) enter();
}

void Page::enter() {
  if (shown_) return;
  shown_ = true;
  build();
  drawnNow_ = false;
  guarded([&] { enable(); });
  // Goes through a copy, because a handler may add pages to the list meanwhile.
  for (Page* page : std::vector(pages_))
    if (page->on_) page->enter();
  // Skipped if enable() has already led to a redraw.
  if (!drawnNow_) redraw();
}

void Page::leave() {
  if (!shown_) return;
  shown_ = false;
  for (Page* page : std::vector(pages_)) page->leave();
  for (const Step& step : hides_) guarded([&] { step.run(step.node); });
  // Before disable(): if that shows the page again, clearing afterwards would drop the
  // subscriptions enable() has just kept.
  kept_.clear();
  guarded([&] { disable(); });  // last: it may tell others, and they may show this again
}

// A page that is hidden or not ready skips its own pages too.
void Page::redraw() {
  if (!shown_ || !ready()) return;
  drawnNow_ = true;
  for (const Step& step : draws_) guarded([&] { step.run(step.node); });
  for (Page* page : std::vector(pages_)) page->redraw();
}

Trait Page::label(std::string_view key) {
  return {.bind = [key = std::string(key)](Node node) { node.setText(ScriptCallHost::String(key)); }};
}

Trait Page::hidden() {
  return {.bind = [](Node node) { node.setActive(false); }};
}

Trait Page::pressed(std::function<void()> handler) {
  return {.bind = [handler = whileHere(handler)](Node node) { node.onPress(handler); }};
}

Trait Page::toggled(std::function<void(bool)> listener) {
  return {.bind = [listener = whileHere(listener)](Node node) { node.onToggle(listener); }};
}

Trait Page::slid(std::function<void(double)> listener) {
  return {.bind = [listener = whileHere(listener)](Node node) { node.onSlide(listener); }};
}

Trait Page::chosen(std::function<void(int64_t)> listener) {
  return {.bind = [listener = whileHere(listener)](Node node) { node.onChoose(listener); }};
}

Trait Page::typed(int64_t mostLetters) {
  // The empty listener is there so that onType() still receives the limit.
  return typing([](const std::string&) {}, mostLetters);
}

Trait Page::typing(std::function<void(const std::string&)> listener, int64_t mostLetters) {
  return {.bind = [=, listener = whileHere(listener)](Node node) { node.onType(listener, mostLetters); }};
}

Trait Page::listed(std::function<int64_t()> count, std::function<void(Node, int64_t)> fill) {
  // The count is asked anew at each draw.
  return {.draw = [count, fill = whileHere(fill)](Node node) { node.setRows(count(), fill); }};
}
