#include "core/message.h"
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
           auto stack = ItemBagBaseClass::GetItemData(split_.id);
           return stack ? List{GetIconSprite::cell(*stack)} : List<ItemCellData>{};
         })},
        {"bgBox/Btn_Sure", label("SURE"), press([this] {
           ItemBagBaseClass::SendSplitMsg(split_.id, pad_.value());
           if (const auto split = underWay<msg::U2GS_item_bag_split>(); split && split->m_id == split_.id)
             message::follow(
                 msg::GS2U_item_bag_split::id,
                 {.then = [done = split_.done, count = split->m_amount] { done(count); }});
           Close();
         })},
    };
  }
  void awake() override {  // the stack may change meanwhile
    on(ItemBagBaseClass::itemsChanged, [this] { offer(pad_.value()); });
  }
  void offer(int64_t count) {
    auto stack = ItemBagBaseClass::GetItemData(split_.id);
    const int64_t most = stack ? std::min(split_.most, stack->m_amount - 1) : 0;
    if (most < split_.least) return Close();
    pad_.SetLimit(split_.least, most, count);
    redraw();
  }

  SliderPad pad_{*this, "SliderPad"};
  StackSplit split_;

 public:
  void Show(const StackSplit& split) {
    split_ = split;
    offer(split.least);
  }
};

}  // namespace

SCREEN(SplitItemPanel, Panel)
