/*
 * Moves a piece between the two bags of a line of equipment, and draws the screen that all such
 * lines share. Show takes over the bags of the caller and reads them into two lists, which are
 * read again whenever items change. A tap on a piece opens its tips, and the button there calls
 * move.
 */
#include "host/Texts.h"
#include "schema/Host.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/equipment/WornAndLoose.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/screens/ItemCells.h"
#include "shared/tips/Tips.h"

namespace layer {

using ScriptCallHost::phrase;

void WornAndLoose::move(int64_t uid) const {
  const int64_t bag = ItemBags::bagOf(uid);
  // The reason is only asked for when a piece would be put on; taking one off always goes through
  // to the move. Without a whyNot there is no such check.
  if (bag == loose && whyNot)
    if (const std::string why = whyNot(ItemBags::findStack(uid)->m_cfg_id); !why.empty())
      return CommonNotice::floatText(why);
  // With worn as 10 and loose as 11, a piece in 11 goes to 10, and one in 10 or in 12 goes to 11.
  ItemBags::moveToBag(uid, bag == loose ? worn : loose);  // a piece may also come from a third bag
}

namespace {

// Carries only the path. A feature's own card, such as that of sacred equipment, names the same
// path and adds its name and chain.
const Screen<WornAndLoose> anyCard{.path = WornAndLoose::screen};

class Panel final : public PanelScript {
  Controls controls() override {
    // What depends on bags_ is given as functions that read it when needed, since Show may replace
    // it.
    return {
        {"Btn_Quit", press(&Panel::Back), showsWhile([this] { return !bags_.isTab; })},
        {"Title", says([this] { return phrase(bags_.titleKey); }),
         showsWhile([this] { return !bags_.isTab; })},
        {"Worn", pieceList(worn_)},
        {"Bag", pieceList(loose_)},
        {"Btn_Find", label("ItemTips_Get"), showsWhile([this] { return loose_.empty(); }), press([this] {
           ItemWayManager::showAny(
               [this](const ItemRow& item) { return item.BagType == bags_.loose; }, wayBack());
         })},
    };
  }
  using Pieces = List<BagItemRecord>;
  // The row functions keep a reference to the list, so it must be a member such as worn_ or
  // loose_; a temporary would be gone before the rows are drawn.
  Trait pieceList(const Pieces& pieces) {
    return rows(
        [&pieces] { return pieces.size(); },
        [this, &pieces](Node row, int64_t index) {
          const BagItemRecord& piece = pieces[index];
          Node icon = row.child("Icon");
          clearCells(icon);
          ItemDisplay::showItem(icon, ItemDisplay::cell(piece));
          // Keeps the id instead of the piece, because readBags replaces the lists that the
          // reference points into.
          row.onPress(whileHere([this, uid = piece.m_id] { show(uid); }));
        });
  }
  void enable() override {
    // The event only tells of later changes, so the bags are also read once right away.
    on(ItemBags::itemsChanged, &Panel::readBags);
    readBags();
  }
  void readBags() {
    // Each list goes with its bag as a pointer, so the assignment below fills the member itself.
    // Sorting then touches this copy and not the bag.
    for (auto [pieces, bag] : {std::pair(&worn_, bags_.worn), {&loose_, bags_.loose}}) {
      *pieces = ItemBags::itemsIn(bag);
      ItemBags::sortAsInBag(*pieces);
    }
  }
  void show(int64_t uid) {
    auto piece = ItemBags::findStack(uid);
    // The piece may have left the bags since its row was drawn.
    if (!piece) return;
    const bool isWorn = ItemBags::bagOf(uid) == bags_.worn;
    Tips::showTips(
        ItemDisplay::cell(*piece), wayBack(),
        {{phrase(isWorn ? "EquipPanel_TakeOff" : "EquipPanel_Wear"),
          [bags = bags_, uid] { bags.move(uid); }}});
  }

  WornAndLoose bags_;
  Pieces worn_, loose_;

 public:
  void Show(const WornAndLoose& bags) {
    bags_ = bags;
    comesBackTo(bags.back);
    // Must come after bags_ is set, as readBags takes the bags from there; lists read earlier
    // belong to the former ones.
    readBags();
  }
};

}  // namespace

SCREEN(anyCard, Panel)

}  // namespace layer
