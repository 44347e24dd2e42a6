#include "features/arenas/battlefield/BattlefieldManagerPrivate.h"
#include "features/couples/trial/CoupleTrialManager.h"
#include "features/seats/SeatManager.h"
#include "features/welfare/KeptRewardsManager.h"
#include "headless/GameStates.h"
#include "schema/BattlefieldManager.h"
#include "schema/CoupleTrialManager.h"
#include "schema/KeptRewardsManager.h"
#include "schema/SeatManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "tests/Game.h"

namespace {

// Some news open a screen that nobody has asked for. After a lost connection the server tells them again, and
// the player may do something else by now.
TEST_F(InGame, WhatIsToldAgainOpensNothing) {
  const struct {
    std::string_view screen;
    Function<void()> news;
  } cases[] = {
      {CoupleTrialManager::CoupleTrialPanel.name, [this] { receive(msg::GS2U_sendDungeonCoupleInfo{}); }},
      {BattlefieldManager::BattlefieldMainPanel.name, [this] { receive(msg::GS2U_BattlefieldPanelInfo{}); }},
      {SeatManager::SeatStepsPanel.name, [this] { receive(msg::GS2U_divine_god_show_ret{}); }},
      {KeptRewardsManager::KeptRewardsPanel.name, [this] { receive(msg::GS2U_RewardsInfo{{{1}}}); }},
  };
  opens({358});
  ServerSwitchManager::setSwitch(457, true);
  for (const auto& [screen, news] : cases)
    for (const bool again : {true, false}) {
      headless::scene().reconnected = again;
      news();
      tick(1);
      EXPECT_EQ(isOpen(screen), !again) << screen;
    }
}

}  // namespace
