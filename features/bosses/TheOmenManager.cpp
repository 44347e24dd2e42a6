#include "features/bosses/TheOmenManager.h"

#include "core/message.h"
#include "schema/FBManager.h"
#include "schema/TheOmenManager.h"
#include "shared/buying/BuyNumber.h"

namespace TheOmenManager {

void RequestBuyCMMapTimes(int64_t times) {
  sendOnce(msg::U2GS_RequestBuyCMMapTimes{times}, answeredBy<msg::GS2U_RequestBuyCMMapTimesRet>);
}
void RequestBuyPersonTimes(int64_t dungeonId, int64_t count) {
  sendOnce(
      msg::U2GS_buyDungeonFightCount{dungeonId, count}, answeredBy<msg::GS2U_buyDungeonFightCountResult>);
}

using BuyNumber::Kind, BuyNumber::Purchase;
static const Purchase purchases[]{
    {Kind::bossMapTimes, "one_number", [](int64_t, int64_t count) { RequestBuyCMMapTimes(count); }},
    {Kind::personalBossTimes, "one_number", RequestBuyPersonTimes},
};

}  // namespace TheOmenManager
