#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "core/Function.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "screens/Children.h"

namespace layer {

class Page;
class PanelScript;
struct RowCells;
struct WayBack;

// One thing that a row of controls() says about its widget, such as its text or what a press does. The
// functions of Page make them.
struct Trait {
  Function<void(Node)> bind = {};  // runs once, when the screen is built
  Function<void(Node)> draw = {};  // runs whenever the page is drawn
  Function<void(Node)> hide = {};  // runs whenever the page hides
  Function<void()> quit = {};      // leads out of the screen or of a part of it: the back key runs it, too
  Function<bool()> red = {};  // whether a red dot shows; once the answer changes, the screen is drawn anew
  // While it hides the widget, the row's other traits aren't drawn, nor are the rows of all that lies inside.
  bool isGate = false;
  bool isLive = false;  // drawn each second, too
};

struct Control {  // a row of controls(): the path of a widget, and what holds for it
  template <std::same_as<Trait>... T>
  Control(std::string_view path, T... traits) : Control(path) {
    (add(traits), ...);
  }
  Control(std::string_view path);
  Control(const Control&);
  Control(Control&&) noexcept;
  Control& operator=(const Control&);
  Control& operator=(Control&&) noexcept;
  ~Control();
  void add(Trait& trait);

  std::string path;
  std::vector<Trait> traits;
};
struct Controls : std::vector<Control> {
  Controls();
  Controls(std::initializer_list<Control> controls);
  Controls(const Controls&);
  Controls(Controls&&) noexcept;
  Controls& operator=(const Controls&);
  Controls& operator=(Controls&&) noexcept;
  ~Controls();
};

// A callback that does nothing once the page that gave it away is gone.
template <class F>
struct WhileHere {
  F callback;
  std::weak_ptr<bool> here;
  template <class... A>
  requires std::invocable<const F&, A...>
  void operator()(A&&... arguments) const {
    if (!here.expired()) callback(std::forward<A>(arguments)...);
  }
};

// A screen, or a part of one such as a tab, that lists in controls() what stands on it. A whole screen is a
// PanelScript, which is a Page, too. A part looks so:
//
//   struct GoodsPage final : Page {
//     using Page::Page;                                       // GoodsPage goods{*this, "Goods"};
//     Controls controls() override { return {{"Btn_Buy", label("shop_buy"), press(&GoodsPage::Buy)}}; }
//   };
//
// It shows nothing until turnOn(true). From then on it shows and hides with the page or screen to which it
// belongs.
class Page {
 public:
  Page(Page& owner, std::string_view path);
  Page(const Page&) = delete;
  Page& operator=(const Page&) = delete;
  virtual ~Page();

  void turnOn(bool on);
  bool isShown() const { return shown_; }
  void redraw();  // draws all rows again

  Node root() const { return root_; }
  Node child(std::string_view path) const { return root_.child(path); }
  virtual WayBack wayBack();  // of the screen: see PanelScript

 protected:
  Page();  // for a PanelScript

  virtual Controls controls() { return {}; }
  virtual void awake() {}    // once; all widgets are bound by then
  virtual void enable() {}   // each time it shows, before it is drawn
  virtual void disable() {}  // each time it hides

  // Handlers of events and server records. How long they last depends on the function in which they are set
  // up:
  //
  //   awake()   as long as the screen exists, also while it is hidden. They renew what the screen keeps a
  //             copy of; drawing follows by itself.
  //   enable()  until the screen hides. They hear what is meant for whoever looks: "the fight begins".
  //   Show()    until the next Show().
  void keep(Subscription subscription) { keeps_->push_back(std::move(subscription)); }
  template <class F>
  void on(std::string_view event, F handler) {
    keep(eventHub::subscribe(event, asFunction(handler)));
  }
  // For changes that no record of the server brings: after those the screen is drawn anyway.
  template <class... Events>
  void redrawsOn(Events... events) {
    (on(events, &Page::redraw), ...);
  }
  template <class T, class Record>
  void on(void (T::*handler)(const Record&)) {
    keep(message::subscribe<Record>(asFunction(handler)));
  }

  // For a callback that somebody else will call: it does nothing once this page is gone.
  template <class F>
  auto whileHere(F callback) {
    return WhileHere<decltype(asFunction(callback))>{asFunction(callback), here_};
  }

  // For a listener that is set without a trait, on a toggle, slider, choice or input. The host also tells of
  // changes that this page makes as it draws: the listener doesn't hear of these.
  template <class... A>
  Callback<A...> byPlayer(Function<void(A...)> listener) {
    return whileHere([this, listener](A... values) {
      if (!isDrawing_) listener(std::forward<A>(values)...);
    });
  }
  // Draws a toggle in a row of a list. The listener hears what the player does.
  void drawToggle(Node toggle, bool isOn, Function<void(bool)> listener);

