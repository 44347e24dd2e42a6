#pragma once
#include "host/Texts.h"
#include "schema/Host.h"

namespace layer {

// A map's name as the player reads it; "" for a map that no table has.
inline std::string nameOfMap(const MapsettingRow& map) {
  return ScriptCallHost::phrase(map.Name.empty() ? map.NameString : map.Name);
}
inline std::string nameOfMap(int64_t mapId) {
  auto map = MapsettingData.Get(mapId);
  return map ? nameOfMap(*map) : "";
}

}  // namespace layer
