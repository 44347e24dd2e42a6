/*
 * Checks how entries that are declared as file-wide objects become buttons of the main menu. An
 * entry needs an open gate, its conditions are asked again as time passes, and one with a buttons
 * function yields as many buttons as that returns. The tests change the variables below and then
 * look through shows, which lets a second go by.
 */
#include "shared/menu/MainMenuEntry.h"

#include "shared/activities/ServerSwitchManager.h"
#include "shared/menu/MainMenuManager.h"
#include "tests/Game.h"

namespace {

constexpr int64_t lampSwitch = 9001, stallSwitch = 9002;
bool isRed = false;
int64_t pressed = 0;
List<std::string> stalls;
std::string price;

const MainMenuEntry lamp{
    {.name = "LampBtn", .gate = {7, lampSwitch}, .red = [] { return isRed; }, .press = [] { pressed = -1; }}};
// An entry with as many buttons as the server tells.
const MainMenuEntry stall{
    {.name = "Stalls", .gate = {.switchId = stallSwitch}, .buttons = [] {
       // Built anew on each call. The index is taken before push_back adds the button, so Bread
       // gets 0 and Silk 1.
       List<MainMenuEntry::Button> buttons;
       for (const auto& name : stalls)
         buttons.push_back(
             {.text = name, .press = [n = buttons.size()] { pressed = n; }, .says = [] { return price; }});
       return buttons;
     }}};
// Shares the lamp's switch, so its failure falls in the very time when the lamp has to show.
const MainMenuEntry broken{{.name = "Broken", .gate = {.switchId = lampSwitch}, .shows = []() -> bool {
                              throw std::runtime_error("no lamp");
                            }}};

struct MainMenu : Game {
  MainMenu() {
    table("Openaction", "ID Name\n7 Lamp\n");
    opens({7});
    MainMenuManager::showPanel();
  }
  ~MainMenu() override { isRed = false, pressed = 0, stalls = {}; }
  bool shows(std::string_view text) {  // after a second, by which the menu has looked for changes
    tick(1);
    return headless::show().find(text) != std::string::npos;
  }
};

TEST_F(MainMenu, ShowsWhatFeaturesToldOfThemselves) {
  EXPECT_FALSE(shows("[Lamp]"));
  ServerSwitchManager::setSwitch(lampSwitch, true);
  EXPECT_TRUE(shows("[Lamp]"));
  press("NewMainMenuPanel", "Lamp");
  EXPECT_EQ(pressed, -1);
  EXPECT_TRUE(logged("no lamp")) << "an entry that fails costs only itself";

  EXPECT_FALSE(shows("(!)"));
  isRed = true;
  EXPECT_TRUE(shows("[Lamp] (!)"));
  ServerSwitchManager::setSwitch(lampSwitch, false);
  EXPECT_FALSE(shows("[Lamp]"));
}

TEST_F(MainMenu, ShowsAsManyButtonsAsTheServerTellsOf) {
  ServerSwitchManager::setSwitch(stallSwitch, true);
  stalls = {"Bread", "Silk"};
  EXPECT_TRUE(shows("[Silk]"));
  press("NewMainMenuPanel", "Silk");
  EXPECT_EQ(pressed, 1);
  // The button stays the same while its says text changes, so the menu has to ask for that text
  // again, too.
  for (auto now : {"5 coins", "4 coins"}) {
    price = now;
    EXPECT_TRUE(shows(now));
  }
  price = "";
  stalls = {"Salt"};
  EXPECT_FALSE(shows("[Silk]"));
  EXPECT_TRUE(shows("[Salt]"));
}

}  // namespace
