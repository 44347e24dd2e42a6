/*
 * Shows what one constellation wears beside the souls in store, and leads on to the panels for
 * growth, bonds and breaking down. listSouls sorts the store into ids_ and redraws; it runs when
 * the panel is enabled and on each changed, so the rows follow the server's news. Rows hold uids
 * and look the soul up again when drawn or pressed. Wearing the best souls is left to wearBest,
 * and the red dots to canImproveAny.
 */
#include "config/ItemType.h"
#include "features/constellations/StarSouls.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/items/ItemWayManager.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace ConstellationManager;

namespace {

// The souls that a constellation wears, and those that the player has stored.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", says([this] {
           return ScriptCallHost::phrase(ConstellationBaseData.Get(constellationId_).orEmpty().Name);
         })},
        {"Places",
         rows([this] { return find(constellationId_).orEmpty().m_star_soul.size(); }, &Panel::drawPlace)},
        {"Bag", rows([this] { return std::ssize(ids_); }, &Panel::drawPiece)},
        {"Btn_Find", label("ItemTips_Get"), showsWhile([this] { return ids_.empty(); }), press([this] {
           ItemWayManager::showAny(
               [](const ItemRow& item) { return item.ItemType == ItemType::starSoul; }, wayBack());
         })},
        {"BagRoom", says([] {
           return str(souls().stored().size(), "/", ScriptCallHost::GetGlobalSetupParam("Peishi_qj1"));
         })},
        {"Btn_WearAll", label("OrnamentPanel_WearAll"), press([this] { wearBest(constellationId_); }),
         redPoint([this] { return canImproveAny(Improvement::wear, constellationId_); })},
        {"Btn_Up", label("XZEquipPanel_Up"), press([this] { openGrowth(constellationId_); }),
         redPoint([this] {
           // One dot stands for all the improvements in growths: a single one that is possible in
           // this constellation lights it.
           return std::ranges::any_of(growths, [this](Improvement improvement) {
             return canImproveAny(improvement, constellationId_);
           });
         })},
        {"Btn_Bonds", label("XZJibanPanel_Title"), press([this] { openBonds(constellationId_); })},
        {"Btn_Resolve", label("fuwentext9"), press(openBreakDown)},
    };
  }
  void enable() override {
    on(changed, &Panel::listSouls);
    // The subscription alone would leave the list empty until the next change.
    listSouls();
  }

  void listSouls() {  // by quality, order and score, the highest first
    List<const LinePiece*> pieces;
    // The store may hold pieces whose part lies outside the range of souls; isSoul leaves them
    // out.
    for (const LinePiece& piece : souls().stored())
      if (isSoul(piece)) pieces.push_back(&piece);
    std::ranges::stable_sort(pieces, std::greater(), [](const LinePiece* piece) {
      // Tuples compare from left to right: quality 5 with order 3 stands before quality 4 with
      // order 9, whatever their scores. Equal souls keep their order in the store.
      return std::tuple(piece->m_quality, piece->m_order, piece->m_score);
    });
    ids_.clear();
    // The pointers serve for sorting only. What outlives this call is the uid, which stays usable
    // when the store changes.
    for (auto piece : pieces) ids_.push_back(piece->m_uid);
    redraw();
  }

  void drawPlace(Node row, int64_t index) {
    const Place place{constellationId_, index + 1};
    const auto piece = worn(place);
    row.child("Name").setText(partName(place.position));
    // The constellation is there whenever this runs, because the number of rows comes from its
    // m_star_soul and is 0 without it.
    row.child("Level").setText(str("+", find(constellationId_)->m_star_soul[index].m_level));
    row.setRedPoint(canImprove(Improvement::wear, place));
    const Node icon = row.child("Icon");
    clearCells(icon);
    if (piece) ItemDisplay::showItem(icon, cellOf(*piece));
    row.onPress([place] {
      // Asks again what is worn, since it may have changed after drawing. An empty place leads to
      // the growth panel with the wear tab and this place chosen.
      if (const auto piece = worn(place)) showTips(*piece, place.constellationId);
      else openGrowth(place.constellationId, place.position, int64_t(Improvement::wear));
    });
  }
  void drawPiece(Node row, int64_t index) {
    const auto piece = souls().find(ids_[index]);
    clearCells(row.child("Icon"));
    if (!piece) return;
    ItemCellData cell = cellOf(*piece);
    // The rival is what this constellation wears at the soul's own part. An empty place counts as
    // score 0.
    const int64_t rival = worn({constellationId_, piece->m_part}).orEmpty().m_score;
    cell.m_compare = arrowBeside(rival, piece->m_score);
    ItemDisplay::showItem(row.child("Icon"), cell);
    // Takes copies of both ids, so the press depends neither on the piece drawn here nor on a
    // later Show.
    row.onPress([uid = piece->m_uid, constellationId = constellationId_] {
      if (const auto piece = souls().find(uid)) showTips(*piece, constellationId);
    });
  }

  int64_t constellationId_ = 0;
  List<int64_t> ids_;

 public:
  void Show(int64_t constellationId) { constellationId_ = constellationId; }
};

}  // namespace

SCREEN(StarSoulPanel, Panel)

}  // namespace layer
