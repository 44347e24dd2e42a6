#pragma once
#include <cstdint>
#include <optional>

#include "core/List.h"
#include "core/notBuilt.h"
#include "host/Callback.h"

// The boss hunts.
namespace TheOmenManager {

inline void OpenTheOmenMainPanelWithType(int64_t /*type*/, Callback<> /*back*/) { notBuilt(); }

// How much the player may still get from a kind of bosses goes down with their fatigue.
inline int64_t GetFatigueByType(int64_t /*kind*/) { return notBuilt(); }

// The bosses of the map that the player is in; nothing where none are listed.
struct MapBoss {
  int64_t bossid = 0, level = 0;
  double reborTime = 0;  // when it comes back, by the server's clock; 0: it is alive
};
inline std::optional<List<MapBoss>> GetCurMapBossList() { return notBuilt(); }

void RequestBuyCMMapTimes(int64_t times);
void RequestBuyPersonTimes(int64_t dungeonId, int64_t count);

}  // namespace TheOmenManager
