#include "screens/gates.h"

#include "core/Module.h"
#include "core/str.h"
#include "features/guides/GuideManager.h"
#include "features/player/PlayerInfo.h"
#include "schema/FBManager.h"
#include "schema/Host.h"
#include "shared/activities/BenefitManager.h"
#include "shared/notices/CommonNotice.h"

bool IsOpenFunction(int64_t functionId, int64_t switchNumber) {
  return !GuideManager::IsLock(functionId) &&
         (switchNumber == 0 || BenefitManager::ActivityIsOpen(switchNumber - 80));
}

bool IsMatchEnterMap(int64_t mapId) {
  return guarded([&] { return PlayerInfo::me().level >= DungeonBaseNewData.Get(mapId)->EntryCond[0][2]; });
}

void ShowErrCode(int64_t code) {
  auto row = ErrorMessageData.Get(code);
  CommonNotice::UpFloatText(row ? row->ErrorString : str("未知的错误码：", code));
}

GLOBALS("common/gates", IsOpenFunction, IsMatchEnterMap, ShowErrCode)
