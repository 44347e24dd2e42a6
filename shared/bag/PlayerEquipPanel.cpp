/*
 * Shows the older equipment as a tab of the bag: eight worn places and a list of spare pieces. The
 * screen keeps its own copy of the spare pieces, which is rebuilt and redrawn whenever pieces or
 * bag items change. The tab's red point doesn't use that copy: it asks the same helper functions
 * afresh, so it also works while the screen is closed. Pressing a drawn piece leads to the upgrade
 * screen.
 */
#include <ranges>

#include "config/ItemType.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/bag/BagMainPanel.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/equipment/EquipScreens.h"
#include "shared/equipment/OlderPieces/OlderPieces.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/guides/GuideManager.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

// An empty place is beaten by any piece. Otherwise the second use parameter of the item decides,
// and it must be strictly higher: 30 against a worn 30 gives no red point, 31 does.
bool beatsWorn(const EquipmentRecord& piece) {
  const auto worn = OlderPieces::pieceWornAt(ScriptCallHost::GetItemDetailedType(piece.m_cfgID));
  return !worn ||
         ScriptCallHost::GetItemUseParam2(piece.m_cfgID) > ScriptCallHost::GetItemUseParam2(worn->m_cfgID);
}
bool isArtifact(const EquipmentRecord& piece) {  // artifacts don't show here: they have their own screen
  return ScriptCallHost::GetItemType(piece.m_cfgID) == ItemType::artifact;
}
List<EquipmentRecord> sparePieces() {
  auto pieces = OlderPieces::piecesToSpare({.quality = 7});
  erase_if(pieces, isArtifact);
  return pieces;
}

const Screen<> PlayerEquipPanel{.path = "ui/PlayerEquip/PlayerEquipPanel", .chain = 103, .later = true};

// The older equipment: what the player wears, and spare pieces. A press on a piece
// opens the screen that improves it.
class PlayerEquipPanelScript final : public PanelScript {
  Controls controls() override {
    return {
        {"Places", rows([] { return 8; }, &PlayerEquipPanelScript::drawPlace)},
        {"Bag", rows([this] { return spare_.size(); }, &PlayerEquipPanelScript::drawSpare)},
        {"Btn_Links", showsWhile([] {
           // The button needs both an unlocked feature and at least one place to link, so it stays
           // hidden while either is lacking.
           return !GuideManager::isLocked(RedPoint::soulLinks) && !OlderPieces::linkPlaces().empty();
         }),
         label("SoulLinkPanel_Title"), redPoint(RedPoint::soulLinksAreRed),
         press([] { DungeonWays::SoulLinkPanel.Open(); })},
        {"Btn_Master", label("EquipMasterPanel_Title"), press([] { EquipScreens::openMasters(); })},
    };
  }
  void enable() override {
    for (auto event : {OlderPieces::changed, ItemBags::itemsChanged})  // spare pieces may be sold
      on(event, &PlayerEquipPanelScript::renew);
    renew();
  }
  // The list must be replaced before the redraw, because the number of rows and drawSpare() both
  // read it by index.
  void renew() {
    spare_ = sparePieces();
    redraw();
  }
  // Rows count from 0 and places from 1, so row 0 shows the piece worn at place 1 and takes its
  // name from the text PlayerEquipPanel_Place1.
  static void drawPlace(Node row, int64_t index) {
    auto piece = OlderPieces::pieceWornAt(index + 1);
    row.child("Name").setText(phrase(str("PlayerEquipPanel_Place", index + 1)));
    Node icon = row.child("Icon");
    clearCells(icon);
    if (piece) draw(row, *piece);
    else row.child("Level").setText("");
    // draw() sets the press handler only when there is a piece, so an empty place has to be made
    // unpressable here.
    row.setPressable(bool(piece));
    row.setRedPoint(piece && RedPoint::canUpgrade(*piece));
  }
  void drawSpare(Node row, int64_t index) {
    clearCells(row.child("Icon"));
    draw(row, spare_[index]);
    row.setRedPoint(beatsWorn(spare_[index]));
  }
  // Shared by worn and spare rows. The handler keeps the piece's own id, not its row, so it still
  // means the same piece after the list has been rebuilt.
  static void draw(Node row, const EquipmentRecord& piece) {
    ItemDisplay::showItem(row.child("Icon"), {.m_itemId = piece.m_cfgID, .quality = piece.m_character});
    row.child("Level").setText(str("+", piece.m_level));
    row.onPress([id = piece.m_equipmentID] { EquipScreens::openUpgrade(id); });
  }

  List<EquipmentRecord> spare_;
};

// The tab shows once there is at least one piece that isn't an artifact; with no pieces at all it
// stays hidden too, as all_of is true for an empty range.
const FeatureTab tab{
    BagMainPanel,
    3,
    {.name = "PlayerEquipPanel_Title",
     .show = [] { PlayerEquipPanel.Open(); },
     .hide = [] { PlayerEquipPanel.Close(); },
     .shows = [] { return !std::ranges::all_of(OlderPieces::allPieces() | std::views::values, isArtifact); },
     .redPoint =
         [] {
           return std::ranges::any_of(OlderPieces::wornPieces(), RedPoint::canUpgrade) ||
                  RedPoint::soulLinksAreRed() || std::ranges::any_of(sparePieces(), beatsWorn);
         }}};

}  // namespace

// Falls back to tab 1, the ordinary bag, while the equipment tab isn't open.
void openWornEquipment() { BagMainPanel.Open(tab.isOpen() ? tab.number : 1); }

SCREEN(PlayerEquipPanel, PlayerEquipPanelScript)

}  // namespace layer
