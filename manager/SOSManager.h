#pragma once
#include "Config/MapAi.h"

#include "Config/Table.h"
#include "core/notBuilt.h"
#include "schema/SOSManager.h"

// Calls for help to the guild.
namespace SOSManager {

inline constexpr int64_t mapAIDict[] = {  // the maps that allow them
    MapAi::demonBoss,      MapAi::worldServerBoss, MapAi::goldHouseBoss,
    MapAi::pantheonIsland, MapAi::holyWarRelics,   MapAi::worldBoss,
    MapAi::darkPhlogistic, MapAi::longYanChief,    MapAi::sanctuaryChief};

inline bool isHelpState() { return notBuilt(); }                 // the player is helping
inline Found<msg::SOSData> currSOSData() { return notBuilt(); }  // whom
inline void forgetCall() { notBuilt(); }                         // the way there was refused
inline int64_t helpCoinsLeft() { return notBuilt(); }            // that can still be earned today
inline bool IsEnterPass(int64_t /*mapId*/, bool /*notice*/) { return notBuilt(); }

// The calls that are open; nothing until they were asked for.
inline Found<List<msg::SOSData>> HelpList() { return notBuilt(); }
inline void forgetHelpList() { notBuilt(); }
inline void ReqSOSList(bool /*opensPanel*/ = false) { notBuilt(); }
inline void ReqGoHelp(const msg::SOSData&) { notBuilt(); }
inline void ReqCancelHelp(int64_t /*type*/ = 1) { notBuilt(); }

inline void ReqSOS(int64_t /*mapId*/, int64_t /*bossId*/) { notBuilt(); }  // 0: the map of now
inline void ReqThxPanel(int64_t /*itemUid*/) { notBuilt(); }  // thanks for help, with an item from the bag

// The player has used up what the boss gives, or its curse; who helps may go on all the same.
inline bool CanNotHitBoss(int64_t /*used*/, int64_t /*limit*/) { return notBuilt(); }

}  // namespace SOSManager
