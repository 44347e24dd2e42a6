/*
 * Draws the places of soul links, the spare pieces that can go into them, and the links of the
 * worn pieces. A press only sends a request to the server; the panel changes nothing itself and is
 * drawn again when the changed event of the older pieces arrives. Places are counted from 0, and
 * the same index serves the row and the message.
 */
#include "config/ItemType.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/EquipMessage.h"
#include "screens/PanelScript.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/equipment/OlderPieces/OlderPieces.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/notices/say.h"
#include "shared/screens/Sections.h"

namespace layer {

using namespace OlderPieces;
using ScriptCallHost::phrase;

namespace {

// The player puts spare pieces into the places of soul links, where they awaken links of worn pieces. A press
// on a piece puts it in, or takes it out.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", label("SoulLinkPanel_Title")},
        {"Places", rows([] { return linkPlaces().size(); }, &Panel::drawPlace)},
        {"Bag", copies("Bag/Piece", sparePieces, &Panel::drawSpare)},
        {"Links", Trait{.draw = [](Node node) { showSections(node, links()); }}},
    };
  }
  void enable() override { redrawsOn(changed); }

  static List<EquipmentRecord> sparePieces() {
    auto pieces = piecesToSpare({.quality = 7});
    // Artifacts are taken out of the list, so the panel never offers them for a place.
    erase_if(pieces, [](const EquipmentRecord& piece) {
      return ScriptCallHost::GetItemType(piece.m_cfgID) == ItemType::artifact;
    });
    return pieces;
  }
  static void drawPlace(Node row, int64_t place) {
    // An id that findPiece doesn't know counts as an empty place here, and the press on a spare
    // piece uses the same test.
    const auto piece = findPiece(linkPlaces()[place]);
    row.child("Name").setText(piece ? Markup::nameOfPiece(*piece) : phrase("SoulLinkPanel_Empty"));
    // An empty place can't be pressed, so a removal is sent only for one that showed a piece.
    row.setPressable(bool(piece));
    row.onPress([place] { send(msg::U2GS_FetterEquipRemove{place}); });
  }
  static void drawSpare(Node row, const EquipmentRecord& piece) {
    row.child("Name").setText(Markup::nameOfPiece(piece));
    // Compares item ids, not the ids of pieces, so two spare pieces of the same item both get the
    // dot.
    row.setRedPoint(RedPoint::linkableItems().contains(piece.m_cfgID));
    // Keeps only the id, because piece is a reference that may be gone by the time of the press.
    row.onPress([id = piece.m_equipmentID] {
      // Read at the press and not when the row is drawn, so a place filled in between isn't taken
      // for free.
      const auto places = linkPlaces();
      const auto free = std::ranges::find_if(places, [](int64_t id) { return !findPiece(id); });
      if (free == places.end()) return say("SoulLinkPanel_Full");
      // The distance from the start is the index of the place: if the first is taken and the
      // second is free, 1 is sent.
      send(msg::U2GS_FetterEquipAdd{free - places.begin(), id});
    });
  }

  static List<Section> links() {
    // Worn and linked pieces count together, so a link can be awake through a piece that only lies
    // in a place. Two pieces of one item count once.
    std::set<int64_t> items;
    for (const auto& pieces : {wornPieces(), linkedPieces()})
      for (const auto& piece : pieces) items.insert(piece.m_cfgID);
    List<Section> all;
    // Only worn pieces get a section; the linked ones matter through items alone.
    for (const auto& piece : wornPieces()) {
      Section section{.title = Markup::nameOfPiece(piece)};
      for (const FetterRow& link : linksOf(piece.m_cfgID))
        section.lines.push_back(
            {.text = link.Name,
             .value = link.Desc,
             .mark = isAwake(link, items) ? Section::shining : Section::locked});
      // A piece without links would leave a bare title, so it is skipped.
      if (!section.lines.empty()) all.push_back(section);
    }
    return all;
  }
};

}  // namespace

SCREEN(DungeonWays::SoulLinkPanel, Panel)

}  // namespace layer
