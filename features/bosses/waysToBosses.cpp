/*
 * Carries out the ways numbered 3 to 11, which open a boss hunt at one of the way's targets. Some
 * compare all targets with the player's level and take the nearest fit; the others take the first
 * target as it is. Before a hunt opens, way.leave() is called, and way.back is handed on for the
 * return.
 */
#include "features/bosses/BossHuntManager.h"
#include "features/bosses/BossHuntManagerPrivate.h"
#include "schema/BossHuntManager.h"
#include "schema/DungeonManager.h"
#include "shared/dungeons/entryLevel.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/VipManager.h"
#include "shared/ways/SpecialTarget.h"

namespace layer {

// Ways of the table that lead to a boss: of several targets they choose the one that fits the player now.
namespace {

using Way = SpecialTarget::Way;
using Target = SpecialTarget::Target;

int64_t myLevel() { return PlayerInfo::me().level; }
int64_t bossLevel(const Target& at) { return BossHuntManager::levelOfBoss(at.map, at.boss); }

void openBoss(const Way& way, Target at) {
  way.leave();
  BossHuntManager::openAt(at.map, at.boss, way.back);
}
void sayLevelTooLow() { say("等级不足"); }

enum class Bosses { all, beatable };  // beatable: not above the player's level

// The highest boss on the maps that `level` opens.
std::optional<Target> highestBoss(const Way& way, auto& maps, int64_t level, Bosses which) {
  std::optional<Target> best;
  // The smallest difference between the player's level and the boss's wins. At level 100, bosses
  // of 80, 95 and 110 give 20, 5 and -10: `all` takes the one of 110, `beatable` the one of 95.
  // Among equals the first target stays.
  int64_t distance = 999;
  for (const Target& at : way.targets) {
    auto map = maps.Get(at.map);
    // `level` is whatever the map's entry asks for, so openHighestVipBoss() passes the VIP level
    // here, while the boss is still measured against the player's own level.
    if (!map || BossHuntManager::entryLevel(*map) > level) continue;
    int64_t now = myLevel() - bossLevel(at);
    if (now >= distance || (now < 0 && which == Bosses::beatable)) continue;
    best = at;
    distance = now;
  }
  return best;
}
void openHighestDemonBoss(const Way& way) {
  if (auto best = highestBoss(way, DemonData, myLevel(), Bosses::all)) openBoss(way, *best);
  else sayLevelTooLow();
}
void openHighestVipBoss(const Way& way) {
  if (auto best = highestBoss(way, DemonData, VipManager::levelInForce(), Bosses::beatable))
    openBoss(way, *best);
  else say("VIP等级不足");
}
void openHighestLimitedBoss(const Way& way) {
  if (auto best = highestBoss(way, DemonLimitData, myLevel(), Bosses::all)) openBoss(way, *best);
  else sayLevelTooLow();
}

void openHighestDungeon(const Way& way) {
  Target best;
  int64_t distance = 999;
  for (const Target& at : way.targets) {
    auto dungeon = DungeonBaseNewData.Get(at.map);
    if (!dungeon) continue;
    // Unlike highestBoss(), this goes by the dungeon's entry level, and dungeons above the
    // player's level are passed over.
    int64_t now = myLevel() - entryLevel(*dungeon);
    if (now < 0 || now >= distance) continue;
    // The map's number also serves as the boss's number, whatever boss the target names.
    best = {at.map, at.map};
    distance = now;
  }
  openBoss(way, best);
}
// The search starts at level 0, so only maps with a NeedLevel above 0 can be chosen. Of two with
// the same NeedLevel the first stays.
void openHighestWorldBoss(const Way& way) {
  int64_t map = 0, level = 0;
  for (const Target& at : way.targets)
    if (auto row = WildBossNewData.Get(at.map);
        row && level < row->NeedLevel && row->NeedLevel <= myLevel()) {
      map = at.map;
      level = row->NeedLevel;
    }
  if (map) openBoss(way, {map});
  else sayLevelTooLow();
}

// The table must give these ways at least one target, since the first is read unchecked. Only the
// entry level of the map counts here, not the boss's level.
void openThisBossIn(const Way& way, auto& maps) {
  auto map = maps.Get(way.targets[0].map);
  if (!map) say("AutoExport613");
  else if (BossHuntManager::entryLevel(*map) <= myLevel()) openBoss(way, way.targets[0]);
  else sayLevelTooLow();
}
void openThisDemonBoss(const Way& way) { openThisBossIn(way, DemonData); }
void openThisLimitedBoss(const Way& way) { openThisBossIn(way, DemonLimitData); }
// No table is at hand here, so the boss's own level decides instead of the map's entry level.
void openThisBoss(const Way& way) {
  if (bossLevel(way.targets[0]) <= myLevel()) openBoss(way, way.targets[0]);
  else sayLevelTooLow();
}
void openThisWorldBoss(const Way& way) {
  way.leave();
  BossHuntManager::openWorldBosses(way.targets[0].map, way.back);
}

const SpecialTarget ways[]{
    {3, openHighestDemonBoss}, {4, openHighestDungeon},     {5, openHighestVipBoss},
    {6, openHighestWorldBoss}, {7, openHighestLimitedBoss}, {8, openThisDemonBoss},
    {9, openThisBoss},         {10, openThisLimitedBoss},   {11, openThisWorldBoss},
};

}  // namespace
}  // namespace layer
