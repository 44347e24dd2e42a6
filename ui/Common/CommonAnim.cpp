/*
 * Shows one page of gained items, with a name, a count and badges for each. A press on the
 * background or the timer of a self-closing page leads to End, which tells the page's owner, then
 * the count of waiting pages, then the popup queue.
 */
#include "CommonClass/ItemCells.h"
#include "CommonClass/PanelScript.h"
#include "host/Setup.h"
#include "manager/PopupManager.h"
#include "ui/Common/GotItems.h"

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Background", press(&Panel::End)},
        {"Items", releasesCellsOfRows("Cell"), rows([this] { return page_.items.size(); }, &Panel::drawItem)},
        {"Name", says([this] { return page_.text; })},
        {"Background/Text", label("CLICKBLANKCONTINUE")},
    };
  }
  void drawItem(Node row, int64_t index) {
    const ItemCellData& item = page_.items[index];
    showItemCells(row.child("Cell"), {item});
    row.child("Name").setText(
        str(GetIconSprite::GetItemName(item.m_itemId, item.m_character), " x", item.m_itemNum));
    row.child("Multiple").setText(item.m_multiple > 1 ? str("x", item.m_multiple) : "");
    row.child("TimeLimit").setActive(item.m_timeLimit != 0);
  }

  // CommonAnimClosed looks at how many pages still wait, so it is asked before CheckPush gets the
  // queue moving again.
  void End() {
    Close();
    page_.closeEvent();
    CommonNotice::CommonAnimClosed();
    PopupManager::CheckPush();
  }

  CommonNotice::GotItemPage page_;

 public:
  void Show(const CommonNotice::GotItemPage& page) {
    page_ = page;
    // The timer takes the same way out as a press, so closeEvent and the queue are served in both
    // cases.
    if (page.autoClose) after(double(ScriptCallHost::GetGlobalSetupParam("Count_down", 5)), &Panel::End);
  }
};

}  // namespace

SCREEN(CommonNotice::CommonAnim, Panel)
