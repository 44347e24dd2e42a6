#pragma once
#include "Config/Table.h"
#include "core/notBuilt.h"
#include "manager/SquardManager.h"

// The trial for players of several servers.
namespace TripleHeavenManager {

inline Found<SquardManager::Invited> inviteMsg() { return notBuilt(); }
inline void forgetInvitation() { notBuilt(); }  // it was answered

inline Found<msg::GS2U_RoomShortInfo> roomInfoMsg() { return notBuilt(); }
inline void HidenUI() { notBuilt(); }  // the room's screen

}  // namespace TripleHeavenManager
