/*
 * Puts a tab strip, currency bar, amount picker, slider, skill tip and editable list on one test
 * panel and drives them with presses, drags and ticks. The listeners of the tabs, the picker and
 * the slider append to the string Counter::heard, and a test takes that text out to compare what
 * was reported, in which order and how often. What a part displays is read from the widgets
 * instead. The fixture opens the panel for each test, and a second small panel serves for a button
 * held while its screen closes.
 */
#include "core/Module.h"
#include "headless/Screens.h"
#include "headless/Widgets.h"
#include "schema/PlayerInfo.h"
#include "screens/EditableList.h"
#include "screens/PanelScript.h"
#include "screens/SliderPad.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/screens/AmountPicker.h"
#include "shared/screens/CurrencyBarGroup.h"
#include "shared/screens/SkillTipsPage.h"
#include "shared/screens/TabStrip.h"
#include "tests/Game.h"
#include "tests/wayFrom.h"

// A shop's counter with some of the parts that screens share.
namespace Counter {

inline const Screen<> CounterScreen{.path = "tests/CounterPanel", .chain = 5};
std::string heard;
bool toolsAreSold = true;

}  // namespace Counter

namespace {

class Panel final : public PanelScript {
  void awake() override {
    // The returned function copies the string_view, which stays valid because the names passed in
    // are literals.
    auto hears = [](std::string_view what) {
      return [=](bool on) { Counter::heard += str(what, on ? "+ " : "- "); };
    };
    tabs.addTab({"Food", hears("food")});
    tabs.addTab(
        {.name = "Tools",
         .turned = hears("tools"),
         .shows = [] { return Counter::toolsAreSold; },
         .redPoint = [] { return true; }});
    tabs.addTab({"Toys", hears("toys")});
    items.bindTo(child("Items"), child("Items/Item"));
  }

