/*
 * Lists worn and stored ornaments and starts what the player can do with them, from wearing the
 * best to breaking down or composing. Enabling the screen runs renew, which sorts the stored
 * pieces and keeps just their ids in ids_; a `changed` event runs it again. Rows look their piece
 * up when they are drawn or pressed, so the screen holds no pointers into the manager's lists.
 * Both kinds of row share draw for the icon and the tips.
 */
#include "features/ornaments/OrnamentManager.h"
#include "host/Setup.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/say.h"
#include "shared/player/PlayerTabs.h"
#include "shared/screens/Backdrop.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/gates.h"
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"

namespace layer {

using namespace OrnamentManager;

namespace {

const Screen<> backdrop{.path = "ui/OrnamentPanel/OrnamentBgPanel", .chain = Chains::forgeScreens + 100};

// Shows the six places with what is worn there, and the loose pieces.
class OrnamentPanelScript final : public PanelScript {
  Controls controls() override {
    return {
        {"Places", rows([] { return places; }, &OrnamentPanelScript::drawPlace)},
        {"Bag", rows([this] { return std::ssize(ids_); }, &OrnamentPanelScript::drawPiece)},
        {"Room", says([] {
           return str(pieces().stored().size(), "/", ScriptCallHost::GetGlobalSetupParam("Peishi_qj1"));
         })},
        {"Btn_WearAll", label("OrnamentPanel_WearAll"), press(&OrnamentPanelScript::wearAll),
         redPoint([] { return !bestPieces().empty(); })},
        {"Btn_Strengthen", label("OrnamentPanel_Strengthen"), press([] { openStrengthening(); }),
         redPoint([] {
           return std::ranges::any_of(pieces().worn(), [](auto& piece) { return nextRaise(piece).can(); });
         })},
        {"Btn_Bless", label("OrnamentPanel_Cast"), press([] { openCasting(); }), showsWhile(isCastingOpen),
         redPoint(castsAreRed)},
        {"Btn_Resolve", label("fuwentext9"), press(openBreakDown)},
        {"Btn_Compose", label("SyntheticMainPanel_Title"), press(compose),
         showsWhile([] { return SynthesisManager::gate.isOpen(); }),
         redPoint([] { return SynthesisManager::redOrnamentRecipe().has_value(); })},
    };
  }
  // The listener only catches later changes, so renew is also called once here to fill the bag at
  // the start.
  void enable() override {
    keep(opened(backdrop));
    markSeen();
    redrawsOn(SynthesisManager::dotsChanged);
    on(changed, &OrnamentPanelScript::renew);
    renew();
  }

  // Sorts pointers to avoid copying the pieces. They live only within this call; what stays is the
  // ids.
  void renew() {
    List<const LinePiece*> stored;
    for (const LinePiece& piece : pieces().stored()) stored.push_back(&piece);
    // The sort is ascending, so negated values put the highest first: quality 5 of order 1 (-5)
    // stands before quality 4 of order 3 (-4). The place is not negated, so full ties go by the
    // lower place number.
    std::ranges::sort(stored, {}, [](const LinePiece* piece) {
      return std::tuple(-piece->m_quality, -piece->m_order, -piece->m_level, -piece->m_score, piece->m_part);
    });
    // ids_ has to be complete before redraw, as the row count and drawPiece both read it.
    ids_.clear();
    for (auto piece : stored) ids_.push_back(piece->m_uid);
    redraw();
  }

  // The icon is cleared before the check, so a row without a piece doesn't keep an old picture.
  void draw(Node row, LookupResult<LinePiece> piece) {
    Node icon = row.child("Icon");
    clearCells(icon);
    if (!piece) return;
    ItemDisplay::showItem(icon, cellOf(*piece));
    // Keeps the id, not the piece, because the piece may be gone by the time of the press. Then
    // nothing opens.
    row.onPress([id = piece->m_uid] {
      if (auto piece = pieces().find(id)) showTips(*piece);
    });
  }
  // Rows count from 0 and places from 1, so row 0 shows place 1. A worn piece is left to draw; the
  // rest of this method is for an empty place.
  void drawPlace(Node row, int64_t index) {
    auto piece = ornamentWornAt(index + 1);
    row.child("Name").setText(nameOfPlace(index + 1));
    row.setRedPoint(canFill(index + 1));
    draw(row, piece);
    if (piece) return;
    // Place 1 reads "Peishi_huode1", and so on. Zero means that the place has no usual item to
    // show.
    const int64_t usual = ScriptCallHost::GetGlobalSetupParam(str("Peishi_huode", index + 1));
    // Looks for a fitting piece at the press, then falls back to the ways to get the usual item,
    // then to a message.
    row.onPress([place = index + 1, usual] {
      if (const auto best = bestFor(place)) showTips(*best);
      else if (usual) ItemWayManager::show(usual, {PlayerTabs::leave, PlayerTabs::back(tabOfOrnaments)});
      else say("OrnamentPanel_NoneFits");
    });
    // Comes after draw, which clears the icon. Grey marks the item as one that isn't worn here.
    if (usual) ItemDisplay::showItem(row.child("Icon"), {.m_itemId = usual}).cell.setGrey(true);
  }
  void drawPiece(Node row, int64_t index) { draw(row, pieces().find(ids_[index])); }

  static void compose() {
    // Brings the dots up to date first, so that the recipe picked below fits what the player holds
    // now.
    SynthesisManager::updateDotsNow();
    auto recipe = SynthesisManager::redOrnamentRecipe();
    if (!recipe) return say("无可合成项");
    const WayBack way = leavingAll({PlayerTabs::leave, PlayerTabs::back(tabOfOrnaments)});
    way.leave();
    SynthesisManager::openScreen(0, *recipe, way.back);
  }
  void wearAll() {
    if (auto ids = bestPieces(); !ids.empty()) wearThese(ids);
    else say("OrnamentPanel_NoneBetter");
  }

  List<int64_t> ids_;
};

}  // namespace

SCREEN(backdrop, Backdrop)
SCREEN(OrnamentPanel, OrnamentPanelScript)

}  // namespace layer
