/*
 * Checks that a question ignores taps until it has been on screen long enough to be read, so that
 * a finger meant for one question can't answer the next. Questions opens a dialog and taps it
 * without the wait that press allows; the chosen action leaves its mark in did. Reading time
 * passes with tick: 0.2 seconds are too few and 0.4 are enough.
 */
#include "screens/QuickTapGuard.h"

#include "headless/Overlap.h"
#include "headless/PlayerView.h"
#include "tests/shared/notices/Notices.h"
#include "tests/tapAgain.h"

namespace {

struct Questions : Notices {
  Questions() {
    text("CANCEL", "no");
    text("SURE", "yes");
  }
  static void ask(std::string_view what, Callback<> then) {
    CommonNotice::askToConfirm(std::string(what), std::move(then));
    // A frame of no length shows the question without giving it any reading time.
    headless::runFrame(0);
  }
  // A tap by a finger that is already there.
  static void tapAgain(std::string_view answer) {
    // The first match is taken, so a button with this label has to be on screen.
    const Node button = headless::meantControls(answer, headless::ControlUse::press)[0].node;
    headless::tapAgain(button);
  }
};

TEST_F(Questions, ADoubleTapAnswersOnlyTheFirst) {
  ask("90 of them?", [this] { ask("And 30 diamonds?", does("paid")); });
  tick(0.4);
  tapAgain("yes");
  // The first yes has opened the question about diamonds, so this one lands on it at once and must
  // not pay; nor may the back key close it.
  tapAgain("yes");
  EXPECT_TRUE(headless::pressBackAgain());
  EXPECT_EQ(read("NewConfirm", "Content"), "And 30 diamonds?") << "it still waits";
  tick(0.2);
  tapAgain("yes");
  EXPECT_EQ(did, "");
  tick(0.2);
  tapAgain("yes");
  EXPECT_EQ(did, "paid");
}

// The tap on the other dialog comes between two taps on this one, and must not make the second
// question count as read.
TEST_F(Questions, APressElsewhereMakesNoneRead) {
  CommonNotice::askInTurn("beside it?", does("other"), {}, "no", "fine");
  ask("first?", [this] { ask("second?", does("second")); });
  tick(0.4);
  ::tapAgain("NewConfirm", "Buttons/1");
  ::tapAgain("ConfirmUI", "Btn_Sure");
  ::tapAgain("NewConfirm", "Buttons/1");
  EXPECT_EQ(did, "other");
}

TEST_F(Questions, AStandstillGivesNoTimeToRead) {
  ask("first?", [this] { ask("second?", does("second")); });
  tick(0.4);
  tapAgain("yes");
  // One frame of five seconds is a single picture to the player, so it must not count as reading
  // time.
  headless::runFrame(5);
  tapAgain("yes");
  EXPECT_EQ(did, "");
  press("NewConfirm", "yes");  // a press waits until the question can have been read
  EXPECT_EQ(did, "second");
}

TEST_F(Questions, WhoeverIsAskedOutOfTheBlueHasToReadItToo) {
  CommonNotice::askToConfirm("a call", {}, does("refused"));
  headless::runFrame(0);
  tapAgain("no");  // the finger was on its way to something else
  EXPECT_TRUE(headless::pressBackAgain());
  EXPECT_EQ(did, "");
  tick(0.4);
  tapAgain("no");
  EXPECT_EQ(did, "refused");
}

TEST_F(Questions, OneThatRunsOutGoesOn) {
  // Nobody taps the second question: its countdown of 0 runs the first button's action, which the
  // guard must not prevent.
  const ConfirmQuestion second{.countdown = 0, .buttons = {{"go", tells("went")}, {"stay"}}};
  ask("first?", [second] { CommonNotice::confirm(second); });
  tick(0.4);
  tapAgain("yes");
  tick(1);
  EXPECT_EQ(did, "went=0");
}

// A finger may be on its way to the first question, and hit the one that follows it.
TEST_F(Questions, OneThatFollowsWhenTimeIsOverIsReadFirst) {
  // Both dialogs run out after a second and then show another question, ConfirmUI from its queue
  // and NewConfirm through its first button's action.
  const struct {
    std::string_view screen, text;
    Callback<> ask;
  } cases[] = {
      {"ConfirmUI", "Text",
       [this] {
         CommonNotice::askInTurn("first?", does("first"), {}, "no", "yes", 1);
         CommonNotice::askInTurn("second?", does("second"), {}, "no", "yes");
       }},
      {"NewConfirm", "Content", [this] {
         CommonNotice::confirm(
             {.content = "first?",
              .countdown = 1,
              .buttons = {{"no", [this](bool) { ask("second?", does("second")); }}, {"yes", does("first")}}});
       }}};
  for (const auto& [screen, text, ask] : cases) {
    SCOPED_TRACE(screen);
    did.clear();
    ask();
    tick();
    while (read(screen, text) == "first?") headless::runFrame(0.0625);
    // The loop stops within 0.0625 seconds of the change, too soon for the second question to have
    // been read.
    tapAgain("yes");
    EXPECT_EQ(did, "");
    press(screen, "yes");
    EXPECT_EQ(did, "second");
  }
}

}  // namespace
