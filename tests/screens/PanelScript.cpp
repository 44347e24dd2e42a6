/*
 * Tests the life of a screen from opening to destruction, through small panels that are opened,
 * pressed and read without a real engine. The panels write what happens to them into one shared
 * list of steps, which a test reads and empties between its actions, so the order of the entries
 * is itself what is checked. Other tests read the drawn texts, the log or the number of handlers
 * instead. The shared variables outlive a test; the fixture resets just the steps and the failing
 * row, so whatever else a test sets there it has to use up or set back itself.
 */
#include "screens/PanelScript.h"

#include "headless/EngineFlaws.h"
#include "headless/Frame.h"
#include "headless/Overlap.h"
#include "headless/Screens.h"
#include "host/Items.h"
#include "host/Screens.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/MapViewSlot.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/ItemCells.h"
#include "tests/Game.h"

// A small shop with a few screens, written as a feature would write them.
namespace Stall {

inline const Screen<int64_t> StallScreen{.path = "tests/StallPanel", .chain = 5};
// With later set, Open() does nothing visible until the next tick, and a Close() before that
// cancels it.
inline const Screen<> LaterScreen{.path = "tests/LaterPanel", .chain = 6, .later = true};
struct View {
  virtual void Bought(int64_t goodsId) = 0;
};
// The shop takes this seat while it shows. Without a taker, tell() returns false and nobody hears
// the call.
inline ViewSlot<View> view;

std::vector<std::string> steps;
// givenAway holds the shop's Buy() beyond the life of the shop; whenHidden runs once, from within
// the next disable().
Function<void()> givenAway, whenHidden;
bool fails = false;  // a row of its table throws
WayBack around;      // leads elsewhere from the shop, and back

}  // namespace Stall

namespace {

struct Goods final : Page {
  using Page::Page;
  Controls controls() override {
    return {{"Btn_More", press(&Goods::More)}, {"Num", says([this] { return num; })}};
  }
  // Listening starts in enable(), so the page hears Stall_More only while it is turned on. The
  // number itself stays in the object when the page is turned off.
  void enable() override { on("Stall_More", &Goods::More); }
  void More() {
    ++num;
    redraw();
  }
  int64_t num = 1;
};

class Panel final : public PanelScript, public Stall::View {
  Controls controls() override {
    // The rows cover one kind of control each or a failure: Btn_Fail throws when pressed, Wrong
    // throws while it is drawn if fails is set, and Name takes three characters. Tabs/1 turns the
    // Goods page on and off, while Tabs/2 exists to take the choice away from it.
    return {
        {"Title/Text", label("stall_title")},
        {"Btn_Quit", press(&Panel::Close)},
        {"Btn_Buy", label("stall_buy"), press(&Panel::Buy), showsWhile(&Panel::CanBuy)},
        {"Btn_Fail", press([] { throw std::runtime_error("the button fails"); })},
        {"Left", says([this] { return left_; })},
        {"Wrong", says([] { return Stall::fails ? throw std::runtime_error("the row fails") : ""; })},
        {"Name", typed(3)},
        {"Count", slides(&Panel::Slide)},
        {"Tabs/1", toggles([this](bool on) { goods_.turnOn(on); })},
        {"Tabs/2", toggles([](bool) {})},
    };
  }
  void awake() override {
    Stall::steps.push_back("awake");
    // In one group the two toggles exclude each other: pressing Tabs/2 turns Tabs/1 off, which in
    // turn hides the Goods page.
    for (auto tab : {"Tabs/1", "Tabs/2"}) child(tab).setToggleGroup(child("Tabs"));
  }
  void start() override { Stall::steps.push_back("start"); }
  void enable() override {
    Stall::steps.push_back("enable");
    // keep() ties the seat to the time the screen shows, so it is free again as soon as the screen
    // closes, before the tick that destroys it.
    keep(Stall::view.take(*this));
    // The wrapped Buy() does nothing once the screen is gone, so whoever holds it needn't know
    // whether the shop still exists.
    Stall::givenAway = whileHere(&Panel::Buy);
    // This timer outlasts hiding but not closing: after Hide() it still adds its step, after
    // Btn_Quit it no longer does.
    after(2, [] { Stall::steps.push_back("after"); }, "tag");
  }
  void secondUpdate() override { Stall::steps.push_back("second"); }
  void disable() override {
    Stall::steps.push_back("disable");
    // The variable is emptied before the call, because the callback may open the screen again and
    // a later disable() must not run it a second time.
    if (auto next = std::exchange(Stall::whenHidden, nullptr)) next();
  }
  void destroy() override { Stall::steps.push_back("destroy"); }
  void Bought(int64_t) override {
    ++left_;
    redraw();
  }
  void Buy() {
    --left_;
    redraw();
  }
  // The cast cuts off the fraction, so a slider at 0.5 leaves 0 and hides the buy button.
  void Slide(double value) { left_ = int64_t(value), redraw(); }
  bool CanBuy() const { return left_ > 0; }

