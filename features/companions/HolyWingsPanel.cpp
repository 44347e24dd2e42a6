/*
 * Shows two lists, the worn pieces and the loose ones, each with its wings first and its runes
 * after them. Both are built anew from the bags when the screen is enabled and whenever
 * itemsChanged fires, and then redrawn. A press on a piece opens its tips, and an empty loose list
 * brings up a button that leads to ways of getting holy wings.
 */
#include "features/companions/HolyWingsManager.h"

#include "config/ItemType.h"
#include "schema/Host.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/items/ItemWayManager.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace HolyWingsManager;

namespace {

// The holy wings and runes that the player wears, and those that they only have.
class HolyWingsPanelScript final : public PanelScript {
  Controls controls() override {
    return {
        {"Worn", list(worn_)},
        {"Bag", list(loose_)},
        {"Btn_Find", label("ItemTips_Get"), showsWhile([this] { return loose_.empty(); }), press([this] {
           ItemWayManager::showAny(
               [](const ItemRow& item) { return item.ItemType == ItemType::holyWing; }, wayBack());
         })}};
  }
  using Pieces = List<msg::BagItemRecord>;
  // The rows keep a reference to the list, so `pieces` must be a member that outlives them. In
  // return, renew can replace the content without building the rows again.
  Trait list(const Pieces& pieces) {
    return rows(
        [&pieces] { return pieces.size(); },
        [&pieces](Node row, int64_t index) {
          const auto& piece = pieces[index];
          Node icon = row.child("Icon");
          clearCells(icon);
          ItemDisplay::showItem(icon, ItemDisplay::cell(piece)).frame.onPress([id = piece.m_id] {
            showTips(id);
          });
        });
  }

  void enable() override {
    on(ItemBags::itemsChanged, &HolyWingsPanelScript::renew);
    renew();
  }
  void renew() {
    auto both = [](HolyWingsManager::BagType wings, HolyWingsManager::BagType runes) {
      Pieces all = piecesIn(wings);
      for (const auto& rune : piecesIn(runes)) all.push_back(rune);
      return all;
    };
    worn_ = both(WingsEquipped, RuneEquipped);
    loose_ = both(Wings, Rune);
    redraw();
  }

  Pieces worn_, loose_;
};

}  // namespace

SCREEN(HolyWingsPanel, HolyWingsPanelScript)

}  // namespace layer
