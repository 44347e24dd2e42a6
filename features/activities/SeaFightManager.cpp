#include "features/activities/SeaFightManager.h"

#include "features/dungeons/MapRule.h"

namespace SeaFightManager {

static const MapRule maps{{.ais = {mapAI()}, .leaving = [] { return GetStr(130); }}};

}  // namespace SeaFightManager
