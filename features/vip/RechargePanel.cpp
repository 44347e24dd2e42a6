/*
 * The page of the VIP screen where packs are bought. The node "Pack" is hidden and serves as the
 * pattern for one copy per entry of packOrder, which draw fills with amount, bonus and price.
 * Events redraw the page when the promotions or the daily packs change. For changes that come
 * without those events, lookAgain compares the present state with the one it saw last.
 */
#include "features/passes/DailyPacksManager.h"
#include "features/promotions/PromotionCenterManager.h"
#include "features/promotions/rechargeReset.h"
#include "features/recharge/RechargeManager/RechargeManager.h"
#include "features/vip/VipScreenManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"

namespace layer {

using namespace VipScreenManager;
using ScriptCallHost::phrase;

namespace {

const Screen<> card{.path = "ui/VipPanel/RechargePanel", .chain = Chains::vipScreens};
// Names no functionId, as openVipPage falls back on this page when the one asked for isn't open.
const FeatureTab tab{
    panel,
    VipPage::Recharge,
    {.name = "RechargePanel_Tab", .show = [] { card.Open(); }, .hide = [] { card.Close(); }}};

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"None", label("RechargePanel_None"), showsWhile([] { return RechargeManager::packs().empty(); })},
        {"Btn_Reset", showsWhile([] { return PromotionCenterManager::resetButton().isActive; }),
         says([] { return PromotionCenterManager::resetButton().text; }),
         press(PromotionCenterManager::resetRecharge)},
        {"Btn_DayGift", label("DailyBag_Text1"), showsWhile([] { return DailyPacksManager::gate.isOpen(); }),
         redPoint(DailyPacksManager::isRed), press([this] {
           // The way back is taken while this screen is still open, and only then is the screen
           // left. Its `back` goes along to the daily packs, so that the player can return.
           const WayBack way = wayBack();
           way.leave();
           DailyPacksManager::DailyPacksPanel.Open(way.back);
         })},
        {"Pack", hidden()},
        {"Packs", copies("Pack", RechargeManager::packOrder, &Panel::draw)},
    };
  }
  void enable() override { redrawsOn(PromotionCenterManager::changed, DailyPacksManager::changed); }
  // Two things can change while this shows: the server may tell late what was bought before, on which the
  // bonuses depend, and the reset button comes and goes.
  void lookAgain() override {
    // The new pair is stored before the comparison, so one change causes one redraw: from {0,
    // false} to {4, false} the page is drawn again, and the next look finds both equal.
    const std::pair now{PlayerInfo::record().rechargeFlags, PromotionCenterManager::resetButton().isActive};
    if (std::exchange(shown_, now) != now) redraw();
  }

  static void draw(Node row, int64_t place) {
    // Places count from 1 and the list from 0: place 1 is packs()[0].
    const auto& pack = RechargeManager::packs()[place - 1];
    row.child("Diamonds").setText(phrase("RechargePanel_Diamonds", pack.amount));
    const auto [bonus, isFirst] = RechargeManager::bonusOf(pack.item);
    // Without a bonus the text is set to nothing rather than skipped, so that a row drawn before
    // doesn't keep its old bonus.
    row.child("Bonus").setText(
        bonus > 0 ? phrase(isFirst ? "RechargePanel_First" : "RechargePanel_Bonus", bonus) : "");
    row.child("Btn_Buy").setText(RechargeManager::priceText(pack.discount_price));
    // Copies the item, because `pack` refers into a list that may have changed by the time of the
    // press.
    row.child("Btn_Buy").onPress([item = pack.item] { RechargeManager::payFor(item); });
  }

  std::pair<int64_t, bool> shown_;
};

}  // namespace

SCREEN(card, Panel)

}  // namespace layer
