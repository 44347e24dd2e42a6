/*
 * Shows two bags, the worn pieces and the loose ones, and lets the player move a piece from one to
 * the other. A press on a row opens the piece's tips, whose button calls move. As a tab the panel
 * hides its title and quit button.
 */
#include "features/bag/ItemBagBaseClass.h"
#include "features/equipment/WornAndLoose.h"
#include "host/ItemCells.h"
#include "host/Texts.h"
#include "screens/ItemCells.h"
#include "screens/PanelScript.h"
#include "shared/tips/Tips.h"

using ScriptCallHost::String;

void WornAndLoose::move(int64_t uid) const {
  const int64_t bag = ItemBagBaseClass::bagOf(uid);
  // The target is the other bag of the pair; a piece that lies in neither stays where it is.
  if (bag == worn || bag == loose) ItemBagBaseClass::SendTranslate(uid, bag == worn ? loose : worn);
}

namespace {

const Screen<WornAndLoose> anyCard{.path = WornAndLoose::screen};

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back), showsWhile([this] { return !bags_.isTab; })},
        {"Title", says([this] { return String(bags_.titleKey); }),
         showsWhile([this] { return !bags_.isTab; })},
        {"Worn", releasesCellsOfRows("Icon"), list(&WornAndLoose::worn)},
        {"Bag", releasesCellsOfRows("Icon"), list(&WornAndLoose::loose)},
    };
  }
  Trait list(int64_t WornAndLoose::*bag) {
    return rows(
        [this, bag] { return ItemBagBaseClass::GetItemList(bags_.*bag).size(); },
        [this, bag](Node row, int64_t index) {
          auto pieces = ItemBagBaseClass::GetItemList(bags_.*bag);
          ItemBagBaseClass::SortInBag(pieces);
          // The press keeps the id and not the index, since an index may belong to another piece
          // once one has moved.
          const int64_t uid = pieces[index].m_id;
          Node icon = row.child("Icon");
          ScriptCallHost::ReleaseAllItemChild(icon);
          GetIconSprite::CreateItem(icon, GetIconSprite::cell(pieces[index]));
          row.onPress(whileHere([this, uid] { show(uid); }));
        });
  }
  void show(int64_t uid) {
    // Looked up again, as the piece may have gone since its row was drawn.
    auto piece = ItemBagBaseClass::GetItemData(uid);
    if (!piece) return;
    const bool isWorn = ItemBagBaseClass::bagOf(uid) == bags_.worn;
    Tips::ShowTips(
        GetIconSprite::cell(*piece), wayBack(),
        {{String(isWorn ? "EquipPanel_TakeOff" : "EquipPanel_Wear"),
          [bags = bags_, uid] { bags.move(uid); }}});
  }

  WornAndLoose bags_;

 public:
  void Show(const WornAndLoose& bags) {
    bags_ = bags;
    comesBackTo(bags.back);
  }
};

}  // namespace

SCREEN(anyCard, Panel)
