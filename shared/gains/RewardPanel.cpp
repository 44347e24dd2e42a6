/*
 * Draws a reward popup from the Popup it was given: title, tips, reward cells and a row of
 * buttons. Empty tips are hidden, and Btn_Quit appears when asked for or when there are no other
 * buttons, so that the popup can still be closed.
 */
#include "screens/PanelScript.h"
#include "shared/gains/RewardManager.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace RewardManager;

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", says([this] { return popup_.title; })},
        {"TopTip", says([this] { return popup_.topTip; }),
         showsWhile([this] { return !popup_.topTip.empty(); })},
        {"Rewards", itemCells([this] { return cells(); })},
        {"Tip", says([this] { return popup_.tip; }), showsWhile([this] { return !popup_.tip.empty(); })},
        {"Buttons", rows([this] { return popup_.buttons.size(); }, &Panel::drawButton)},
        {"Btn_Quit", press(&Panel::Close),
         showsWhile([this] { return popup_.isCloseButton || popup_.buttons.empty(); })},
    };
  }

  List<ItemCellData> cells() const {
    List<ItemCellData> cells;
    for (const auto& [type, value, count] : popup_.rewards) {
      // Coins are shown as the item that stands for the currency. An artifact passes 0 as its
      // number, whatever its count.
      if (type == Reward::coin) cells.push_back(CommonUI::coinItem(value, count));
      else cells.push_back({.m_itemId = value, .m_itemNum = type == Reward::item ? count : 0});
    }
    return cells;
  }

  void drawButton(Node button, int64_t index) {
    const auto& [name, func, isInactive] = popup_.buttons[index];
    button.child("Text").setText(name);
    button.setEnabled(!isInactive);
    // `func` is copied into the handler, so it doesn't rely on popup_ after Close(). The popup
    // closes first, so a popup that `func` opens isn't closed along with this one.
    button.onPress(whileHere([this, func = func] {
      Close();
      func();
    }));
  }

  Popup popup_;

 public:
  void Show(const Popup& popup) {
    popup_ = popup;
    if (popup.titleAlignment) child("Title").setAlignment(*popup.titleAlignment);
  }
};

}  // namespace

SCREEN(RewardManager::RewardPanel, Panel)
MODULE("manager/RewardManager", RewardManager)

}  // namespace layer
