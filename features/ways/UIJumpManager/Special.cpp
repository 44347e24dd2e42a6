/*
 * Turns a row of SpecialJumpData into a jump whose target depends on the player. SpecialJump reads
 * the row's type and targets into a Way, and the table of kinds gives the function that handles
 * this type. Some of these functions weigh all the targets against the player's level, others take
 * just the first one. A jump that is allowed ends in leadTo, which gets the caller's leave and
 * back callbacks.
 */
#include "core/Module.h"
#include "core/print.h"
#include "features/dungeons/story/EliteCopyManager.h"
#include "features/player/PlayerInfo.h"
#include "features/player/VipManager.h"
#include "features/ways/UIJumpManager.h"
#include "features/ways/UIJumpManager/Actions.h"
#include "host/Notices.h"
#include "schema/FBManager.h"
#include "schema/TheOmenManager.h"
#include "schema/UIJumpManager.h"
#include "shared/notices/CommonNotice.h"

// Jumps whose target is chosen when they are made.
namespace UIJumpManager {
namespace {

struct Target {
  int64_t map = 0, boss = 0;
};
struct Way {
  int64_t dungeonId = 0;  // that the caller chose
  List<Target> targets = {};
  Callback<> leave = {}, back = {};
};

int64_t myLevel() { return PlayerInfo::me().level; }
int64_t bossLevel(const Target& at) {
  return callFeature("TheOmenManager.GetBossLevel", {at.map, at.boss}).whole();
}

void openBoss(const Way& way, Target at) {
  leadTo("TheOmenManager.OpenTheOmenPanel", {at.map, at.boss, asValue(way.back)}, way.leave);
}
void levelTooLow() { CommonNotice::UpFloatText("等级不足"); }
void levelTooLowForIt() { ScriptCallHost::ShowFloatText("等级不足"); }

void storyDungeon(const Way& way) {
  leadTo("FBProg.MainLineChallageMode", {way.dungeonId, 1, asValue(way.back)}, way.leave);
}
void eliteDungeon(const Way& way) {
  constexpr int64_t elite = 7;
  if (!EliteCopyManager::CheckDungeonActive(way.dungeonId)) return print("功能暂未开放");
  // The jump below carries only the panel's number and the way back, so the dungeon has to be
  // selected beforehand.
  EliteCopyManager::SetCurrIndexByDungeonID(way.dungeonId);
  leadTo("AcquireManager.OpenAcquireMainPanel", {elite, asValue(way.back)}, way.leave);
}

// The target whose level is nearest to the player's. One above the player is nearer than any below.
std::optional<Target> nearest(const Way& way, auto& maps, int64_t entryLevel, bool above) {
  std::optional<Target> best;
  int64_t distance = 999;
  for (const Target& at : way.targets) {
    auto map = maps.Get(at.map);
    // The map's own entry condition comes first. The caller says what it is measured by: the
    // player's level, or the VIP level for vipBoss.
    if (!map || map->Entry[0][1] > entryLevel) continue;
    int64_t now = myLevel() - bossLevel(at);
    // The difference is signed and the smallest one wins. At level 50, bosses of 45, 48 and 52
    // give 5, 2 and -2: with above the one of 52 is chosen, without it the one of 48. On a tie the
    // earlier target stays.
    if (now >= distance || (now < 0 && !above)) continue;
    best = at;
    distance = now;
  }
  return best;
}
void demonBoss(const Way& way) {
  if (auto best = nearest(way, DemonData, myLevel(), true)) openBoss(way, *best);
  else levelTooLow();
}
void vipBoss(const Way& way) {
  if (auto best = nearest(way, DemonData, VipManager::GetVipLv(), false)) openBoss(way, *best);
  else CommonNotice::UpFloatText("VIP等级不足");
}
void limitedBoss(const Way& way) {
  if (auto best = nearest(way, DemonLimitData, myLevel(), true)) openBoss(way, *best);
  else levelTooLow();
}

void nearestDungeon(const Way& way) {
  Target best;
  int64_t distance = 999;
  for (const Target& at : way.targets) {
    auto dungeon = DungeonBaseNewData.Get(at.map);
    if (!dungeon) continue;
    int64_t now = myLevel() - dungeon->EntryCond[0][2];
    // Dungeons above the player's level are left out: with entry levels 30, 60 and 90, a player at
    // level 70 gets the one of 60.
    if (now < 0 || now >= distance) continue;
    best = {at.map, at.map};
    distance = now;
  }
  openBoss(way, best);
}
void highestWorldBoss(const Way& way) {
  // A map of 0 means that none was found. The level rises with each better row, so the order of
  // the targets matters only between equal levels, where the first stays.
  int64_t map = 0, level = 0;
  for (const Target& at : way.targets)
    if (auto row = WildBossNewData.Get(at.map);
        row && level < row->NeedLevel && row->NeedLevel <= myLevel()) {
      map = at.map;
      level = row->NeedLevel;
    }
  if (map) openBoss(way, {map});
  else levelTooLow();
}

// Tests the entry level of the map, not the level of the boss. A map without a row ends the jump
// with no notice.
void thisBossIn(const Way& way, auto& maps, void (*refuse)()) {
  auto map = maps.Get(way.targets[0].map);
  if (map && map->Entry[0][1] <= myLevel()) openBoss(way, way.targets[0]);
  else if (map) refuse();
}
void thisDemonBoss(const Way& way) { thisBossIn(way, DemonData, levelTooLowForIt); }
void thisLimitedBoss(const Way& way) { thisBossIn(way, DemonLimitData, levelTooLow); }
void thisBoss(const Way& way) {
  if (bossLevel(way.targets[0]) <= myLevel()) openBoss(way, way.targets[0]);
  else levelTooLowForIt();
}
void thisWorldBoss(const Way& way) {
  leadTo("TheOmenManager.OpenWorldBossPanelWithMapID", {way.targets[0].map, asValue(way.back)}, way.leave);
}

// By type, from 1. The first two go to the dungeon that the caller chose.
constexpr void (*kinds[])(const Way&) = {
    storyDungeon, eliteDungeon,  demonBoss, nearestDungeon,  vipBoss,       highestWorldBoss,
    limitedBoss,  thisDemonBoss, thisBoss,  thisLimitedBoss, thisWorldBoss,
};

}  // namespace

void SpecialJump(int64_t jumpId, int64_t dungeonId, Callback<> leave, Callback<> back) {
  auto jump = SpecialJumpData.Get(jumpId);
  // Types count from 1 and the table from 0, so type 3 runs kinds[2], which is demonBoss. A type
  // outside the table is ignored.
  if (!jump || jump->Type < 1 || jump->Type > std::ssize(kinds)) return;
  Way way{.dungeonId = dungeonId, .leave = std::move(leave), .back = std::move(back)};
  for (const auto& pair : jump->Parm) way.targets.push_back({pair[0], pair.size() > 1 ? pair[1] : 0});
  // The functions from type 3 on work on the targets, and some read targets[0] without a check of
  // their own.
  if (jump->Type > 2 && way.targets.empty()) return;
  kinds[jump->Type - 1](way);
}

}  // namespace UIJumpManager
