/*
 * Ties item use types to handlers that announce a VIP level's duration, and passes on news of VIP
 * experience. The given level is timed by the card itself, the lent one by the expiry that
 * ServerValueManager holds. Both handlers emit an event before the popup, and hide the player's
 * screens last unless a loan's notice waits for the city.
 */
#include "core/EventHandler.h"
#include "core/eventHub.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "host/Texts.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/bag/ItemBags/use.h"
#include "shared/bag/ItemUse.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/guides/FeatureWays.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/ServerValueManager.h"
#include "shared/player/VipManager.h"
#include "shared/start/TimeManager.h"

namespace layer {

// Items that give or lend a VIP level: the player reads how long it lasts. They also read of VIP experience.
namespace {

using Success = ItemUse::Success;

void tellTime(std::string_view key, double seconds) {
  if (seconds > 0) CommonNotice::showPopup(ScriptCallHost::phrase(key, TimeManager::timeInWords(seconds)));
}

void useVipCard(const Success& used) {
  constexpr int64_t minute = 60;
  eventHub::emit(VipManager::runsOut, false);
  // Minutes become seconds and are multiplied by the number used: 10 minutes and 3 cards make 10 *
  // 60 * 3 = 1800.
  tellTime("Vip_Lasts", double(math::product(used.item.UseParam1 * minute, ItemBags::lastUse().count)));
  ItemBags::hidePlayerScreens();
}

void tellOfLentVip() {
  eventHub::emit("ShowVipTempRemind");
  tellTime("Vip_Lent", double(ServerValueManager::info().lentVipExpireTime) - timer::time());
}
void useLentVipCard(const Success&) {
  if (!DungeonManager::isMainCity()) return FeatureWays::planForCity(tellOfLentVip);
  tellOfLentVip();
  ItemBags::hidePlayerScreens();
}

const ItemUse cards{{.useTypes = {33, 50}, .succeeded = useVipCard}};
const ItemUse sometimesCards{{.useTypes = {55}, .succeeded = [](const Success& used) {
                                if (used.item.UseParam1 > 0) useVipCard(used);
                              }}};
const ItemUse lentCards{{.useTypes = {34}, .succeeded = useLentVipCard}};

const EventHandler gained{ServerValueManager::vipExpGained, [](const Value& gain) {
                            // The gain is captured by value, because the posted function may run
                            // after the reference given to this handler has gone.
                            ScriptCallHost::PostCallScriptFunction(
                                [gain] { say("AutoExport1802", gain.whole()); }, 2);
                          }};

}  // namespace
}  // namespace layer
