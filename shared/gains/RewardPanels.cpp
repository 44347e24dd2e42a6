/*
 * Four panels that list items: rewards won, rewards to claim, a plain preview, and items with an
 * optional button to confirm. In each, Show stores what the caller hands over, and the functions
 * returned by controls() read that state when nodes are drawn or pressed. The claim panel stores a
 * function and asks it again at drawing and at pressing, while the others keep a copy of the data.
 */
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/notices/CommonNotice.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/SharedScreens.h"
#include "shared/tips/Tips.h"

namespace layer {

// Screens that list items: what was won, what could be claimed, what something asks about.
namespace {

std::string nameOf(const ItemCellData& item, int64_t mostLetters = 0) {
  return ItemDisplay::itemName(item.m_itemId, item.quality, mostLetters);
}

class RewardShowPanel final : public PanelScript {
  // The rule button's press dereferences the optional rule, which holds because the button shows
  // only while there is one. Its text is worked out without that condition, so value_or supplies a
  // default RewardRule.
  Controls controls() override {
    const std::string box = "ComUI_dialogBox_03/bgBox/";
    return {
        {box + "quitBtn", press(&RewardShowPanel::Close)},
        {box + "title/Text", says([this] { return shown_.title; })},
        {box + "PanelSite/ScrollView/Content",
         copies(
             box + "PanelSite/ScrollView/Content/Item", [this] { return shown_.items; },
             &RewardShowPanel::drawItem)},
        {box + "PanelSite/Btn_Rule", showsWhile([this] { return shown_.rule.has_value(); }),
         press([this] { shown_.rule->press(); }),
         says([this] { return shown_.rule.value_or(CommonUI::RewardRule()).text; })},
    };
  }
  // Old cells go before the new one is put in, so that a row drawn again doesn't collect them. The
  // function for the preview holds its own copy of the item, as the reference need not outlive
  // this call.
  void drawItem(Node row, const ItemCellData& item) {
    const Node icon = row.child("Icon");
    clearCells(icon);
    Node frame = ItemDisplay::showItem(icon, item).frame;
    row.child("Name").setText(nameOf(item));
    if (item.m_star && !item.m_id)  // a piece of equipment that doesn't exist yet
      frame.onPress(
          [item] { Tips::showEquipPreview(item.m_itemId, item.quality.value_or(0), *item.m_star); });
    else Tips::reg(frame, item, {whileHere(&RewardShowPanel::finish), shown_.back});
  }
  // Reaches the tips wrapped in whileHere. It calls leave before the panel closes.
  void finish() {
    shown_.leave();
    Close();
  }

  CommonUI::RewardsShown shown_;

 public:
  // With no items there is nothing to list, so the panel closes itself at once.
  void Show(const CommonUI::RewardsShown& shown) {
    shown_ = shown;
    if (shown.items.empty()) Close();
  }
};

class ClaimPanel final : public PanelScript {
  // The first entry fetches claim_ and the others read it, so it has to be drawn before them.
  Controls controls() override {
    return {
        {"", Trait{.draw = [this](Node) { claim_ = readClaim_(); }}},
        {"BGBig", press(&ClaimPanel::Close)},
        {"Panel/bgBox/title", says([this] { return claim_.title; })},
        {"Panel/bgBox/PanelSite/Text", says([this] { return claim_.text; })},
        {"Panel/bgBox/PanelSite/ScrollView/Viewport/Content",
         copies(
             "Panel/bgBox/PanelSite/ScrollView/Viewport/Content/Item", [this] { return claim_.items; },
             &ClaimPanel::drawItem)},
        {"Panel/bgBox/btnSite/Sure", press(&ClaimPanel::submit), greyWhile([this] { return !claim_.claim; })},
        {"Panel/bgBox/btnSite/Sure/Text", says([this] { return claim_.buttonText; })},
    };
  }
  void drawItem(Node row, ItemCellData item) {
    constexpr int64_t mostLetters = 12;
    // The count moves from the cell to the row's text: with m_itemNum 5 and no m_star, the cell
    // gets 0 and the text shows 5. An item with m_star counts as 1 whatever its number, and its
    // name is asked for without the limit of 12.
    int64_t count = std::exchange(item.m_itemNum, 0);
    if (item.m_star) count = 1;
    showItemCells(row.child("Icon"), {item});
    row.child("Text").setText(count > 0 ? ScriptCallHost::GetNumberString(count) : "");
    row.child("Name").setText(nameOf(item, item.m_star ? 0 : mostLetters));
  }
  void submit() {
    // Asks again instead of using claim_, because the claim may have come or gone since the
    // drawing. Without one, the current text floats up as the answer; the panel closes either way.
    const auto now = readClaim_();
    if (now.claim) now.claim();
    else CommonNotice::floatText(now.text);
    Close();
  }

  Function<CommonNotice::RewardClaim()> readClaim_;
  CommonNotice::RewardClaim claim_;

 public:
  void Show(const Function<CommonNotice::RewardClaim()>& readClaim) { readClaim_ = readClaim; }
};

class PreviewPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&PreviewPanel::Close)},
        {"Title", label("RewardPreviewPanel_Title")},
        {"Items", itemCells([this] { return items_; })},
    };
  }

  List<ItemCellData> items_;

 public:
  void Show(const List<ItemCellData>& items) { items_ = items; }
};

class ItemPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Box/bgBox/quitBtn", press(&ItemPanel::Close)},
        {"Box/bgBox/title/Text", textIfGiven([this] { return shown_.title; })},
        {"Box/bgBox/PanelSite/List",
         copies(
             "Box/bgBox/PanelSite/List/Item", [this] { return shown_.items; }, &ItemPanel::drawItem)},
        {"Box/bgBox/PanelSite/Commit", showsWhile([this] { return bool(shown_.press); }),
         press(&ItemPanel::confirm)},
        {"Box/bgBox/PanelSite/Commit/Text", textIfGiven([this] { return shown_.buttonText; })},
    };
  }
  // If the text is empty, the node keeps that of the prefab.
  static Trait textIfGiven(Function<std::string()> text) {
    // The function is captured by value because the Trait outlives this call.
    return {.draw = [text](Node node) {
      if (!text().empty()) node.setText(text());
    }};
  }
  // Closes without calling press, so leaving this way confirms nothing.
  bool onEscKeyDown() override {
    Close();
    return true;
  }
  void drawItem(Node row, const ItemCellData& item) {
    showItemCells(row.child("Icon"), {item});
    row.child("Text").setText(nameOf(item));
  }
  void confirm() {
    // The copy keeps the callback usable whatever Close does to shown_, and it runs with the panel
    // already closed.
    auto press = shown_.press;
    Close();
    press();
  }

  CommonNotice::ItemsShown shown_;

 public:
  void Show(const CommonNotice::ItemsShown& shown) { shown_ = shown; }
};

}  // namespace

// The classes above are in an unnamed namespace, so other sources reach them just through the
// screens named here.
SCREEN(CommonUI::CommonRewardShowPanel, RewardShowPanel)
SCREEN(CommonNotice::RewardClaimPanel, ClaimPanel)
SCREEN(CommonNotice::RewardPreviewPanel, PreviewPanel)
SCREEN(CommonNotice::ShowItemPanel, ItemPanel)

}  // namespace layer
