#pragma once
#include "screens/Screen.h"
#include "shared/cells/ItemDisplay/Painter.h"

// The older item cells: a screen makes one, keeps it and draws it again and again. They go back to the host's pool with
// the page on which they stand.
namespace layer::ItemDisplay {

class KeptItemCell {
 public:
  KeptItemCell() = default;
  explicit KeptItemCell(const CellParts& parts) : parts_(parts) {}  // what a screen has already
  KeptItemCell(Node parent, Size size);  // a cell there; without a size it is the parent's

  void refresh(const ItemCellData& item);  // an item that no table has changes nothing
  void setStrengthening(int64_t level);    // how far equipment is strengthened
  void setCount(int64_t count) { parts_.count.setText(count); }
  void setLevel(int64_t level) { parts_.level.setText(level); }
  void addTips(int64_t itemId, const WayBack& way = {}) const;
  const CellParts& parts() const { return parts_; }

 protected:
  bool paint(ItemCellData item, bool hasEffects);  // false: no table has it

  CellParts parts_;
};

// The same without effects, and with a lock on what is bound.
class QuickItemCell : public KeptItemCell {
 public:
  using KeptItemCell::KeptItemCell;

  void refresh(const ItemCellData& item);
  void setShown(bool shows) const { parts_.cell.setActive(shows); }
  void scaleMarks(double size) const;
  void scaleStrengthening(double size) const;
  void writeName(Node text, int64_t itemId = 0) const;  // without an id that of the last item
  Node tipsNode() const { return parts_.border; }
  void release();

 private:
  int64_t shown_ = 0;
};

KeptItemCell makeCell(const ItemCellData& item, Node parent, Size size = {});
inline KeptItemCell cellOn(const CellParts& parts) { return KeptItemCell(parts); }
std::optional<QuickItemCell> makeQuickCell(const ItemCellData& item, Node parent, Size size = {});

}  // namespace layer::ItemDisplay
