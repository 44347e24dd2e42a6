/*
 * Offers a panel with four buttons to try windows that features share. Three of them open such a
 * window with fixed sample contents: a purchase, a question and a list of rewards. What the player
 * chooses there comes back through small callbacks that only show a text, so nothing is kept
 * between two presses. The fourth button closes the panel.
 */
#include "screens/PanelScript.h"
#include "shared/buying/GoodsPurchase.h"
#include "shared/gains/RewardManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/MessageBoxManager.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"

namespace layer {

// Shows screens that many features share, to whoever opens it: "open SharedSampler".
namespace {

using CommonNotice::floatText;

const Screen<> card{.path = "app/SharedSampler"};

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Buy", says("Buy herbs"), press(&Panel::buy)},
        {"Btn_Enter", says("Enter the tower"), press(&Panel::enter)},
        {"Btn_Rewards", says("Rewards"), press(&Panel::showRewards)},
        {"Btn_Quit", says("Close"), press(&Panel::Close)},
    };
  }

  void buy() {
    auto offer = GoodsPurchase::offerOf(
        {.m_itemId = 20001, .m_itemNum = 9}, 30, CurrencyType::coins,
        [](int64_t count) { floatText(str("Bought ", count)); });
    offer.title = "Herbs";
    offer.saysShort = true;
    GoodsPurchase::GoodsPurchasePanel.Open(offer);
  }

  void enter() {
    // The box hands over a bool when the player agrees: true shows "You always enter", false "You
    // enter".
    auto go = [](bool always) { floatText(always ? "You always enter" : "You enter"); };
    MessageBoxManager::openTeamBox(
        {.title = "The tower", .sure = go, .toggleText = "Don't ask again", .boundDiamondCost = 50});
  }

  void showRewards() {
    using RewardManager::Reward;
    RewardManager::RewardPanel.Open(
        {.title = "You won",
         .rewards = {{Reward::coin, CurrencyType::coins, 500}, {Reward::coin, -1, 700}},
         .buttons = {{"Take them", [] { say("Taken"); }}, {"Double them", {}, true}}});
  }
};

}  // namespace

SCREEN(card, Panel)

}  // namespace layer
