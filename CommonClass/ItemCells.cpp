/*
 * Fills a parent with item frames and chooses what pressing each one shows. Old cells are released
 * first, both when showItemCells() fills a parent anew and, through releasesCellsOfRows(),
 * whenever a list is drawn or hidden.
 */
#include "CommonClass/ItemCells.h"

#include "host/ItemCells.h"
#include "manager/Prefabs/Costs.h"
#include "ui/TipPanel/Tips.h"

void showItemCells(Node parent, const List<ItemCellData>& items) {
  ScriptCallHost::ReleaseAllItemChild(parent);
  for (const auto& item : items) {
    Node frame = GetIconSprite::CreateItem(parent, item).frame;
    // The item is copied into the handler, which may run after the list is gone. An ornament is
    // tested first, so it gets its own tips even with a star and no id.
    if (item.m_isOrn) frame.onPress([item] { Tips::ShowOrnamentTips(item); });
    else if (item.m_star && !item.m_id)  // a piece that nobody has yet
      frame.onPress(
          [item] { Tips::ShowEqiupPreview(item.m_itemId, item.m_character.value_or(0), *item.m_star); });
    else Tips::reg(frame, item.m_itemId);
  }
}

ItemCellData costCell(int64_t itemId, int64_t needs, int64_t held) {
  return {.m_itemId = itemId, .countText = Prefabs::getCostStr(needs, held, true)};
}

// Page::redraw() runs traits in the order of the table, so this belongs before the trait that
// fills the rows, or it would release their new cells.
Trait releasesCellsOfRows(std::string path) {
  auto release = [path](Node list) {
    for (Node row : list.children()) ScriptCallHost::ReleaseAllItemChild(row.child(path));
  };
  return {.draw = release, .hide = release};  // a row that is no longer needed goes when it is drawn
}
