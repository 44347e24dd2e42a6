#pragma once
#include "config/UISceneChainDef.h"
#include "screens/Screen.h"

// The screen that tells the player about themselves.
namespace PlayerPanleManager {

inline const Screen<> PlayerInfoPanle{
    .path = "ui/PlayerInfoPanle/PlayerInfoPanle", .chain = UISceneChainDef::PlayerInfoPanleChain};
inline void OpenPanel() { PlayerInfoPanle.Open(); }

}  // namespace PlayerPanleManager
