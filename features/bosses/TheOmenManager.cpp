#include "features/bosses/TheOmenManager.h"

#include "core/message.h"
#include "schema/FBManager.h"
#include "schema/TheOmenManager.h"

namespace TheOmenManager {

void RequestBuyCMMapTimes(int64_t times) { sendOnce(msg::U2GS_RequestBuyCMMapTimes{.m_buyTimes = times}); }
void RequestBuyPersonTimes(int64_t dungeonId, int64_t count) {
  sendOnce(msg::U2GS_buyDungeonFightCount{.m_dungeonID = dungeonId, .m_times = count});
}

}  // namespace TheOmenManager
