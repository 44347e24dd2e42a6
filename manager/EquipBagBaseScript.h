#pragma once
#include <cstdint>

#include "core/notBuilt.h"

// A piece of equipment that the player owns.
struct EquipmentRecord {
  int64_t m_equipmentID = 0;
  int64_t m_cfgID = 0;    // its item
  int64_t m_level = 0;    // strengthening level
  int64_t m_break = 0;    // how often that was broken through
  int64_t m_quality = 0;  // refining level
  int64_t m_star = 0;
  int64_t m_exp = 0;
  int64_t m_character = 0;  // quality, 0 to 7
};

namespace EquipBagBaseScript {

inline const EquipmentRecord* GetEquipDataByEquipID(int64_t /*id*/) { return notBuilt(); }

}  // namespace EquipBagBaseScript
