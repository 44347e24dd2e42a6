/*
 * Lets the player pick with a slider how many items leave a stack, then asks the bag to split it.
 * The limits are worked out when the screen is shown and again when the bag changes, and the
 * screen closes itself once no valid split is left.
 */
#include "core/elsewhere.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/SliderPad.h"
#include "shared/bag/BagMainPanel.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/screens/ItemCells.h"

namespace layer {
namespace {

// Asks how many items to split off a stack.
class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"bgBox/Btn_Quit", press(&Panel::Close)},
        {"bgBox/Title", label("SplitItemPanel_Split")},
        {"bgBox/Icon", itemCells([this] {
           auto stack = ItemBags::findStack(split_.id);
           return stack ? List{ItemDisplay::cell(*stack)} : List<ItemCellData>{};
         })},
        {"bgBox/Btn_Sure", label("SURE"), press([this] {
           // The follow-up holds copies of the callback and the count, so it doesn't depend on
           // this screen, which closes right away.
           message::followPress(
               [this] { ItemBags::splitStack(split_.id, pad_.value()); },
               {.then = [done = split_.done, count = pad_.value()] { done(count); }});
           Close();
         })},
    };
  }
  void awake() override {  // the stack may change meanwhile
    on(ItemBags::itemsChanged, [this] { offer(pad_.value()); });
  }
  // At least one item must stay behind: a stack of 10 with a limit of 20 allows 9. A missing stack
  // gives 0, and a least of 0 is treated as 1 in the check, so a single item closes the screen
  // too.
  void offer(int64_t count) {
    auto stack = ItemBags::findStack(split_.id);
    const int64_t most = std::min(split_.most, stack ? stack->m_amount - 1 : 0);
    if (most < std::max<int64_t>(split_.least, 1)) return Close();
    pad_.setLimits(split_.least, most, count);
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

}  // namespace layer
