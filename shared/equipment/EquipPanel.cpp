/*
 * The screen rests on two fields: position_, the chosen place, and ids_, the bag pieces to show
 * for it. renew builds ids_ anew and then redraws, and the rows read it by index, so a change of
 * position_ has to be followed by renew. The same happens when the screen opens and whenever
 * EquipManager announces a change. The buttons hand their work to EquipManager and EquipWork.
 */
#include "config/ItemType.h"
#include "core/lookUp.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/ItemDisplay/ItemKinds.h"
#include "shared/equipment/EquipWork.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/say.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace EquipManager;
using ScriptCallHost::phrase;

namespace {

// Shows what the player wears, and the pieces in the bag: all of them, or only those for the chosen position.
class EquipPanelScript final : public PanelScript {
  // Until the dragon ornaments are open, the list of places ends before firstOrnament.
  Controls controls() override {
    return {
        {"Places", rows(
                       [] { return dragonOrnamentsAreOpen() ? positions : firstOrnament - 1; },
                       &EquipPanelScript::drawPlace)},
        {"Bag", rows([this] { return std::ssize(ids_); }, &EquipPanelScript::drawPiece)},
        {"Btn_WearAll", label("EquipPanel_WearAll"), press(&EquipPanelScript::wearAll),
         redPoint([] { return !bestPieces().empty(); })},
        {"Btn_Work", label("EquipForgePanel_Title"), press([] { openForge(EquipWork::forge.firstOpen()); }),
         showsWhile([] { return EquipWork::forge.firstOpen() != 0; }),
         redPoint([] { return EquipWork::forge.hasRedPoint(); })},
        {"Btn_Smelt", label("EquipAlchemyPanel_Title"), press([] { openSmelting(); }),
         redPoint([] { return !piecesToSmelt().empty(); })},
    };
  }
  void enable() override {
    on(changed, &EquipPanelScript::renew);
    renew();
  }
  void renew() {
    struct Ranked {
      int64_t score, id;
    };
    List<Ranked> all;
    for (const BagItemRecord& item : ItemBags::itemsIn(BagType::BagNormal))
      if (auto piece = pieceToShow(item.m_id); piece && (!position_ || partOf(item.m_cfg_id) == position_))
        all.push_back({-pieceScore(*piece), item.m_id});
    // Scores are stored negated, so ascending order puts the best first: 80 and 50 become -80 and
    // -50. Equal scores go by id, which keeps their order the same from one renewal to the next.
    std::ranges::sort(all, {}, [](const Ranked& ranked) { return std::pair(ranked.score, ranked.id); });
    ids_.clear();
    for (const Ranked& ranked : all) ids_.push_back(ranked.id);
    redraw();
  }

  void draw(Node row, int64_t id, const Callback<>& empty = {}) {
    Node icon = row.child("Icon");
    // A row can be drawn again for another piece or for none, so the old cell has to go first.
    clearCells(icon);
    auto piece = pieceToShow(id);
    if (piece) ItemDisplay::showItem(icon, ItemDisplay::cell(*piece));
    // A row with a piece opens its tips, and `empty` runs only without one. In the list of places
    // this means that only an empty place can be chosen.
    if (piece) row.onPress([id] { showTips(id); });
    else row.onPress(whileHere(empty));
  }
  void drawPlace(Node row, int64_t index) {
    int64_t position = index + 1;
    row.child("Name").setText(phrase(typeNameKey(position)));
    row.child("Chosen").setActive(position == position_);
    draw(row, onBody(position)->m_equid, [this, position] { choosePosition(position); });
  }
  void drawPiece(Node row, int64_t index) { draw(row, ids_[index]); }
  void choosePosition(int64_t position) {  // a second press shows all pieces again
    position_ = position_ == position ? 0 : position;
    renew();
    // renew must have run by now, since ids_ tells whether the bag has a piece for this place. If
    // not, the player is shown how to get one.
    if (!position_ || !ids_.empty()) return;
    if (const auto item = findableItem(position_)) ItemWayManager::show(item->ID, wayBack());
    else say("OrnamentPanel_NoneFits");
  }
  static LookupResult<ItemRow> findableItem(int64_t position) {  // the first that the player could wear there
    // An item without GetWay is passed over, as there would be no way to show for it.
    return lookUpIf(ItemData.rows(), [=](const ItemRow& item) {
      return item.ItemType == ItemType::equipment && !item.GetWay.empty() && partOf(item.ID) == position &&
             ItemDisplay::isForOwnCareer(item.ID);
    });
  }

  // wearAll asks this only when bestPieces is empty. A piece found here beats the worn one and
  // still isn't among those to wear now, which calls for a different message.
  static bool hasBetterForLater() {
    return std::ranges::any_of(ItemBags::itemsIn(BagType::BagNormal), [](const BagItemRecord& item) {
      const auto piece = pieceOf(item.m_id);
      return piece && ItemDisplay::isForOwnCareer(item.m_cfg_id) && beatsWorn(*piece);
    });
  }
  void wearAll() {
    auto ids = bestPieces();
    if (ids.empty())
      return say(hasBetterForLater() ? "EquipPanel_NoneBetterYet" : "OrnamentPanel_NoneBetter");
    for (int64_t id : ids) wear(id);
  }

  List<int64_t> ids_;
  // 0 means that no place is chosen and all pieces show.
  int64_t position_ = 0;
};

}  // namespace

SCREEN(EquipPanel, EquipPanelScript)

}  // namespace layer
