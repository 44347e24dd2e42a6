#pragma once
#include "core/notBuilt.h"
#include "host/Node.h"
#include "manager/GetIconSprite.h"

// What an item, an ornament or a piece of equipment is, shown when the player taps its cell.
namespace Tips {

inline void reg(Node /*cell*/, int64_t /*itemId*/) { notBuilt(); }
inline void ShowOrnamentTips(const ItemCellData&) { notBuilt(); }

}  // namespace Tips
