/*
 * The subscription page of the VIP screen: what a subscriber gets, the time that is left, and the
 * button to subscribe. Whether the player is subscribed follows from comparing an end time with
 * the clock, so it can change without any message. The page therefore redraws both on `changed`,
 * which a new server value sets off, and when lookAgain notices the switch.
 */
#include "core/eventHub.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/recharge/RechargeManager/RechargeManager.h"
#include "features/vip/VipScreenManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/player/HearsServerValue.h"
#include "shared/player/ServerValueManager.h"
#include "shared/start/TimeManager.h"

namespace layer {

using namespace VipScreenManager;
using ScriptCallHost::phrase;

namespace {

const Screen<> card{.path = "ui/VipPanel/SubscribePanel", .chain = Chains::vipScreens};
const FeatureTab tab{
    panel,
    VipPage::Subscribe,
    {.name = "SubscribePanel_Tab", .show = [] { card.Open(); }, .hide = [] { card.Close(); }}};

constexpr std::string_view changed = "SubscriptionChanged";
// Passes a new server value on as an event, so that the panel needs to know only the event.
const HearsServerValue lasts{valueOfPlayer, 21, [] { eventHub::emit(changed); }};

class Panel final : public PanelScript {
  Controls controls() override {
    // The share becomes a percentage: 0.07 * 100 is slightly more than 7 in floating point, and
    // rounding makes it 7.
    return {
        {"Exp", says([] { return phrase("SubscribePanel_Exp", math::round(furtherExperience() * 100)); })},
        {"Envelopes", says([] { return phrase("SubscribePanel_Envelopes", subscriberEnvelopeLimit()); })},
        {"Wishes", label("SubscribePanel_Wishes")},
        {"Left", showsWhile(isSubscribed), live(says([] {
           // Would be negative after the end, but "Left" shows only while isSubscribed holds.
           const double left = double(ServerValueManager::info().subscribedUntil) - timer::time();
           return phrase("SubscribePanel_Left", TimeManager::timeInWords(left));
         }))},
        {"Btn_Buy", showsWhile([] { return !isSubscribed() && product(); }),
         says([] { return RechargeManager::priceText(product()->discount_price); }),
         press([] { RechargeManager::payWhile({}, product()->item, [] { return str(isSubscribed()); }); })},
    };
  }
  void enable() override { redrawsOn(changed); }
  void lookAgain() override {
    const bool isNow = isSubscribed();
    // When the subscription runs out, true turns to false: one redraw swaps "Left" for Btn_Buy,
    // and later looks find no difference.
    if (std::exchange(wasSubscribed_, isNow) != isNow) redraw();
  }
  static LookupResult<RechargeManager::PayItem> product() {
    return RechargeManager::offeredProduct("SUBSCRIBE_MONTH");
  }

  bool wasSubscribed_ = false;
};

}  // namespace

SCREEN(card, Panel)

}  // namespace layer
