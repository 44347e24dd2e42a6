/*
 * Checks that clearing the popups drops a waiting window through its second callback instead of
 * opening it.
 */
#include "manager/PopupManager.h"

#include "host/Screens.h"
#include "tests/Game.h"

namespace {

using Popups = Game;

TEST_F(Popups, WhatWaitsWhenAllAreClearedNeverOpens) {
  int opened = 0, dropped = 0;
  auto push = [&] {
    PopupManager::PushWindow(
        PopupManager::EGuide, [&] { ++opened; }, [&] { ++dropped; });
  };
  // While the card is the lock, a pushed window waits.
  PopupManager::SetLockObj(ScriptCallHost::TryOpenUIScene("Card", 100));
  push();
  PopupManager::ClearAll();
  EXPECT_EQ(opened, 0);
  EXPECT_EQ(dropped, 1);
  // Opens at once, so clearing has lifted the lock too.
  push();
  EXPECT_EQ(opened, 1);
}

}  // namespace
