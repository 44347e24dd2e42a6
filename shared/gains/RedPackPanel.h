#pragma once
#include "config/UISceneChainDef.h"
#include "schema/RedPackPanel.h"
#include "screens/Screen.h"

// What a boss fight has earned the player, in a chest to open.
namespace layer::RedPackPanel {

inline const Screen<msg::GS2U_sendPacketCount> screen{
    .path = "ui/Common/RedPackPanel", .chain = UISceneChainDef::RedPackGainChain, .layer = 1};
inline void showRedPackPanel(const msg::GS2U_sendPacketCount& earned) {
  if (earned.m_packetCount != 0) screen.Open(earned);
}

}  // namespace layer::RedPackPanel
