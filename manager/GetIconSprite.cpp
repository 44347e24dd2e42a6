/*
 * Fills item cells and words the names that go with them. The two cell() overloads turn a bag
 * stack or a piece of equipment into ItemCellData, which CreateItem then draws into a new cell
 * under the parent. Qualities that the caller leaves out are looked up by item id.
 */
#include "manager/GetIconSprite.h"

#include "Config/ItemCodes.h"
#include "host/ItemCells.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/GetIconSprite.h"
#include "schema/GetItemShowManager.h"
#include "schema/ItemBagBaseClass.h"
#include "ui/ColorWrap/CW.h"

namespace GetIconSprite {

Cell CreateItem(Node parent, const ItemCellData& item, const Look&) {
  int64_t id = item.m_itemId;
  int64_t quality = item.m_character.value_or(ScriptCallHost::GetItemPinzhi(id));
  // Currencies are 0 to 99 and 1000 to 1099; they show no lock even when they are bound.
  bool isCurrency = id < 100 || (id >= 1000 && id < 1100);

  Node cell = ScriptCallHost::GetItem(parent);
  Node frame = cell.child("Image1");
  frame.setSprite(str("Atlas00/00_pinitem", quality));
  cell.child("Image2").setItemIcon(id == 0 || id == 1000 ? 109 : id);
  SetColors(cell.child("Image3"), quality);
  // A text from the caller wins over the number, and a number of 0 leaves the count empty.
  bool counted = item.countText.empty() && item.m_itemNum != 0;
  cell.child("Count").setText(counted ? ScriptCallHost::GetNumberString(item.m_itemNum) : item.countText);
  cell.child("LockImage").setActive(item.m_bind == 1 && !isCurrency);
  return {cell, frame};
}

ItemCellData cell(const msg::BagItemRecord& stack) {
  return {.m_itemId = stack.m_cfg_id,
          .m_itemNum = stack.m_amount,
          .m_id = stack.m_id,
          .m_bind = stack.m_bind,
          .m_timeLimit = stack.m_expire_time != 0};
}

ItemCellData cell(const msg::EquipPiece& piece) {
  return {.m_itemId = piece.m_cfg_id,
          .m_id = piece.m_equid,
          .m_bind = piece.m_bind,
          .m_character = piece.m_character,
          .m_star = piece.m_star};
}

// A negative quality hides the frame.
void SetColors(Node frame, int64_t quality) {
  frame.setActive(quality >= 0);
  frame.setSprite(str("Atlas00/00_Pinzhi", quality));
}

std::string GetItemName(int64_t itemId, std::optional<int64_t> quality, int64_t mostLetters) {
  std::string name = ScriptCallHost::GetItemName(itemId);
  if (mostLetters > 0) {
    // In UTF-8 a byte of the form 10xxxxxx continues a letter, so only first bytes are counted and
    // the cut never splits one. With mostLetters 2 the third first byte finds 0 left and the name
    // ends before it; a shorter name stays whole.
    auto startsLetter = [&](char byte) { return (byte & 0xC0) != 0x80 && mostLetters-- == 0; };
    name.erase(std::ranges::find_if(name, startsLetter), name.end());
  }
  return CW::WPZ(quality.value_or(ScriptCallHost::GetItemPinzhi(itemId)), name, false,
                 ScriptCallHost::GetItemType(itemId) == ItemType::equipment);
}

std::string GetItemTypeName(int64_t itemId) {
  int64_t type = ScriptCallHost::GetItemType(itemId);
  // Detailed type 0 is tried first, so a row for the whole type wins over one for the item's own
  // detailed type.
  for (int64_t detailed : {int64_t{0}, ScriptCallHost::GetItemDetailedType(itemId)})
    if (auto row = ItemTypeData.Get(key(type, detailed))) return row->TypeName;
  return "未知类型";
}

std::string GetPropNameStr(int64_t attributeId, int64_t whose) {
  static constexpr std::string_view owners[] = {"mainteam1", "mainHero1", "mainChara1"};
  std::string name = ScriptCallHost::GetStringByName(str("BuffAttributeName", attributeId));
  if (name.empty()) name = str("编号未配置", attributeId);
  // Owners count from 1; outside 1 to 3 the name stands alone.
  return whose < 1 || whose > 3 ? name : ScriptCallHost::String(owners[whose - 1]) + name;
}

}  // namespace GetIconSprite
