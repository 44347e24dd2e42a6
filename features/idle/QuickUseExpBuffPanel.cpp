/*
 * Shows one row for each stack that held() picks for the kind given to Show(). Pressing a row's
 * button uses that stack and closes the panel. The module entry at the end opens the same panel by
 * name for experience potions.
 */
#include "host/Items.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/SharedScreens.h"

namespace layer {
namespace {

// Lists the player's potions for more experience, or their items for more hours of
// idling, to be used at once.
class UseExpBuffPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Close", press(&UseExpBuffPanel::Close)},
        {"Text_Title", label("AutoExport1046")},
        {"Text_None", label("Hook_NoItem"), showsWhile([this] { return held().empty(); })},
        {"List", copies("List/Row", &UseExpBuffPanel::held, &UseExpBuffPanel::draw)},
    };
  }
  List<BagItemRecord> held() const {
    // Any kind but offlineTime falls through to the potions below.
    if (kind_ == CommonNotice::QuickUse::offlineTime) return ItemBags::offlineTimeCards();
    auto potions = ItemBags::experiencePotions();  // one stack of each kind: the largest is used
    // Each entry is swapped for the largest stack with its id, so the row shows and uses that very
    // stack. The result is dereferenced at once, which relies on the list naming only potions that
    // the bag holds.
    for (auto& stack : potions) stack = *ItemBags::largestStack(stack.m_cfg_id);
    return potions;
  }
  void draw(Node row, const BagItemRecord& stack) {
    showItemCells(row.child("Icon"), {ItemDisplay::cell(stack)});
    row.child("Text").setText(ScriptCallHost::GetItemSDesc(stack.m_cfg_id));
    Node button = row.child("Btn_Use");
    button.setText(ScriptCallHost::phrase("goods_use"));
    // The stack is captured by value, because the press comes after draw() has returned.
    button.onPress(whileHere([this, stack] {
      ItemBags::useItem(stack);
      Close();
    }));
  }

  CommonNotice::QuickUse kind_ = {};

 public:
  void Show(CommonNotice::QuickUse kind) { kind_ = kind; }
};

}  // namespace

namespace CommonNotice {
static void openExpPotions() { QuickUseExpBuffPanel.Open(QuickUse::expBuff); }
}  // namespace CommonNotice

SCREEN(CommonNotice::QuickUseExpBuffPanel, UseExpBuffPanel)
MODULE("ui/Common/CommonNotice", CommonNotice, knownAs("OpenQuickUseOffTimeBuffPanel1", openExpPotions))

}  // namespace layer
