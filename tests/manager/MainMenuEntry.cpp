/*
 * Tests menu entries that are plain constants and reach the menu without being passed to it. Their
 * functions read and write the variables beside them, so a test changes a variable, calls refresh
 * where the menu can't know of it, and looks at the panel. Switches of BenefitManager decide when
 * an entry may show.
 */
#include "manager/MainMenuEntry.h"

#include "manager/BenefitManager.h"
#include "manager/MainMenuManager.h"
#include "tests/Game.h"

namespace {

constexpr int64_t lampSwitch = 9001, stallSwitch = 9002;
bool isRed = false;
int64_t pressed = 0;
List<std::string> stalls;

// Needs both the function 7, which the fixture opens, and its switch, which the test turns on.
const MainMenuEntry lamp{{.name = "LampBtn",
                          .functionId = 7,
                          .switchId = lampSwitch,
                          .red = [] { return isRed; },
                          .press = [] { pressed = -1; }}};
// Only the server knows how many there are.
const MainMenuEntry stall{{.name = "Stalls", .switchId = stallSwitch, .buttons = [] {
                             List<MainMenuEntry::Button> buttons;
                             // The size is taken before the button is added, so each button
                             // remembers its own index: Bread 0, Silk 1.
                             for (const auto& name : stalls)
                               buttons.push_back(
                                   {.text = name, .press = [n = buttons.size()] { pressed = n; }});
                             return buttons;
                           }}};
// Hangs on the same switch as the lamp, so its exception comes up while the lamp has to show.
const MainMenuEntry broken{{.name = "Broken", .switchId = lampSwitch, .shows = []() -> bool {
                              throw std::runtime_error("no lamp");
                            }}};

struct MainMenu : Game {
  MainMenu() {
    table("Openaction", "ID Name\n7 Lamp\n");
    opens({7});
    MainMenuManager::ShowPanel();
  }
  // The variables outlive the fixture, so they are reset for the next test.
  ~MainMenu() override { isRed = false, pressed = 0, stalls = {}; }
};

TEST_F(MainMenu, ShowsWhatFeaturesToldOfThemselves) {
  EXPECT_FALSE(sees("NewMainMenuPanel", "Lamp"));
  BenefitManager::SetActivityOpenList(lampSwitch, true);
  press("NewMainMenuPanel", "Lamp");
  EXPECT_EQ(pressed, -1);
  EXPECT_TRUE(logged("no lamp")) << "an entry that fails costs only itself";

  EXPECT_EQ(headless::show().find("(!)"), std::string::npos);
  isRed = true;
  // Nothing watches a plain bool; the refresh makes the menu ask for it again.
  lamp.refresh();
  EXPECT_NE(headless::show().find("[Lamp] (!)"), std::string::npos);
  BenefitManager::SetActivityOpenList(lampSwitch, false);
  EXPECT_FALSE(sees("NewMainMenuPanel", "Lamp"));
}

TEST_F(MainMenu, ShowsAsManyButtonsAsTheServerTellsOf) {
  BenefitManager::SetActivityOpenList(stallSwitch, true);
  stalls = {"Bread", "Silk"};
  stall.refresh();
  press("NewMainMenuPanel", "Silk");
  EXPECT_EQ(pressed, 1);
  // With fewer names than before, the button left over has to go.
  stalls = {"Salt"};
  stall.refresh();
  EXPECT_FALSE(sees("NewMainMenuPanel", "Silk"));
  EXPECT_TRUE(sees("NewMainMenuPanel", "Salt"));
}

}  // namespace
