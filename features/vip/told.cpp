/*
 * Reacts when cards of certain use types have been used and when VIP experience comes in. The
 * ItemUse and Hears objects bind the handlers at namespace scope. A handler for a card first sends
 * a message through iochandler and then has tellTime show the time.
 */
#include "core/Hears.h"
#include "core/handler.h"
#include "core/helper.h"
#include "core/timer.h"
#include "features/bag/ItemBagBaseClass.h"
#include "features/bag/ItemBagBaseClass/use.h"
#include "features/bag/ItemUse.h"
#include "features/dungeons/FBManager.h"
#include "features/guides/OpenUI.h"
#include "features/player/VariantDataSetInfo.h"
#include "features/player/VipManager.h"
#include "features/start/TimeManager.h"
#include "host/Texts.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"

// Cards that give the VIP or lend it: the player reads for how long. A gain in experience is told as well.
namespace {

using Success = ItemUse::Success;

void tellTime(std::string_view key, double seconds) {
  if (seconds > 0)
    CommonNotice::ShowPopupNotice(ScriptCallHost::String(key, TimeManager::FormatDefaultTime(seconds)));
}

void useVipCard(const Success& used) {
  constexpr int64_t minute = 60;
  iochandler::onmsg(VipManager::runsOut, false);
  tellTime(
      "Vip_Lasts", double(math::product(used.item.UseParam1 * minute, ItemBagBaseClass::lastUse().count)));
  ItemBagBaseClass::hidePlayerScreens();
}

void tellOfLentVip() {
  iochandler::onmsg("ShowVipTempRemind");
  // The expiry is a point in time, so the present is taken off: 5000 at a clock of 4400 leaves 600
  // seconds.
  tellTime("Vip_Lent", double(VariantDataSetInfo::info().vipExpireTimeTmp) - timer::time());
}
void useLentVipCard(const Success&) {
  // Just the telling is handed over for later; on this path the player's screens aren't hidden
  // here.
  if (!FBManager::IsMainCity()) return OpenUI::AddBackCityCall(tellOfLentVip);
  tellOfLentVip();
  ItemBagBaseClass::hidePlayerScreens();
}

const ItemUse cards{{.useTypes = {33, 50}, .succeeded = useVipCard}};
const ItemUse sometimesCards{{.useTypes = {55}, .succeeded = [](const Success& used) {
                                // With a parameter of 0 such an item sends no message and leaves
                                // the screens as they are.
                                if (used.item.UseParam1 > 0) useVipCard(used);
                              }}};
const ItemUse lentCards{{.useTypes = {34}, .succeeded = useLentVipCard}};

const Hears gained{VariantDataSetInfo::vipExpGained, [](const Value& gain) {
                     ScriptCallHost::PostCallScriptFunction(
                         [gain] { say("AutoExport1802", gain.whole()); }, 2);
                   }};

}  // namespace
