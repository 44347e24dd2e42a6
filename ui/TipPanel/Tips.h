#pragma once
#include "CommonClass/Screen.h"
#include "Config/ItemCodes.h"
#include "Config/UISceneChainDef.h"
#include "core/notBuilt.h"
#include "host/Items.h"
#include "manager/GetIconSprite.h"

// What an item is, shown when the player taps its cell.
namespace Tips {

inline const Screen<ItemCellData> ItemTips{
    .path = "ui/TipPanel/ItemTips", .chain = UISceneChainDef::TipsChain, .layer = 3};
inline const Screen<ItemCellData> EquipTips{
    .path = "ui/TipPanel/EquipTips", .chain = UISceneChainDef::TipsChain, .layer = 3};

// The way is for whoever can be sent elsewhere from there.
inline void ShowTips(const ItemCellData& item, const WayBack& /*way*/ = {}) {
  bool isEquipment = ScriptCallHost::GetItemType(item.m_itemId) == ItemType::equipment;
  (isEquipment ? EquipTips : ItemTips)(item);
}
inline void reg(Node cell, const ItemCellData& item, const WayBack& way = {}) {
  cell.onPress([item, way] { ShowTips(item, way); });
}
inline void reg(Node cell, int64_t itemId, const WayBack& way = {}) {
  reg(cell, ItemCellData{.m_itemId = itemId}, way);
}

// Tips that also lead to where more of it can be got.
struct BigTips {
  ItemCellData item = {};
  WayBack way = {};
};
inline const Screen<BigTips> BigItemTips{
    .path = "ui/TipPanel/BigItemTips", .chain = UISceneChainDef::TipsChain, .layer = 3};
inline void regBig(Node cell, const ItemCellData& item, const WayBack& way) {
  cell.onPress([item, way] { BigItemTips({item, way}); });
}

inline void RegCompareTips(Node cell, const ItemCellData& item,
                           const WayBack& way = {}) {  // beside what is worn
  reg(cell, item, way);
}
inline void ShowEqiupPreview(int64_t itemId, int64_t quality, int64_t star) {
  ShowTips({.m_itemId = itemId, .m_character = quality, .m_star = star});
}
// A skill as it is, and its next step if there is one: 1 a skill, 2 a correction.
struct SkillTips {
  int64_t kind = 1, id = 0, level = 0;
  int64_t nextId = 0, nextLevel = 0;
  std::string title = {};
};
inline void ShowSkillTips(const SkillTips&) { notBuilt(); }
inline void ShowOrnamentTips(const ItemCellData& ornament) { ItemTips(ornament); }
inline void CloseEquipTips() { EquipTips.Close(); }

}  // namespace Tips
