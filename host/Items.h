#pragma once
#include <cstdint>
#include <string>

namespace layer::ScriptCallHost {

// What the table of items says; 0 and "" if it doesn't have the item.
bool ExistItem(int64_t itemId);
std::string GetItemName(int64_t itemId);
std::string GetItemSDesc(int64_t itemId);
std::string GetItemIconTexture(int64_t itemId);  // its picture's name in "Textures/png/itemicon"
int64_t GetItemPinzhi(int64_t itemId);           // its quality
int64_t GetItemType(int64_t itemId);
int64_t GetItemDetailedType(int64_t itemId);
int64_t GetItemDetailedType2(int64_t itemId);
int64_t GetItemDetailedType3(int64_t itemId);
int64_t GetItemUseType(int64_t itemId);
int64_t GetItemUseParam1(int64_t itemId);
int64_t GetItemUseParam2(int64_t itemId);
int64_t GetItemUseParam3(int64_t itemId);
int64_t GetItemOrder(int64_t itemId);
int64_t GetItemBagType(int64_t itemId);
int64_t GetItemMaxBuyLimit(int64_t itemId);

// The film that shows the item, for the kind of screen that asks; "" if there is none for that.
std::string CheckItemCinematic(int64_t itemId, int64_t screenKind);

}  // namespace layer::ScriptCallHost
