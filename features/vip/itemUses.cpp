/*
 * Registers handlers for items used from the bag, picked by use type, and a listener for gained
 * VIP experience. For a VIP card the duration is worked out from its parameter and the count used;
 * for a lent one it is the stored expiry minus the present time. Both end in tellTime, and a lent
 * card used outside the main city has its notice put off.
 */
#include "core/Hears.h"
#include "core/handler.h"
#include "core/helper.h"
#include "core/timer.h"
#include "host/Texts.h"
#include "shared/bag/ItemBagBaseClass/ItemBagBaseClass.h"
#include "shared/bag/ItemBagBaseClass/use.h"
#include "shared/bag/ItemUse.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/guides/OpenUI.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/VariantDataSetInfo.h"
#include "shared/player/VipManager.h"
#include "shared/start/TimeManager.h"

namespace layer {

// Cards that give the VIP or lend it: the player reads for how long. A gain in experience is told as well.
namespace {

using Success = ItemUse::Success;

void tellTime(std::string_view key, double seconds) {
  // A time of zero or less shows nothing, as when a loan has already run out.
  if (seconds > 0) CommonNotice::showPopup(ScriptCallHost::phrase(key, TimeManager::timeInWords(seconds)));
}

void useVipCard(const Success& used) {
  constexpr int64_t minute = 60;
  iochandler::emit(VipManager::runsOut, false);
  // UseParam1 is in minutes: with 30 and two cards used at once, this is 30 * 60 * 2 = 3600
  // seconds.
  tellTime(
      "Vip_Lasts", double(math::product(used.item.UseParam1 * minute, ItemBagBaseClass::lastUse().count)));
  ItemBagBaseClass::hidePlayerScreens();
}

void tellOfLentVip() {
  iochandler::emit("ShowVipTempRemind");
  tellTime("Vip_Lent", double(VariantDataSetInfo::info().vipExpireTimeTmp) - timer::time());
}
void useLentVipCard(const Success&) {
  if (!DungeonManager::isMainCity()) return OpenUI::onceInCity(tellOfLentVip);
  tellOfLentVip();
  ItemBagBaseClass::hidePlayerScreens();
}

const ItemUse cards{{.useTypes = {33, 50}, .succeeded = useVipCard}};
const ItemUse sometimesCards{{.useTypes = {55}, .succeeded = [](const Success& used) {
                                if (used.item.UseParam1 > 0) useVipCard(used);
                              }}};
const ItemUse lentCards{{.useTypes = {34}, .succeeded = useLentVipCard}};

const Hears gained{VariantDataSetInfo::vipExpGained, [](const Value& gain) {
                     ScriptCallHost::PostCallScriptFunction(
                         [gain] { say("AutoExport1802", gain.whole()); }, 2);
                   }};

}  // namespace
}  // namespace layer
