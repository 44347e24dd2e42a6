/*
 * Makes item cells that their owner keeps and paints again with other items. The constructor
 * places the cell and collects its parts, and both kinds of refresh adjust the lock on a copy of
 * the item before they call paint. The quick kind paints without effects, remembers the item it
 * shows and can give its cell back, after which its parts are empty.
 */
#include "shared/cells/ItemDisplay/KeptItemCell.h"
#include "config/ItemType.h"
#include "core/print.h"
#include "host/ItemCells.h"
#include "host/Items.h"
#include "screens/RowCells.h"
#include "shared/cells/ItemDisplay/Marks.h"
#include "shared/tips/Tips.h"

namespace layer::ItemDisplay {
namespace {

// 98 becomes 1098, while 99 stays as it is.
int64_t itemOf(int64_t id) { return id < 99 ? id + 1000 : id; }  // low numbers are types of currencies

bool shines(int64_t itemId) {
  constexpr int64_t olderEquipment = 5;
  constexpr int64_t types[] = {
      olderEquipment, ItemType::wing, ItemType::mount, ItemType::pet, ItemType::equipment};
  return contains(types, ScriptCallHost::GetItemType(itemId));
}

}  // namespace

KeptItemCell::KeptItemCell(Node parent, Size size) {
  constexpr double usual = 85;
  // A width of 0 or less leaves the size to the parent.
  if (size.width <= 0) size = sizeIn(parent);
  const Node cell = placeCell(parent, "older").cell;
  cell.setSize(size);
  cell.child("UpGrid").setScale(size.width > usual ? 0.9 : 0.7);
  parts_ = CellParts::of(cell);
}

bool KeptItemCell::paint(ItemCellData item, bool hasEffects) {
  item.m_itemId = itemOf(item.m_itemId);
  const bool isKnown = ScriptCallHost::ExistItem(item.m_itemId);
  // An unknown item is logged and the cell keeps its former look; the result tells the caller so.
  if (isKnown) ItemDisplay::paint(parts_, item, hasEffects && shines(item.m_itemId));
  else printError(str("找不到配置档:", item.m_itemId));
  return isKnown;
}

void KeptItemCell::refresh(const ItemCellData& item) {
  ItemCellData unlocked = item;
  unlocked.m_bind = {};
  paint(unlocked, true);
}
void KeptItemCell::setStrengthening(int64_t level) { showStrengthening(parts_.cell.child("UpGrid"), level); }
void KeptItemCell::addTips(int64_t itemId, const WayBack& way) const {
  Tips::reg(parts_.border, itemId, way);
}

void QuickItemCell::refresh(const ItemCellData& item) {
  constexpr int64_t firstThatLocks = 1000000;  // currencies and the like never have a lock
  ItemCellData locked = item;
  // A binding that isn't told counts as bound: item 1000000 without m_bind gets a lock, 999999
  // doesn't.
  locked.m_bind = item.m_itemId >= firstThatLocks && item.m_bind.value_or(1) == 1;
  setShown(true);
  // Set after a successful paint alone, so writeName with 0 names the item that is really on the
  // cell.
  if (paint(locked, false)) shown_ = item.m_itemId;
}

void QuickItemCell::scaleMarks(double size) const {
  for (Node mark :
       {parts_.border.child("fragmentflag"), parts_.cell.child("RawImage"), parts_.stars, parts_.equipLevel})
    mark.setScale(size);
  parts_.piece.setScale(size / 2);
}
void QuickItemCell::scaleStrengthening(double size) const { parts_.cell.child("UpGrid").setScale(size); }
void QuickItemCell::writeName(Node text, int64_t itemId) const {
  text.setText(itemName(itemId ? itemId : shown_));
}
void QuickItemCell::release() {
  ScriptCallHost::ReleaseItem(parts_.cell);
  parts_ = {};
}

KeptItemCell makeCell(const ItemCellData& item, Node parent, Size size) {
  KeptItemCell cell(parent, size);
  cell.refresh(item);
  return cell;
}

std::optional<QuickItemCell> makeQuickCell(const ItemCellData& item, Node parent, Size size) {
  // Checked before the cell is made, so that an unknown item leaves no empty cell in the parent.
  if (!ScriptCallHost::ExistItem(itemOf(item.m_itemId))) return {};
  QuickItemCell cell(parent, size);
  cell.refresh(item);
  return cell;
}

}  // namespace layer::ItemDisplay
