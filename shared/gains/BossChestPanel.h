#pragma once
#include "config/Chains.h"
#include "schema/BossChestPanel.h"
#include "screens/Screen.h"

// After the fight against a boss the player opens a chest with what they have earned.
namespace layer::BossChest {

inline const Screen<msg::GS2U_sendPacketCount> BossChestPanel{
    .path = "ui/Common/RedPackPanel", .chain = Chains::bossChestScreens, .layer = 1};
inline void showBossChest(const msg::GS2U_sendPacketCount& earned) {
  if (earned.m_packetCount != 0) BossChestPanel.Open(earned);
}

}  // namespace layer::BossChest
