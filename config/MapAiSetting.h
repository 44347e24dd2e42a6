#pragma once
#include "schema/Host.h"

namespace layer {

// The settings of all maps of the same activity; nothing for a map that no table has.
inline LookupResult<MapAISettingRow> mapAiSetting(int64_t mapId) {
  auto map = MapsettingData.Get(mapId);
  return map ? MapAISettingData.Get(key(map->MapAi, map->MapAi1_Type)) : nullptr;
}

}  // namespace layer
