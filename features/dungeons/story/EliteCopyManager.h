#pragma once
#include <string>

#include "config/UISceneChainDef.h"
#include "schema/CopyMapManager.h"
#include "screens/Screen.h"

namespace msg {
struct GS2U_CopyMapSettleAccounts;
}

// The elite dungeons: a tab of the hub. How far the player has come in them stands in CopyMapManager.
namespace EliteCopyManager {

void RequestEliteCopyInfo(bool opens = false);  // the screen then, once it has come
bool OpenPanel();
void NoticeOpenEliteCopyPanel();  // in the hub, if it still shows
inline const Screen<> EliteCopyPanel{
    .path = "ui/EliteCopyPanel/EliteCopyPanel", .chain = UISceneChainDef::AcquireMainChain + 1};

// The end of a fight shows once the server has told what it changed.
void SetShowDownMsg(const msg::GS2U_CopyMapSettleAccounts& end);
void EliteCopyMapCallBack();

bool CheckDungeonActive(int64_t dungeonId);
bool CheckDungeonPass(int64_t dungeonId);
std::string GetUnlockTips(int64_t dungeonId);
int64_t GetSweepTicket();  // that the player has

// The one that the next questions are about, and that its screen opens on.
void SetCurrIndexByDungeonID(int64_t dungeonId);
int64_t GetRemainCount();  // runs left
int64_t GetResetCount();
int64_t GetMaxResetCount();
int64_t GetResetPrice();  // in bound gold
void RequestReset();

}  // namespace EliteCopyManager
