#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "CommonClass/Children.h"
#include "core/handler.h"
#include "core/message.h"
#include "host/ScriptCallHost.h"

class Page;

// What a row of a screen's table says about its widget.
struct Trait {
  std::function<void(Node)> bind;  // when the screen is built
  std::function<void(Node)> draw;  // whenever it is drawn
};

struct Control {
  template <std::same_as<Trait>... T>
  Control(std::string_view path, T... traits) : path(path), traits{std::move(traits)...} {}
  std::string path;
  std::vector<Trait> traits;
};
using Controls = std::vector<Control>;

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
// Once switched on with show(), it shows and hides with the page or screen that it was made with.
class Page {
 public:
  Page(Page& owner, std::string_view path);
  Page(const Page&) = delete;
  Page& operator=(const Page&) = delete;
  virtual ~Page();

  void show(bool shows = true);
  bool isShown() const { return shown_; }
  void redraw();  // asks every row of the table anew

  Node root() const { return root_; }
  Node child(std::string_view path) const { return root_.child(path); }

 protected:
  Page() = default;  // a whole screen

  virtual Controls controls() { return {}; }
  virtual void awake() {}    // once, with the table already bound
  virtual void enable() {}   // each time it shows; it is drawn afterwards
  virtual void disable() {}  // each time it hides

  // Handlers of events and server records that end when this hides: for enable().
  void keep(Subscription subscription) { kept_.push_back(std::move(subscription)); }
  template <class F>
  void on(std::string_view event, F handler) {
    keep(iochandler::subscribe(event, std::function(mine(handler))));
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

  // The traits. Each takes a method of this class or any function.
  Trait label(std::string_view key);  // the text of that key
  template <class F>
  Trait says(F text) {  // a text or a whole number
    return drawn(text, [](Node node, const auto& value) { node.setText(value); });
  }
  template <class F>
  Trait saysInLine(F text) {
    return drawn(text, [](Node node, const auto& value) { node.setInLineText(value); });
  }
  template <class F>
  Trait showsWhile(F question) {
    return drawn(question, &Node::setActive);
  }
  Trait hidden();  // a template, or what shows on demand
  template <class F>
  Trait sprite(F path) {
    return drawn(path, &Node::setSprite);
  }
  template <class F>
  Trait texture(F path) {
    return drawn(path, &Node::setTexture);
  }
  template <class F>
  Trait itemIcon(F itemId) {
    return drawn(itemId, &Node::setItemIcon);
  }
  template <class F>
  Trait colored(F color) {
    return drawn(color, &Node::setColor);
  }
  template <class F>
  Trait filled(F part) {
    return drawn(part, &Node::setFill);
  }
  template <class F>
  Trait greyWhile(F question) {
    return drawn(question, &Node::setGrey);
  }
  template <class F>
  Trait redPoint(F question) {
    return drawn(question, &Node::setRedPoint);
  }
  template <class F>
  Trait press(F handler) {
    return bound([handler = whileHere(handler)](Node node) { node.onPress(handler); });
  }
  template <class F>
  Trait pressableWhile(F question) {
    return drawn(question, &Node::setPressable);
  }
  template <class F>
  Trait toggles(F listener) {  // hears whether it is on
    return bound([listener = whileHere(listener)](Node node) { node.onToggle(listener); });
  }
  template <class F>
  Trait onWhile(F question) {
    return drawn(question, &Node::setOn);
  }
  template <class F>
  Trait slides(F listener) {
    return bound([listener = whileHere(listener)](Node node) { node.onSlide(listener); });
  }
  template <class F>
  Trait at(F value) {  // where a slider stands
    return drawn(value, static_cast<void (Node::*)(double) const>(&Node::setValue));
  }
  template <class F>
  Trait chooses(F listener) {
    return bound([listener = whileHere(listener)](Node node) { node.onChoose(listener); });
  }
  template <class F>
  requires(!std::integral<F>) Trait typed(F handler, int64_t mostLetters = 0) {
    return bound([=, handler = whileHere(handler)](Node node) { node.onType(handler, mostLetters); });
  }
  Trait typed(int64_t mostLetters = 0);  // what stands there is read when it is needed
  template <class Count, class Fill>
  Trait rows(Count count, Fill fill) {  // fill(Node row, int64_t index)
    return drawn(count, [fill = whileHere(fill)](Node node, int64_t rows) { node.setRows(rows, fill); });
  }

  // A copy of the template at `pattern` for each item: fill(Node copy, item[, int64_t index])
  template <class Items, class Fill>
  Trait copies(std::string_view pattern, Items items, Fill fill) {
    return drawn(items, [this, pattern = std::string(pattern), fill = mine(fill)](
                            Node node, const auto& all) { copyForEach(node, child(pattern), all, fill); });
  }

  // A method of this class as a function; other functions stay as they are.
  template <class F>
  auto mine(F function) {
    if constexpr (std::is_member_function_pointer_v<F>) return method(function);
    else return function;
  }

 private:
  friend class PanelScript;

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
  static Trait bound(std::function<void(Node)> bind) { return {std::move(bind), {}}; }
  // Draws with what a function answers, or with a value that never changes.
  template <class Answer, class Draw>
  Trait drawn(Answer answer, Draw draw) {
    if constexpr (std::is_member_function_pointer_v<Answer> || std::invocable<Answer&>)
      return {{}, [answer = mine(answer), draw](Node node) { std::invoke(draw, node, answer()); }};
    else return bound([answer, draw](Node node) { std::invoke(draw, node, answer); });
  }

  struct Drawn {
    Node node;
    std::function<void(Node)> draw;
  };
  void build();  // the first time it shows
  void enter();
  void leave();
  bool ready() const { return ready_ && (!owner_ || owner_->ready()); }

  Page* owner_ = nullptr;
  std::string path_;
  Node root_;
  std::vector<Page*> pages_;
  std::vector<Drawn> drawn_;
  std::vector<Subscription> kept_;
  bool built_ = false;
  bool on_ = false;     // it shows whenever its owner does
  bool shown_ = false;  // it shows
  bool ready_ = true;   // it has all it needs to be drawn
  bool drawnNow_ = false;
  std::shared_ptr<bool> here_ = std::make_shared<bool>(true);
};
