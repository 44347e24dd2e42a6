#pragma once
#include "screens/Screen.h"
#include "shared/cells/ItemDisplay/Painter.h"

// Item cells for older screens that others bring along: a screen makes a cell, keeps it, and draws another
// item onto it. The host takes it back when the page with it goes. New screens call showItem() instead.
namespace layer::ItemDisplay {

class KeptItemCell {
 public:
  KeptItemCell() = default;
  explicit KeptItemCell(const CellParts& parts) : parts_(parts) {}  // draws onto nodes of the screen
  KeptItemCell(Node parent, Size size);  // adds a cell to the parent; without a size, as large as that says

  void refresh(const ItemCellData& item);  // draws this item; one that is in no table changes nothing
  void setStrengthening(int64_t level);    // shows how far the equipment is strengthened
  void setCount(int64_t count) { parts_.count.setText(count); }
  void setLevel(int64_t level) { parts_.level.setText(level); }
  void addTips(int64_t itemId, const WayBack& way = {}) const;
  const CellParts& parts() const { return parts_; }

 protected:
  bool paint(ItemCellData item, bool hasEffects);  // false: the item is in no table

  CellParts parts_;
};

// The same, without effects, and with a lock unless the item is told to be unbound.
class QuickItemCell : public KeptItemCell {
 public:
  using KeptItemCell::KeptItemCell;

  void refresh(const ItemCellData& item);
  void setShown(bool shows) const { parts_.cell.setActive(shows); }
  void scaleMarks(double size) const;
  void scaleStrengthening(double size) const;
  void writeName(Node text, int64_t itemId = 0) const;  // 0: the name of the item on the cell
  Node tipsNode() const { return parts_.border; }
  void release();

 private:
  int64_t shown_ = 0;
};

KeptItemCell makeCell(const ItemCellData& item, Node parent, Size size = {});
inline KeptItemCell cellOn(const CellParts& parts) { return KeptItemCell(parts); }
std::optional<QuickItemCell> makeQuickCell(const ItemCellData& item, Node parent, Size size = {});

}  // namespace layer::ItemDisplay
