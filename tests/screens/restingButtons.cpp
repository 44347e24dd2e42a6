/*
 * Tests how buttons ignore a tap that comes before the player can have read what they have just
 * begun to mean. A small panel draws people, picked and worn; the tests share these with it, so
 * the fixture resets them before it opens the panel. Taps change that state, the Room_Changed
 * event redraws the panel, and the next tap counts or is swallowed.
 */
#include "screens/restingButtons.h"

#include "screens/PanelScript.h"
#include "tests/Game.h"
#include "tests/tapAgain.h"

// A room. The player is its leader: they can send others out, and put on hats.
namespace {

constexpr std::string_view changed = "Room_Changed";
const Screen<> RoomPanel{.path = "tests/RoomPanel"};
List<std::string> people;
int64_t picked = 1, worn = 0;
bool listCloses = false;

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Hats", copies(
                     "Hat", [] { return List<int64_t>{1, 2, 3}; }, &Panel::drawHat)},
        {"Btn_Wear", press([] { worn = worn == picked ? 0 : picked; }),
         restsOnceChanged([] { return worn == picked; })},
        {"Rows", copies(
                     "Row", [] { return people; },
                     [](Node row, const std::string& name) {
                       // The handler holds its own copy of the name, so a tap sends out the person
                       // for whom the row was drawn.
                       onPressOnceRead(row.child("Btn_Out"), name, [name] {
                         people.erase(std::ranges::find(people, name));
                       });
                     })},
    };
  }
  void enable() override { redrawsOn(changed); }
  void drawHat(Node row, int64_t hat) {
    row.onPress(whileHere([this, hat] {
      picked = hat;
      redraw();
      child("Hats").setActive(!listCloses);
    }));
  }
};

struct RestingButtons : Game {
  RestingButtons() {
    people = {"Ann", "Tom", "Ida"};
    picked = 1;
    worn = 0;
    listCloses = false;
    RoomPanel.Open();
    tick();
  }
  static void tap(std::string_view path) { tapAgain("RoomPanel", path); }
  // Between the two taps the answer comes, and changes what the button does.
  static void tapTwice(std::string_view path) {
    for (int taps = 0; taps < 2; ++taps) {
      tap(path);
      eventHub::emit(changed);
    }
  }
};

TEST_F(RestingButtons, WhoeverTapsTwiceWearsItOnce) {
  tapTwice("Btn_Wear");
  EXPECT_EQ(worn, 1);
  tick(0.4);
  tapTwice("Btn_Wear");
  EXPECT_EQ(worn, 0);
}

TEST_F(RestingButtons, WhatWasChosenElsewhereIsMeant) {
  // Rows count from 0, so hat 2 is Hats/1. After a choice in the list, 0.125 seconds are enough
  // for the button to count.
  for (int64_t hat : {2, 3, 1}) {
    tap(str("Hats/", hat - 1));
    tick(0.125);
    tap("Btn_Wear");
    eventHub::emit(changed);
    EXPECT_EQ(worn, hat);
  }
}

TEST_F(RestingButtons, AnotherFingerKnowsNothingOfThatChoice) {
  worn = 1;
  eventHub::emit(changed);
  tick(0.4);
  tap("Hats/1");
  // 0.02 seconds are too short: a tap that counted would set worn to 2.
  tick(0.02);
  tap("Btn_Wear");
  EXPECT_EQ(worn, 1) << "it meant to take that off";
}

TEST_F(RestingButtons, NewsIsNoChoiceWhateverThePlayerTapsNext) {
  worn = 1;
  eventHub::emit(changed);
  // Hat 1 was picked already, so this tap changes nothing, and a tap that counted next would set
  // worn to 0.
  tap("Hats/0");
  tap("Btn_Wear");
  EXPECT_EQ(worn, 1) << "it meant to put it on";
}

TEST_F(RestingButtons, AFingerAboveAListThatClosesHasReadNothing) {
  worn = 2;
  listCloses = true;
  // picked becomes 2, the same as worn, so a tap that counted would take the hat off.
  tap("Hats/1");
  tick(0.125);
  tap("Btn_Wear");
  EXPECT_EQ(worn, 2);
}

TEST_F(RestingButtons, WhoMovesUpUnderTheFingerStays) {
  tapTwice("Rows/0/Btn_Out");
  EXPECT_EQ(people, (List<std::string>{"Tom", "Ida"}));
  press("RoomPanel", "Rows/0/Btn_Out");  // a press waits until the button can have been read
  EXPECT_EQ(people, (List<std::string>{"Ida"}));
}

}  // namespace

SCREEN(RoomPanel, Panel)
