#pragma once
#include <optional>

#include "Config/Table.h"
#include "core/notBuilt.h"
#include "schema/EquipBagBaseScript.h"

// The older fashions.
namespace FashionBagBaseScript {

inline const List<int64_t>& AllOwnCfgids() { return notBuilt(); }
inline bool FashionCanAddQuality() { return notBuilt(); }

// What a career wears, the player's own unless the call says another: 1 the weapon, 2 the body.
inline Found<msg::EquipmentRecord> GS2U_FashionDataByIndexCareer(int64_t /*slot*/,
                                                                 std::optional<int64_t> /*career*/ = {}) {
  return notBuilt();
}

}  // namespace FashionBagBaseScript
