/*
 * Answers whether a function of the game is open to the player and, on request, says why not. Gate
 * joins the player's progress with a server switch, and the same checks are offered by name to
 * callers outside the layer.
 */
#include "shared/screens/gates.h"

#include "core/Module.h"
#include "schema/GuideManager.h"
#include "screens/Children.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/dungeons/entryLevel.h"
#include "shared/guides/GuideManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"

namespace layer {

bool Gate::isOpen() const {
  return (!functionId || !GuideManager::isLocked(functionId)) &&
         (!switchId || ServerSwitchManager::activityIsOpen(switchId));
}
bool Gate::isOpenOrSays() const {
  if (isOpen()) return true;
  // Reached only when something is closed. If progress isn't the reason, it must be the switch. If
  // both are closed, the player reads about progress.
  if (!functionId || !GuideManager::isLocked(functionId)) say("服务器未开启该功能");
  else if (auto row = OpenactionData.Get(functionId)) CommonNotice::floatText(row->Describe2);
  else say("AutoExport613");
  return false;
}

bool hasLevelFor(int64_t mapId) {
  // A map without a row counts as out of reach.
  const auto dungeon = DungeonBaseNewData.Get(mapId);
  return dungeon && PlayerInfo::me().level >= entryLevel(*dungeon);
}

// By name, as tables and the host know them: a switch has its number plus 80 there.
static bool isFunctionOpen(int64_t functionId, int64_t switchNumber) {
  // A switch number of 564 here means switch 484, and 0 means no switch.
  return !GuideManager::isLocked(functionId) &&
         (!switchNumber || ServerSwitchManager::activityIsOpen(switchNumber - 80));
}
static void showError(int64_t code) { refused(code); }

GLOBALS(
    "common/gates", knownAs("IsOpenFunction", isFunctionOpen), knownAs("IsMatchEnterMap", hasLevelFor),
    knownAs("ShowErrCode", showError), knownAs("HideAllLv1Child", hideChildren))

}  // namespace layer