  // The traits that a row of controls() may have. Each takes a method of this class, any other function, or a
  // value that never changes.
  Trait label(std::string_view key);  // the text of that key; it never changes
  template <class F>
  Trait says(F text) {  // a text or a number, asked again with each drawing
    return draws(answers<std::string>(text), &Node::setText);
  }
  template <class F>
  Trait saysInLine(F text) {  // also with images, items and links
    return draws(answers<std::string>(text), &Node::setInLineText);
  }
  // While the answer is no, the widget is hidden, and neither the rest of its row nor the rows of all that
  // lies inside are drawn. Put its row ahead of theirs: then they may rely on what it has checked.
  template <class F>
  Trait showsWhile(F question) {
    Trait trait = draws(answers<bool>(question), &Node::setActive);
    trait.isGate = true;
    return trait;
  }
  Trait hidden();  // hidden from the start: a template, or what code shows later
  template <class F>
  Trait sprite(F path) {
    return draws(answers<std::string>(path), &Node::setSprite);
  }
  template <class F>
  Trait texture(F path) {
    return draws(answers<std::string>(path), &Node::setTexture);
  }
  // Counts down in the places of that text. `end` runs once the time is up; if the page is hidden then, once
  // it shows again. When it is drawn again and secondsLeft gives the same number as before, the count goes
  // on. It starts over with another number, or once the screen is opened anew.
  template <class F, class End = std::nullptr_t>
  Trait countsDown(
      std::string_view textKey, F secondsLeft, Node::Timer timer = Node::Timer::minutes, End end = {}) {
    Callback<> ended;
    if constexpr (!std::same_as<End, std::nullptr_t>) ended = whileHere(hears<>(end));
    return counting(std::string(textKey), answers<double>(secondsLeft), timer, ended);
  }
  template <class F>
  Trait itemIcon(F itemId) {
    return draws(answers<int64_t>(itemId), &Node::setItemIcon);
  }
  template <class F>
  Trait colored(F color) {
    return draws(answers<Color>(color), &Node::setColor);
  }
  template <class F>
  Trait filled(F part) {
    return draws(answers<double>(part), &Node::setFill);
  }
  template <class F>
  Trait greyWhile(F question) {
    return draws(answers<bool>(question), &Node::setGrey);
  }
  template <class F>
  Trait redPoint(F question) {
    return {.red = answers<bool>(question)};
  }
  // With &Panel::Close, Back or Hide the back key does the same.
  template <class F>
  Trait press(F handler) {
    return pressed(hears<>(handler), std::same_as<F, void (PanelScript::*)()>);
  }
  // For other presses that lead out of the screen, or out of a part of it: the back key does the same.
  template <class F>
  Trait quits(F handler) {
    return pressed(hears<>(handler), true);
  }
  // For a trait whose answer changes with time alone: it is drawn each second.
  static Trait live(Trait trait) {
    trait.isLive = true;
    return trait;
  }
  template <class F>
  Trait enabledWhile(F question) {  // a button, grey otherwise
    return draws(answers<bool>(question), &Node::setEnabled);
  }
  template <class F>
  Trait pressableWhile(F question) {
    return draws(answers<bool>(question), &Node::setPressable);
  }
  template <class F>
  Trait toggles(F listener) {  // the listener hears whether it is on
    return toggled(hears<bool>(listener));
  }
  template <class F>
  Trait onWhile(F question) {
    return draws(answers<bool>(question), &Node::setOn);
  }
  template <class F>
  Trait slides(F listener) {
    return slid(hears<double>(listener));
  }
  template <class F>
  Trait at(F value) {  // the position of a slider
    return draws(answers<double>(value), &Node::setValue);
  }
  template <class F>
  Trait chooses(F listener) {
    return chosen(hears<int64_t>(listener));
  }
  Trait typed(int64_t mostLetters = 0);  // an input field; child("Name").text() reads it
  template <class F>
  requires(!std::integral<F>)
  Trait typed(F listener, int64_t mostLetters = 0) {
    return typing(hears<>(listener), mostLetters);
  }
  template <class Count, class Fill>
  Trait rows(Count count, Fill fill) {  // a list: fill(Node row, int64_t index)
    return listed(answers<int64_t>(count), hears<Node, int64_t>(fill));
  }

  // For a list: the arrows at these paths show while there is more that way.
  Trait arrows(std::string_view up = "Up", std::string_view down = "Down");

  // A copy of the template at `pattern` for each item: fill(Node copy, item[, int64_t index])
  template <class Items, class Fill>
  Trait copies(std::string_view pattern, Items items, Fill fill) {
    return {
        .draw = [this, pattern = std::string(pattern), items = asFunction(items),
                 fill = asFunction(fill)](Node node) { copyForEach(node, child(pattern), items(), fill); }};
  }

