#include "features/bosses/TheOmenManager.h"

#include "core/message.h"
#include "schema/FBManager.h"
#include "schema/TheOmenManager.h"

namespace TheOmenManager {

void RequestBuyCMMapTimes(int64_t times) {
  sendOnce(msg::U2GS_RequestBuyCMMapTimes{times}, answeredBy<msg::GS2U_RequestBuyCMMapTimesRet>);
}
void RequestBuyPersonTimes(int64_t dungeonId, int64_t count) {
  sendOnce(
      msg::U2GS_buyDungeonFightCount{dungeonId, count}, answeredBy<msg::GS2U_buyDungeonFightCountResult>);
}

}  // namespace TheOmenManager
