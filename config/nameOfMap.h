#pragma once
#include "host/Texts.h"
#include "schema/Host.h"

namespace layer {

// As the player reads it; "" for one that no table has.
inline std::string nameOfMap(int64_t mapId) {
  auto map = MapsettingData.Get(mapId);
  return map ? ScriptCallHost::phrase(map->NameString) : "";
}

}  // namespace layer