  int64_t left_ = 0;
  Goods goods_{*this, "Goods"};

 public:
  // On a screen that already shows, Open() leads here alone, without another awake() or enable().
  void Show(int64_t left) {
    Stall::steps.push_back(str("show ", left));
    left_ = left;
  }
};
SCREEN(Stall::StallScreen, Panel)
MODULE("tests/Stall", Stall, StallScreen)

struct Price {
  int64_t item, count;
  // Always 3, so a price of 2 is drawn as affordable and a price of 5 as too high.
  int64_t held() const { return 3; }
};
class Offer final : public PanelScript {
  Controls controls() override {
    // Exactly two prices hide Btn_Back, which lets a test leave the screen without its button.
    // Today hides when there are no prices, and the rows below it rely on that, since they read
    // prices_[0]. The countdown takes 60 seconds for each unit of the first count, so a count of 1
    // leads back after a minute.
    return {
        {"Btn_Back", press(&Offer::Back), showsWhile([this] { return prices_.size() != 2; })},
        {"Btn_Elsewhere", press([this] { Stall::around = wayBack(); })},
        {"Today", showsWhile([this] { return !prices_.empty(); })},
        {"Today/First", says([this] { return prices_[0].count; })},
        {"Today/Prices", costs([this] { return prices_; })},
        {"Today/Left",
         countsDown(
             "{0}:{1}", [this] { return 60 * prices_[0].count; }, Node::Timer::minutes, &Offer::Back)},
    };
  }
  List<Price> prices_;

 public:
  void Show(const List<Price>& prices) {
    prices_ = prices;
    // Runs when the player goes back, by button, back key or countdown, but not when the screen is
    // just closed with Close().
    comesBackTo([] { Stall::steps.push_back("back"); });
  }
};
const Screen<List<Price>> offerScreen{.path = "tests/OfferPanel"};
SCREEN(offerScreen, Offer)

class Later final : public PanelScript {
  void start() override { Stall::steps.push_back("later"); }
};
SCREEN(Stall::LaterScreen, Later)

struct Shelf {
  int64_t page = 1;
  Callback<> back = {};
};
class ShelfPanel final : public PanelScript {
  Controls controls() override {
    return {{"Btn_Quit", press(&ShelfPanel::Back)}, {"Page", says([this] { return page_; })}};
  }
  int64_t page_ = 0;

