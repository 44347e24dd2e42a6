#include "core/Module.h"
#include "core/message.h"
#include "schema/RedPackPanel.h"
#include "shared/buying/Buying.h"
#include "shared/screens/CommonUI/ItemPreview.h"
#include "shared/screens/CommonUI/Screens.h"

namespace layer {
namespace CommonUI {
static void openRedPackPanel() {  // the answer opens it
  send(msg::U2GS_getPacketCount{});
}
}  // namespace CommonUI

MODULE(
    "manager/CommonUI", CommonUI, BackMainCity, CloseExpCountDown, ShowTudiLoading, CloseTudiLoading,
    CloseOtherUI, OpenAutoRecToggle, OpenStageAwardPanel, OpenUI, BuyEnergy, BuyStamina, BuyBoxKey,
    openRedPackPanel, GetBattleValueByType, GetTypeByItemId)

}  // namespace layer
