#pragma once
#include "core/List.h"
#include "core/notBuilt.h"
#include "manager/PropertyList.h"

namespace EquipManager {

// The attributes of a table's column: rows of an id and a value.
inline PropertyList List2KV(const List<List<int64_t>>& rows) {
  PropertyList properties;
  for (const auto& row : rows) properties.set(row[0], static_cast<double>(row[1]));
  return properties;
}

// What the worn suit, the inlaid gems and the whole equipment add.
inline PropertyList GetSuitBaseProp() { return notBuilt(); }
inline PropertyList GetAllGemProps() { return notBuilt(); }
inline PropertyList GetEquipSystemProps() { return notBuilt(); }
inline double EquipAVGLevel() { return notBuilt(); }

inline bool IsDragonOrnament(int64_t /*itemId*/) { return notBuilt(); }
inline int64_t GetEquipBaseScore(int64_t /*itemId*/, int64_t /*quality*/, int64_t /*star*/) {
  return notBuilt();
}

}  // namespace EquipManager
