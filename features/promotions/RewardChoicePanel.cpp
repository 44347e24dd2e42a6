/*
 * Keeps the places of the chosen rewards in a list, redraws the rows after each press and hands
 * the list to the callback of whoever opened the panel. The button to confirm is enabled only at
 * exactly the asked number.
 */
#include "features/promotions/RewardChoicePanel.h"

#include "features/promotions/PromotionCenterManagerPrivate.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

// Lists all rewards; the player has to choose the right number of them.
class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", says([this] { return phrase("PromotionSelect_Title", choice_.count); })},
        {"Awards", rows(
                       [this] { return choice_.rewards.size(); },
                       [this](Node row, int64_t index) { draw(row, index); })},
        {"Btn_Sure", says([this] { return phrase("PromotionSelect_Sure", chosen_.size(), choice_.count); }),
         enabledWhile([this] { return chosen_.size() == choice_.count; }), press([this] {
           // Both are copied and the panel closed before the call, so that the callback may open
           // this panel again: Show() then replaces choice_ and chosen_ without touching what is
           // being used here.
           const auto choose = choice_.choose;
           const List<int64_t> chosen = chosen_;
           Close();
           choose(chosen);
         })},
    };
  }
  void draw(Node row, int64_t index) {
    const bool isChosen = contains(chosen_, index), isFull = chosen_.size() >= choice_.count;
    showItemCells(row.child("Item"), {choice_.rewards[index]});
    row.child("Btn_Choose").setText(phrase(isChosen ? "PromotionSelect_Chosen" : "PromotionSelect_Choose"));
    // Once enough are chosen only those can still be pressed, to give one back.
    row.child("Btn_Choose").setEnabled(isChosen || !isFull);
    row.child("Btn_Choose").onPress(whileHere([this, index] { toggleReward(index); }));
  }
  void toggleReward(int64_t index) {
    // Erasing keeps the order of the rest: 4, 1, 2 without 1 becomes 4, 2.
    if (const auto found = std::ranges::find(chosen_, index); found != chosen_.end()) chosen_.erase(found);
    else if (chosen_.size() < choice_.count) chosen_.push_back(index);
    redraw();
  }

  PromotionCenterManager::RewardChoice choice_;
  List<int64_t> chosen_;  // places in the list of rewards

 public:
  void Show(const PromotionCenterManager::RewardChoice& choice) {
    choice_ = choice;
    // If 3 are asked for but only 2 offered, the count becomes 2; otherwise the button to confirm
    // could never be enabled.
    choice_.count = std::min(choice.count, choice.rewards.size());
    chosen_ = {};
  }
};

}  // namespace

SCREEN(PromotionCenterManager::RewardChoicePanel, Panel)

}  // namespace layer
