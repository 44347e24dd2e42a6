#pragma once
#include <optional>

#include "Config/Table.h"
#include "core/notBuilt.h"
#include "schema/ItemBagBaseClass.h"

// The lord's rings, worn at four places.
namespace LordRingManager {

inline const List<msg::BagItemRecord>& GetItems() { return notBuilt(); }  // all, the best first
inline bool IsOn(int64_t /*uid*/) { return notBuilt(); }
inline Found<msg::BagItemRecord> GetEquipRingItemDataByType(int64_t /*place*/) { return notBuilt(); }

// Of a ring's item; nothing for other items.
inline std::optional<int64_t> EScore(int64_t /*ringId*/) { return notBuilt(); }
inline int64_t GetRingPart(int64_t /*ringId*/) { return notBuilt(); }
inline int64_t GetRingCharacter(int64_t /*ringId*/) { return notBuilt(); }

}  // namespace LordRingManager
