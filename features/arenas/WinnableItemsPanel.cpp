/*
 * Lists items as cells that carry only an id and no amount, in the order of the ids given to
 * Show().
 */
#include "features/arenas/WinnableItemsPanel.h"

#include "screens/PanelScript.h"
#include "shared/screens/ItemCells.h"

namespace layer {
namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", label("havoc_Preview")},
        {"Items", itemCells([this] {
           List<ItemCellData> cells;
           for (int64_t item : items_) cells.push_back({.m_itemId = item});
           return cells;
         })},
    };
  }

  List<int64_t> items_;

 public:
  // The ids are copied, so the caller's list needn't outlive the call.
  void Show(const List<int64_t>& items) { items_ = items; }
};

}  // namespace

SCREEN(WinnableItemsPanel, Panel)

}  // namespace layer
