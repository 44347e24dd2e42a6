#include <ranges>

#include "config/ItemCodes.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/bag/ItemBagBaseClass/ItemBagBaseClass.h"
#include "shared/bag/PlayerMainPanel.h"
#include "shared/cells/GetIconSprite/GetIconSprite.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/equipment/EquipBagBaseScript/EquipBagBaseScript.h"
#include "shared/equipment/EquipLevelUp.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/guides/GuideManager.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

bool beatsWorn(const EquipmentRecord& piece) {
  const auto worn = EquipBagBaseScript::pieceWornAt(ScriptCallHost::GetItemDetailedType(piece.m_cfgID));
  return !worn ||
         ScriptCallHost::GetItemUseParam2(piece.m_cfgID) > ScriptCallHost::GetItemUseParam2(worn->m_cfgID);
}
bool isArtifact(const EquipmentRecord& piece) {  // they have a screen of their own
  return ScriptCallHost::GetItemType(piece.m_cfgID) == ItemType::artifact;
}
List<EquipmentRecord> sparePieces() {
  auto pieces = EquipBagBaseScript::piecesToSpare({.quality = 7});
  erase_if(pieces, isArtifact);
  return pieces;
}

const Screen<> PlayerEquipPanel{.path = "ui/PlayerEquip/PlayerEquipPanel", .chain = 103};

// The older equipment that the player wears. A press leads to where a piece is worked on.
class PlayerEquipPanelScript final : public PanelScript {
  Controls controls() override {
    return {
        {"Places", rows([] { return 8; }, &PlayerEquipPanelScript::drawPlace)},
        {"Bag", rows([this] { return spare_.size(); }, &PlayerEquipPanelScript::drawSpare)},
        {"Btn_Links", showsWhile([] {
           return !GuideManager::isLocked(RedPoint::soulLinks) && !EquipBagBaseScript::linkPlaces().empty();
         }),
         label("SoulLinkPanel_Title"), redPoint(RedPoint::soulLinksAreRed),
         press([] { DungeonWays::SoulLinkPanel.Open(); })},
        {"Btn_Master", label("EquipMasterPanel_Title"), press([] { EquipLevelUp::openMasters(); })},
    };
  }
  void enable() override {
    for (auto event : {EquipBagBaseScript::changed, ItemBagBaseClass::itemsChanged})  // some may be sold
      on(event, &PlayerEquipPanelScript::renew);
    renew();
  }
  void renew() {
    spare_ = sparePieces();
    redraw();
  }
  static void drawPlace(Node row, int64_t index) {
    auto piece = EquipBagBaseScript::pieceWornAt(index + 1);
    row.child("Name").setText(phrase(str("PlayerEquipPanel_Place", index + 1)));
    Node icon = row.child("Icon");
    clearCells(icon);
    if (piece) draw(row, *piece);
    else row.child("Level").setText("");
    row.setPressable(bool(piece));
    row.setRedPoint(piece && RedPoint::canUpgrade(*piece));
  }
  void drawSpare(Node row, int64_t index) {
    clearCells(row.child("Icon"));
    draw(row, spare_[index]);
    row.setRedPoint(beatsWorn(spare_[index]));
  }
  static void draw(Node row, const EquipmentRecord& piece) {
    GetIconSprite::showItem(row.child("Icon"), {.m_itemId = piece.m_cfgID, .m_character = piece.m_character});
    row.child("Level").setText(str("+", piece.m_level));
    row.onPress([id = piece.m_equipmentID] { EquipLevelUp::openUpgrade(id); });
  }

  List<EquipmentRecord> spare_;
};

const HostedTab tab{
    PlayerMainPanel,
    3,
    {.name = "PlayerEquipPanel_Title",
     .show = [] { PlayerEquipPanel.Open(); },
     .hide = [] { PlayerEquipPanel.Close(); },
     .shows =
         [] {
           return !std::ranges::all_of(EquipBagBaseScript::allPieces() | std::views::values, isArtifact);
         },
     .redPoint =
         [] {
           return std::ranges::any_of(EquipBagBaseScript::wornPieces(), RedPoint::canUpgrade) ||
                  RedPoint::soulLinksAreRed() || std::ranges::any_of(sparePieces(), beatsWorn);
         }}};

}  // namespace

void openWornEquipment() { PlayerMainPanel.Open(tab.isOpen() ? tab.number : 1); }

SCREEN(PlayerEquipPanel, PlayerEquipPanelScript)

}  // namespace layer
