/*
 * Offers two paid tiers, each drawn by a TierPage of its own within the panel. A page knows only
 * its number and title and reads the rest from the manager at each draw, so redrawing on `changed`
 * is enough to keep it current. A purchase goes through buyTier, and passPaid then closes the
 * whole panel.
 */
#include "features/passes/BattlePassManagerPrivate.h"
#include "features/promotions/PromotionCenterManager.h"
#include "features/recharge/RechargeManager/RechargeManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/screens/CommonUI/CurrencyBars.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/SharedScreens.h"

namespace layer {

using namespace BattlePassManager;

namespace {

// What a tier brings, and what it costs.
class TierPage final : public Page {
 public:
  // The page turns itself on here, so the panel only has to declare it as a member.
  TierPage(Page& owner, std::string_view path, int64_t number, std::string_view title)
      : Page(owner, path), number_(number), title_(title) {
    turnOn(true);
  }

 private:
  // The first control ties the page to its tier, so it shows only while that tier exists. For the
  // items, tier 1 passes 2 to cellsOf and tier 2 passes 3.
  Controls controls() override {
    return {
        {"", showsWhile([this] { return bool(tier(number_)); })},
        {"Title", label(title_)},
        {"Text", saysInLine([this] { return tier(number_)->m_advancedtext; })},
        {"Items", itemCells([this] {
           return cellsOf(rewardsIn(badge().m_icon_equip, badge().m_icon_item), number_ + 1);
         })},
        {"Bought", label("YYHD_bp36"), showsWhile([this] { return isBought(number_); })},
        {"Price", showsWhile(&TierPage::isForSale), saysInLine([this] { return priceOf(*tier(number_)); })},
        {"Btn_Buy", label("YYHD_bp37"), showsWhile(&TierPage::isForSale),
         press([this] { buyTier(number_, wayBack()); })},
    };
  }
  // Used for both the price and the button, so neither shows alone. A bought tier ends the check
  // before its price is read.
  bool isForSale() const { return !isBought(number_) && !priceOf(*tier(number_)).empty(); }

  const int64_t number_;
  // Only a view, so the text must outlive the page. The literals passed below do.
  const std::string_view title_;
};

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Btn_Help", press([] { CommonNotice::showHelpText(ScriptCallHost::phrase("Battlepass_Rule")); })},
        {"Title", label("YYHD_bp13")},
        {"Hint", label("YYHD_bp16")},
        {"ComUI_currencyBar", CommonUI::topCoinBar([this] { return wayBack(); })},
    };
  }
  void awake() override { on(RechargeManager::passPaid, &Panel::Close); }
  void enable() override { redrawsOn(PromotionCenterManager::changed); }

  // Both pages belong to this panel and differ just in path, number and title.
  TierPage first_{*this, "First", 1, "YYHD_bp13"}, second_{*this, "Second", 2, "YYHD_bp14"};
};

}  // namespace

SCREEN(BattlePassBuyTiersPanel, Panel)

}  // namespace layer
