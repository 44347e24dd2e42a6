#pragma once
#include "CommonClass/Screen.h"
#include "Config/UISceneChainDef.h"
#include "manager/GetIconSprite.h"

// What an item is, shown when the player taps its cell.
namespace Tips {

inline const Screen<ItemCellData> ItemTips{
    .path = "ui/TipPanel/ItemTips", .chain = UISceneChainDef::TipsChain, .layer = 3};

inline void reg(Node cell, int64_t itemId) {
  cell.onPress([itemId] { ItemTips({.m_itemId = itemId}); });
}
inline void ShowOrnamentTips(const ItemCellData& ornament) { ItemTips(ornament); }
inline void CloseEquipTips() { ItemTips.Close(); }

}  // namespace Tips
