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

// What a row of a screen's table says about its widget.
struct Trait {
  Function<void(Node)> bind = {};  // when the screen is built
  Function<void(Node)> draw = {};  // whenever it is drawn
  Function<void(Node)> hide = {};  // whenever it hides
  Function<void()> quit = {};      // leads out of the screen, or of a part of it: the back key does the same
  Function<bool()> red = {};       // a red dot: once its answer is another, the screen is drawn anew
  bool isGate = false;  // while it hides the widget, neither its row nor those below are asked further
  bool isLive = false;  // it is drawn each second, too
};

struct Control {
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

// Calls something only as long as the page that gave it away is there.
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

// A part of a screen that is told as a table: a tab of a large screen, or a whole screen (PanelScript).
//
//   struct GoodsPage final : Page {
//     using Page::Page;                                       // GoodsPage goods{*this, "Goods"};
//     Controls controls() override { return {{"Btn_Buy", label("shop_buy"), press(&GoodsPage::Buy)}}; }
//   };
//
// Once turned on, it shows and hides with the page or screen that it was made with.
class Page {
 public:
  Page(Page& owner, std::string_view path);
  Page(const Page&) = delete;
  Page& operator=(const Page&) = delete;
  virtual ~Page();

  void turnOn(bool on);
  bool isShown() const { return shown_; }
  void redraw();  // asks every row of the table anew

  Node root() const { return root_; }
  Node child(std::string_view path) const { return root_.child(path); }
  virtual WayBack wayBack();  // of the whole screen, for sending the player elsewhere

 protected:
  Page();  // a whole screen

  virtual Controls controls() { return {}; }
  virtual void awake() {}    // once, with the table already bound
  virtual void enable() {}   // each time it shows; it is drawn afterwards
  virtual void disable() {}  // each time it hides

  // Handlers of events and server records. Those of awake() last as long as the screen, also while it is hidden: they
  // renew what it keeps a copy of, and drawing follows by itself. Those of enable() end when this hides: they hear what
  // is meant for whoever looks ("invite these", "the fight begins"). Those of a screen's Show() end with the next one.
  void keep(Subscription subscription) { keeps_->push_back(std::move(subscription)); }
  template <class F>
  void on(std::string_view event, F handler) {
    keep(eventHub::subscribe(event, mine(handler)));
  }
  template <class... Events>
  void redrawsOn(Events... events) {
    (on(events, &Page::redraw), ...);
  }
  template <class T, class Record>
  void on(void (T::*handler)(const Record&)) {
    keep(message::subscribe<Record>(mine(handler)));
  }

  // For a callback given away: it does nothing once this is gone.
  template <class F>
  auto whileHere(F callback) {
    return WhileHere<decltype(mine(callback))>{mine(callback), here_};
  }

  // For the listener of a toggle, slider, choice or input: what this page draws there is no press. The traits do so by
  // themselves.
  template <class... A>
  Callback<A...> byPlayer(Function<void(A...)> listener) {
    return whileHere([this, listener](A... told) {
      if (!isDrawing_) listener(std::forward<A>(told)...);
    });
  }
  void drawToggle(Node toggle, bool isOn, Function<void(bool)> listener);  // one in a row of a list

