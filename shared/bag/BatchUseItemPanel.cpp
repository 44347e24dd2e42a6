/*
 * Lets the player choose with a slider how many items of a stack to use. `Show` takes the request
 * and calls `offer`, which reads the stack anew and sets the slider's limits; it runs again
 * whenever the items change. `useChosen` closes the panel and passes the chosen number to the
 * request's own `sure`, or else to `ItemBags`.
 */
#include "core/QuestionMoment.h"
#include "host/Items.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/SliderPad.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/SharedScreens.h"

namespace layer {
namespace {

// Asks how many items of a stack to use.
class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"bgBox/Btn_Quit", press(&Panel::Close)},
        {"bgBox/Title", label("BatchUse_Title")},
        {"bgBox/Icon", itemCells([this] { return item(); })},
        {"bgBox/Name", says([this] { return ItemDisplay::itemName(itemId_); })},
        {"bgBox/Desc", says([this] { return ScriptCallHost::GetItemSDesc(itemId_); })},
        {"bgBox/Smelts", label("BatchUse_Smelts"),
         showsWhile([this] { return !use_.sure && EquipManager::holdsSmeltable(itemId_); }),
         onWhile([this] { return smelts_; }), toggles([this](bool on) { smelts_ = on; })},
        {"bgBox/Btn_Sure", press(&Panel::useChosen)},
        {"bgBox/Btn_Sure/Text", label("BatchUse_Use")},
    };
  }
  void enable() override {  // the stack and the day's limit may change meanwhile
    // Offers the present choice again, so that a change in the bag doesn't throw the slider back
    // to 1.
    on(ItemBags::itemsChanged, [this] { offer(pad_.value()); });
    // Without a request there is no stack to find, and `offer` would close the panel at once.
    if (use_.id) offer(pad_.value());
  }
  List<ItemCellData> item() {
    auto stack = ItemBags::findStack(use_.id);
    if (!stack) return {};
    ItemCellData item = ItemDisplay::cell(*stack);
    item.m_noWay = true;  // from its tips the player can't jump to another screen: others lie below this one
    return {item};
  }

  void useChosen() {
    const message::Agreeing agreeing(asked_);
    // Copied before the panel closes, as `send` may run later: it captures values and not the
    // panel.
    auto use = use_;
    int64_t count = pad_.value();
    Close();
    auto send = [use, count, param = smelts_ ? EquipManager::smeltingCode() : 0] {
      ItemBags::useStack(use.id, count, param, use.leave, use.back);
    };
    if (use.sure) use.sure(use.id, count);
    else ItemBags::askBeforeUse(itemId_, count, send);
    // Runs after either branch and outside `send`, so it doesn't tell that the items have been
    // used.
    use.callback();
  }

  void offer(int64_t count) {
    auto stack = ItemBags::findStack(use_.id);
    // The stack may be used up or gone while the panel is open.
    if (!stack) return Close();
    itemId_ = stack->m_cfg_id;
    int64_t most = stack->m_amount;
    if (auto left = ItemBags::usesLeftToday(itemId_)) most = std::min(most, *left);
    // A stack of 20 with 5 uses left today gives 1 to 5. With none left, the upper limit is still
    // 1, so that it never falls below the lower one.
    pad_.setLimits(1, std::max<int64_t>(most, 1), count);
    redraw();
  }

  SliderPad pad_{*this, "SliderPad"};
  CommonNotice::BatchUse use_;
  message::QuestionMoment asked_;
  int64_t itemId_ = 0;
  bool smelts_ = false;

 public:
  void Show(const CommonNotice::BatchUse& use) {
    use_ = use;
    // The question and the smelting choice of an earlier request mustn't carry over to this one.
    asked_ = {};
    smelts_ = false;
    // The huge number stands for as many as possible; the real limit is worked out in `offer`.
    offer(use.useMax ? std::numeric_limits<int64_t>::max() : 1);
  }
};

}  // namespace

SCREEN(CommonNotice::BatchUseItemPanel, Panel)

}  // namespace layer
