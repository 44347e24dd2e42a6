#pragma once
#include <cstdint>

#include "Config/Table.h"
#include "core/notBuilt.h"
#include "schema/EquipBagBaseScript.h"

using msg::EquipmentRecord;

// The older line of equipment.
namespace EquipBagBaseScript {

inline const EquipmentRecord* GetEquipDataByEquipID(int64_t /*id*/) { return notBuilt(); }

// What the player wears. A piece's place is the detailed type of its item: 1 the weapon, 5 the body.
inline const List<EquipmentRecord>& GetOnEquips() { return notBuilt(); }
inline Found<EquipmentRecord> GetEquipDataByPostion(int64_t /*place*/) { return notBuilt(); }
inline bool isEquipBody(int64_t /*id*/) { return notBuilt(); }

// The spare pieces, and those that lie in the soul links.
inline List<EquipmentRecord> GetFreeEquipList() { return notBuilt(); }
inline const List<EquipmentRecord>& GetFetterEquips() { return notBuilt(); }

}  // namespace EquipBagBaseScript
