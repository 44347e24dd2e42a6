/*
 * Plays the part of the engine's tree of interface objects. Widgets live in numbered slots, and a
 * Node is merely a key of slot and generation that no longer fits once its widget is dropped.
 * Node's methods look the widget up, write its fields and count real changes. Countdowns,
 * typewriters and animations wait in one list, which updateWidgets() moves on. Handlers may
 * destroy widgets or change lists, so much of the code copies what it needs before calling them
 * and looks nodes up again afterwards.
 */
#include "headless/Widgets.h"

#include "core/ModuleState.h"
#include "core/Tap.h"
#include "core/textAndNumbers.h"
#include "headless/Captions.h"
#include "headless/DrawingFaults.h"
#include "headless/EngineFlaws.h"
#include "headless/Frame.h"
#include "headless/Prefabs.h"
#include "host/Heads.h"
#include "host/ItemCells.h"
#include "host/MenuEntries.h"
#include "host/Texts.h"
#include "host/Titles.h"
#include "host/UITouchRotate.h"

namespace layer {

using headless::Widget;
using headless::widget;

namespace headless {
namespace {

constexpr double animationSeconds = 1;

// Something on a node that goes on for a while.
struct TimedChange {
  enum Kind { countDown, typewriter, animation } kind;
  Node node;
  // Seconds until the end. A long frame can take it below 0.
  double left;
  Callback<> end = {};
  std::string format = {};
  Node::Timer timer = Node::Timer::minutes;
  int64_t frame = frameNumber();  // the frame in which it began
};

struct WidgetSlot {
  // Begins at 1, so that a key of 0 can mean an empty node: the first widget of slot 0 has the key
  // 1 << 32.
  uint32_t generation = 1;
  std::unique_ptr<Widget> widget;
};

struct State {
  std::vector<WidgetSlot> slots;
  // Indexes of the slots without a widget. The one freed last is used first.
  std::vector<uint32_t> free;
  std::vector<TimedChange> running;
  int64_t changes = 0;
  Widget none;  // stands for an empty node
};
ModuleState<State> state;

// Sets a value of a widget, and counts that as a change only if it was another one.
template <class T>
void set(T& field, std::type_identity_t<T> value) {
  if (field == value) return;
  field = std::move(value);
  ++state->changes;
}

void showPicture(Widget& image, std::string_view path) {
  image.isImage = true;
  set(image.itemIcon, 0);
  set(image.image, judgedPicture(image, path));
}

// The lower half of the key is the slot, the upper half its generation. Returns null for an empty
// node and for one whose widget was dropped, even if the slot holds a new widget by now.
Widget* findWidget(Node node) {
  auto index = static_cast<uint32_t>(node.key());
  auto generation = static_cast<uint32_t>(node.key() >> 32);
  if (index >= state->slots.size() || state->slots[index].generation != generation) return nullptr;
  return state->slots[index].widget.get();
}

Widget& make(std::string_view name, Widget* parent) {
  if (state->free.empty()) {
    state->free.push_back(static_cast<uint32_t>(state->slots.size()));
    state->slots.emplace_back();
  }
  uint32_t index = state->free.back();
  state->free.pop_back();
  // Taken only after the vector may have grown, since growing moves the slots. The widgets stay
  // where they are, each in its own allocation, so pointers to parents and children remain valid.
  WidgetSlot& slot = state->slots[index];
  slot.widget = std::make_unique<Widget>();
  slot.widget->node = Node(uint64_t{slot.generation} << 32 | index);
  slot.widget->name = name;
  slot.widget->parent = parent;
  if (parent) parent->children.push_back(slot.widget.get());
  ++state->changes;
  return *slot.widget;
}

// Walks from the new parent up to the root. A loop in the tree would keep screenOf() and the other
// walks from ending. The widget itself as its parent is refused, too.
void refuseInside(const Widget& widget, const Widget& parent) {
  for (const Widget* above = &parent; above; above = above->parent)
    if (above == &widget) throw std::logic_error(widget.name + " can't stand under itself");
}

// Takes the widget from its parent. It searches from the end, where most of them stand.
void leaveParent(Widget& widget) {
  if (!widget.parent) return;
  auto& siblings = widget.parent->children;
  auto found = std::find(siblings.rbegin(), siblings.rend(), &widget);
  // The base of a reverse iterator lies one place further on. For the second of three siblings
  // found.base() is the third, so next() is needed to erase the right one.
  if (found != siblings.rend()) siblings.erase(std::next(found).base());
}

void drop(Widget& widget) {
  // Must come first, while the widget still has its parent and its children.
  if (prefabs::gathers) prefabs::learn(widget);
  ++state->changes;
  leaveParent(widget);
  while (!widget.children.empty()) drop(*widget.children.back());
  // Each child has taken itself from `children` by now, which is what ends the loop above. From
  // here the widget's own slot is freed.
  auto index = static_cast<uint32_t>(widget.node.key());
  WidgetSlot& slot = state->slots[index];
  // Makes all nodes that still point here stale before the slot can be used again.
  ++slot.generation;
  state->free.push_back(index);
  slot.widget.reset();
}

Widget* childNamed(const Widget& parent, std::string_view name) {
  for (Widget* child : parent.children)
    if (child->name == name) return child;
  return nullptr;
}

// Splits a path at its slashes and lets `step` find each part: `a/b` asks for `a` under `from`,
// then for `b` under the result. An empty path gives `from` itself, and a null from `step` ends
// the walk with null.
template <class Step>
Widget* followPath(Widget* from, std::string_view path, Step step) {
  while (from && !path.empty()) {
    auto slash = path.find('/');
    from = step(*from, path.substr(0, slash));
    path.remove_prefix(slash == path.npos ? path.size() : slash + 1);
  }
  return from;
}

// Visits the widget and then everything below it. `use` must not add or remove widgets, since the
// lists of children are walked in place.
template <class Use>
void each(Widget& from, const Use& use) {
  use(from);
  for (Widget* child : from.children) each(*child, use);
}

template <class T>
T& valueOrNew(std::optional<T>& part) {
  return part ? *part : part.emplace();
}

template <class T>
void tellListeners(std::vector<Callback<T>> listeners, std::type_identity_t<T> value) {
  // The list is the function's own copy, so a listener may add or clear listeners, or destroy the
  // widget, without disturbing the loop.
  for (const auto& listener : listeners) listener(value);
}

// Turns a toggle and tells its listeners, but only if it changes. When one goes on, the others of
// its group in the same tree go off first, so their listeners hear of it before its own.
void turnToggle(Widget& widget, bool on) {
  auto& toggle = valueOrNew(widget.toggle);
  if (toggle.on == on) return;
  set(toggle.on, on);
  // The listeners of the other toggles may destroy this widget, so from here on it is found again
  // by its node.
  Node node = widget.node;
  if (on && toggle.group) {
    std::vector<Node> others;
    Widget* root = &widget;
    while (root->parent) root = root->parent;
    // Only gathers. Turning the others off in here would run listeners while the tree is being
    // walked.
    each(*root, [&](Widget& other) {
      if (&other != &widget && other.toggle && other.toggle->on && other.toggle->group == toggle.group)
        others.push_back(other.node);
    });
    for (Node other : others)
      if (Widget* there = findWidget(other)) turnToggle(*there, false);
  }
  if (Widget* there = findWidget(node)) tellListeners(there->toggle->listeners, on);
}

// A node has at most one change of each kind. A new one replaces the old, whose `end` is then not
// called.
void startChange(TimedChange change) {
  std::erase_if(state->running, [&](const TimedChange& other) {
    return other.node == change.node && other.kind == change.kind;
  });
  state->running.push_back(std::move(change));
}
bool isRunning(Node node, TimedChange::Kind kind) {
  return std::ranges::any_of(
      state->running, [&](const TimedChange& other) { return other.node == node && other.kind == kind; });
}

void writeTimeLeft(const TimedChange& timer) {
  // After a long frame `left` is below 0.
  const int64_t seconds = std::max<int64_t>(math::ceil(timer.left), 0);
  auto write = [&](const auto&... parts) {
    set(widget(timer.node).text, ScriptCallHost::GetStringWithParams(timer.format, parts...));
  };
  switch (timer.timer) {
    case Node::Timer::seconds: return write(seconds);
    // Minutes aren't limited to 59: 3725 seconds give 62 and 5 here, but 1, 2 and 5 with hours.
    case Node::Timer::minutes: return write(twoDigits(seconds / 60), twoDigits(seconds % 60));
    case Node::Timer::hours:
      return write(twoDigits(seconds / 3600), twoDigits(seconds / 60 % 60), twoDigits(seconds % 60));
  }
}

bool isLacking(const Widget& parent, std::string_view name) {
  // Spares building the path of the node when no flaw asks for it.
  if (engineFlaws.missingNodes.empty() && !engineFlaws.lacksOneIn) return false;
  return headless::isLacking(str(prefabs::placeOf(parent), '/', name));
}

// A player never sees more rows at once.
constexpr int64_t mostRows = 200;

// A row is a child whose name is its index. It is made when the index is first needed and reused
// later.
Node rowOf(Node list, int64_t index) {
  const std::string name = str(index);
  const Node there = find(list, name);
  return there ? there : make(name, &widget(list)).node;
}
// Gives each row that exists the number of the next one, and the last the first: engines reuse rows in any
// order.
void turnRows(Node list, int64_t first, int64_t end) {
  // All rows are gathered before the first gets its new name, because find() goes by the names.
  // Rows 0, 1 and 2 become 1, 2 and 0.
  std::vector<Node> rows;
  for (int64_t i = first; i < end; ++i)
    if (Node row = find(list, str(i))) rows.push_back(row);
  for (size_t i = 0; i < rows.size(); ++i) widget(rows[i]).name = str(first + int64_t((i + 1) % rows.size()));
}

void fillRows(Widget& list) {
  // A copy, because `fill` may call setRows() on the same list and so replace the original during
  // the loop.
  auto rows = *list.rows;
  Node node = list.node;
  // With 500 rows and `first` at 100, the rows from 100 to 299 are filled.
  const int64_t end = std::min(rows.count, rows.first + mostRows);
  if (engineFlaws.reusesRows) turnRows(node, rows.first, end);
  for (int64_t i = rows.first; i < end; ++i) rows.fill(rowOf(node, i), i);
}

void giveBackCells(const Widget& widget) {
  for (const Widget* child : std::vector(widget.children)) {
    giveBackCells(*child);
    ScriptCallHost::ReleaseItem(child->node);  // does nothing if it is no item cell
  }
}
// Destroys the rows from `from` on, the last one first.
void dropRows(Node list, int64_t from, int64_t end) {
  while (end-- > from)
    if (Node row = find(list, str(end))) {
      // Cells go back before the row is destroyed; otherwise they would be dropped along with it.
      giveBackCells(widget(row));
      row.destroy();
    }
}

}  // namespace

const Widget& screenOf(const Widget& part) { return part.parent ? screenOf(*part.parent) : part; }
Widget& widget(Node node) {
  if (Widget* there = findWidget(node)) return *there;
  if (node.key()) throw std::logic_error("this node is gone");
  state->none = {};
  state->none.active = false;
  return state->none;
}

Node make(std::string_view name, Node parent) {
  Widget& made = make(name, parent.key() ? &widget(parent) : nullptr);
  // The name up to the first bracket: `Row(Clone)` gives `Row`, and a name without one stays
  // whole.
  made.prefab = name.substr(0, name.find('('));
  return made.node;
}

// Unlike Node::child() this makes nothing. It returns an empty node if any part of the path is
// missing or `under` is gone.
Node find(Node under, std::string_view path) {
  Widget* found = followPath(findWidget(under), path, childNamed);
  return found ? found->node : Node();
}

static void tapToggle(Widget& widget) {
  bool on = widget.toggle->on;
  // A tap can't turn off the toggle that is on in a group; that happens when another one goes on.
  if (!on || !widget.toggle->group) turnToggle(widget, !on);
}

void tap(Widget& control, std::string path) {
  const Tap tap(control.node, std::move(path));
  // Copied before the toggle turns, since its listeners may destroy the control or give it another
  // handler. The handler runs last and so finds the new state.
  const auto handler = control.press;
  if (control.toggle) tapToggle(control);
  handler();
}

void hold(Widget& button, bool held) { button.hold(held); }

bool type(Widget& widget, std::string_view text) {
  // Copied, because the listener may replace the widget's input while it runs.
  auto input = *widget.input;
  size_t end = 0;
  // Counts only bytes that begin a UTF-8 character, so none is cut in half. With a limit of 1,
  // `né` stops at byte 1, where the second letter begins. A limit of 0 lets everything through.
  for (int64_t letters = 0; end < text.size(); ++end)
    if ((text[end] & 0xC0) != 0x80 && letters++ == input.mostLetters && input.mostLetters) break;
  widget.text = text.substr(0, end);
  input.typed(std::string(text.substr(0, end)));  // the listener may shorten the text, too
  // False only if what remains is a shorter beginning of the text, such as `abc` of `abcdef`. An
  // emptied field, or one in which the listener wrote something else, counts as accepted.
  return widget.text.empty() || widget.text == text || !text.starts_with(widget.text);
}

int64_t changeCount() { return state->changes; }
int64_t widgetCount() { return std::ssize(state->slots) - std::ssize(state->free); }

void updateWidgets(double dt) {
  state->none = {};
  // Handlers are gathered here and called after the loop, because they may start or stop changes
  // in the very list that erase_if() is working on.
  std::vector<Callback<>> ended;
  std::erase_if(state->running, [&](TimedChange& change) {
    // The node had a widget that is gone now, so the change goes without calling its `end`. An
    // empty node has key 0, and its changes run on.
    if (change.node.key() && !change.node) return true;
    if (change.kind == TimedChange::animation && change.node && !change.node.isActive())
      return true;  // the animation of a hidden node never ends
    const bool counts = change.kind == TimedChange::countDown;
    if (counts && change.frame == frameNumber())
      return false;  // a countdown begins with the frame after that
    change.left -= dt;
    if (counts) writeTimeLeft(change);
    if (change.left > 0) return false;
    ended.push_back(change.end);
    return true;
  });
  for (const auto& end : ended) end();
}

}  // namespace headless

using namespace headless;

// True only while the widget exists. A node with a key other than 0 can still be false here.
Node::operator bool() const { return findWidget(*this); }

// Makes the parts of the path that don't exist yet, so `a/b` on a bare node adds two widgets.
// Where a flaw says that a part is lacking, nothing is made and the result is an empty node.
Node Node::child(std::string_view path) const {
  if (!key_) return {};
  Widget& self = widget(*this);
  Widget* found = followPath(&self, path, [](Widget& parent, std::string_view name) {
    Widget* there = childNamed(parent, name);
    if (there || isLacking(parent, name)) return there;
    return &make(name, &parent);
  });
  return found ? found->node : Node();
}
bool Node::hasChild(std::string_view path) const { return bool(find(*this, path)); }
std::vector<Node> Node::children() const {
  widget(*this).holdsCopies = true;  // who asks for all children mostly fills copies of a template
  std::vector<Node> nodes;
  for (Widget* child : widget(*this).children) nodes.push_back(child->node);
  return nodes;
}
Node Node::parent() const {
  Widget* parent = widget(*this).parent;
  return parent ? parent->node : Node();
}
std::string Node::name() const { return widget(*this).name; }
void Node::setName(std::string_view name) const { set(widget(*this).name, std::string(name)); }

void Node::setParent(Node parent) const {
  if (!key_) return;
  Widget& self = widget(*this);
  // Without a new parent the widget lives on as the root of its own tree.
  if (!parent.key()) return leaveParent(self), void(self.parent = nullptr);
  Widget& to = widget(parent);
  refuseInside(self, to);
  // Must be read before the widget leaves its old parent, as must the screen it comes from in the
  // next line.
  if (prefabs::gathers) self.prefab = prefabs::placeOf(self);  // where the prefab has it
  if (const Widget& from = screenOf(self); &from != &screenOf(to)) self.movedFrom = from.node;
  leaveParent(self);
  self.parent = &to;
  // The widget goes behind its new siblings, even if it had this parent already.
  to.children.push_back(&self);
}

void Node::setSiblingIndex(int64_t index) const {
  Widget& self = widget(*this);
  if (!self.parent) return;
  auto& siblings = self.parent->children;
  // Sorted in a copy, so that set() counts a change only if the order is another one. With `a`,
  // `b` and `c`, moving `a` to 5 is limited to 2 and gives `b`, `c`, `a`.
  auto order = siblings;
  std::erase(order, &self);
  order.insert(order.begin() + std::clamp<int64_t>(index, 0, std::ssize(order)), &self);
  set(siblings, std::move(order));
}

// A copy looks like its template but has none of its handlers.
Node Node::clone(Node parent, std::string_view name) const {
  auto copy = [](auto& copy, const Widget& from, Widget& to) -> void {
    Widget made = from;
    // The copy keeps its own place in the tree. Taking over the template's children would leave
    // two parents pointing at the same widgets, so they are copied one by one below.
    made.node = to.node;
    made.name = to.name;
    made.parent = to.parent;
    made.children.clear();
    made.press = {}, made.hold = {}, made.scrolled = {}, made.swiped = {};
    if (made.toggle) made.toggle->listeners.clear();
    if (made.slider) made.slider->listeners.clear();
    if (made.dropdown) made.dropdown->listeners.clear();
    if (made.input) made.input->typed = {};
    // Rows that were already made are copied as ordinary children, but the list no longer knows
    // how to fill them.
    made.rows.reset();
    to = std::move(made);
    for (const Widget* child : std::vector(from.children)) copy(copy, *child, make(child->name, &to));
  };
  if (!key_ || !parent.key()) return {};
  Widget& self = widget(*this);
  refuseInside(self, widget(parent));
  // Hides the template at its first copy, unless setActive() has already decided about it.
  if (!self.placed) self.active = false;  // in a prefab, templates are hidden
  Widget& made = make(name.empty() ? std::string_view(self.name) : name, &widget(parent));
  copy(copy, self, made);
  if (prefabs::gathers || engineFlaws.lacksOneIn) made.prefab = prefabs::placeOf(self);
  // The copy has just taken over the template's state, which may be hidden.
  made.active = true;
  return made.node;
}

void Node::destroy() const {
  if (Widget* there = findWidget(*this)) drop(*there);
}

void Node::setActive(bool active) const {
  Widget& self = widget(*this);
  set(self.active, active);
  self.placed = true;
}
bool Node::isActiveSelf() const { return widget(*this).active; }
bool Node::isActive() const { return widget(*this).visible(); }

void Node::setText(const Piece& text) const {
  failSometimes();
  Widget& self = widget(*this);
  set(self.text, std::string(text.text()));
  self.isText = true;
  self.inLine = false;
}
void Node::setInLineText(std::string_view text) const {
  Widget& self = widget(*this);
  set(self.text, std::string(text));
  self.isText = self.inLine = true;
}
void Node::typewrite(std::string_view text, double seconds) const {
  // The whole text stands there at once. The change only keeps isTypewriting() and isSpeaking()
  // true for that long.
  setText(text);
  startChange({.kind = TimedChange::typewriter, .node = *this, .left = seconds});
}
bool headless::isSpeaking() {
  return std::ranges::any_of(
      state->running, [](const TimedChange& change) { return change.kind == TimedChange::typewriter; });
}
bool Node::isTypewriting() const { return isRunning(*this, TimedChange::typewriter); }
std::string Node::textAsTyped() const { return widget(*this).text; }
void Node::setAlignment(int64_t code) const { set(widget(*this).alignment, code); }
void Node::countDown(std::string_view format, double seconds, Timer timer, Callback<> end) const {
  TimedChange change{TimedChange::countDown, *this, std::max(seconds, 0.0), std::move(end),
                     std::string(format),    timer};
  // Shows the full time right away, before the first update. Even a countdown of 0 seconds calls
  // its `end` from updateWidgets() and not from here.
  writeTimeLeft(change);
  startChange(std::move(change));
}
void Node::stopCountDown() const {
  // The countdown goes without calling its `end`, and the text stays as last written.
  std::erase_if(state->running, [&](const TimedChange& change) {
    return change.node == *this && change.kind == TimedChange::countDown;
  });
}

void Node::setSprite(std::string_view path) const {
  failSometimes();
  showPicture(widget(*this), path);
}
void Node::setTexture(std::string_view path) const {
  judgeTexture(widget(*this), path);
  showPicture(widget(*this), path);
}
void Node::setItemIcon(int64_t itemId) const { set(widget(*this).itemIcon, itemId); }
void Node::setFill(double part) const { set(widget(*this).fill, part); }
void Node::setGrey(bool grey) const {
  set(widget(*this).grey, grey);
  widget(*this).turnsGrey = true;
}
void Node::setColor(Color color) const { set(widget(*this).color, color); }
void Node::setOutline(Color color) const { set(widget(*this).outline, color); }
void Node::setAlpha(double alpha) const { set(widget(*this).alpha, alpha); }
void Node::setRedPoint(bool shows) const { set(widget(*this).redPoint, shows); }

void Node::onPress(Callback<> handler) const { widget(*this).press = std::move(handler); }
void onHold(Node button, Callback<bool> listener) {
  headless::widget(button).hold = listener;
  // This takes the place of any handler that the button had for presses.
  button.onPress([listener] {  // a short tap: the finger comes down and leaves at once
    listener(true);
    listener(false);
  });
}
void onScroll(Node list, Callback<double> listener) { headless::widget(list).scrolled = std::move(listener); }
void onSwipe(Node list, double, Callback<int64_t> listener) {
  headless::widget(list).swiped = std::move(listener);
}
void Node::setPressable(bool pressable) const {
  // Judged only when the button goes from pressable to not, and before the field changes.
  if (!pressable && widget(*this).pressable) judgeButton(widget(*this));
  set(widget(*this).pressable, pressable);
}

void Node::setOn(bool on) const { turnToggle(widget(*this), on); }
bool Node::isOn() const {
  const auto& toggle = widget(*this).toggle;
  return toggle && toggle->on;
}
void Node::setToggleGroup(Node group) const { valueOrNew(widget(*this).toggle).group = group; }
void Node::onToggle(Callback<bool> listener) const {
  valueOrNew(widget(*this).toggle).listeners.push_back(std::move(listener));
}
void Node::clearToggleListeners() const { valueOrNew(widget(*this).toggle).listeners.clear(); }

void Node::setRange(double least, double most) const {
  auto& slider = valueOrNew(widget(*this).slider);
  slider.least = least;
  // If the limits are the wrong way round, both become `least`: 5 and 2 give 5 and 5. The value is
  // moved into the range without telling the listeners.
  slider.most = std::max(least, most);
  slider.value = std::clamp(slider.value, slider.least, slider.most);
}
void Node::setValue(double value) const {
  auto& slider = valueOrNew(widget(*this).slider);
  value = std::clamp(value, slider.least, slider.most);
  // Compared after clamping, so a slider that stands at its end tells nobody when it is pushed
  // further.
  if (slider.value == value) return;
  set(slider.value, value);
  tellListeners(slider.listeners, value);
}
void Node::onSlide(Callback<double> listener) const {
  valueOrNew(widget(*this).slider).listeners.push_back(std::move(listener));
}

void Node::setOptions(const std::vector<std::string>& options) const {
  auto& dropdown = valueOrNew(widget(*this).dropdown);
  std::vector<std::string> texts;
  for (const std::string& option : options) texts.push_back(headless::plain(option, true));
  // The same options keep the player's choice. Other ones set it back to the first, and the
  // listeners don't hear of that.
  if (dropdown.options == texts) return;
  set(dropdown.options, std::move(texts));
  dropdown.choice = 0;
}
void Node::setChoice(int64_t index) const {
  auto& dropdown = valueOrNew(widget(*this).dropdown);
  // Without options every index is refused, 0 included.
  if (index < 0 || index >= std::ssize(dropdown.options))
    throwPastTheEnd(index, std::ssize(dropdown.options));
  if (dropdown.choice == index) return;
  set(dropdown.choice, index);
  tellListeners(dropdown.listeners, index);
}
int64_t Node::choice() const {
  const auto& dropdown = widget(*this).dropdown;
  return dropdown ? dropdown->choice : 0;
}
void Node::onChoose(Callback<int64_t> listener) const {
  valueOrNew(widget(*this).dropdown).listeners.push_back(std::move(listener));
}

void Node::onType(Callback<const std::string&> handler, int64_t mostLetters) const {
  widget(*this).input = {mostLetters, std::move(handler)};
}

void Node::setRows(int64_t count, Callback<Node, int64_t> fill) const {
  if (!key_) return;
  Widget& self = widget(*this);
  Rows before = self.rows.value_or(Rows());
  Rows now{std::max<int64_t>(count, 0), std::move(fill)};
  // Keeps the scroll position if enough rows are left. A list of 500 rows at 250 that shrinks to
  // 300 goes back to 100.
  now.first = std::min(before.first, std::max<int64_t>(now.count - mostRows, 0));
  const int64_t end = std::min(before.count, before.first + mostRows);
  // At the same position only the surplus goes: from 10 rows to 4, rows 4 to 9 are destroyed and
  // the others filled again. At another position all existing rows go.
  dropRows(*this, now.first == before.first ? std::min(now.count, end) : before.first, end);
  self.rows = std::move(now);
  fillRows(self);
}
void Node::scrollTo(double part) const {
  Widget& self = widget(*this);
  if (!self.rows || self.rows->count <= mostRows) return;
  const auto last = static_cast<double>(self.rows->count - mostRows);
  // With 500 rows, 0.5 gives 150 of the 300 possible steps, so rows 150 to 349 exist afterwards.
  const auto first = static_cast<int64_t>(std::clamp(part, 0.0, 1.0) * last);
  if (first == self.rows->first) return;
  dropRows(*this, self.rows->first, self.rows->first + mostRows);
  self.rows->first = first;
  fillRows(self);
}
void Node::setScrollArrows(Node up, Node down) const {  // the whole list fits on the screen here
  up.setActive(false);
  down.setActive(false);
}

void setScrollArrows(Node list, Node up, Node down, Function<bool(int64_t)>) {
  list.setScrollArrows(up, down);
}
void snapToCells(Node row, double) { headless::widget(row); }  // the whole row fits on the screen here
void setMaterial(Node image, std::string_view path) {
  set(headless::widget(image).material, std::string(path));
}
void setEntryIcon(Node image, std::string_view entry) { showPicture(headless::widget(image), entry); }
void setTitleEffect(Node image, int64_t kind) { headless::widget(image).titleEffect = kind; }
void ScriptCallHost::SetVipBgDisplay(Node text, int64_t level, bool /*inChat*/) {
  set(headless::widget(text).image, level > 0 ? str("VIP", level) : std::string());
}
Node ScriptCallHost::SetHeadIconWithLevel(Node parent, const LevelHead& head) {
  // The first call makes this child, and later ones find it again.
  const Node icon = parent.child("LevelHead");
  icon.setText(str("Lv.", head.level));
  return icon;
}

void Node::setPosition(Vector3 position) const { set(widget(*this).position, position); }
Vector3 Node::position() const { return widget(*this).position; }
void Node::hangBelow(Node anchor) const {
  Vector3 at = anchor.position();
  // An anchor at height 100 that is 30 high puts the node at 70. Later moves of the anchor don't
  // carry over.
  setPosition({at.x, at.y - anchor.size().height, at.z});
}
void Node::setScale(Vector3 scale) const { set(widget(*this).scale, scale); }
Vector3 Node::scale() const { return widget(*this).scale; }
void Node::setRotation(Vector3 degrees) const { set(widget(*this).rotation, degrees); }
void Node::setSize(Size size) const { set(widget(*this).size, size); }
void Node::setNativeSize() const { set(widget(*this).size, {}); }
Size Node::size() const { return widget(*this).size; }
void Node::alignTo(Node anchor, int64_t, double) const {
  set(widget(*this).position, widget(anchor).position);
  widget(*this).beside = anchor;
}
bool Node::leavesCanvas() const { return !widget(*this).node; }
std::optional<Node::Grid> Node::grid() const { return widget(*this).grid; }
// Does nothing but throw if the node is gone.
void Node::layOut() const { widget(*this); }

void Node::play(std::string_view, Callback<> end, bool) const {
  // Counts as a change even if the node is hidden and nothing starts.
  ++state->changes;
  judgeAnimation(widget(*this));
  if (!isActive()) return;                      // it never ends
  const bool isScreen = !widget(*this).parent;  // screens slide in and out without a delay here
  // A screen's animation ends at the next update, that of a part after a second, each plus what
  // the flaws add. Playing again before that drops the earlier `end`.
  startChange(
      {.kind = TimedChange::animation,
       .node = *this,
       .left = (isScreen ? 0 : animationSeconds) + engineFlaws.extraAnimationSeconds,
       .end = std::move(end)});
}

void turnByDragging(Node area, Node model) {  // nobody drags anything here
  widget(area);
  widget(model);
}

}  // namespace layer
