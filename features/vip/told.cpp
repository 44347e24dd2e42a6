#include "core/Hears.h"
#include "core/handler.h"
#include "core/helper.h"
#include "features/bag/ItemBagBaseClass.h"
#include "features/bag/ItemBagBaseClass/use.h"
#include "features/bag/ItemUse.h"
#include "features/dungeons/FBManager.h"
#include "features/player/HearsVariants.h"
#include "features/player/PlayerInfo.h"
#include "features/player/VariantDataSetInfo.h"
#include "features/vip/GrowthFundManager.h"
#include "features/vip/VipMainManager.h"
#include "host/ScriptHostManager.h"
#include "shared/notices/say.h"

// What the VIP hears, and the player of cards that give or lend it.
namespace {

using Success = ItemUse::Success;

void remindOfVip(const Success& used) {
  constexpr int64_t minute = 60;
  iochandler::onmsg("ShowVipExpireTips", false);
  VipMainManager::OpenVipRemindPanel(
      math::product(used.item.UseParam1 * minute, ItemBagBaseClass::lastUse().count));
  ItemBagBaseClass::hidePlayerScreens();
}
void remindOfLentVip() {
  iochandler::onmsg("ShowVipTempRemind");
  VipMainManager::OpenVipTempRemindPanel();
}
bool canRemindOfLentVip() { return VipMainManager::CanPopVipTemp() && FBManager::IsMainCity(); }

void useVipCard(const Success& used) {
  if (used.reply.m_useType == 55 && used.item.UseParam1 <= 0) return;
  if (VipMainManager::ShowVipTemp()) {
    if (canRemindOfLentVip()) remindOfLentVip();
    return;
  }
  int64_t before = VariantDataSetInfo::info().vipExp / 100 - used.item.UseParam2;
  VipMainManager::SetIsFirstOpenVip(before < VipMainManager::GetVipNeedExp(0));
  remindOfVip(used);
}
void useLentVipCard(const Success& used) {
  if (!canRemindOfLentVip()) return VipMainManager::SetShowVipTemp(true);
  int64_t itemId = used.reply.m_itemDataID;
  if (itemId != VipMainManager::GetVipTempItemId(1) && itemId != VipMainManager::GetVipTempItemId(2)) return;
  remindOfLentVip();
  ItemBagBaseClass::hidePlayerScreens();
}

const Hears level{PlayerInfo::levelled, [] {
                    GrowthFundManager::UpdateAllFundTypeRedPoint();
                    VipMainManager::UpdatePanelRed(VipMainManager::PanelNum::GrowthFund);
                    VipMainManager::CheckLevelFirstOpenVipTempRemind();
                  }};

const ItemUse cards{{.useTypes = {33, 55}, .succeeded = useVipCard}};
const ItemUse lentCards{{.useTypes = {34}, .succeeded = useLentVipCard}};
const ItemUse lastingCards{{.useTypes = {50}, .succeeded = remindOfVip}};

void redLifeCards() { VipMainManager::UpdatePanelRed(VipMainManager::PanelNum::LifeCard); }
const HearsVariants values[]{
    {Variant_Type_FixedPlayer, 14, redLifeCards},
    {Variant_Type_FixedPlayer, 14,
     [] { VipMainManager::UpdatePanelRed(VipMainManager::PanelNum::BigLifeCard); }, HearsVariants::updates},
    {Variant_Type_FixedPlayer, 21, VipMainManager::DelaySubscribeTime},
    {Variant_Type_DynamicPlayer, 3, redLifeCards},
    {Variant_Type_World, 33,
     [] {
       GrowthFundManager::UpdatePeopleAwardRedPoint();
       VipMainManager::UpdatePanelRed(VipMainManager::PanelNum::GrowthFund);
     },
     HearsVariants::updates},
};
const Hears login{VariantDataSetInfo::settled, GrowthFundManager::ClearRedPoint};
const Hears risen{VariantDataSetInfo::vipRisen, VipMainManager::ClearVIPPrivilegeRedPoint};
const Hears gained{VariantDataSetInfo::vipExpGained, [](const Value& gain) {
                     if (VipMainManager::IsGetFreeExp()) return;
                     ScriptCallHost::PostCallScriptFunction(
                         [gain] { say("AutoExport1802", gain.whole()); }, 2);
                   }};

}  // namespace
