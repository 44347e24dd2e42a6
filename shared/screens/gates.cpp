#include "shared/screens/gates.h"

#include "core/Module.h"
#include "schema/GuideManager.h"
#include "screens/Children.h"
#include "shared/activities/BenefitManager.h"
#include "shared/dungeons/entryLevel.h"
#include "shared/guides/GuideManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"

namespace layer {

bool Gate::isOpen() const {
  return (!functionId || !GuideManager::IsLock(functionId)) &&
         (!switchId || BenefitManager::ActivityIsOpen(switchId));
}
bool Gate::isOpenOrSays() const {
  if (isOpen()) return true;
  if (!functionId || !GuideManager::IsLock(functionId)) say("服务器未开启该功能");
  else if (auto row = OpenactionData.Get(functionId)) CommonNotice::UpFloatText(row->Describe2);
  else say("AutoExport613");
  return false;
}

bool IsMatchEnterMap(int64_t mapId) {
  const auto dungeon = DungeonBaseNewData.Get(mapId);
  return dungeon && PlayerInfo::me().level >= entryLevel(*dungeon);
}

// By name, as tables and the host know them: a switch has its number plus 80 there.
static bool IsOpenFunction(int64_t functionId, int64_t switchNumber) {
  return !GuideManager::IsLock(functionId) &&
         (!switchNumber || BenefitManager::ActivityIsOpen(switchNumber - 80));
}
static void ShowErrCode(int64_t code) { refused(code); }

GLOBALS("common/gates", IsOpenFunction, IsMatchEnterMap, ShowErrCode, HideAllLv1Child)

}  // namespace layer
