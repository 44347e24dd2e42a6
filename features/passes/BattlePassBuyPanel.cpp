/*
 * Offers the two paid tiers of the pass side by side. addTier adds the same set of controls for
 * each tier under its own path, and these read the tier anew when they are drawn. Buying goes
 * through buyTier, and the panel closes once tierPaid is raised. The currency bar, the items and
 * the purchase all use the panel's own wayBack.
 */
#include "features/passes/mine.h"
#include "host/Texts.h"
#include "screens/ItemCells.h"
#include "screens/PanelScript.h"
#include "shared/screens/CommonUI/CurrencyBars.h"
#include "shared/screens/SharedScreens.h"

using namespace BattlePassManager;

namespace {

// What the paid tiers bring, and what they cost.
class Panel final : public PanelScript {
  Controls controls() override {
    Controls all{
        {"Btn_Quit", press(&Panel::Close)},
        {"Btn_Help",
         press([] { CommonNotice::ShowHelpByContent(ScriptCallHost::String("Battlepass_Rule")); })},
        {"Title", label("YYHD_bp13")},
        {"Hint", label("YYHD_bp16")},
        {"ComUI_currencyBar", CommonUI::SetTopCoinBar([this] { return wayBack(); })},
    };
    addTier(all, 1, "First", "YYHD_bp13");
    addTier(all, 2, "Second", "YYHD_bp14");
    return all;
  }
  void addTier(Controls& all, int64_t number, std::string_view path, std::string_view title) {
    auto at = [path](std::string_view part) { return str(path, "/", part); };
    // Falls back to an empty tier, so the texts and the price can be read even when the tier
    // doesn't exist.
    auto told = [number]() -> const msg::BadgeTier& { return tier(number).orEmpty(); };
    // The price and the button share this condition, so they come and go together: not for a
    // bought tier, nor for one without a price.
    auto canBuy = [=] { return !isBought(number) && !priceOf(told()).empty(); };
    all.push_back({path, showsWhile([number] { return bool(tier(number)); })});
    all.push_back({at("Title"), label(title)});
    all.push_back({at("Text"), saysInLine([=] { return told().m_advancedtext; })});
    // The second argument of cellsOf is one above the tier number: 2 for the first tier and 3 for
    // the second.
    all.push_back(
        {at("Items"),
         itemCells(
             [number] { return cellsOf(rewardsIn(badge().m_icon_equip, badge().m_icon_item), number + 1); },
             [this] { return wayBack(); })});
    all.push_back({at("Bought"), label("YYHD_bp36"), showsWhile([number] { return isBought(number); })});
    all.push_back({at("Price"), showsWhile(canBuy), saysInLine([=] { return priceOf(told()); })});
    all.push_back({at("Btn_Buy"), label("YYHD_bp37"), showsWhile(canBuy), press([this, number] {
                     buyTier(number, wayBack());
                   })});
  }
  void enable() override { on(tierPaid, &Panel::Close); }
  // Wraps the usual way back with withPass, so every control that asks for it gets the same route.
  WayBack wayBack() override { return withPass(PanelScript::wayBack()); }
};

}  // namespace

SCREEN(BattlePassBuyPanel, Panel)
