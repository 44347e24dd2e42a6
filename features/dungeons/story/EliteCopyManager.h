#pragma once
#include <string>

#include "config/UISceneChainDef.h"
#include "schema/CopyMapManager.h"
#include "screens/Screen.h"

// The elite dungeons: a tab of the hub. How far the player has come in them stands in CopyMapManager.
namespace EliteCopyManager {

void RequestEliteCopyInfo(bool opens = false);  // the screen then, once it has come
bool OpenPanel();
void NoticeOpenEliteCopyPanel();  // in the hub, if it still shows
inline const Screen<> EliteCopyPanel{
    .path = "ui/EliteCopyPanel/EliteCopyPanel", .chain = UISceneChainDef::AcquireMainChain + 1};

void EliteCopyMapCallBack();  // the end of a fight shows once the server has told what it changed

bool CheckDungeonActive(int64_t dungeonId);
bool CheckDungeonPass(int64_t dungeonId);
std::string GetUnlockTips(int64_t dungeonId);

void SetCurrIndexByDungeonID(int64_t dungeonId);  // its screen opens on that one

}  // namespace EliteCopyManager
