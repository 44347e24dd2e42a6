#include <deque>

#include "core/timer.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/notices/Fade.h"
#include "shared/notices/NoticeScreens.h"

namespace layer {
namespace {

// A line for each new item rises and fades. The next one follows after a second at the earliest.
class Panel final : public PanelScript {
  Controls controls() override { return {{"Item", hidden()}, {"Item/Source", label("聚宝特权")}}; }
  void disable() override { clear(); }

  // The line moves by the same step in each frame, however long the frame took.
  void update(double) override {
    if (!pending_.empty() && timer::time() > next_) {
      next_ = timer::time() + 1;
      if (!line_) floatNext();
    }
    if (!line_) {
      if (pending_.empty()) Hide();
      return;
    }
    if (!line_->step(0.03) || !line_->step(0.03)) return clear();
    y_ += 0.9;
    child("Item").setAlpha(line_->alpha);
    child("Item").setPosition({0, y_, 0});
  }

  void floatNext() {
    ItemCellData item = pending_.front();
    pending_.pop_front();
    ItemDisplay::showItem(child("Item/Icon"), item);
    child("Item/Name")
        .setText(ScriptCallHost::phrase(
            "{0}{1}", ItemDisplay::itemName(item.m_itemId, item.quality),
            str("x", std::max<int64_t>(item.m_itemNum, 1))));
    child("Item").setActive(true);
    line_ = Fade{.holds = 4};
    y_ = -45;
  }
  void clear() {
    clearCells(child("Item/Icon"));
    child("Item").setActive(false);
    line_.reset();
  }

  std::deque<ItemCellData> pending_;
  double next_ = 0;
  std::optional<Fade> line_;
  double y_ = 0;

 public:
  void Show(const List<ItemCellData>& items) { pending_.insert(pending_.end(), items.begin(), items.end()); }
};

}  // namespace

SCREEN(CommonNotice::RisingItemPanel, Panel)

}  // namespace layer