 public:
  void Show(const Shelf& shelf) {
    page_ = shelf.page;
    comesBackTo(shelf.back);
  }
};
const Screen<Shelf> shelfScreen{.path = "tests/ShelfPanel"};
SCREEN(shelfScreen, ShelfPanel)

// A screen that keeps a copy of the stock, and hears of orders only while it shows.
class LedgerPanel final : public PanelScript {
  Controls controls() override {
    // Stock sets both toggles and the slider: 5 turns Sells and the ticked row on and puts Part at
    // 0.5, while 0 turns them off. Their callbacks add a step, which shows whether drawing is
    // mistaken for a press.
    return {
        {"Stock", says([this] { return stock_; })},
        {"Sells", onWhile([this] { return stock_ > 0; }),
         toggles([](bool on) { Stall::steps.push_back(on ? "sells" : "stops"); })},
        {"Part", at([this] { return double(stock_) / 10; }), slides([] { Stall::steps.push_back("slid"); })},
        {"Goods", rows(
                      1,
                      [this](Node row, int64_t) {
                        drawToggle(row, stock_ > 1, [] { Stall::steps.push_back("ticked"); });
                      })},
    };
  }
  void awake() override {
    // Registered in awake(), so it also hears the stock while the screen is hidden. In enable()
    // the copy would be out of date when the screen shows again.
    on("Stall_Stock", [this](const Value& stock) {
      stock_ = stock.whole();
      redraw();
    });
  }
  void enable() override {
    // Registered anew whenever the screen shows and dropped when it hides; if it weren't dropped,
    // one order would add two steps after the second showing.
    on("Stall_Order", [] { Stall::steps.push_back("order"); });
  }
  int64_t stock_ = 0;
};
const Screen<> ledgerScreen{.path = "tests/LedgerPanel"};
SCREEN(ledgerScreen, LedgerPanel)

using Steps = std::vector<std::string>;

struct Screens : Game {
  Screens() {
    Stall::steps.clear();
    Stall::fails = false;
    text("stall_title", "Stall");
    text("stall_buy", "Buy");
  }
  // Returns the steps so far and empties the list, so the next call tells just what has happened
  // since.
  Steps steps() { return std::exchange(Stall::steps, {}); }
};

TEST_F(Screens, RunTheirStepsInOrder) {
  Stall::StallScreen.Open(2);
  EXPECT_EQ(steps(), (Steps{"awake", "start", "enable", "show 2"}));
  Stall::StallScreen.Open(3);
  EXPECT_EQ(steps(), Steps{"show 3"});
  Stall::StallScreen.Hide();
  tick(5);
  // The timer from the first enable() has fired in these five seconds, but no "second" came, since
  // a hidden screen isn't updated.
  EXPECT_EQ(steps(), (Steps{"disable", "after"}));
  Stall::StallScreen.Open(1);
  tick(1);
  EXPECT_EQ(steps(), (Steps{"enable", "show 1", "second"}));
  press("StallPanel", "Btn_Quit");
  EXPECT_FALSE(isOpen("StallPanel"));
  EXPECT_EQ(steps(), Steps{"disable"});  // some hosts still run the button that has closed it
  tick();
  // Closing disables at once and destroys with the next tick, so code that still runs in the
  // closing button finds the object alive.
  EXPECT_EQ(steps(), Steps{"destroy"});
  tick(5);
  EXPECT_EQ(steps(), Steps{});
}

TEST_F(Screens, OpenByNameAsWell) {
  LoadScript("tests/Stall");
  callFeature("Stall.StallScreen", {3});
  EXPECT_TRUE(Stall::StallScreen.isOpen());
  EXPECT_TRUE(std::ranges::count(Stall::steps, "show 3"));
}

TEST_F(Screens, ShowWhatTheirTableTells) {
  // Wrong throws while the table is drawn, yet Title, Left and the buttons are drawn and work as
  // usual.
  Stall::fails = true;
  Stall::StallScreen.Open(2);
  EXPECT_EQ(read("StallPanel", "Title"), "Stall");
  press("StallPanel", "Buy");
  EXPECT_EQ(read("StallPanel", "Left"), "1");
  // The log names the row that has failed.
  EXPECT_TRUE(logged("the row fails\nin row StallPanel/Wrong"));
  // This takes the last of the two, so CanBuy() turns false, the button hides, and pressing it is
  // an error of the test.
  press("StallPanel", "Btn_Buy");
  EXPECT_FALSE(sees("StallPanel", "Btn_Buy"));
  EXPECT_THROW(press("StallPanel", "Btn_Buy"), std::invalid_argument);
  slide("StallPanel", "Count", 0.5);
  // The limit counts characters, not bytes: the third one is the b, although 漢 alone takes three
  // bytes in UTF-8.
  type("StallPanel", "Name", "a漢b漢c");
  EXPECT_EQ(read("StallPanel", "Name"), "a漢b");
  type("StallPanel", "Name", " a ");
  const Node name = headless::findScreen("StallPanel").child("Name");
  // text() leaves out the spaces around the input, while textAsTyped() keeps them.
  EXPECT_EQ(str(name.text(), "|", name.textAsTyped()), "a| a ");
}

TEST_F(Screens, AskNothingBelowAHiddenPart) {
  offerScreen.Open({});  // a row below the hidden part would log an error
  EXPECT_FALSE(sees("OfferPanel", "Today"));
  offerScreen.Open({{1001, 2}, {1002, 5}});
  EXPECT_EQ(read("OfferPanel", "First"), "2");
  // The offer says that 3 are held, enough for 2 but not for 5, so the first is green and the
  // second red.
  EXPECT_EQ(column("OfferPanel", "Prices", "Count"), "<color=#00F000>3/2</color>|<color=#F00000>3/5</color>");
  EXPECT_EQ(read("OfferPanel", "Left"), "02:00");
}

TEST_F(Screens, LeadBackOnce) {
  offerScreen.Open({{1001, 1}});
  // A count of 1 gives 60 seconds, so 61 are past the end and the countdown itself goes back.
  tick(61);
  EXPECT_FALSE(isOpen("OfferPanel"));
  EXPECT_EQ(steps(), Steps{"back"});
  offerScreen.Open({{1001, 1}});
  offerScreen.Close();
  tick(61);
  EXPECT_EQ(steps(), Steps{}) << "it was closed, and its time ended with it";
}

TEST_F(Screens, AreLeftByTheBackKey) {
  Stall::StallScreen.Open(2);
  offerScreen.onChain(6).Open({{1001, 1}});
  Stall::LaterScreen.Open();
  tick();  // the screen has no button that leads out
  back();
  EXPECT_FALSE(isOpen("OfferPanel"));
  // Opening the shop has added steps too, so just the last one is compared.
  EXPECT_EQ(steps().back(), "back");
  offerScreen.onChain(6).Open({{1001, 1}, {1002, 5}});  // its button that leads out is hidden
  back();
  EXPECT_FALSE(isOpen("OfferPanel"));
  EXPECT_EQ(steps(), Steps{"back"});
  back();
  EXPECT_FALSE(isOpen("StallPanel"));
  EXPECT_FALSE(headless::pressBack()) << "nothing is left";
}

TEST_F(Screens, CantBePressedUnderOthers) {
  offerScreen.Open({{1001, 1}});
  Stall::StallScreen.Open(2);
  // The shop opened later and covers the offer, so a player couldn't reach this button until the
  // shop has closed.
  EXPECT_THROW(press("OfferPanel", "Btn_Back"), std::invalid_argument);
  press("StallPanel", "Btn_Quit");
  press("OfferPanel", "Btn_Back");
  EXPECT_FALSE(isOpen("OfferPanel"));
}

TEST_F(Screens, ComeBackAsTheyWereOpened) {
  offerScreen.Open({{1001, 7}, {1002, 5}});
  press("OfferPanel", "Btn_Elsewhere");
  Stall::around.leave();
  tick();
  EXPECT_FALSE(isOpen("OfferPanel"));
  // The way is taken out of the shared variable, so nothing of this screen stays in it for a later
  // test.
  std::exchange(Stall::around, {}).back();
  EXPECT_EQ(read("OfferPanel", "First"), "7");
  back();
  EXPECT_EQ(steps(), Steps{"back"}) << "and lead to where the player came from";
}

TEST_F(Screens, LeadBackToWhatWasChosenAndOnToWhereThePlayerHadComeFrom) {
  std::string came;
  shelfScreen.Open({2, [&] { came += "a"; }});
  // The first way has no callback of its own and will use the "a" of the open screen; the second
  // brings "b".
  const WayBack ownWay = shelfScreen.wayBack({5}), otherWay = shelfScreen.wayBack({6, [&] { came += "b"; }});
  ownWay.leave();
  EXPECT_FALSE(isOpen("ShelfPanel"));
  EXPECT_EQ(came, "");
  ownWay.back();
  EXPECT_EQ(read("ShelfPanel", "Page"), "2") << "as it was left";
  ownWay.leave();
  // Opening and closing with page 3 does away with the screen that was left at page 2, so the way
  // has to use its own 5.
  shelfScreen.Open({3});
  shelfScreen.Close();
  ownWay.back();
  EXPECT_EQ(read("ShelfPanel", "Page"), "5") << "it has to open anew";
  press("ShelfPanel", "Btn_Quit");
  EXPECT_EQ(came, "a");
  otherWay.back();
  EXPECT_EQ(read("ShelfPanel", "Page"), "6");
  press("ShelfPanel", "Btn_Quit");
  EXPECT_EQ(came, "ab");
}

TEST_F(Screens, HearTheLatestNewsOfTheMapThatCameAheadOfThem) {
  struct View {
    void Listed(const int64_t& count) { heard += str(" listed ", count); }
    void Named(const std::string& name) { heard += str(" named ", name); }
    std::string heard = {};
  } view;
  static MapViewSlot<View> slot;
  // Nobody has the seat yet, so the slot keeps the news. For each method only the latest counts,
  // in the order of the last calls: the second Listed replaces the first and comes after Named.
  slot.tell(&View::Listed, int64_t{1});
  slot.tell(&View::Named, std::string("Mira"));
  slot.tell(&View::Listed, int64_t{2});
  auto taken = slot.take(view);
  EXPECT_EQ(view.heard, " named Mira listed 2");
  slot.tell(&View::Listed, int64_t{3});
  // Ended first, because slot.take() on the next line runs before the old value of taken is
  // replaced, and the seat would still be held.
  taken.end();
  taken = slot.take(view);
  EXPECT_EQ(view.heard, " named Mira listed 2 listed 3 named Mira listed 3") << "as the next one does";
  taken.end();
  // Kept news belongs to one map. After this call the next view hears nothing, though nobody
  // cleared the slot.
  AnyModuleState::renewMap();
  view = {};
  taken = slot.take(view);
  EXPECT_EQ(view.heard, "") << "on another map";
}

TEST_F(Screens, LiveOnWhenTheyFail) {
  Stall::StallScreen.Open(2);
  // The exception from the button ends up in the log and doesn't reach the test, and the next
  // press works.
  press("StallPanel", "Btn_Fail");
  EXPECT_TRUE(logged("the button fails"));
  press("StallPanel", "Buy");
  EXPECT_EQ(read("StallPanel", "Left"), "1");
}

TEST_F(Screens, GoOnWithoutWhatTheirPrefabLacks) {
  // Turning on Tabs/1 then acts on a page whose node is lacking, and the back key has to close the
  // screen without Btn_Quit.
  headless::engineFlaws.missingNodes = {"StallPanel/Btn_Buy", "StallPanel/Btn_Quit", "StallPanel/Goods"};
  Stall::StallScreen.Open(2);
  press("StallPanel", "Tabs/1");
  tick(1);
  EXPECT_EQ(read("StallPanel", "Left"), "2");
  EXPECT_TRUE(logged("the prefab lacks StallPanel/Btn_Buy"));
  EXPECT_TRUE(logged("the prefab lacks StallPanel/Btn_Quit"));
  back();
  EXPECT_FALSE(isOpen("StallPanel"));
  // These flaws are shared by all tests, so they would spoil the shop for the next ones.
  headless::engineFlaws = {};
}

TEST_F(Screens, AreDrawnAnewOnEachDay) {
  Stall::StallScreen.Open(2);
  // Set after the first drawing, so the logged error proves that the new day has drawn the table
  // again.
  Stall::fails = true;
  eventHub::emit(ServerValueManager::settled);
  tick();
  EXPECT_TRUE(logged("the row fails"));
}

TEST_F(Screens, TakeTheirSeatWhileTheyShow) {
  // The result tells whether a view was there to hear the call: false before opening and after
  // closing, true between them, when Bought() raises 2 to 3.
  EXPECT_FALSE(Stall::view.tell(&Stall::View::Bought, 1));
  Stall::StallScreen.Open(2);
  EXPECT_TRUE(Stall::view.tell(&Stall::View::Bought, 1));
  EXPECT_EQ(read("StallPanel", "Left"), "3");
  Stall::StallScreen.Close();
  EXPECT_FALSE(Stall::view.tell(&Stall::View::Bought, 1));
  tick();
  Stall::givenAway();  // the screen is gone, so this does nothing
}

TEST_F(Screens, KeepTheirCopyWhileTheyAreHiddenAndTakeNoOrders) {
  auto happens = [](int64_t stock) {
    eventHub::emit("Stall_Order");
    eventHub::emit("Stall_Stock", stock);
  };
  ledgerScreen.Open();
  // The second round would show a handler that was left over from the first, as "order" would then
  // come twice.
  for (int64_t stock : {3, 4}) {
    ledgerScreen.Hide();
    happens(stock);
    EXPECT_EQ(steps(), Steps{});
    ScriptCallHost::TryShowUIScene("LedgerPanel");
    EXPECT_EQ(read("LedgerPanel", "Stock"), str(stock));
    eventHub::emit(ServerValueManager::settled);  // a new day begins
    happens(stock + 2);
    EXPECT_EQ(steps(), Steps{"order"});
    EXPECT_EQ(read("LedgerPanel", "Stock"), str(stock + 2));
  }
}

TEST_F(Screens, HearNoPressInWhatTheyDraw) {
  ledgerScreen.Open();
  // The changes from 5 to 0 and back turn the toggles and move the slider, and none of that may
  // count as the player's doing. The presses that follow do, and the first one says "stops"
  // because Sells was on.
  for (int64_t stock : {5, 0, 5}) eventHub::emit("Stall_Stock", stock);
  EXPECT_EQ(steps(), Steps{});
  press("LedgerPanel", "Sells");
  press("LedgerPanel", "Goods/0");
  slide("LedgerPanel", "Part", 0.9);
  EXPECT_EQ(steps(), (Steps{"stops", "ticked", "slid"}));
}

TEST_F(Screens, SayThatTheEngineTellsTooLate) {
  ledgerScreen.Open();
  auto& toggle = *headless::widget(headless::findScreen("LedgerPanel").child("Sells")).toggle;
  // The widget is already on when the screen wants to turn it on, so there is no change and the
  // listeners stay silent. Calling them by hand after a tick plays an engine that reports its own
  // change too late.
  toggle.on = true;
  eventHub::emit("Stall_Stock", 3);  // the screen turns the toggle on, but the engine doesn't tell
  tick(0.1);
  EXPECT_FALSE(logged("only in a later frame"));
  for (const auto& listener : toggle.listeners) listener(true);
  EXPECT_TRUE(logged("tells only in a later frame that it has turned Sells"));
}

TEST_F(Screens, MayShowAgainAsSoonAsTheyHide) {
  Stall::StallScreen.Open(2);
  // The shop opens again while its own disable() is still running. The rest of the hiding must not
  // give up the seat that the new enable() has just taken, or tell() would return false. Left goes
  // from 5 to 6.
  Stall::whenHidden = [] { Stall::StallScreen.Open(5); };
  Stall::StallScreen.Hide();
  EXPECT_TRUE(headless::findScreen("StallPanel").isActive());
  EXPECT_TRUE(Stall::view.tell(&Stall::View::Bought, 1));
  EXPECT_EQ(read("StallPanel", "Left"), "6");
}

TEST_F(Screens, SwitchTheirPages) {
  Stall::StallScreen.Open(2);
  EXPECT_FALSE(sees("StallPanel", "Goods/Num"));
  press("StallPanel", "Tabs/1");
  press("StallPanel", "Btn_More");
  eventHub::emit("Stall_More");
  // The page starts at 1; the press and the event add one each. The event sent while Tabs/2 is on
  // goes unheard, so the number is still 3 later.
  EXPECT_EQ(read("StallPanel", "Goods/Num"), "3");
  press("StallPanel", "Tabs/1");  // a tap doesn't turn off the only tab that is on
  EXPECT_TRUE(sees("StallPanel", "Goods/Num"));
  press("StallPanel", "Tabs/2");
  EXPECT_FALSE(sees("StallPanel", "Goods/Num"));
  eventHub::emit("Stall_More");
  press("StallPanel", "Tabs/1");
  EXPECT_EQ(read("StallPanel", "Goods/Num"), "3");
}

TEST_F(Screens, DontMakeUpForALongStandstill) {
  Stall::StallScreen.Open(2);
  steps();
  // One frame of thirty days would owe 2,592,000 updates. Three are made and the rest is dropped,
  // so the next half second brings none.
  headless::runFrame(30 * 86400);
  EXPECT_EQ(std::ranges::count(steps(), "second"), 3);
  headless::runFrame(0.5);
  EXPECT_EQ(std::ranges::count(steps(), "second"), 0);
}

TEST_F(Screens, OpenLaterUnlessClosedBefore) {
  Stall::LaterScreen.Open();
  EXPECT_EQ(steps(), Steps{});
  Stall::LaterScreen.Close();
  tick();
  EXPECT_FALSE(isOpen("LaterPanel"));
  // Here the close comes from the callback of another screen that opens first, while the later one
  // is still waiting for its turn.
  ScriptCallHost::TryAsyncOpenUIScene("FirstPanel", "", 1, [](UIScene) { Stall::LaterScreen.Close(); });
  Stall::LaterScreen.Open();
  tick();
  EXPECT_TRUE(isOpen("FirstPanel"));
  EXPECT_FALSE(isOpen("LaterPanel"));
  Stall::LaterScreen.Open();
  tick();
  EXPECT_TRUE(isOpen("LaterPanel"));
}

TEST_F(Screens, LeaveNothingBehind) {
  for (auto panel : panelClasses()) {
    std::string_view path = panel->modulePath;
    SCOPED_TRACE(path);
    logged("");  // errors don't count: no card hands over what the screen needs
    // Takes what follows the last slash. Without a slash, rfind() gives npos, and adding 1 wraps
    // to 0, which keeps the whole path.
    std::string_view name = path.substr(path.rfind('/') + 1);
    auto before = headless::handedOut();
    auto handlers = [] { return eventHub::handlerCount() + message::handlerCount(); };
    int64_t handlersBefore = handlers();
    ScriptCallHost::TryOpenUIScene(name, 1, path);
    // Longer than a second, so that secondUpdate() has run too before what the screen took is
    // counted again.
    tick(1.5);
    headless::closeScreens();
    EXPECT_EQ(headless::handedOut(), before);
    EXPECT_EQ(handlers(), handlersBefore);
  }
}

// Handlers may destroy their own widget, and open and close screens while these are being updated.
TEST_F(Screens, MayGoWhileTheyAreUsed) {
  auto open = [](std::string_view name) { return ScriptCallHost::TryOpenUIScene(name, 1); };
  UIScene scene = open("APanel");
  std::string text(100, 'x');  // too long to be kept in the callback itself, so using it too late would show
  Node button = scene.child("Button"), tab = scene.child("Tab"), slider = scene.child("Slider");
  // The callback uses its copy of the text after destroying the button that holds the callback, so
  // it has to live until the call ends. The first of the toggle's two listeners likewise removes
  // the toggle before the second has had its turn.
  button.onPress([=] { button.destroy(), open(text); });
  tab.onToggle([=](bool) { tab.destroy(), open(text); });
  tab.onToggle([=](bool) { open(text); });
  slider.onSlide([=](double) { scene.destroy(), open(text); });
  press("APanel", "Button");
  press("APanel", "Tab");
  slide("APanel", "Slider", 1);
  EXPECT_FALSE(button);
  // A node that has been destroyed throws on use, while an empty Node, as for a part the prefab
  // lacks, accepts calls without effect.
  EXPECT_THROW(button.setText("gone"), std::logic_error);
  Node().child("Text").setText("what a prefab lacks takes all");

  scene = open("BPanel");
  // The old screen is replaced by one of the same name within its own timer, so scene must not
  // come to mean the new one.
  scene.delayCall(0, [=] { ScriptCallHost::TryCloseUIScene("BPanel"), open("BPanel"); });
  scene.postCall(1, [=] { open("CPanel"); });
  tick(1);
  EXPECT_TRUE(isOpen("BPanel"));
  EXPECT_FALSE(scene);  // this is another screen of the same name
}

TEST_F(Screens, CopyTheirTemplates) {
  UIScene scene = ScriptCallHost::TryOpenUIScene("ListPanel", 1);
  Node list = scene.child("List"), pattern = list.child("Item");
  auto names = [&](std::vector<std::string> items) {
    // A row whose item throws stays empty and the rows after it are still filled. The index counts
    // hidden and failing items too, so g in second place is "1g".
    copyForEach(list, pattern, items, [](Node row, const std::string& item, int64_t index) {
      if (item == "bad") throw std::runtime_error("no such item");
      row.child("Name").setText(str(index, item));
      row.setActive(item != "hidden");
    });
    std::vector<std::string> seen;
    for (Node row : list.children())
      if (row.isActive()) seen.push_back(row.child("Name").text());
    return seen;
  };
  EXPECT_EQ(names({"a", "b", "c"}), (Steps{"0a", "1b", "2c"}));
  // With fewer items than before, the rows left over from the last call must no longer show.
  EXPECT_EQ(names({"d"}), Steps{"0d"});
  EXPECT_EQ(names({"e", "bad", "f"}), (Steps{"0e", "", "2f"}));
  EXPECT_TRUE(logged("no such item"));
  EXPECT_EQ(names({"hidden", "g", "h"}), (Steps{"1g", "2h"}));
  EXPECT_EQ(names({"hidden"}), Steps{});
  EXPECT_EQ(names({}), Steps{});
}

TEST_F(Screens, WithoutAModuleAreEmpty) {
  const Screen<int64_t> card{.path = "ui/Nobody/NobodyPanel"};
  card.Open(5);
  // No class belongs to this path, so the screen opens bare and the log names the path.
  EXPECT_TRUE(isOpen("NobodyPanel"));
  EXPECT_TRUE(logged("ui/Nobody/NobodyPanel"));
}

TEST_F(Screens, SayWhatWouldHaveWorked) {
  Stall::StallScreen.Open(2);
  // True only if the press throws and its message holds the hint; a press that works gives false.
  auto says = [&](std::string_view screen, std::string_view button, std::string_view hint) {
    try {
      press(screen, button);
    } catch (const std::invalid_argument& failure) {
      return std::string_view(failure.what()).find(hint) != std::string::npos;
    }
    return false;
  };
  EXPECT_TRUE(says("StalPanel", "Buy", "StallPanel"));
  EXPECT_TRUE(says("StallPanel", "Buz", "Btn_Buy (Buy)"));
  Stall::StallScreen.Open(0);
  EXPECT_TRUE(says("StallPanel", "Btn_Buy", "doesn't show"));
}

TEST_F(Screens, FillTheirTexts) {
  using namespace ScriptCallHost;
  text("cost", "{1} of {0}: {1}{2} {x} {");
  // An inserted argument isn't searched for places again, so the "{1}" given for {0} stays. So do
  // {2}, which has no argument, {x} and the lone brace.
  EXPECT_EQ(phrase("cost", "{1}", 7), "7 of {1}: 7{2} {x} {");
  EXPECT_EQ(phrase("nothing {0}", 5), "nothing 5");  // a missing text shows its key
  EXPECT_EQ(GetStringByName("nothing"), "");
  Node clock = TryOpenUIScene("ClockPanel", 1).child("Clock");
  bool over = false;
  clock.countDown("{0}:{1}", 61, Node::Timer::minutes, [&] { over = true; });
  EXPECT_EQ(read("ClockPanel", "Clock"), "01:01");
  tick(60.5);
  // Half a second is left of 61, and the clock rounds it up to 1, so it doesn't show zero before
  // the time is over.
  EXPECT_EQ(read("ClockPanel", "Clock"), "00:01");
  EXPECT_FALSE(over);
  tick(0.5);
  EXPECT_TRUE(over);
}

TEST_F(Screens, TellTheirItemsByName) {
  table("Item", "ID Name Character\n1001 Sword 5\n");
  table("globalSetupText", "ID Param2\npair [[1,2],[3]]\n");
  UIScene scene = ScriptCallHost::TryOpenUIScene("BagPanel", 1);
  scene.child("Icon").setItemIcon(1001);
  scene.child("Line").setInLineText("<color=#fff>Take</color> <Item size=40 cfgid=1001>");
  scene.child("Claimed").setActive(true);
  EXPECT_EQ(headless::show(), "BagPanel\n  <Sword>\n  Line \"Take <Sword>\"\n  Claimed *\n");
  EXPECT_EQ(ScriptCallHost::GetItemPinzhi(1001), 5);
  EXPECT_EQ(ScriptCallHost::GetItemPinzhi(1002), 0);
  // Both indexes count from 0: list 1 is [3] and its entry 0 is 3. There is no entry 1, so the
  // next call throws.
  EXPECT_EQ(ScriptCallHost::GetGlobalSetupTextParam2ByIndexIJ("pair", 1, 0), 3);
  EXPECT_THROW(ScriptCallHost::GetGlobalSetupTextParam2ByIndexIJ("pair", 1, 1), std::out_of_range);
}

TEST_F(Screens, ReadWell) {
  Stall::StallScreen.Open(2);
  press("StallPanel", "Tabs/1");
  // Btn_Quit reads as Close and the page stands on its own line since Tabs/1 is on. The Wrong row
  // holds an empty text and is left out.
  EXPECT_EQ(headless::show(), R"(StallPanel
  Title "Stall"
  [Close]
  [Buy]
  [Fail]
  Left "2"
  Name {}
  Count 0%
  Tabs: [x] Tab  [ ] Tab
  Goods: [More]  Num "1"
)");
}

}  // namespace
