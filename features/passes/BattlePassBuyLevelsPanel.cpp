/*
 * Sells pass levels: the player picks a number on the pad, and the texts, rewards and price follow
 * from it. All of these are reckoned from from_, a copy of the progress that updateLimits renews
 * on enabling and on each `changed`. buy takes the offer as it stands and checks it again before
 * the levels are bought.
 */
#include "features/passes/BattlePassManagerPrivate.h"
#include "features/promotions/PromotionCenterManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/SliderPad.h"
#include "shared/notices/unlessChanged.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace BattlePassManager;
using ScriptCallHost::phrase;

namespace {

// How many levels the player buys, and what these bring.
class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    constexpr int64_t expItem = 1029;
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", label("YYHD_bp3")},
        {"Text", says([this] { return phrase("YYHD_bp4", from_.m_battle_lv + count(), rewards().size()); })},
        {"Items", itemCells([this] { return cellsOf(rewards()); })},
        {"Rate", saysInLine([=] {
           const auto price = expPrice();
           return price ? phrase("YYHD_bp5", price->cost.item, price->cost.count, expItem, price->exp) : "";
         })},
        {"Count", says([this] { return phrase("YYHD_bp6", count()); })},
        {"Btn_Buy", showsWhile([this] { return bool(price()); }), saysInLine([this] {
           return str("<Item size=30 style=1 cfgid=", price()->item, ">", price()->count);
         }),
         press(&Panel::buy)},
    };
  }
  void enable() override {
    on(PromotionCenterManager::changed, &Panel::updateLimits);
    updateLimits();
  }
  // The copy comes first, as the upper limit depends on it. The pad is given its current value
  // again, so an update doesn't throw away the player's choice.
  void updateLimits() {
    from_ = progress();
    pad_.setLimits(1, levelsForSale(from_), pad_.value());
    redraw();
  }

  int64_t count() const { return pad_.value(); }
  // Empty when there is no price, which also hides the buy button.
  std::optional<Cost> price() const { return priceOfLevels(from_, count()); }
  Rewards rewards() const {
    Rewards all;
    // Starts at the level after the current one: at level 12 with a count of 3, it takes levels
    // 13, 14 and 15. Rows above m_rank_lv + 1 are left out, so a rank of 0 brings just the rows up
    // to 1.
    for (int64_t number = 1; number <= count(); ++number)
      for (const Reward& reward : rewardsOf(from_.m_battle_lv + number))
        if (reward.row <= from_.m_rank_lv + 1) all.push_back(reward);
    sortBestFirst(all);
    return all;
  }
  void buy() {
    // The count and the price are compared together, so a change in either one leads to askAgain
    // instead of the purchase.
    auto offer = [this] { return std::pair(count(), price()); };
    auto paid = [this, levels = count()] {
      if (buyLevels(levels)) Close();
    };
    auto askAgain = [this] {  // the price has changed, as the player has gained experience meanwhile
      if (price()) buy();
    };
    // Needs a price. The button shows only while there is one, and askAgain checks before it calls
    // buy again.
    pay(price().value(), "YYHD_bp35", whileHere(unlessChanged(offer, paid, askAgain)), wayBack());
  }

  Progress from_;
  SliderPad pad_{*this, "Pad", [this](int64_t) { redraw(); }};
};

}  // namespace

SCREEN(BattlePassBuyLevelsPanel, Panel)

}  // namespace layer
