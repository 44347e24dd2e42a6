#include "config/MapAi.h"
#include "features/dungeons/MapRule.h"
#include "features/ladder/King1V1Manager.h"

// Fights of the ladder, from the way there to their end.
namespace King1V1Manager {
namespace {

const MapRule fight{{.ais = {MapAi::king1v1}, .entered = [](int64_t /*map*/) { King1V1BattlePanel.Open(); }}};
const MapRule waiting{
    {.ais = {MapAi::king1v1Preparation}, .entered = [](int64_t /*map*/) { King1V1PreparePanel.Open(); }}};

}  // namespace
}  // namespace King1V1Manager