 public:
  TabStrip tabs{*this, "Tabs"};
  CurrencyBarGroup bar{*this, "Bar"};
  AmountPicker pad{
      *this, "Count", [](int64_t now, int64_t before) { Counter::heard += str(before, ">", now, " "); }};
  SliderPad slider{*this, "Weight", [](int64_t now) {
                     Counter::heard += str(now, " ");
                     throw std::runtime_error("too heavy");
                   }};
  SkillTipsPage tips{*this, "SkillTips"};
  // Returning false leaves a name without a row and without a number: pear, junk, fig give the
  // rows 0pear and 1fig.
  EditableList<std::string> items{[](const std::string& name, Node row, int64_t index) {
    row.child("Text").setText(str(index, name));
    return name != "junk";
  }};
};
SCREEN(Counter::CounterScreen, Panel)

struct Components : Game {
  Components() {
    Counter::heard.clear();
    Counter::toolsAreSold = true;
    Counter::CounterScreen.Open();
  }
  // Looked up anew at each call, as a test may close the panel and open it again. The cast throws
  // std::bad_cast if the screen has a script of another type.
  static Panel& panel() { return dynamic_cast<Panel&>(*headless::findScreen("CounterPanel").script()); }
  // Taking the text also empties it, so a check covers what came since the last call. Called
  // alone, it drops reports that don't matter.
  static std::string heard() { return std::exchange(Counter::heard, {}); }
  std::string rows() {
    std::string all;
    for (Node row : panel().child("Items").children())
      if (row.isActiveSelf()) all += str(row.child("Text").text(), " ");
    return all;
  }
};

// The second visit turns to tab 1 on the same panel; way.back() must restore tab 3 and not the one
// used last.
TEST_F(Components, WhoseWayLeadsThroughTheSameScreenComesBackToTheTabThatTheyHadLeft) {
  panel().tabs.switchTo(3);
  const WayBack way = wayFrom("CounterPanel");
  way.leave();
  Counter::CounterScreen.Open();
  panel().tabs.switchTo(1);
  Counter::CounterScreen.Close();
  way.back();
  EXPECT_EQ(panel().tabs.currentTab(), 3);
}

// A press on the tab that is on reports nothing, while switchTo() repeats the report. There is no
// tab 4 among the three: with tab 3 on, asking for it changes nothing, but with all tabs off the
// strip falls back to tab 1.
TEST_F(Components, OneTabIsOn) {
  panel().tabs.switchTo(1);
  press("CounterPanel", "Toys");
  EXPECT_EQ(heard(), "food+ food- toys+ ");
  press("CounterPanel", "Toys");
  EXPECT_EQ(heard(), "");
  panel().tabs.switchTo(3);
  EXPECT_EQ(heard(), "toys+ ") << "a tab that is on already hears it again";
  panel().tabs.switchTo(4);
  EXPECT_EQ(panel().tabs.currentTab(), 3);
  panel().tabs.turnAllOff();
  EXPECT_EQ(panel().tabs.currentTab(), 0);
  panel().tabs.switchTo(4);
  EXPECT_EQ(panel().tabs.currentTab(), 1) << "one has to be";
}

TEST_F(Components, ALockedTabGivesWayToTheFirstOpenOne) {
  EXPECT_TRUE(sees("CounterPanel", "Tools"));
  Counter::toolsAreSold = false;
  panel().tabs.switchTo(2);
  EXPECT_FALSE(sees("CounterPanel", "Tools"));
  EXPECT_EQ(heard(), "food+ ");

  Counter::toolsAreSold = true;
  tick(1);
  press("CounterPanel", "Tools");
  heard();
  Counter::toolsAreSold = false;
  // No call touches the strip here: the tick alone must notice that the open tab is locked, turn
  // it off and turn the first one on.
  tick(1);
  EXPECT_EQ(heard(), "tools- food+ ") << "it was on";
}

TEST_F(Components, TabsMayBeRebuilt) {
  panel().tabs.switchTo(2);
  panel().tabs.clear();
  heard();
  panel().tabs.addTab({"Books", [](bool) { Counter::heard += "books "; }});
  EXPECT_FALSE(sees("CounterPanel", "Tabs/btn_2"));
  EXPECT_EQ(panel().tabs.currentTab(), 0);
  press("CounterPanel", "Books");
  EXPECT_EQ(heard(), "books ");
}

TEST_F(Components, TheCurrencyBarStaysCurrentWhileItShows) {
  callByPath("MsgManager.initGlobalMsg");
  receive(msg::GS2U_currency_list{.m_currencyList = {{0, 5}, {1, 120000}, {11, 7}}});
  Counter::CounterScreen.Hide();
  // Counted while the panel is hidden, so the bar's handlers are not in it. The end of the test
  // expects the same number after hiding the panel again.
  int64_t others = eventHub::handlerCount();
  Counter::CounterScreen.Open();
  EXPECT_EQ(read("CounterPanel", "ComUI_currencyBar_coin/Text"), "120k");
  EXPECT_EQ(read("CounterPanel", "ComUI_currencyBar_Zuan/Text"), "7");
  receive(msg::GS2U_currency_update{.m_currency = {0, 4}});
  tick();
  EXPECT_EQ(read("CounterPanel", "ComUI_currencyBar_bangZuan/Text"), "4");

  table("Item", "ID Name\n30 Shell");
  EXPECT_FALSE(sees("CounterPanel", "ComUI_currencyBar_RawImg"));
  panel().bar.showItem(29);
  // The table has a row for 30 and none for 29; the item shown last decides which tip the icon
  // opens.
  panel().bar.showItem(30);
  press("CounterPanel", "ComUI_currencyBar_RawImg/icon");
  EXPECT_NE(read("ItemTips", "Name").find("Shell"), std::string::npos);
  press("ItemTips", "Background");
  tick();  // the tip is gone, with its handlers
  panel().bar.showCount(5);
  EXPECT_EQ(read("CounterPanel", "ComUI_currencyBar_RawImg/Text"), "5");
  panel().bar.showCount();
  EXPECT_EQ(read("CounterPanel", "ComUI_currencyBar_RawImg/Text"), "0");
  Counter::CounterScreen.Hide();
  EXPECT_EQ(eventHub::handlerCount(), others);
}

TEST_F(Components, ThePadCountsWithinItsBounds) {
  // The arguments are value, lowest, highest and step. 9 is cut to 5; minus gives 3 and plus gives
  // 5. Another plus would give 7, stays at 5 and is still reported, and the min button goes to 1.
  panel().pad.init(9, 1, 5, 2);
  EXPECT_EQ(read("CounterPanel", "Count/Text"), "5");
  press("CounterPanel", "minusBtn");
  press("CounterPanel", "Count/addBtn");
  press("CounterPanel", "Count/addBtn");
  press("CounterPanel", "minBtn");
  EXPECT_EQ(heard(), "5>3 3>5 5>5 5>1 ");

  press("CounterPanel", "Count/Text");
  tick();
  // While the player types, 0 may stand below the lowest value 1. OK brings it up, hence the two
  // reports 1>0 and 0>1.
  press("NumberPad", "0");
  EXPECT_EQ(read("CounterPanel", "Count/Text"), "0") << "not all of it is typed yet";
  press("NumberPad", "OK");
  EXPECT_EQ(heard(), "1>0 0>1 ");
  panel().pad.setQuietly(2);
  press("CounterPanel", "Count/Text");
  tick();
  press("NumberPad", "Background");
  EXPECT_EQ(read("CounterPanel", "Count/Text"), "2") << "nothing was typed";

  // Raises the value from 2 to 3 without a report, as the empty text below shows. setQuietly() and
  // closing the number pad by its background were silent too.
  panel().pad.setBounds(3, 4);
  EXPECT_EQ(read("CounterPanel", "Count/Text"), "3");
  EXPECT_EQ(heard(), "");
  panel().pad.init(INT64_MAX, 0, INT64_MAX);
  press("CounterPanel", "Count/addBtn");
  EXPECT_EQ(panel().pad.value(), INT64_MAX);

  press("CounterPanel", "Count/Text");
  Counter::CounterScreen.Close();
  tick();
  EXPECT_FALSE(isOpen("NumberPad")) << "nobody asks any more";
}

TEST_F(Components, TheSliderMovesInWholeSteps) {
  panel().slider.setLimits(1, 10, 4);
  heard();
  // 6.5 is rounded to 7, the add button gives 8 and the max button 10. Another add at the limit
  // reports nothing.
  slide("CounterPanel", "Slider", 6.5);
  press("CounterPanel", "Pad/AddButton");
  press("CounterPanel", "Pad/MaxBtn");
  press("CounterPanel", "Pad/AddButton");
  EXPECT_EQ(heard(), "7 8 10 ") << "also when its listener fails";
  EXPECT_TRUE(logged("too heavy"));
  EXPECT_EQ(read("CounterPanel", "Handle/Image/Text"), "10");

  panel().slider.setLimits(1, 5, 5);
  EXPECT_EQ(heard(), "5 ") << "whoever counts on it hears of a smaller range too";

  panel().slider.setLimits(3, 3);
  slide("CounterPanel", "Slider", 2.9);
  EXPECT_EQ(panel().slider.value(), 3);
}

TEST_F(Components, ANumberRunsFasterWhileItsButtonIsHeld) {
  panel().slider.setLimits(1, 30);
  heard();
  auto& more = headless::widget(panel().child("Weight/Pad/AddButton"));
  headless::hold(more, true);
  // The number grows by 1 up to 6, by 2 up to 16, then by 4. 28 + 4 would be 32 and is cut to 30,
  // after which the remaining ticks report nothing.
  for (int i = 0; i < 30; ++i) tick(0.15);
  EXPECT_EQ(heard(), "2 3 4 5 6 8 10 12 14 16 20 24 28 30 ");
  headless::hold(more, false);
  press("CounterPanel", "Pad/ReduceButton");
  tick(1);
  EXPECT_EQ(heard(), "29 ");
  logged("too heavy");
}

TEST_F(Components, TheListKeepsItsCopiesInOrder) {
  auto& items = panel().items;
  items.showAll({"pear", "junk", "fig", "nut"});
  EXPECT_EQ(rows(), "0pear 1fig 2nut ");
  items.sort(std::less());
  items.discard([](const std::string& name) { return name == "nut"; });
  // Sorting gives fig, nut, pear, and without nut index 1 is pear, which becomes plum. The row of
  // fig keeps the text 1fig from when it was drawn, since moving a row doesn't rewrite it.
  items.change(1, "plum");
  items.change(2, "kiwi");
  EXPECT_TRUE(logged("超出列表范围"));
  EXPECT_EQ(rows(), "1fig 1plum ");
  EXPECT_EQ(items.find([](const std::string& name) { return name == "kiwi"; }), nullptr);
  items.showAll({});
  EXPECT_EQ(rows(), "");
  items.bindTo({}, {});
  items.showAll({"pear"});
  EXPECT_TRUE(logged("父节点为空"));
}

TEST_F(Components, TheTipTellsOfSkillsAndAttributes) {
  table("Skill", "ID SkillInfo\n7 Burns");
  table("AttributeInfo", "ID Icon NameString InfoString\n8 80 Luck More");
  EXPECT_FALSE(sees("CounterPanel", "SkillTips"));
  panel().tips.showBox(Prefabs::skill, 7, 10, 20);
  EXPECT_EQ(read("CounterPanel", "SkillTips/desc"), "Burns");
  // Gives x alone: the box moves to 15 and stands at y 20, as in the call before.
  panel().tips.showBox(Prefabs::attribute, 8, 15);
  EXPECT_EQ(read("CounterPanel", "SkillTips/name"), "Luck");
  EXPECT_EQ(panel().tips.root().position(), (Vector3{15, 20, 0}));
  panel().tips.showBox(Prefabs::skillCorrection, 8, 15);
  EXPECT_EQ(panel().tips.child("name").text(), "");
  panel().tips.hideBox();
  EXPECT_FALSE(sees("CounterPanel", "SkillTips"));
}

// The number runs until the finger leaves the button, or the screen closes.
class Scales final : public PanelScript {
 public:
  SliderPad pad{*this, "Weight", [](int64_t now) { Counter::heard += str(now, " "); }};
};
const Screen<> scales{.path = "tests/ScalesPanel"};
SCREEN(scales, Scales)

TEST_F(Components, AHeldPadGoesWithItsScreen) {
  scales.Open();
  UIScene screen = headless::findScreen("ScalesPanel");
  dynamic_cast<Scales&>(*screen.script()).pad.setLimits(1, 99);
  heard();
  headless::hold(headless::widget(screen.child("Weight/Pad/AddButton")), true);
  tick(0.3);
  EXPECT_EQ(heard(), "2 3 ");
  scales.Close();
  // The button is still held, so closing the screen has to end the run.
  tick(1);
  EXPECT_EQ(heard(), "");
}

}  // namespace
