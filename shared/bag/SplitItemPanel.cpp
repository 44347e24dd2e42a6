#include "screens/Asks.h"
#include "screens/PanelScript.h"
#include "screens/SliderPad.h"
#include "shared/bag/ItemBagBaseClass/ItemBagBaseClass.h"
#include "shared/bag/PlayerMainPanel.h"
#include "shared/cells/GetIconSprite/GetIconSprite.h"
#include "shared/screens/ItemCells.h"

namespace {

// How many of a stack become one of their own.
class Panel final : public PanelScript, public Asks {
  Controls controls() override {
    return {
        {"bgBox/Btn_Quit", press(&Panel::Close)},
        {"bgBox/Title", label("SplitItemPanel_Split")},
        {"bgBox/Icon", itemCells([this] {
           auto stack = ItemBagBaseClass::GetItemData(id_);
           return stack ? List{GetIconSprite::cell(*stack)} : List<ItemCellData>{};
         })},
        {"bgBox/Btn_Sure", label("SURE"), press([this] {
           ItemBagBaseClass::SendSplitMsg(id_, pad_.value());
           Close();
         })},
    };
  }
  void awake() override {  // the stack may change meanwhile
    on(ItemBagBaseClass::itemsChanged, [this] { offer(pad_.value()); });
  }
  void offer(int64_t count) {
    auto stack = ItemBagBaseClass::GetItemData(id_);
    if (!stack || stack->m_amount < 2) return Close();
    pad_.SetLimit(1, stack->m_amount - 1, count);
    redraw();
  }

  SliderPad pad_{*this, "SliderPad"};
  int64_t id_ = 0;

 public:
  void Show(int64_t id) {
    id_ = id;
    offer(1);
  }
};

}  // namespace

SCREEN(SplitItemPanel, Panel)
