/*
 * Picks the tips screen for an item. Every OfKind links itself into a list as it is constructed,
 * and ShowTips walks that list by item type, falling back to ItemTips. Cells set up by reg go
 * through this choice, while those of regBig open BigItemTips directly.
 */
#include "ui/TipPanel/Tips.h"

#include "CommonClass/PieceTips.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "manager/ItemBagBaseClass.h"
#include "manager/TreasureManager.h"
#include "ui/EquipPanel/EquipManager.h"

namespace Tips {
namespace {
// Set before any constructor runs, so an OfKind in another source file can link in whatever the
// order of initialization.
constinit const OfKind* newest = nullptr;
}

// The old head becomes next, so the kind constructed last is tried first.
OfKind::OfKind(int64_t itemType, const Screen<PieceTips>& screen, Tell tell, Has has)
    : itemType(itemType), screen(screen), tell(tell), has(has), next(std::exchange(newest, this)) {}

void ShowTips(const ItemCellData& told, const WayBack& way, const List<TipsButton>& buttons) {
  // Item id 0 means the cell is known only by m_id, so the bag is asked; if it has no such stack,
  // the cell is used as told.
  const auto stack = told.m_itemId ? nullptr : ItemBagBaseClass::GetItemData(told.m_id);
  const ItemCellData item = stack ? GetIconSprite::cell(*stack) : told;
  int64_t type = ScriptCallHost::GetItemType(item.m_itemId);
  // A kind without has takes the whole type; one whose has refuses the item is passed over.
  const OfKind* kind = newest;
  while (kind && (kind->itemType != type || (kind->has && !kind->has(item.m_itemId)))) kind = kind->next;
  if (!kind) {
    Shown shown{item, way, buttons};
    if (TalismanBaseData.Get(item.m_itemId))
      shown.buttons.push_back({ScriptCallHost::String("Talisman_Look"),
                               [id = item.m_itemId] { TreasureManager::OpenMainPanel(id); }});
    return ItemTips(shown);
  }
  PieceTips tips = kind->tell(item);
  tips.buttons = buttons;
  kind->screen(tips);
}
void reg(Node cell, const ItemCellData& item, const WayBack& way) {
  cell.onPress([item, way] { ShowTips(item, way); });
}
void regBig(Node cell, const ItemCellData& item, const WayBack& way) {
  cell.onPress([item, way] { BigItemTips({item, way}); });
}

void ShowEqiupPreview(int64_t itemId, int64_t quality, int64_t star) {
  PieceTips tips = EquipManager::tipsOf({.m_cfg_id = itemId, .m_character = quality, .m_star = star});
  // With worn emptied the preview has no worn piece to compare, unlike ShowSelfCompare.
  tips.worn.reset();
  EquipManager::EquipTips(tips);
}
void ShowSelfCompare(const msg::EquipPiece& piece) { EquipManager::EquipTips(EquipManager::tipsOf(piece)); }
void CloseEquipTips() { EquipManager::EquipTips.Close(); }

}  // namespace Tips
