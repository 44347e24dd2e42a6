/*
 * Tests how a strip of tabs finds its choice again when the player returns from a detour by the
 * way that wayFrom() gives. Show() rebuilds the fair's strips from globals that a test may change
 * between leaving and coming back, so a remembered tab has to be matched with the tabs that stand
 * there now. The fish tab opens a second strip, whose choice is restored too. The fixture resets
 * the stalls and the closed one, but not busiest or shelf.
 */
#include "screens/AnyChoice.h"

#include "headless/Screens.h"
#include "screens/PanelScript.h"
#include "screens/detours.h"
#include "screens/tabs.h"
#include "shared/screens/TabStrip.h"
#include "tests/Game.h"
#include "tests/wayFrom.h"

// A fair with a tab for each stall; stalls come and go. Whoever is back at the fair is greeted by another
// screen, the gate.
namespace {

List<std::string> stalls;
int64_t busiest = 1;
std::string closed;  // the stall that is closed at the moment
std::string shelf;   // the shelf at which the player looks

class Gate final : public PanelScript {
  Controls controls() override { return {{"Btn_Quit", press(&Gate::Close)}}; }
  void awake() override {
    for (auto name : {"In", "Out"}) tabs.addTab({.name = name});
    tabs.switchTo(1);
  }

 public:
  TabStrip tabs{*this, "Tabs"};
};
const Screen<> gate{.path = "tests/FairGatePanel", .chain = 310};
SCREEN(gate, Gate)

const Screen<> exits{.path = gate.path, .name = "FairExitPanel", .chain = 310};

class Fair final : public PanelScript {
  Controls controls() override { return {{"Btn_Quit", press(&Fair::Close)}}; }
  void enable() override {
    if (isPause()) gate.Open();
  }

