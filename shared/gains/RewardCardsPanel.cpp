/*
 * Lets the player turn over one of several cards and shows the prize that the server answers with.
 * turnCard() sends the choice, GS2U_FlipCardResult() finds the chosen card again, and a delayed
 * step puts the prize on it and brings up the buttons. selected_ stays -1 until an answer is
 * accepted, which then blocks further choices. Show() may deal new cards on the open panel.
 */
#include "host/SFXManager.h"
#include "schema/WinSelectRewardPanel.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/Effect.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace CommonUI;

namespace {

class CardsPanel final : public PanelScript {
  // Tags of two delayed calls: `waits` brings up the buttons if no answer comes, `turns` reveals
  // the prize.
  static constexpr std::string_view waits = "FlipCard", turns = "FlipCard_Turns";

  Controls controls() override {
    return {
        {"BG", showsWhile([this] { return shown_.showsBackground; })},
        {"Panel_Pai/Button_Pai", hidden()},
        {"Panel_Pai",
         Trait{
             .draw =
                 [this](Node) {
                   // prize_ is set later than selected_ and both are reset together, so once there
                   // is a prize the index is valid.
                   if (!prize_) return;
                   cards_[selected_].setColor({1, 1, 1, 0});  // the prize takes its place
                   showItemCells(cards_[selected_], {*prize_});
                 }}},
        {"ButtonList", copies(
                           "ButtonList/Button", [this] { return shown_.buttons; }, &CardsPanel::drawButton)},
    };
  }
  void awake() override { on(&CardsPanel::GS2U_FlipCardResult); }

  void drawButton(Node node, const CardButton& button) {
    node.setText(button.name);
    node.onPress(whileHere([this, button] {
      button.press();
      if (button.closes) Close();
    }));
  }
  void turnCard(int64_t index) {
    constexpr double patience = 5;
    // If the message isn't sent, no wait begins and the player can press again.
    if (selected_ >= 0 || !send(msg::U2GS_FlipCard{.m_cardID = shown_.cardIds[index]})) return;
    cancel(waits);
    // Without this the player would be left with no buttons if the answer never came.
    after(patience, [this] { child("ButtonList").setActive(true); }, waits);
  }
  void GS2U_FlipCardResult(const msg::GS2U_FlipCardResult& result) {
    constexpr int64_t frames = 20;
    if (refused(result.m_result)) return;  // the player may choose again
    // The chosen card is taken from the request, not from the answer.
    const auto turned = asked<msg::U2GS_FlipCard>();
    const auto card = turned ? std::ranges::find(shown_.cardIds, turned->m_cardID) : shown_.cardIds.end();
    if (card == shown_.cardIds.end()) return;  // the answer isn't about these cards
    selected_ = card - shown_.cardIds.begin();
    for (int64_t i = 0; i < std::ssize(cards_); ++i) cards_[i].setActive(i == selected_);
    ItemCellData prize{.m_itemId = result.m_itemDataID, .m_itemNum = result.m_itemNum, .m_bind = 1};
    // A prize without an item count is a currency: m_itemNum 0 and m_coinAmount 200 give 200 of
    // the item that stands for m_coinType.
    if (result.m_itemNum <= 0) {
      prize.m_itemId = CurrencyType::asItem(result.m_coinType);
      prize.m_itemNum = result.m_coinAmount;
    }
    scene().postCall(
        frames, whileHere([this, prize] {
          prize_ = prize;
          redraw();
          if (isShown()) SFXManager::Play2DSound("Sounds/UI/fanpai");
          // The buttons come up right here, so the fallback is no longer needed.
          cancel(waits);
          child("ButtonList").setActive(true);
        }),
        turns);
  }

  RewardCards shown_;
  std::vector<Node> cards_;
  std::optional<ItemCellData> prize_;  // on the selected card
  Node effect_;
  int64_t selected_ = -1;  // the one that the server has turned over

 public:
  void Show(const RewardCards& shown) {
    shown_ = shown;
    selected_ = -1;
    child("ButtonList").setActive(false);
    if (Node old = std::exchange(effect_, {})) old.destroy();
    if (!shown.effectPath.empty()) {
      effect_ = playOn(child("Bg"), shown.effectPath);
      effect_.setPosition({0, 0, -300});
    }
    // A reveal still pending from the previous cards would set a prize while selected_ is -1, and
    // drawing it would index cards_ with -1.
    cancel(turns);
    prize_.reset();
    // The cells are cleared while the card nodes they sit on still exist.
    clearCellsOn(cards_);
    for (Node card : std::exchange(cards_, {})) card.destroy();
    for (int64_t i = 0; i < shown.cardIds.size(); ++i) {
      // Node names count from 1, but `i` counts from 0. cards_ keeps the order of cardIds, as
      // selected_ is an index into both.
      Node card = child("Panel_Pai/Button_Pai").clone(child("Panel_Pai"), str("Button_Pai", i + 1));
      card.onPress(whileHere([this, i] { turnCard(i); }));
      cards_.push_back(card);
    }
  }
};

}  // namespace

SCREEN(RewardCardsPanel, CardsPanel)

}  // namespace layer
