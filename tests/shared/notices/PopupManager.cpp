/*
 * Checks the queue that shows popups one after another. Tests queue small calls that write their
 * names into did, so its text gives the order in which they ran. A popup made by shows keeps its
 * screen open and blocks the rest until that screen closes, the close event comes or everything is
 * cleared. The last test covers the separate single call that waits for a card to close.
 */
#include "shared/notices/PopupManager.h"

#include "core/Module.h"
#include "core/StoredCall.h"
#include "core/eventHub.h"
#include "headless/EngineFlaws.h"
#include "host/GameSceneManager.h"
#include "host/Screens.h"
#include "shared/notices/PopupCloseManager.h"
#include "tests/Game.h"

using namespace PopupManager;

namespace {

struct Popups : Game {
  std::string did;
  auto does(std::string_view what) {
    return [this, what] { did += str(what, ' '); };
  }
  // A popup whose screen stays open until the test closes it.
  auto shows(std::string_view name) {
    return [this, name] {
      does(name)();
      makeOthersWaitBehind(ScriptCallHost::TryOpenUIScene(name, 100));
    };
  }
  // Tries the queue the given number of times, then returns what has run so far and empties the
  // log for the next check.
  std::string checked(int times = 1) {
    while (times--) openNextIfFree();
    return std::exchange(did, "");
  }
};

TEST_F(Popups, ShowOneAtATimeByTypeAndAge) {
  openInTurn(raisedLevel, shows("first"));
  openInTurn(afterAll, does("7"));
  openInTurn(gainedItems, does("4"));
  openInTurn(does("6"));
  // Queues a popup while it is itself being opened, then throws. The queue must survive both: "1"
  // comes next and the others follow.
  openInTurn(raisedStar, [this] {
    does("2")();
    openInTurn(aheadOfAll, does("1"));
    throw std::runtime_error("lost its screen");
  });
  openInTurn(gainedItems, does("4b"));
  EXPECT_EQ(checked(3), "first ");
  eventHub::emit("pop_closecurpanel");
  // The kind decides first and the age second, so 4 comes before 4b. The call without a kind lands
  // between gainedItems and afterAll. Nine tries are more than the six popups need.
  EXPECT_EQ(checked(9), "2 1 4 4b 6 7 ");
  EXPECT_TRUE(logged("lost its screen"));

  openInTurn(PopupKind(8), does("never"));
  openInTurn(nullptr);
  EXPECT_TRUE(logged("错误的弹出类型:8"));
  // A null call is refused under the default kind, 6.
  EXPECT_TRUE(logged("弹出调用空:6"));
}

TEST_F(Popups, ACardDropsThePagesThatCameWhileItShowed) {
  auto hides = eventHub::subscribe("pop_panelcloseother", does("hide"));
  auto dropped = [this](DropReason why) { did += why == DropReason::behindCard ? "dropped " : "cleared "; };
  openInTurn(raisedLevel, shows("first"));
  openInTurn(gainedItems, does("page"), dropped);
  openInTurn(gainedCard, shows("card"), dropped);
  eventHub::emit("pop_closecurpanel");
  openInTurn(gainedItems, does("never"), dropped);
  openInTurn(raisedStar, does("star"), dropped);
  EXPECT_EQ(checked(), "first hide card ");
  ScriptCallHost::TryCloseUIScene("card");
  // Only "never" is dropped: it is a gainedItems page queued while the card showed. "page" was
  // queued before the card opened, and "star" is of another kind, so both still come.
  EXPECT_EQ(checked(), "dropped ");
  EXPECT_EQ(checked(3), "star page ");

  openInTurn(gainedCard, shows("card"), dropped);
  ScriptCallHost::TryCloseUIScene("card");
  openInTurn(gainedItems, does("page"), dropped);
  EXPECT_EQ(did, "hide card page ") << "it came after the card";
}

TEST_F(Popups, AScreenThatComesLaterHoldsTheOthersButNotForGood) {
  // Nothing is on screen yet, but the queue is held for a screen expected later. At 3 it still
  // waits; by 6 it has given up and moves on.
  openInTurn(guidance, awaitOpener);
  openInTurn(guidance, does("next"));
  tick(3);
  EXPECT_EQ(did, "");
  tick(3);
  EXPECT_EQ(did, "next ");
}

TEST_F(Popups, WaitForTheMapThatLoads) {
  // The map takes 3 to load, so the popup is held at 2 and has come by 5.
  headless::engineFlaws.mapSeconds = 3;
  GameSceneManager::LoadScene(2000000, false, 0, 0);
  openInTurn(raisedLevel, does("first"));
  tick(2);
  EXPECT_EQ(did, "");
  tick(3);
  EXPECT_EQ(did, "first ");
  // The flaws are global and would slow the map in later tests.
  headless::engineFlaws = {};
}

TEST_F(Popups, WhatWaitsWhenAllAreClearedNeverOpens) {
  openInTurn(guidance, shows("card"));
  openInTurn(guidance, does("never"), does("dropped"));
  // Calls the drop handler of the waiting popup and also releases the hold of the open card, so
  // "now" opens at once.
  clearAll();
  openInTurn(guidance, does("now"));
  EXPECT_EQ(did, "card dropped now ");
}

TEST_F(Popups, FarTooManyDontWait) {
  int shown = 0, gone = 0;
  openInTurn(guidance, shows("card"));
  for (int i = 0; i < 150; ++i) openInTurn(guidance, [&] { ++shown; }, [&](DropReason) { ++gone; });
  // 100 popups may wait behind the open card; the other 50 of the 150 are dropped as soon as they
  // are queued.
  EXPECT_EQ(gone, 50);
  ScriptCallHost::TryCloseUIScene("card");
  for (int i = 0; i < 150; ++i) openNext();
  EXPECT_EQ(shown, 100);
}

TEST_F(Popups, OneCallWaitsForACardToClose) {
  auto waits = [this](int64_t kind, std::string_view what) {
    callFeature("PopupCloseManager.SetCloseCallFunc", {kind, asValue(does(what))});
  };
  // One call is kept per kind: the second replaces the first, clearing kind 2 leaves it alone, and
  // the first check uses it up, so the second check finds nothing.
  waits(1, "replaced");
  waits(1, "closed");
  callFeature("PopupCloseManager.ClearCloseFunc", {2});
  callFeature("PopupCloseManager.CheckPopPanel");
  callFeature("PopupCloseManager.CheckPopPanel");
  waits(1, "cleared");
  callFeature("PopupCloseManager.ClearCloseFunc", {1});
  callFeature("PopupCloseManager.CheckPopPanel");
  EXPECT_EQ(did, "closed ");
}

}  // namespace
