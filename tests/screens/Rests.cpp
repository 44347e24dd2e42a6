/*
 * Taps a button twice, with a redraw in between, to check that the second tap doesn't act on what
 * has just changed under the finger. The presses change isWorn and people, and the event has the
 * panel drawn again from them. Both outlive a test, so Rests resets them before it opens the
 * panel.
 */
#include "screens/Rests.h"

#include "headless/Screens.h"
#include "headless/Show.h"
#include "screens/PanelScript.h"
#include "tests/Game.h"

// A room whose leader sends players out, and puts on a hat.
namespace {

constexpr std::string_view changed = "Room_Changed";
const Screen<> RoomPanel{.path = "tests/RoomPanel"};
List<std::string> people;
bool isWorn = false;

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Wear", press([] { isWorn = !isWorn; }), restsOnceChanged([] { return isWorn; })},
        {"Rows", copies(
                     "Row", [] { return people; },
                     [](Node row, const std::string& name) {
                       // The action holds the name and not the row's index, so it removes whoever
                       // the row showed when it was drawn.
                       onPressOnceRead(row.child("Btn_Out"), name, [name] {
                         people.erase(std::ranges::find(people, name));
                       });
                     })},
    };
  }
  void enable() override { redrawsOn(changed); }
};

struct Rests : Game {
  Rests() {
    people = {"Ann", "Tom", "Ida"};
    isWorn = false;
    RoomPanel.Open();
    tick();
  }
  // The answer comes, and the finger is still there.
  static void tapTwice(std::string_view path) {
    for (int taps = 0; taps < 2; ++taps) {
      headless::tapAgain(headless::find(headless::findScreen("RoomPanel"), path));
      iochandler::emit(changed);
    }
  }
};

TEST_F(Rests, WhoeverTapsTwiceWearsItOnce) {
  tapTwice("Btn_Wear");
  EXPECT_TRUE(isWorn);
  // After this pause the button takes a tap again, and the hat comes off once.
  tick(0.4);
  tapTwice("Btn_Wear");
  EXPECT_FALSE(isWorn);
}

TEST_F(Rests, WhoMovesUpUnderTheFingerStays) {
  // Ann leaves with the first tap and Tom moves up to row 0, where the second tap must not send
  // him out too.
  tapTwice("Rows/0/Btn_Out");
  EXPECT_EQ(people, (List<std::string>{"Tom", "Ida"}));
  press("RoomPanel", "Rows/0/Btn_Out");  // whoever reads first
  EXPECT_EQ(people, (List<std::string>{"Ida"}));
}

}  // namespace

SCREEN(RoomPanel, Panel)
