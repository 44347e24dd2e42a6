/*
 * Plays item gains as a timed row of cells that pop up and then fly off one by one, batch by
 * batch. Show() starts a batch at once or queues it while another is in the air; the batch's
 * closing timer clears the row, runs the caller's callback and starts the next one in the queue.
 * All timers share one tag, so a single cancel stops the whole animation.
 */
#include <deque>

#include "host/Tweens.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/screens/CommonUI/Screens.h"

namespace layer {
namespace {

// New items fly into the bag one after the other, or to a place that the caller names.
class Panel final : public PanelScript {
  // Without resetting flies_ here, the next Show() would queue behind a flight whose timers are
  // gone. Queued batches are dropped along with their callbacks.
  void disable() override {
    cancel(flight);
    waiting_.clear();
    flies_ = false;
  }

  void fly(const CommonUI::FlyingItems& goods) {
    constexpr int64_t most = 10;
    int64_t count = std::min(goods.items.size(), most);
    flies_ = true;
    for (int64_t i = 0; i < count; ++i)
      guarded([&] { launch(goods.items[i], 0.8 + 0.2 * double(i), goods.target); });
    // This is the moment the last cell lands: with 10 items it takes off at 0.8 + 0.2 * 9 = 2.6
    // and lands at 3.1, and 0.6 + 2.0 + 0.5 is 3.1 too.
    after(
        0.6 + 0.2 * double(count) + flightTime,
        [this, landed = goods.callback] {
          flies_ = false;
          cancel(flight);
          clearCells(child("Ts_Grid"));  // not one by one: those that still wait in the row would move up
          landed();
          // The callback may itself have called Show(), which starts a flight at once because
          // flies_ is already false. The queue then waits for that flight to end.
          if (flies_ || waiting_.empty()) return;
          auto next = std::move(waiting_.front());
          waiting_.pop_front();
          fly(next);
        },
        flight);
  }
  void launch(const ItemCellData& item, double takesOff, Node target) {
    ItemDisplay::Cell shown = ItemDisplay::showItem(child("Ts_Grid"), item);
    shown.frame.setPressable(false);
    ScriptCallHost::ScaleTo(shown.cell, 0.4, 1, 0.3);
    after(
        takesOff,
        [shown, target] {
          ScriptCallHost::ScaleTo(shown.cell, 1, 0.3, 0.45);
          goTo(shown.cell, target);
        },
        flight);
    after(takesOff + flightTime, [shown] { shown.cell.setAlpha(0); }, flight);
  }
  // A target at the zero position sends the cell to the corner. With no target it heads for the
  // bag button, or for a fixed point if there is no button.
  static void goTo(Node cell, Node target) {
    constexpr Vector3 bag{-0.5747372, -0.8750572, 0}, corner{-1, -0.8750572, 0};
    if (target && target.position() == Vector3{}) return ScriptCallHost::FlyTo(cell, corner, flightTime);
    if (!target) target = MainMenuManager::bagButton();
    if (target) ScriptCallHost::FlyTo(cell, target, flightTime);
    else ScriptCallHost::FlyTo(cell, bag, flightTime);
  }

  static constexpr std::string_view flight = "flight";
  static constexpr double flightTime = 0.5;
  std::deque<CommonUI::FlyingItems> waiting_;
  bool flies_ = false;

 public:
  void Show(const CommonUI::FlyingItems& goods) {
    if (goods.items.empty()) return;
    if (flies_) waiting_.push_back(goods);
    else fly(goods);
  }
};

}  // namespace

SCREEN(CommonUI::FlyingItemsPanel, Panel)

}  // namespace layer
