#pragma once
#include <string>

#include "config/UISceneChainDef.h"
#include "schema/CopyMapManager.h"
#include "screens/Screen.h"

// The elite dungeons: a tab of the hub. How far the player has come in them stands in CopyMapManager.
namespace layer::EliteCopyManager {

inline const Screen<> EliteCopyPanel{
    .path = "ui/EliteCopyPanel/EliteCopyPanel", .chain = UISceneChainDef::AcquireMainChain + 1};

bool isUnlocked(int64_t dungeonId);
bool isPassed(int64_t dungeonId);
std::string whyLocked(int64_t dungeonId);

void chooseElite(int64_t dungeonId);  // its screen opens on that one

}  // namespace layer::EliteCopyManager
