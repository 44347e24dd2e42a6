/*
 * Lets the player choose one row of a Pick; a single class serves three screens. Show stores the
 * Pick, and drawing the root fetches its rows, which Tip and Grid then read. The quit button, Esc
 * and a press on a row all end in choose, where 0 means that nothing was picked.
 */
#include "core/QuestionMoment.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/artifacts/PickPanels.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/screens/ItemCells.h"

namespace layer {
namespace {

class PickPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"", Trait{.draw = [this](Node) { rows_ = pick_.rows(); }}},
        {"Btn_Quit", quits([this] { choose(0); })},
        {"Tip", label("ItemFilterPanel_None"), showsWhile([this] { return rows_.empty(); })},
        {"Grid", rows([this] { return std::ssize(rows_); }, &PickPanel::drawRow)},
    };
  }
  bool onEscKeyDown() override {
    choose(0);
    return true;
  }
  void drawRow(Node row, int64_t index) {
    const auto& [cell, facts] = rows_[index];
    const Node icon = row.child("Icon");
    clearCells(icon);
    ItemDisplay::showItem(icon, cell);
    std::string text = ItemDisplay::itemName(cell.m_itemId, cell.quality);
    for (const auto& fact : facts) text += str('\n', fact);
    row.child("Text").setText(text);
    // The id is captured and not the index, since rows_ is filled anew at each draw.
    row.onPress(whileHere([this, id = cell.m_id] { choose(id); }));
  }
  void choose(int64_t id) {
    const message::Agreeing agreeing(asked_);
    // Taken out of pick_ before closing: the callback runs last and may call Show again, which
    // replaces pick_.
    auto chosen = std::exchange(pick_.chosen, {});
    Close();
    chosen(id);
  }

  Pick pick_;
  List<Pick::Row> rows_;
  message::QuestionMoment asked_;

 public:
  void Show(const Pick& pick) {
    pick_ = pick;
    asked_ = {};
  }
};

const PanelClass classes[] = {
    PanelClass::of<PickPanel>(ArtifactPickPanel), PanelClass::of<PickPanel>(WearableArtifactPickPanel),
    PanelClass::of<PickPanel>(TalismanPickPanel)};

}  // namespace
}  // namespace layer
