/*
 * Checks when the headless widgets call their handlers and what they show afterwards. Handlers
 * append to one string, which shows both that they ran within the call and in which order.
 */
#include "headless/Widgets.h"

#include "host/Screens.h"
#include "tests/Game.h"

namespace {

using Widgets = Game;

// What host/README.md asks of every engine.
TEST_F(Widgets, DoAtOnceWhatTheLayerReliesOn) {
  ScriptCallHost::TryOpenUIScene("Shed", 100);
  const UIScene shed = ScriptCallHost::FindUISceneByName("Shed");
  std::string told;
  const auto notes = [&told](const auto& what) { told += str(what, ' '); };

  const Node lamp = shed.child("Wall/Lamp"), part = shed.child("Part"), kind = shed.child("Kind");
  EXPECT_FALSE(lamp.isOn());
  lamp.onToggle([&](bool on) { notes(on ? "on" : "off"); });
  lamp.setOn(true);
  part.onSlide(notes);
  part.setValue(0.5);
  kind.onChoose(notes);
  kind.setOptions({"Oak", "Ash"});
  kind.setChoice(1);
  // New options put the choice back to 0 without calling the handler.
  kind.setOptions({"Elm", "Yew"});
  EXPECT_EQ(std::exchange(told, {}), "on 0.5 1 ") << "of the options that are new nobody is told";
  EXPECT_EQ(kind.choice(), 0);

  shed.child("Tools").setRows(2, [&](Node, int64_t index) { notes(index); });
  EXPECT_EQ(std::exchange(told, {}), "0 1 ");

  shed.child("Wall").onPress([&] { notes("wall"); });
  // The lamp has no press handler yet. The press still switches it off, and the wall around it
  // isn't told.
  press("Shed", "Wall/Lamp");
  lamp.onPress([&] { notes("pressed"); });
  press("Shed", "Wall/Lamp");
  EXPECT_EQ(told, "off on pressed ");
}

TEST_F(Widgets, CountDownToNothingHoweverLongAFrameIs) {
  ScriptCallHost::TryOpenUIScene("Shed", 100);
  const Node left = ScriptCallHost::FindUISceneByName("Shed").child("Left");
  bool isOver = false;
  left.countDown("{0}:{1}:{2}", 65, Node::Timer::hours, [&] { isOver = true; });
  // Of 65 seconds 60 are left, shown as one minute.
  tick(5);
  EXPECT_EQ(left.text(), "00:01:00");
  // Runs two seconds past the end; the text stops at zero and the handler still runs.
  tick(62);
  EXPECT_EQ(left.text(), "00:00:00");
  EXPECT_TRUE(isOver);
}

}  // namespace
