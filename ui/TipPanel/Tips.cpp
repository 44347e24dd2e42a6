#include "ui/TipPanel/Tips.h"

#include "manager/GetIconSprite/Kinds.h"
#include "ui/EquipPanel/EquipManager.h"

namespace Tips {

void ShowTips(const ItemCellData& item, const WayBack& way, const List<TipsButton>& buttons) {
  if (GetIconSprite::IsEquip(item.m_itemId)) ShowCompareTips(item, way, buttons);
  else ItemTips({item, way, buttons});
}
void reg(Node cell, const ItemCellData& item, const WayBack& way) {
  cell.onPress([item, way] { ShowTips(item, way); });
}
void regBig(Node cell, const ItemCellData& item, const WayBack& way) {
  cell.onPress([item, way] { BigItemTips({item, way}); });
}

namespace {

msg::EquipPiece pieceOf(const ItemCellData& item) {
  if (auto held = item.m_id ? EquipManager::GetEquipData(item.m_id) : nullptr) return *held;
  return {.m_cfg_id = item.m_itemId,
          .m_character = item.m_character.value_or(ScriptCallHost::GetItemPinzhi(item.m_itemId)),
          .m_star = item.m_star.value_or(0)};
}

}  // namespace

void ShowCompareTips(const ItemCellData& item, const WayBack& way, const List<TipsButton>& buttons) {
  if (!GetIconSprite::IsEquip(item.m_itemId)) return ItemTips({item, way, buttons});
  PieceTips tips = EquipManager::tipsOf(pieceOf(item));
  tips.buttons = buttons;
  EquipManager::EquipTips(tips);
}
void RegCompareTips(Node cell, const ItemCellData& item, const WayBack& way) {
  cell.onPress([item, way] { ShowCompareTips(item, way); });
}

void ShowEqiupPreview(int64_t itemId, int64_t quality, int64_t star) {
  PieceTips tips = EquipManager::tipsOf({.m_cfg_id = itemId, .m_character = quality, .m_star = star});
  tips.worn.reset();
  EquipManager::EquipTips(tips);
}
void ShowSelfCompare(const msg::EquipPiece& piece) { EquipManager::EquipTips(EquipManager::tipsOf(piece)); }
void CloseEquipTips() { EquipManager::EquipTips.Close(); }

}  // namespace Tips
