/*
 * Reads monsters from their table and works out their level from a dungeon's attribute rows; an id
 * or row that isn't there gives false, an empty name or level 0.
 */
#include "shared/dungeons/MonsterInfo.h"

#include "host/Texts.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValue.h"
#include "shared/player/ServerValueManager.h"

namespace layer::MonsterInfo {

constexpr ServerValue masterWorldLevel{valueOfWorld, 10};

bool isBoss(int64_t monsterId) {
  constexpr int64_t bosses[] = {3, 4, 5, 10, 14};
  auto row = MonsterBaseData.Get(monsterId);
  return row && contains(bosses, row->MonsterType);
}

std::string nameOf(int64_t monsterId) {
  auto row = MonsterBaseData.Get(monsterId);
  return row ? ScriptCallHost::phrase(row->Name) : "";
}

int64_t levelOf(const List<List<int64_t>>& attributes, int64_t place) {
  enum { fixed, byPlayer, byWorld, byMasterWorld = 4 };
  constexpr int64_t kind = 4, value = 5;
  if (place < 0 || place >= attributes.size() || attributes[place].size() <= value) return 0;
  const int64_t step = attributes[place][value];
  switch (attributes[place][kind]) {
    case fixed: return step;
    // Integer division rounds the player's level down to a multiple of step: level 87 with step 10
    // gives 87 / 10 * 10 = 80. The test keeps a step of 0 from being divided by.
    case byPlayer: return step > 0 ? PlayerInfo::myLevel() / step * step : 0;
    case byWorld: return ServerValueManager::info().worldLevel;
    case byMasterWorld: return masterWorldLevel();
    default: return 0;
  }
}

}  // namespace layer::MonsterInfo
