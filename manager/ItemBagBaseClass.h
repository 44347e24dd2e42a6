#pragma once
#include <cstdint>

#include "core/List.h"
#include "core/notBuilt.h"
#include "host/Callback.h"
#include "manager/GetIconSprite.h"

namespace ItemBagBaseClass {

inline int64_t GetItemCount(int64_t /*itemId*/) { return notBuilt(); }  // of a currency too
// What the bags hold of an item.
inline List<ItemCellData> GetItemDataByCfgId(int64_t /*itemId*/) { return notBuilt(); }
// Does what this kind of item is for. Leave and back are run around a jump to another screen.
inline void BindUseFunc(const ItemCellData&, Callback<> /*leave*/ = {}, Callback<> /*back*/ = {}) {
  notBuilt();
}
inline void SendUseItemMessage(int64_t /*id*/, int64_t /*count*/) { notBuilt(); }

}  // namespace ItemBagBaseClass
