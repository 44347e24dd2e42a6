/*
 * Tells from guide locks, activity switches and the player's level whether a function or dungeon
 * is open.
 */
#include "screens/gates.h"

#include "core/Module.h"
#include "features/guides/GuideManager.h"
#include "features/player/PlayerInfo.h"
#include "schema/FBManager.h"
#include "shared/activities/BenefitManager.h"
#include "shared/notices/say.h"

bool IsOpenFunction(int64_t functionId, int64_t switchNumber) {
  // Both must agree: for switchNumber 85 activity 5 has to be open, while 0 leaves it to the guide
  // lock.
  return !GuideManager::IsLock(functionId) &&
         (switchNumber == 0 || BenefitManager::ActivityIsOpen(switchNumber - 80));
}

bool IsMatchEnterMap(int64_t mapId) {
  return guarded([&] { return PlayerInfo::me().level >= DungeonBaseNewData.Get(mapId)->EntryCond[0][2]; });
}

static void ShowErrCode(int64_t code) { refused(code); }

GLOBALS("common/gates", IsOpenFunction, IsMatchEnterMap, ShowErrCode)
