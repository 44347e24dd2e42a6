/*
 * Shows the contents of one bag as a grid of item cells, sorted by falling item id and padded with
 * empty cells. The grid takes its number of cells from places(), which also refills items_, and
 * the cells are then drawn from that list.
 */
#include "features/bloodlines/BloodlineManager.h"
#include "host/Texts.h"
#include "schema/Seals.h"
#include "screens/PanelScript.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace BloodlineManager;

namespace {

// The bag with the materials that bloodlines are fed with.
class FoodPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("XMText009")},
        {"Btn_Quit", press(&FoodPanel::Close)},
        {"Grid", rows(
                     &FoodPanel::places,
                     [this](Node place, int64_t index) {
                       showItemCells(
                           place, index < items_.size() ? List<ItemCellData>{ItemDisplay::cell(items_[index])}
                                                        : List<ItemCellData>());
                     })},
    };
  }
  int64_t places() {
    items_ = ItemBags::itemsIn(bag);
    std::ranges::sort(items_, std::greater(), &msg::BagItemRecord::m_cfg_id);
    // The base size is the least number of cells: 20 with 3 items leaves 17 empty, while 25 items
    // get 25 cells.
    return std::max(BagLimitData.Get(bag).orEmpty().NumBase, items_.size());
  }

  List<msg::BagItemRecord> items_;
};

}  // namespace

SCREEN(BloodlineFoodPanel, FoodPanel)

}  // namespace layer