 public:
  TabStrip tabs{*this, "Tabs"};
  TabStrip shelves{*this, "Shelves"};  // only the fish stall has shelves
  // A tab of 0 leaves the choice to busiest. The strips are emptied first, because Open() on a
  // fair that already shows comes here again and would add the same tabs twice.
  void Show(int64_t tab) {
    tabs.clear();
    shelves.clear();
    shelves.turnOn(false);
    for (auto name : {"Top", "Bottom"})
      shelves.addTab({.name = name, .turned = [name](bool on) {
                        if (on) shelf = name;
                      }});
    for (const std::string& name : stalls)
      tabs.addTab(
          {.name = name,
           .turned =
               [this, name](bool on) {
                 if (name != "Fish") return;
                 // Clearing comes before switchTo(1), whose callback writes "Top" to shelf; the
                 // other way round that name would be lost.
                 shelf.clear();
                 shelves.turnOn(on);
                 if (on) shelves.switchTo(1);
               },
           .shows = [name] { return name != closed; }});
    tabs.switchTo(tab ? tab : busiest);
  }
};
const Screen<int64_t> fair{.path = "tests/FairPanel", .chain = 300};
SCREEN(fair, Fair)

struct TabStrips : Game {
  TabStrips() {
    stalls = {"Bread", "Fish", "Wool"};
    closed.clear();
  }
  static Fair& panel() { return dynamic_cast<Fair&>(*headless::findScreen("FairPanel").script()); }
  static std::string chosen() {
    // Tabs count from 1 and 0 means that none is on, so tab 2 is stalls[1], Fish.
    const int64_t on = panel().tabs.currentTab();
    return on ? stalls[on - 1] : "";
  }
  static WayBack leaveAt(int64_t tab) {
    panel().tabs.switchTo(tab);
    const WayBack way = wayFrom("FairPanel");
    way.leave();
    return way;
  }
  static void comeBack(const WayBack& way) {
    // Closed first, so that the way back has to open the fair anew and Show() reads the current
    // stalls.
    fair.Close();
    way.back();
  }
};

TEST_F(TabStrips, AreAsTheyWereLeftAfterEachOfTwoDetours) {
  fair.Open(1);
  const WayBack first = leaveAt(3);
  fair.Open(1);
  const WayBack second = leaveAt(2);
  // The fair stands at Bread before either way is used, so Fish and Wool can't be left over.
  fair.Open(1);
  comeBack(second);
  EXPECT_EQ(chosen(), "Fish");
  comeBack(first);
  EXPECT_EQ(chosen(), "Wool");
}

TEST_F(TabStrips, AreAsTheyWereLeftWhereTheWayBackSkipsALaterDetour) {
  fair.Open(1);
  const WayBack first = leaveAt(3);
  fair.Open(1);
  leaveAt(2);
  fair.Open(1);
  first.back();
  EXPECT_EQ(chosen(), "Wool");
}

TEST_F(TabStrips, AreNewAtTheNextVisitWhereOnlyThePageBesideThemHasComeBack) {
  auto gateTabs = []() -> TabStrip& {
    return dynamic_cast<Gate&>(*headless::findScreen("FairGatePanel").script()).tabs;
  };
  for (const Screen<>* page : {&gate, &exits}) tabs::setHost(page->name, fair.name);
  fair.Open(1);
  gate.Open();
  exits.Open();
  gateTabs().switchTo(2);
  const WayBack way = leaveAt(1);
  fair.Open(1);
  comeBack(way);
  exits.Open();
  fair.Close();
  fair.Open(1);
  gate.Open();
  // Tab 2 was chosen at the gate during the earlier visit; on the new one the gate stands at the 1
  // from awake().
  EXPECT_EQ(gateTabs().currentTab(), 1);
}

TEST_F(TabStrips, OpenWhereTheyAreAskedTo) {
  fair.Open(1);
  const WayBack way = leaveAt(2);
  fair.Open(3);
  EXPECT_EQ(chosen(), "Wool");
}

TEST_F(TabStrips, TellTheScreensOfOthersNothing) {
  fair.Open(1);
  const WayBack way = leaveAt(2);
  way.back();
  EXPECT_EQ(chosen(), "Fish");
  // The gate, which enable() opens after a pause, has a second tab too, but the fair's choice of
  // tab 2 isn't meant for it.
  EXPECT_EQ(dynamic_cast<Gate&>(*headless::findScreen("FairGatePanel").script()).tabs.currentTab(), 1);
}

TEST_F(TabStrips, FindTheSameTabWhereOthersHaveGone) {
  const struct {
    List<std::string> stalls;
    std::string closed, chosen, shelf;
  } cases[] = {
      {{"Bread", "Fish", "Wool"}, "", "Fish", "Bottom"}, {{"Fish", "Wool"}, "", "Fish", "Bottom"},
      {{"Bread", "Wool", "Fish"}, "", "Fish", "Bottom"}, {{"Bread", "Wool", "Iron"}, "", "Bread", ""},
      {{"Bread", "Fish", "Wool"}, "Fish", "Bread", ""},
  };
  // Fish is found by name: in the second case it moves from tab 2 to tab 1. Where it is gone or
  // closed, the 1 given to Open() decides, hence Bread and no shelf.
  for (const auto& now : cases) {
    stalls = {"Bread", "Fish", "Wool"};
    closed.clear();
    fair.Open(1);
    panel().tabs.switchTo(2);
    panel().shelves.switchTo(2);
    const WayBack way = wayFrom("FairPanel");
    way.leave();
    fair.Open(1);
    // Emptied so that "Bottom" can come only from the way back.
    shelf.clear();
    stalls = now.stalls;
    closed = now.closed;
    comeBack(way);
    EXPECT_EQ(chosen(), now.chosen) << str(now.stalls.size(), now.closed);
    EXPECT_EQ(shelf, now.shelf) << now.chosen;
    fair.Close();
  }
}

TEST_F(TabStrips, ShowWhatTheScreenChoosesOtherwiseByThen) {
  busiest = 1;
  fair.Open(0);
  const WayBack way = leaveAt(2);
  fair.Open(1);
  // Show(0) chose tab 1 before the detour and now chooses 3; that change outweighs the remembered
  // Fish.
  busiest = 3;
  comeBack(way);
  EXPECT_EQ(chosen(), "Wool");
}

TEST_F(TabStrips, StayWhereThePlayerHasTurnedThemSince) {
  fair.Open(1);
  const WayBack way = leaveAt(3);
  way.back();
  panel().tabs.switchTo(2);
  fair.Close();
  way.back();  // the same way back a second time
  EXPECT_NE(chosen(), "Wool");
}

}  // namespace
