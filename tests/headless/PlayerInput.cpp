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
  // The buttons that are meant, each with the text beside it: "Go The king of the goblins|...".
  static std::string meant(std::string_view typed) {
    std::string all;
    try {
      for (const headless::NamedControl& spot : headless::meantControls(typed, headless::ControlUse::press))
        all += str(all.empty() ? "" : "|", spot.name, " ", spot.node.parent().child("Name").text());
    } catch (const headless::ControlCovered& covered) {
      return str("below: ", covered.controls[0].name);
    } catch (const headless::ControlMissing&) {
      return "nothing";
    }
    return all;
  }
};

TEST_F(Reach, WhatIsTypedMeansTheButtonThatItFitsBest) {
  const std::pair<const char*, const char*> cases[] = {
      {"RANKING", "Ranking "},  // all that is written there
      {"98", "\u00A598 "},      // signs don't count
      {"10", "Lv:10 "},         // a whole word
      {"go", "Go The king of the goblins|Go A bear for company"},
      {"learn", "Learn it Strength"},
      {"rank", "Ranking "},  // the beginning of a word
      {"pet foo", "Pet food "},
      {"b", "Begin |Be quiet "},
      {"king", "Go The king of the goblins"},  // a word beside the button goes before a part of "Ranking"
      {"king goblins", "Go The king of the goblins"},
      {"invite tom", "Invite Tom"},
      {"learn strength", "Learn it Strength"},
      {"take red gem", "Take Red gem x5"},  // the whole text beside the button
      {"take gem", "Take Fine red gem|Take Red gem x5"},
      {"ann", "Invite Ann"},
      {"ank", "Ranking "},  // any three letters
      {"nk", "nothing"},    // two letters are too few
      {"2", "nothing"},     // a number must stand on the button, not beside it
      {"apply 2", "Apply 2 owls"},
      {"apply 16", "nothing"},      // "16%" isn't 16
      {"leave", "Leave (00:06) "},  // the count isn't a part of the name
      {"pets", "below: Pets"},      // a whole name on a covered screen goes before a part of one
      {"pet", "Pet food "},
      {"ets", "nothing"},  // a part of a name on a covered screen is too little
      {"bag", "below: Bag"},
      {"castle", "nothing"},
      {"hall", "nothing"},  // it is only a part of a name in the code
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