  // A red dot, and how it was drawn last.
  struct RedDot {
    Node node;
    Function<bool()> isRed;
    std::optional<bool> drawn = {};  // empty: it wasn't drawn yet, or its question has failed
    void draw();
    bool isOutdated() const;
  };
  virtual bool isOutdated() const;  // a red dot would be drawn otherwise by now

  friend void releaseWithPage(Node parent);

  // A method of this class as a function; other functions stay as they are.
  template <class F>
  auto asFunction(F function) {
    if constexpr (std::is_member_function_pointer_v<F>) return method(function);
    else return function;
  }

 private:
  friend class PanelScript;

  template <class R, class T>
  auto method(R (T::*method)()) {
    return Method<R>{this, static_cast<R (Page::*)()>(method)};
  }
  template <class R, class T>
  auto method(R (T::*method)() const) {
    return ConstMethod<R>{this, static_cast<R (Page::*)() const>(method)};
  }
  template <class R, class T, class... A>
  auto method(R (T::*method)(A...)) {
    return [self = static_cast<T*>(this), method](A... a) -> R {
      return (self->*method)(std::forward<A>(a)...);
    };
  }
  template <class R, class T, class... A>
  auto method(R (T::*method)(A...) const) {
    return [self = static_cast<T*>(this), method](A... a) -> R {
      return (self->*method)(std::forward<A>(a)...);
    };
  }

  // All that a trait is given becomes one of a few types of Function at once, and methods are called as those
  // of Page. So all screens share this code, and compile quickly.
  template <class R>
  struct Method {
    Page* page;
    R (Page::*method)();
    R operator()() const { return (page->*method)(); }
  };
  template <class R>
  struct ConstMethod {
    const Page* page;
    R (Page::*method)() const;
    R operator()() const { return (page->*method)(); }
  };
  template <class R, class F>
  Function<R()> answers(F answer) {
    if constexpr (std::is_member_function_pointer_v<F> || std::invocable<F&>) {
      auto function = asFunction(answer);
      if constexpr (std::is_convertible_v<decltype(function()), R>) return function;
      else return [function] { return str(function()); };
    } else if constexpr (std::is_convertible_v<F, R>) {
      return [value = R(answer)] { return value; };
    } else {
      return [value = str(answer)] { return value; };
    }
  }
  template <class... A, class F>
  Function<void(A...)> hears(F listener) {
    return asFunction(listener);
  }
  template <class R, class T>
  static Trait draws(Function<R()> answer, void (Node::*draw)(T) const) {
    return {.draw = [answer = std::move(answer), draw](Node node) { (node.*draw)(answer()); }};
  }
  Trait pressed(Function<void()> handler, bool leadsOut);
  Trait toggled(Function<void(bool)> listener);
  Trait slid(Function<void(double)> listener);
  Trait chosen(Function<void(int64_t)> listener);
  Trait typing(Function<void()> listener, int64_t mostLetters);
  Trait listed(Function<int64_t()> count, Function<void(Node, int64_t)> fill);
  Trait counting(std::string textKey, Function<double()> secondsLeft, Node::Timer timer, Callback<> end);

  struct Step {  // a trait of a row, ready to run
    Node node;
    std::string path;
    Function<void(Node)> run;
    bool isGate = false, isLive = false;
    std::shared_ptr<RowCells> cells = {};  // the item cells that it has drawn
  };
  std::string name() const;
  void runRow(const Step& step) const;
  void drawRow(const Step& step) const;
  void build();  // the first time it shows
  void enter();
  void leave();
  void enableAnew();  // runs enable() again, as a new day has begun
  void forget();      // ends the handlers of awake()
  void drawLive();    // draws what changes with time alone
  // How often the screen was opened.
  int64_t timesOpened() const { return owner_ ? owner_->timesOpened() : timesOpened_; }
  bool pressQuit();  // presses the innermost button that leads out; false: none shows
  bool ready() const { return ready_ && (!owner_ || owner_->ready()); }

  Page* owner_ = nullptr;
  std::string path_;
  Node root_;
  std::vector<Page*> pages_;
  std::vector<Step> draws_, hides_, quits_;
  std::vector<RedDot> dots_;
  std::shared_ptr<RowCells> cells_;  // item cells that no row has drawn
  std::vector<Subscription> kept_, keptFromAwake_, keptFromShow_;
  std::vector<Subscription>* keeps_ = &kept_;  // the one to which keep() adds
  int64_t timesOpened_ = 0;                    // how often the screen was opened
  bool built_ = false;
  bool on_ = false;     // it shows whenever its owner does
  bool shown_ = false;  // it shows right now
  bool ready_ = true;   // false: the screen hasn't been handed yet what it shows
  bool isDrawn_ = false;
  bool isDrawing_ = false;  // its own rows are being drawn
  bool hasLive_ = false;
  std::shared_ptr<bool> here_ = std::make_shared<bool>(true);
};

}  // namespace layer
