/*
 * Tests how changes in the game are told as text. ChangeWatch gathers what was sent, said, shown,
 * closed and logged since the last look, newLines and news cut a screen down to what differs from
 * an earlier text, and textForPlayers puts a screen into the words a player reads. The first two
 * tests drive real screens, while the others hand over literal texts in which the indent carries
 * the nesting.
 */
#include "headless/ObservedChanges.h"

#include "core/message.h"
#include "core/print.h"
#include "headless/GameStates.h"
#include "headless/ScreensForPlayers.h"
#include "host/Notices.h"
#include "host/Screens.h"
#include "host/Texts.h"
#include "host/UIManager.h"
#include "schema/MilestoneManager.h"
#include "tests/Game.h"

namespace {

using Happened = Game;

TEST_F(Happened, TellsWhatCameSinceTheLastLook) {
  headless::ChangeWatch watch;
  // This look is thrown away: it uses up what the start of the game has left, so that the next one
  // must be empty.
  watch.newChanges();
  EXPECT_TRUE(watch.newChanges().isEmpty());

  printWarning("by the way");
  EXPECT_TRUE(watch.newChanges().isEmpty()) << "nobody but a developer sees that";

  send(msg::U2GS_activePlayerAttr{.m_dataID = 7});
  // The key has no text, so it is shown itself and turns up under both said and textless.
  ScriptCallHost::ShowFloatText(ScriptCallHost::phrase("Nobody_wrote_this"));
  ScriptCallHost::TryOpenUIScene("Shed", 100);
  ScriptCallHost::FindUISceneByName("Shed").child("Door").setText("Open");
  const auto now = watch.newChanges();
  EXPECT_EQ(now.sent, std::vector<std::string>{"U2GS_activePlayerAttr(m_dataID 7)"});
  EXPECT_EQ(now.said, std::vector<std::string>{"Nobody_wrote_this"});
  EXPECT_EQ(now.textless, now.said);
  EXPECT_EQ(now.shown, std::vector<std::string>{"Shed\n  Door \"Open\""});
  EXPECT_TRUE(now.logged.empty());

  ScriptCallHost::TryCloseUIScene("Shed");
  EXPECT_EQ(watch.newChanges().closed, std::vector<std::string>{"Shed"});
}

TEST_F(Happened, TellsWhichOfSeveralAlikeHaveGone) {
  headless::ChangeWatch watch;
  // Both screens have the same name and text and differ only in the chain. After 200 is closed a
  // Question is still open, so asking merely whether the name is still there would miss the
  // change.
  for (int64_t chain : {100, 200})
    UIManager::OpenSceneInScript("Question", chain, {}, 5).child("Text").setText("Sure?");
  EXPECT_EQ(watch.newChanges().shown.size(), 2u);
  UIManager::CloseSceneInScript("Question", 200);
  EXPECT_EQ(watch.newChanges().closed, std::vector<std::string>{"Question"});
}

TEST_F(Happened, TellsWhatIsNewOfAScreen) {
  // Lines are matched by number: of two "b" now, one was there before, so one is new. The vanished
  // "c" isn't told, and the heading stays although it is old.
  EXPECT_EQ(headless::newLines("Shop\n  a\n  b\n  b", "Shop\n  b\n  c"), "Shop\n  a\n  b");
  // A clock that has run on from 02:00:00 to 01:59:58 is no news, but a plain number that went
  // from 4 to 3 is.
  EXPECT_EQ(
      headless::newLines("Shop\n  3 left\n  Opens in 01:59:58", "Shop\n  4 left\n  Opens in 02:00:00"),
      "Shop\n  3 left");
}

TEST_F(Happened, TellsAWholeListOnlyWhenItIsAnotherOne) {
  constexpr std::string_view before =
      "Shop\n  Money \"9\"\n  Goods\n    0: \"Hat\"\n    1: \"Cap\"  [Buy] (!)\n"
      "    2: \"Boots\"\n    3: \"Belt\"\n  Left 00:59";
  // Pairs of the screen as it is now and the news against before. A Scarf in place of the Cap
  // tells row 1 alone under Goods. With only Boots and Bow left, the whole list is told, even
  // Boots, which stood in row 2 before.
  const std::pair<std::string_view, std::string_view> cases[] = {
      {before, "Shop"},
      {"Shop\n  Money \"8\"\n  Goods\n    0: \"Cap\"  [Buy] (!)\n    1: \"Boots\"\n    2: \"Belt\"\n  Left "
       "00:58",
       "Shop\n  Money \"8\""},  // one thing was sold, so the other rows have moved up
      {"Shop\n  Money \"9\"\n  Goods\n    0: \"Hat\"\n    1: \"Scarf\"\n    2: \"Boots\"\n    3: \"Belt\"",
       "Shop\n  Goods\n    1: \"Scarf\""},
      {"Shop\n  Money \"9\"\n  Goods\n    0: \"Boots\"\n    1: \"Bow\"",
       "Shop\n  Goods\n    0: \"Boots\"\n    1: \"Bow\""},
  };
  for (const auto& [now, news] : cases) EXPECT_EQ(headless::news(now, before), news);
}

TEST_F(Happened, CallsAScreenByWhatStandsOnIt) {
  // Map 1 lends its name as the heading where the screen has no fitting text, as with Shed when it
  // shows only a door and a clock.
  headless::scene().mapId = 1;
  table("Mapsetting", "ID Name\n1 The_mill\n");
  // A Name goes before an earlier Order as the heading. Marks such as <player 7> and <you> are
  // dropped while <Herbs x3> stays, and angle brackets inside quotes are left alone.
  const std::pair<std::string_view, std::string_view> cases[] = {
      {"Split\n  Box: [Close]  Title \"How many?\"  [Use]", "How many?\n  [Close]  [Use]"},
      {"ConfirmUI\n  Content \"Leave?\"\n  [OK]", "Leave?\n  [OK]"},
      {"BloodyPanel\n  Kills \"Kills: 2\"\n  [Fold]", "The_mill\n  \"Kills: 2\"\n  [Fold]"},
      {"RingTips\n  Order \"Order 2\"\n  Name \"Fox ring\"", "Fox ring\n  \"Order 2\""},
      {"LevelUpShow\n  Level \"30\"", "Level 30"},
      {"Shed\n  [Door]\n  Left \"00:59:12 left\"", "The_mill\n  [Door]\n  \"00:59:12 left\""},
      {"Shed\n  Pet <pet 1290101 plays idle>  <Herbs x3>", "The_mill\n  <Herbs x3>"},
      {"Shed\n  \"I <love this > that\"  [Buy]", "I <love this > that\n  \"I <love this > that\"  [Buy]"},
      {"Shed\n  [Door]\n  Said \"Hi <\"", "Hi <\n  [Door]"},
      {"Bow\n  Title \"Bow\"\n  [Bow]  Text \"Tier 4\" Better *  [Wear]\n  Acc \"Bonus   Attack : 5\"  Add "
       "\"Now\"",
       "Bow\n  [Bow]  Text \"Tier 4\" (better)  [Wear]\n  \"Bonus Attack: 5\"  Add \"Now\""},
      {"Shed\n  [Tom] <player 7>  Exp \"30\"\n  You <you>", "The_mill\n  [Tom]  Exp \"30\""},
  };
  for (auto [screen, told] : cases) EXPECT_EQ(headless::textForPlayers(screen, screen, 10), told);
}

TEST_F(Happened, LeavesOutWhatOnlyTheCodeCallsSo) {
  const std::string_view shop =
      "Shop\n  Title \"Shop\"\n  Box\n    Goods\n      Title \"On sale\"\n      0\n        [Herbs]\n        "
      "[Buy]\n"
      "      1: [Horn]  [Buy]\n      2: [Key]  [Buy]\n    Terms\n      Count: Label \"How many\"  [1]\n      "
      "Keep";
  // The 2 limits the rows: of three goods two are told and 3 - 2 = 1 is counted. Box and Goods
  // vanish as mere names, "On sale" heads the list, and the label "How many" takes the place of
  // Count.
  EXPECT_EQ(
      headless::textForPlayers(shop, shop, 2),
      "Shop\n  On sale\n    - [Herbs]\n      [Buy]\n    - [Horn]  [Buy]\n    ... and 1 more, which \"look\" "
      "shows\n"
      "  Terms\n    How many: [1]\n    Keep");
}

}  // namespace
