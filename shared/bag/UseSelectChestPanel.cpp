/*
 * Lists what a chest offers, remembers the row that the player presses, and uses the chest for
 * that item. One chest is opened directly, while several lead on to a screen that asks for the
 * number. The offers come from the configuration of the chest's item, and the screen closes when
 * the chest's stack has gone.
 */
#include "schema/Host.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/bag/ItemBags/use.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/notices/say.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/SharedScreens.h"

namespace layer {
namespace {

// The player chooses one of the items that a chest offers. If they have several such chests, they are then
// asked how many to open for that item.
class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"bgBox/Btn_Quit", press(&Panel::Close)},
        {"bgBox/Title", label("UseSelectChestPanel_Title")},
        {"bgBox/List", rows([this] { return offers().size(); }, &Panel::drawOffer)},
        {"bgBox/Btn_Sure", label("UseSelectChestPanel_Take"), press(&Panel::claim),
         greyWhile([this] { return chosen_ < 0; })},
    };
  }
  void awake() override {
    on(ItemBags::itemsChanged, [this] {
      if (!ItemBags::findStack(chest_.id)) Close();
    });
  }

  const List<List<int64_t>>& offers() const {  // rows of (item, count)
    return ItemData.Get(chest_.itemId).orEmpty().UseParam4;
  }
  // An offer is a pair: {1001, 5} would show five of item 1001.
  void drawOffer(Node row, int64_t index) {
    const List<int64_t>& offer = offers()[index];
    showItemCells(row.child("Icon"), {{.m_itemId = offer[0], .m_itemNum = offer[1]}});
    row.child("Name").setText(ItemDisplay::itemName(offer[0]));
    row.child("Chosen").setActive(index == chosen_);
    // Redrawing moves the mark, as each row compares its own index with the chosen one.
    row.onPress(whileHere([this, index] {
      chosen_ = index;
      redraw();
    }));
  }

  // Reads the item and the stack id before closing, so that the call made later needs nothing from
  // this screen. The chosen item's id goes with the use, which is how the bag learns what to take
  // from the chest.
  void claim() {
    if (chosen_ < 0) return say("UseSelectChestPanel_Title");
    int64_t itemId = offers()[chosen_][0], id = chest_.id;
    auto take = [itemId](int64_t id, int64_t count) { ItemBags::useStack(id, count, itemId); };
    bool isOne = chest_.count == 1;
    Close();
    if (isOne) take(id, 1);
    else CommonNotice::BatchUseItemPanel.Open({.id = id, .sure = take});
  }

  ItemBags::Chest chest_;
  // Minus one means that nothing is chosen. Show() sets it back, or the choice made for an earlier
  // chest would carry over to this one.
  int64_t chosen_ = -1;

 public:
  void Show(const ItemBags::Chest& chest) {
    chest_ = chest;
    chosen_ = -1;
  }
};

}  // namespace

SCREEN(ItemBags::UseSelectChestPanel, Panel)

}  // namespace layer
