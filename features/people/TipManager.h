#pragma once
#include "config/UISceneChainDef.h"
#include "screens/Screen.h"

// Another player that was tapped in the scene. The host calls this module.
namespace layer::TipManager {

struct RemotePlayer {
  Vector3 pos = {};
  int64_t id = 0;
  std::string name = {};
  int64_t career = 0, fateLevel = 0;
};
inline const Screen<RemotePlayer> RemotePlayerPanel{
    .path = "ui/RemotePlayerPanel/RemotePlayerPanel", .chain = UISceneChainDef::RemotePlayerPanelChain};

}  // namespace layer::TipManager
