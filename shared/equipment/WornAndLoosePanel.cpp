#include "host/Texts.h"
#include "schema/Host.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/bag/ItemBagBaseClass/ItemBagBaseClass.h"
#include "shared/cells/GetIconSprite/GetIconSprite.h"
#include "shared/equipment/WornAndLoose.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/screens/ItemCells.h"
#include "shared/tips/Tips.h"

namespace layer {

using ScriptCallHost::phrase;

void WornAndLoose::move(int64_t uid) const {
  const int64_t bag = ItemBagBaseClass::bagOf(uid);
  if (bag == loose && whyNot)
    if (const std::string why = whyNot(ItemBagBaseClass::findStack(uid)->m_cfg_id); !why.empty())
      return CommonNotice::floatText(why);
  ItemBagBaseClass::moveToBag(uid, bag == loose ? worn : loose);  // also out of a bag of others
}

namespace {

const Screen<WornAndLoose> anyCard{.path = WornAndLoose::screen};

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back), showsWhile([this] { return !bags_.isTab; })},
        {"Title", says([this] { return phrase(bags_.titleKey); }),
         showsWhile([this] { return !bags_.isTab; })},
        {"Worn", list(worn_)},
        {"Bag", list(loose_)},
        {"Btn_Find", label("ItemTips_Get"), showsWhile([this] { return loose_.empty(); }), press([this] {
           ItemWayManager::showAny(
               [this](const ItemRow& item) { return item.BagType == bags_.loose; }, wayBack());
         })},
    };
  }
  using Pieces = List<BagItemRecord>;
  Trait list(const Pieces& pieces) {
    return rows(
        [&pieces] { return pieces.size(); },
        [this, &pieces](Node row, int64_t index) {
          const BagItemRecord& piece = pieces[index];
          Node icon = row.child("Icon");
          clearCells(icon);
          GetIconSprite::showItem(icon, GetIconSprite::cell(piece));
          row.onPress(whileHere([this, uid = piece.m_id] { show(uid); }));
        });
  }
  void enable() override {
    on(ItemBagBaseClass::itemsChanged, &Panel::read);
    read();
  }
  void read() {
    for (auto [pieces, bag] : {std::pair(&worn_, bags_.worn), {&loose_, bags_.loose}}) {
      *pieces = ItemBagBaseClass::itemsIn(bag);
      ItemBagBaseClass::sortAsInBag(*pieces);
    }
  }
  void show(int64_t uid) {
    auto piece = ItemBagBaseClass::findStack(uid);
    if (!piece) return;
    const bool isWorn = ItemBagBaseClass::bagOf(uid) == bags_.worn;
    Tips::showTips(
        GetIconSprite::cell(*piece), wayBack(),
        {{phrase(isWorn ? "EquipPanel_TakeOff" : "EquipPanel_Wear"),
          [bags = bags_, uid] { bags.move(uid); }}});
  }

  WornAndLoose bags_;
  Pieces worn_, loose_;

 public:
  void Show(const WornAndLoose& bags) {
    bags_ = bags;
    comesBackTo(bags.back);
    read();
  }
};

}  // namespace

SCREEN(anyCard, Panel)

}  // namespace layer
