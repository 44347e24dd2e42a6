#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "schema/EquipBagBaseScript.h"

using msg::EquipmentRecord;

namespace EquipBagBaseScript {

inline const EquipmentRecord* GetEquipDataByEquipID(int64_t /*id*/) { return notBuilt(); }

}  // namespace EquipBagBaseScript