  // The traits. Each takes a method of this class, any function, or a value that never changes.
  Trait label(std::string_view key);  // the text of that key
  template <class F>
  Trait says(F text) {  // a text or a number
    return draws(answers<std::string>(text), &Node::setText);
  }
  template <class F>
  Trait saysInLine(F text) {
    return draws(answers<std::string>(text), &Node::setInLineText);
  }
  template <class F>
  Trait showsWhile(F question) {  // a part's row stands ahead of the rows below it, which then may lean on it
    Trait trait = draws(answers<bool>(question), &Node::setActive);
    trait.isGate = true;
    return trait;
  }
  Trait hidden();  // a template, or what shows on demand
  template <class F>
  Trait sprite(F path) {
    return draws(answers<std::string>(path), &Node::setSprite);
  }
  template <class F>
  Trait texture(F path) {
    return draws(answers<std::string>(path), &Node::setTexture);
  }
  // The time until something, in the places of that text; then the end, if it still shows, or once it shows again.
  // The same number of seconds, asked again, counts on until the screen opens anew.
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
  template <class F>
  Trait press(F handler) {  // &Panel::Close, Back and Hide lead out
    return pressed(hears<>(handler), std::same_as<F, void (PanelScript::*)()>);
  }
  template <class F>
  Trait quits(F handler) {  // a press that leads out of the screen, or of a part of it: so does the back key
    return pressed(hears<>(handler), true);
  }
  static Trait live(Trait trait) {  // what changes with time alone: it is drawn each second
    trait.isLive = true;
    return trait;
  }
  template <class F>
  Trait pressableWhile(F question) {
    return draws(answers<bool>(question), &Node::setPressable);
  }
  template <class F>
  Trait toggles(F listener) {  // hears whether it is on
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
  Trait at(F value) {  // where a slider stands
    return draws(answers<double>(value), &Node::setValue);
  }
  template <class F>
  Trait chooses(F listener) {
    return chosen(hears<int64_t>(listener));
  }
  Trait typed(int64_t mostLetters = 0);  // child("Name").text() reads what stands there
  template <class F>
  requires(!std::integral<F>)
  Trait typed(F listener, int64_t mostLetters = 0) {
    return typing(hears<>(listener), mostLetters);
  }
  template <class Count, class Fill>
  Trait rows(Count count, Fill fill) {  // fill(Node row, int64_t index)
    return listed(answers<int64_t>(count), hears<Node, int64_t>(fill));
  }

  Trait arrows(
      std::string_view up = "Up", std::string_view down = "Down");  // of a list: while there is more that way

  // A copy of the template at `pattern` for each item: fill(Node copy, item[, int64_t index])
  template <class Items, class Fill>
  Trait copies(std::string_view pattern, Items items, Fill fill) {
    return {
        .draw = [this, pattern = std::string(pattern), items = mine(items), fill = mine(fill)](Node node) {
          copyForEach(node, child(pattern), items(), fill);
        }};
  }

  // A red dot, as it was drawn last.
  struct RedDot {
    Node node;
    Function<bool()> isRed;
    std::optional<bool> drawn = {};  // nothing: it had no answer
    void draw();
    bool isDated() const;
  };
  virtual bool isDated() const;  // a red dot isn't right any more

  friend void releaseWithPage(Node parent);

  // A method of this class as a function; other functions stay as they are.
  template <class F>
  auto mine(F function) {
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

  // Everything becomes one of a few kinds of functions at once, which keeps screens quick to compile. Methods
  // are called through this base, so that those of all screens share their code.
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
      auto function = mine(answer);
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
    return mine(listener);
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

  struct Step {
    Node node;
    std::string path;
    Function<void(Node)> run;
    bool isGate = false, isLive = false;
    std::shared_ptr<RowCells> cells = {};  // those that it has drawn
  };
  std::string name() const;
  void runRow(const Step& step) const;
  void drawRow(const Step& step) const;
  void build();  // the first time it shows
  void enter();
  void leave();
  void enableAnew();  // what it asks whenever it shows
  void forget();      // what it heard since awake()
  void drawLive();
  int64_t timesTold() const { return owner_ ? owner_->timesTold() : timesTold_; }
  bool pressQuit();  // presses what leads out, the innermost first; false: nothing that shows does
  bool ready() const { return ready_ && (!owner_ || owner_->ready()); }

  Page* owner_ = nullptr;
  std::string path_;
  Node root_;
  std::vector<Page*> pages_;
  std::vector<Step> draws_, hides_, quits_;
  std::vector<RedDot> dots_;
  std::shared_ptr<RowCells> cells_;  // which no row has drawn
  std::vector<Subscription> kept_, keptFromAwake_, keptFromShow_;
  std::vector<Subscription>* keeps_ = &kept_;  // of whichever of them runs
  int64_t timesTold_ = 0;                      // how often the screen was opened, and what it shows told
  bool built_ = false;
  bool on_ = false;     // it shows whenever its owner does
  bool shown_ = false;  // it shows
  bool ready_ = true;   // it has all it needs to be drawn
  bool drawnNow_ = false;
  bool isDrawing_ = false;  // its own rows
  bool hasLive_ = false;
  std::shared_ptr<bool> here_ = std::make_shared<bool>(true);
};

}  // namespace layer
