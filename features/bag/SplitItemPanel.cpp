/*
 * Lets the player pick a number from a stack with a slider. Show() sets the limits from the
 * request and the stack, and sure() hands the number to the request's callback or, if there is
 * none, sends the split itself.
 */
#include "features/bag/ItemBagBaseClass.h"
#include "features/bag/PlayerMainPanel.h"
#include "screens/ItemCells.h"
#include "screens/PanelScript.h"
#include "screens/SliderPad.h"

namespace {

// How many of a stack become one of their own.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"bgBox/Btn_Quit", press(&Panel::Close)},
        {"bgBox/Title", label("SplitItemPanel_Split")},
        {"bgBox/Icon", itemCells([this] {
           auto stack = ItemBagBaseClass::GetItemData(split_.id);
           return stack ? List{GetIconSprite::cell(*stack)} : List<ItemCellData>{};
         })},
        {"bgBox/Btn_Sure", label("SURE"), press(&Panel::sure)},
    };
  }
  void sure() {
    // The request and the number are taken before the panel closes, so what follows doesn't depend
    // on its state.
    auto split = split_;
    int64_t count = pad_.value();
    Close();
    if (split.done) split.done(count);
    else ItemBagBaseClass::SendSplitMsg(split.id, count);
  }

  SliderPad pad_{*this, "SliderPad"};
  SplitItem split_;

 public:
  void Show(const SplitItem& split) {
    auto stack = ItemBagBaseClass::GetItemData(split.id);
    // The stack may be gone already; then there is nothing to choose from.
    if (!stack) return Close();
    split_ = split;
    // With no max given, a stack of 10 allows 1 to 9. The outer max keeps the upper limit from
    // falling below the lower one, as it would for a stack of 1.
    pad_.SetLimit(split.min, std::max(split.max ? split.max : stack->m_amount - 1, split.min));
  }
};

}  // namespace

SCREEN(OpenSplitItemPanel, Panel)
