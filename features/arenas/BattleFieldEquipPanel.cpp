/*
 * Shows winnable items as cells with a button to close, from its own copy of what Show() gets.
 */
#include "features/arenas/BattleFieldEquipPanel.h"

#include "screens/ItemCells.h"
#include "screens/PanelScript.h"

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", label("havoc_Preview")},
        {"Items", itemCells([this] {
           List<ItemCellData> cells;
           // A draw of one item leaves the grid empty; two drawn items, or one that isn't drawn,
           // get cells.
           if (!shown_.isDraw || shown_.items.size() > 1)
             for (int64_t item : shown_.items) cells.push_back({.m_itemId = item});
           return cells;
         })},
    };
  }

  MayBeWon shown_;

 public:
  void Show(const MayBeWon& shown) { shown_ = shown; }
};

}  // namespace

SCREEN(BattlefieldEquipPanel, Panel)
