#pragma once
#include <string_view>

#include "core/notBuilt.h"
#include "host/Callback.h"
#include "manager/GetIconSprite.h"

// The screen on which the player picks one of the items that fit.
namespace ItemBagFilter {

inline void init(std::string_view /*name*/, int64_t /*index*/, Callback<int64_t> /*picked*/,
                 int64_t /*equipmentId*/ = 0, bool /*artifacts*/ = false, bool /*single*/ = false) {
  notBuilt();
}
inline void setItemList(const List<ItemCellData>&) { notBuilt(); }

}  // namespace ItemBagFilter
