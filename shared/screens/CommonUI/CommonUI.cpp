/*
 * Registers the shared screen, buying and item functions in one module, many of them under names
 * that differ from their C++ ones. The one function defined here only sends a request and returns
 * without waiting for the answer.
 */
#include "core/Module.h"
#include "core/message.h"
#include "schema/BossChestPanel.h"
#include "shared/buying/Buying.h"
#include "shared/screens/CommonUI/ItemPreview.h"
#include "shared/screens/CommonUI/Screens.h"

namespace layer {
namespace CommonUI {
static void askForBossChest() {  // the answer opens it
  send(msg::U2GS_getPacketCount{});
}
}  // namespace CommonUI

// Renaming a function inside knownAs leaves its registered string unchanged.
MODULE(
    "manager/CommonUI", CommonUI, knownAs("BackMainCity", returnToCity), closeExpCountDown,
    knownAs("ShowTudiLoading", showLoading), knownAs("CloseTudiLoading", closeLoading),
    knownAs("CloseOtherUI", uncoverBattle), knownAs("OpenAutoRecToggle", confirmAutoRevival),
    knownAs("OpenStageAwardPanel", openStageRewards), knownAs("OpenUI", openWayIn), buyEnergy, buyStamina,
    buyBoxKey, knownAs("openRedPackPanel", askForBossChest),
    knownAs("GetBattleValueByType", battleValueOfItem), knownAs("GetTypeByItemId", whatItemStandsFor))

}  // namespace layer
