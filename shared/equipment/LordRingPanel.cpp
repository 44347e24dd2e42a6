/*
 * Draws a fixed row for each ring place and one for each loose ring. Opening the panel and each
 * ringChanged event run renew(), which takes a fresh sorted copy of the loose rings and redraws;
 * worn rings are asked from the manager while drawing.
 */
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/equipment/LordRingManager.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace LordRingManager;

namespace {

// Shows the rings that the player wears, and the loose ones.
class LordRingPanelScript final : public PanelScript {
  Controls controls() override {
    return {
        {"Places", rows(places, &LordRingPanelScript::drawPlace)},
        {"Bag", rows([this] { return loose_.size(); }, &LordRingPanelScript::drawLoose)},
    };
  }
  void enable() override {
    on(LordRingManager::ringChanged, &LordRingPanelScript::renew);
    renew();
  }
  // The copy must be renewed before the redraw, as both the number of rows and their content come
  // from it.
  void renew() {
    loose_ = ItemBags::itemsIn(BagType::Ring);
    sortRings(loose_);
    redraw();
  }

  // The icon is cleared before the check for a ring, so that a place whose ring was taken off
  // becomes empty.
  void draw(Node row, LookupResult<BagItemRecord> ring) {
    Node icon = row.child("Icon");
    clearCells(icon);
    if (!ring) return;
    // Keeps the uid instead of the record, which may be gone by the time of the press.
    ItemDisplay::showItem(icon, ItemDisplay::cell(*ring)).frame.onPress([id = ring->m_id] { showTips(id); });
  }
  // Row 0 is place 1, both in the name and in the lookup.
  void drawPlace(Node row, int64_t index) {
    row.child("Name").setText(ScriptCallHost::phrase("LordRingPanel_Place", index + 1));
    draw(row, ringWornAt(index + 1));
  }
  void drawLoose(Node row, int64_t index) { draw(row, &loose_[index]); }

  List<BagItemRecord> loose_;
};

}  // namespace

SCREEN(LordRingPanel, LordRingPanelScript)

}  // namespace layer
