/*
 * Drives the testers' panel by its buttons, by search and by calls by name, and compares the chat
 * lines it sends to the server as commands. Testers fills the tables, starts the game and drops
 * what the start has sent; show opens a category, list reads its entries and lines collects the
 * commands. A second, smaller panel sends several typed lines at once.
 */
#include "core/Module.h"
#include "features/testers/TesterLinesPanel.h"
#include "headless/GameStates.h"
#include "headless/Platform.h"
#include "schema/ChatManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/items/ItemWayManager.h"
#include "shared/screens/SharedScreens.h"
#include "tests/Game.h"

namespace {

constexpr std::string_view panel = "GetItemPanel";

struct Testers : Game {
  Testers() {
    // ItemType sorts the items into categories: 3 and 4 are pets, 8 is equipment and 0 is money.
    table(
        "Item",
        "ID Name ItemType Order DetailedType Character DetailedType3\n1001 Coins 0 0 0 0 0\n"
        "1002 Honour 0 0 0 0 0\n31 Fox 3 0 0 0 0\n41 Owl 4 0 0 0 0\n81 Sword 8 0 0 0 0\n"
        "1500 Shell 42 2 1 3 4\n2500 Coral 42 2 1 3 4");
    table("LoveTokenBase", "ID Name\n3 Ring\n5 Ribbon");
    table("Jump", "ID OpenAction Desc\n7 64 Seven\n8 0 Eight");
    table("SpecialJump", "ID Type\n10001 1");
    headless::start();
    forgetSent();
  }
  void show(std::string_view category) {
    CommonNotice::TesterToolsPanel.Open({});
    press(panel, category);
  }
  std::string list() { return column(panel, "List", ""); }
  void search(std::string_view text) {
    type(panel, "InputField", text);
    press(panel, "Search");
  }
  std::string lines() {  // the commands that were sent to the server
    std::string all;
    // Empties the queue, so each call returns only the commands since the last one and a repeated
    // call gives "".
    while (!sentNothing()) {
      const auto line = sent<msg::U2GS_ChatInfo>();
      EXPECT_EQ(line.m_channelID, 1);
      all += (all.empty() ? "" : "|") + line.m_content;
    }
    return all;
  }
};

TEST_F(Testers, GetItemsByTheirKind) {
  show("Pets");
  EXPECT_EQ(list(), "Fox|Owl");
  // The buttons' names don't tell their counts: this one gives 100, Button5 gives 1000 and
  // Button10000 gives 5000.
  press(panel, "Button10");
  press(panel, "List/1");
  EXPECT_EQ(lines(), "#getitem 41 100 0");
  press(panel, "Equipment");
  press(panel, "List/0");
  EXPECT_EQ(lines(), "#addeq 81  1");
  press(panel, "Money");
  EXPECT_EQ(list(), "Coins|Honour");
  // Text that isn't a number sends nothing, while a negative amount is allowed. Honour's ID 1002
  // becomes 2 in the command.
  type(panel, "InputField", "much");
  press(panel, "List/1");
  EXPECT_EQ(lines(), "");
  type(panel, "InputField", "-100");
  press(panel, "List/1");
  EXPECT_EQ(lines(), "#huobi 2 -100");
}

TEST_F(Testers, EachSearchLooksThroughTheWholeCategory) {
  show("Weddings");
  search("Friendship [+]");
  EXPECT_EQ(list(), "Friendship +50|Friendship +100|Friendship +500|Friendship +1000|Friendship +5000");
  // Ring and Ribbon weren't among the results before, so the search starts from the whole category
  // and not from the shown list. The text is a pattern, in which the dot fits any letter.
  search("R.");
  EXPECT_EQ(list(), "Ring|Ribbon");
  press(panel, "List/1");
  EXPECT_EQ(lines(), "#r 5");
  search("Divorced");
  press(panel, "List/0");
  EXPECT_EQ(lines(), "#wb ");
  floatTexts();
  // An empty search only warns and leaves the last results standing.
  search("");
  EXPECT_EQ(floatTexts(), "Type something first.");
  EXPECT_EQ(list(), "Divorced");
}

TEST_F(Testers, CommandTheServerWithTheChosenCount) {
  show("Commands");
  press(panel, "Button10000");
  press(panel, "Experience 99999999999999, times ");
  // 99999999999999 times 5000; the product needs 64 bits.
  EXPECT_EQ(lines(), "#exp 499999999999995000");
  press(panel, "Allow all words in the chat");
  EXPECT_TRUE(sees(panel, "Forbid words in the chat"));
  // Builds the category anew; the switched label has to survive that.
  press(panel, "Commands");
  EXPECT_TRUE(sees(panel, "Forbid words in the chat"));
}

TEST_F(Testers, CallByNameWhatHasNoButton) {
  show("Commands");
  press(panel, "Button5");
  callByPath("GetItemPanel.Money");
  callByPath("GetItemPanel.Set", std::array{Value(7)});
  EXPECT_EQ(lines(), "#money 1000000|#set 7 1000");
  callByPath("GetItemPanel.ChatGift");
  // The commands are joined by "|", so there is one more of them than separators.
  EXPECT_EQ(std::ranges::count(lines(), '|') + 1, 146);
  for (const bool hides : {true, false}) {
    callByPath("GetItemPanel.ChangeHide");
    EXPECT_EQ(callByPath("GuideManager.Hide").truth(), hides);
  }
  EXPECT_TRUE(callByPath("FBManager.m_limitStar").truth());
  press(panel, "No need for three stars in dungeons");
  EXPECT_FALSE(callByPath("FBManager.m_limitStar").truth());
}

TEST_F(Testers, KeepTheirListOverMidnight) {
  show("Pets");
  search("Owl");
  // A new day must not reset what the tester has searched for.
  eventHub::emit("NewDay");
  EXPECT_EQ(list(), "Owl");
}

TEST_F(Testers, SeeEveryJumpListed) {
  show("Jumps");
  EXPECT_EQ(list(), "7Seven (locked)|8Eight|Special jump 10001");
  // The note "(locked)" is added for display and isn't searched.
  search("locked");
  EXPECT_EQ(list(), "");
}

TEST_F(Testers, SendManyLinesAtOnce) {
  testers::TesterLinesPanel.Open();
  tick();
  // The text is cut at each line feed and empty lines are skipped, but "\r" and a blank at the end
  // stay in the command. Sending also clears the field.
  type("GanelInputGm", "InputField", "#god\n\nhello\r\n#wb ");
  press("GanelInputGm", "Search");
  EXPECT_EQ(lines(), "#god|hello\r|#wb ");
  press("GanelInputGm", "Search");
  EXPECT_EQ(lines(), "");
}

TEST_F(Testers, OnlyTheyAreOfferedAnyItem) {
  ServerSwitchManager::setSwitch(11, true);
  // The switch alone isn't enough; the platform must be the editor too.
  EXPECT_TRUE(ItemWayManager::waysTo(81).empty());
  headless::platform().name = "WindowsEditor";
  ASSERT_EQ(ItemWayManager::waysTo(81).size(), 1);
  int64_t closed = 0;
  CommonNotice::TesterToolsPanel.Open({.callback = [&] { ++closed; }, .itemId = 81});
  EXPECT_EQ(read(panel, "InputField"), "Sword");
  press(panel, "QuitBtn");
  // Opened without a callback, the panel must not call the earlier one again.
  CommonNotice::TesterToolsPanel.Open({});
  press(panel, "QuitBtn");
  EXPECT_EQ(closed, 1);
}

}  // namespace
