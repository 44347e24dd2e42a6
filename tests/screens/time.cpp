/*
 * Tests how a screen follows time and the player's money: countdowns, texts that live, and redraws
 * after a record. The Hourglass panel writes each finished countdown to ended and counts its draws
 * in drawn and its calls of enable in asked. The tests move time with tick and compare these with
 * the texts on the screen. As the state outlives a test, the fixture resets it before it opens the
 * panel, whose controls read until.
 */
#include "core/timer.h"
#include "headless/EngineFlaws.h"
#include "headless/Frame.h"
#include "schema/DungeonManager.h"
#include "screens/PanelScript.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "tests/Game.h"

// An hourglass: a screen that changes with time, and with what the player owns.
namespace {

std::string ended;
double until = 0;
int64_t asked = 0, drawn = 0;

class Hourglass final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Hourglass::Close)},
        {"Box/Btn_Turn", press([] { ended += "turned "; })},
        {"Constant", countsDown("{0}", 10, Node::Timer::seconds, [] { ended += "constant "; })},
        {"Until",
         countsDown(
             "{0}", [] { return until - timer::time(); }, Node::Timer::seconds, [] { ended += "until "; })},
        {"Late", live(showsWhile([] { return timer::time() >= until; }))},
        {"Late/Since", says([] { return int64_t(timer::time() - until); })},
        {"Coins", says([] {
           ++drawn;
           return ItemBags::countOf(1001);
         })},
    };
  }
  void enable() override { ++asked; }
};
const Screen<> hourglass{.path = "tests/HourglassPanel", .chain = 300};
SCREEN(hourglass, Hourglass)

struct Time : InGame {
  Time() {
    ended.clear();
    until = timer::time() + 20;
    asked = drawn = 0;
    message::clearcache();  // drops the requests of the login
    hourglass.Open();
  }
};

TEST_F(Time, CountsOnWhateverIsDrawnAnew) {
  tick(4);
  money(1, 5);  // each record has the screen drawn again
  tick();
  EXPECT_EQ(read("HourglassPanel", "Constant"), "6");
  hourglass.Hide();
  // 11 seconds have passed by now, so the constant countdown of 10 is over, but it reports its end
  // only when the screen shows again. The other one has 20 - 11 = 9 left.
  tick(7);
  EXPECT_EQ(ended, "");
  ScriptCallHost::TryShowUIScene(hourglass.name);
  tick();
  EXPECT_EQ(ended, "constant ") << "it ended unseen";
  EXPECT_EQ(read("HourglassPanel", "Constant"), "00");
  EXPECT_EQ(read("HourglassPanel", "Until"), "9");
  tick(10);
  EXPECT_EQ(ended, "constant until ") << "each ends once";
  hourglass.Open();
  EXPECT_EQ(read("HourglassPanel", "Constant"), "10") << "it opened anew";
}

TEST_F(Time, LosesAPauseOnce) {
  until = timer::time() + 100;
  money(1, 5);
  // One frame of 60 seconds, with a redraw due in it: 100 - 60 leaves 40. Were the pause taken off
  // the freshly drawn value again, the countdown would already be over.
  headless::runFrame(60);  // the phone has slept, and draws the screen anew as it wakes
  EXPECT_EQ(read("HourglassPanel", "Until"), "40");
  tick(39);
  EXPECT_EQ(ended, "constant ");
  tick(2);
  EXPECT_EQ(ended, "constant until ");
}

TEST_F(Time, EndsNothingWhileAMapLoads) {
  headless::engineFlaws.mapSeconds = 30;
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000000});
  // 31 seconds would be enough for both countdowns, which last 10 and 20.
  tick(31);
  EXPECT_EQ(ended, "") << "whatever that leads to belongs to the old map";
  EXPECT_FALSE(isOpen("HourglassPanel"));
  headless::engineFlaws = {};
}

TEST_F(Time, DrawsAloneWhatLives) {
  EXPECT_FALSE(sees("HourglassPanel", "Late"));
  const int64_t before = drawn;
  tick(19);
  EXPECT_EQ(drawn, before);
  // Late appears at second 20 and Since is filled then, with 0. It isn't live itself, so it
  // doesn't move on to 1.
  tick(2);
  EXPECT_EQ(read("HourglassPanel", "Since"), "0") << "what it had hidden was never asked";
}

TEST_F(Time, FollowsThePlayersMoneyOnceAFrame) {
  tick();
  const int64_t before = drawn;
  // Three records within a frame lead to a single draw, which shows the last amount.
  for (int64_t coins : {5, 6, 7}) money(1, coins);
  EXPECT_EQ(drawn, before);
  tick();
  EXPECT_EQ(read("HourglassPanel", "Coins"), "7");
  EXPECT_EQ(drawn, before + 1);
}

TEST_F(Time, AsksAnewOnANewDay) {
  EXPECT_EQ(asked, 1);
  tick(double(timer::secondsToMidnight()) + 1);
  EXPECT_EQ(asked, 2);
}

TEST_F(Time, LeadsOutWhereTheTableSaysSo) {
  back();
  EXPECT_EQ(ended, "");
  EXPECT_FALSE(isOpen("HourglassPanel"));
}

}  // namespace
