#include "headless/PlayerView.h"
#include "host/Screens.h"
#include "tests/Game.h"

namespace {

struct Reach : Game {
  Reach() {
    open("NewMainMenuPanel", {{"", "Bag"}, {"", "Pets"}, {"", "Leave"}});
    open(
        "Board", {{"", "Ranking"},
                  {"", "Pet food"},
                  {"", "\u00A598"},
                  {"", "Lv:10"},
                  {"The king of the goblins", "Go"},
                  {"A bear for company", "Go"},
                  {"Tom", "Invite"},
                  {"Ann", "Invite"},
                  {"Strength", "Learn it"},
                  {"Fine red gem", "Take"},
                  {"Red gem x5", "Take"},
                  {"2 owls", "Apply"},
                  {"16%", "Apply"},
                  {"", "Leave (00:06)"},
                  {"", "Begin"},
                  {"", "Be quiet"},
                  {"Frost", "Raise for 60"},
                  {"Ember", "Raise for 30"}});
    const Node tab = ScriptCallHost::FindUISceneByName("Board").child("btn_2");
    tab.setText("People");
    tab.onPress([] {});
    const Node forDiamonds = ScriptCallHost::FindUISceneByName("Board").child("FinishAll");
    forDiamonds.setText("Skip them (15 diamonds)");
    forDiamonds.onPress([] {});
  }
  // Rows of a text and the button beside it.
  static void open(std::string_view screen, std::initializer_list<std::pair<const char*, const char*>> rows) {
    ScriptCallHost::TryOpenUIScene(screen, 100);
    ScriptCallHost::FindUISceneByName(screen).child("Title").setText(screen);
    int64_t number = 0;
    for (const auto& [text, button] : rows) {
      const Node row = ScriptCallHost::FindUISceneByName(screen).child(str("Rows/", number++));
      row.child("Name").setText(text);
      row.child("Btn").setText(button);
      row.child("Btn").onPress([] {});
    }
  }
  // "Go (The king of the goblins)|..."
  static std::string meant(std::string_view typed) {
    std::string all;
    try {
      for (const headless::NamedControl& spot : headless::meantControls(typed, headless::ControlUse::press))
        all += str(all.empty() ? "" : "|", spot.name, " ", spot.node.parent().child("Name").text());
    } catch (const headless::ControlCovered& covered) {
      return str("below: ", covered.spots[0].name);
    } catch (const headless::ControlMissing&) {
      return "nothing";
    }
    return all;
  }
};

TEST_F(Reach, WhatIsTypedMeansTheButtonThatItFitsBest) {
  const std::pair<const char*, const char*> cases[] = {
      {"RANKING", "Ranking "},  // all of it
      {"98", "\u00A598 "},      // but for signs
      {"10", "Lv:10 "},         // a whole word
      {"go", "Go The king of the goblins|Go A bear for company"},
      {"learn", "Learn it Strength"},
      {"rank", "Ranking "},  // begins so
      {"pet foo", "Pet food "},
      {"b", "Begin |Be quiet "},
      {"king", "Go The king of the goblins"},  // beside it, before a part of "Ranking"
      {"king goblins", "Go The king of the goblins"},
      {"invite tom", "Invite Tom"},
      {"learn strength", "Learn it Strength"},
      {"take red gem", "Take Red gem x5"},  // all of what stands beside it
      {"take gem", "Take Fine red gem|Take Red gem x5"},
      {"ann", "Invite Ann"},
      {"ank", "Ranking "},  // any part
      {"nk", "nothing"},    // which two letters are not
      {"2", "nothing"},     // a number is a button's own, and no name of its place
      {"apply 2", "Apply 2 owls"},
      {"apply 16", "nothing"},      // which a share isn't
      {"leave", "Leave (00:06) "},  // what is counted is no part of a name
      {"pets", "below: Pets"},      // all of another one, before a part
      {"pet", "Pet food "},
      {"ets", "nothing"},  // nobody leaves a screen for that
      {"bag", "below: Bag"},
      {"castle", "nothing"},
      {"hall", "nothing"},  // which is part of a name that nobody reads
  };
  for (const auto& [typed, expected] : cases) EXPECT_EQ(meant(typed), expected) << typed;
  const Node title = ScriptCallHost::FindUISceneByName("Board").child("Title");
  EXPECT_THROW(headless::press(title), std::invalid_argument) << "it takes no tap";
}

TEST_F(Reach, OfSeveralItIsToldWhereTheyStandUnlessTheirNamesSayEnough) {
  const auto rowsOf = [](std::string_view typed) {
    std::string all;
    for (const headless::NamedControl& spot : headless::meantControls(typed, headless::ControlUse::press))
      all += spot.row + "|";
    return all;
  };
  EXPECT_EQ(rowsOf("invite"), "Tom|Ann|");
  EXPECT_EQ(rowsOf("raise"), "Frost|Ember|");
  EXPECT_EQ(rowsOf("b"), "||");
}

TEST_F(Reach, WhatIsCoveredLiesUnderTheScreenThatIsSeen) {
  open("Question", {{"", "Yes"}});
  try {
    headless::meantControls("bag", headless::ControlUse::press);
    FAIL();
  } catch (const headless::ControlCovered& covered) {
    EXPECT_STREQ(covered.what(), "Bag lies under Question: go back first");
  }
  open("Vote", {{"Do you come?", "Yes"}, {"", "No"}});
  try {
    headless::meantControls("bag", headless::ControlUse::press);
    FAIL();
  } catch (const headless::ControlCovered& covered) {
    EXPECT_STREQ(covered.what(), "Bag lies under Vote: press Yes or No first");
  }
}

}  // namespace
