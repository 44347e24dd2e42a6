#include "shared/notices/PopupManager.h"

#include "core/Call.h"
#include "core/Module.h"
#include "core/handler.h"
#include "headless/Engine.h"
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
  // A popup that shows until the next one comes or it is closed.
  auto shows(std::string_view name) {
    return [this, name] {
      does(name)();
      othersWaitBehind(ScriptCallHost::TryOpenUIScene(name, 100));
    };
  }
  std::string checked(int times = 1) {
    while (times--) openNextIfFree();
    return std::exchange(did, "");
  }
};

TEST_F(Popups, ShowOneAtATimeByTypeAndAge) {
  openInTurn(ELvUp, shows("first"));
  openInTurn(ECustom2, does("7"));
  openInTurn(EItemGot, does("4"));
  openInTurn(does("6"));
  openInTurn(EStarUp, [this] {
    does("2")();
    openInTurn(EOldLvUp, does("1"));
    throw std::runtime_error("lost its screen");
  });
  openInTurn(EItemGot, does("4b"));
  EXPECT_EQ(checked(3), "first ");
  iochandler::emit("pop_closecurpanel");
  EXPECT_EQ(checked(9), "2 1 4 4b 6 7 ");
  EXPECT_TRUE(logged("lost its screen"));

  openInTurn(PopType(8), does("never"));
  openInTurn(nullptr);
  EXPECT_TRUE(logged("错误的弹出类型:8"));
  EXPECT_TRUE(logged("弹出调用空:6"));
}

TEST_F(Popups, ACardDropsThePagesThatCameWhileItShowed) {
  auto hides = iochandler::subscribe("pop_panelcloseother", does("hide"));
  auto dropped = [this](Dropped why) { did += why == Dropped::behindCard ? "dropped " : "cleared "; };
  openInTurn(ELvUp, shows("first"));
  openInTurn(EItemGot, does("page"), dropped);
  openInTurn(EGotAndHide, shows("card"), dropped);
  iochandler::emit("pop_closecurpanel");
  openInTurn(EItemGot, does("never"), dropped);
  openInTurn(EStarUp, does("star"), dropped);
  EXPECT_EQ(checked(), "first hide card ");
  ScriptCallHost::TryCloseUIScene("card");
  EXPECT_EQ(checked(), "dropped ");
  EXPECT_EQ(checked(3), "star page ");

  openInTurn(EGotAndHide, shows("card"), dropped);
  ScriptCallHost::TryCloseUIScene("card");
  openInTurn(EItemGot, does("page"), dropped);
  EXPECT_EQ(did, "hide card page ") << "it came after the card";
}

TEST_F(Popups, AScreenThatComesLaterHoldsTheOthersButNotForGood) {
  openInTurn(EGuide, awaitOpener);
  openInTurn(EGuide, does("next"));
  tick(3);
  EXPECT_EQ(did, "");
  tick(3);
  EXPECT_EQ(did, "next ");
}

TEST_F(Popups, WaitForTheMapThatLoads) {
  headless::engine.map = 3;
  GameSceneManager::LoadScene(2000000, false, 0, 0);
  openInTurn(ELvUp, does("first"));
  tick(2);
  EXPECT_EQ(did, "");
  tick(3);
  EXPECT_EQ(did, "first ");
  headless::engine = {};
}

TEST_F(Popups, WhatWaitsWhenAllAreClearedNeverOpens) {
  openInTurn(EGuide, shows("card"));
  openInTurn(EGuide, does("never"), does("dropped"));
  clearAll();
  openInTurn(EGuide, does("now"));
  EXPECT_EQ(did, "card dropped now ");
}

TEST_F(Popups, FarTooManyDontWait) {
  int shown = 0, gone = 0;
  openInTurn(EGuide, shows("card"));
  for (int i = 0; i < 150; ++i) openInTurn(EGuide, [&] { ++shown; }, [&](Dropped) { ++gone; });
  EXPECT_EQ(gone, 50);
  ScriptCallHost::TryCloseUIScene("card");
  for (int i = 0; i < 150; ++i) openNext();
  EXPECT_EQ(shown, 100);
}

TEST_F(Popups, OneCallWaitsForACardToClose) {
  auto waits = [this](int64_t kind, std::string_view what) {
    callFeature("PopupCloseManager.SetCloseCallFunc", {kind, asValue(does(what))});
  };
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
