#include "core/handler.h"
#include "core/helper.h"
#include "core/timer.h"
#include "features/recharge/RechargeManager/RechargeManager.h"
#include "features/vip/VipMainManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/player/HearsVariants.h"
#include "shared/player/VariantDataSetInfo.h"
#include "shared/start/TimeManager.h"

namespace layer {

using namespace VipMainManager;
using ScriptCallHost::phrase;

namespace {

const Screen<> card{.path = "ui/VipPanel/SubscribePanel", .chain = UISceneChainDef::VipChain};
const HostedTab tab{
    panel,
    PanelNum::Subscribe,
    {.name = "SubscribePanel_Tab", .show = [] { card.Open(); }, .hide = [] { card.Close(); }}};

constexpr std::string_view changed = "SubscriptionChanged";
const HearsVariants lasts{Variant_Type_FixedPlayer, 21, [] { iochandler::emit(changed); }};

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Exp", says([] { return phrase("SubscribePanel_Exp", math::round(furtherExperience() * 100)); })},
        {"Envelopes", says([] { return phrase("SubscribePanel_Envelopes", furtherEnvelopes()); })},
        {"Wishes", label("SubscribePanel_Wishes")},
        {"Left", showsWhile(isSubscribed), live(says([] {
           const double left = double(VariantDataSetInfo::info().SubscribeTime) - timer::time();
           return phrase("SubscribePanel_Left", TimeManager::timeInWords(left));
         }))},
        {"Btn_Buy", showsWhile([] { return !isSubscribed() && product(); }),
         says([] { return RechargerManager::priceText(product()->discount_price); }),
         press([] { RechargerManager::payWhile({}, product()->item, [] { return str(isSubscribed()); }); })},
    };
  }
  void enable() override { redrawsOn(changed); }
  void lookAgain() override {
    const bool lasts = isSubscribed();
    if (std::exchange(lasts_, lasts) != lasts) redraw();
  }
  static Found<RechargerManager::PayItem> product() { return RechargerManager::offer("SUBSCRIBE_MONTH"); }

  bool lasts_ = false;
};

}  // namespace

SCREEN(card, Panel)

}  // namespace layer
