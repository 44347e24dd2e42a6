/*
 * Hunts bosses on the treasure map one by one: choose the nearest, walk to it, and choose again
 * when it is gone. The server's boss list drives this, and isToldBosses keeps an empty list that
 * hasn't been told yet apart from one that is truly empty. In the second case hasSeenNone closes
 * the job for the day and the player leaves. Ways in and out go through the shared MapActivity.
 */
#include <cmath>

#include "config/MapAi.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "features/assistant/jobs/MapActivity.h"
#include "features/wars/border/BorderInvasionManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "host/Walking.h"
#include "schema/DungeonManager.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/player/ServerValueManager.h"

namespace layer {

using namespace JobRunner;
using namespace BorderInvasionManager;
using ScriptCallHost::GetGlobalSetupTextParam2;

// The treasure snatch: from one boss to the next, until there is none.
namespace {

// These share one number with the steps of MapActivity, which play() passes on by default, so the
// two sets must not overlap.
enum Step : int64_t { chooses = 10, hunting, left };
using Boss = msg::TreasureBosses::Boss_list;

AccountState<int64_t> target;
DayState<bool> hasSeenNone;   // there was no boss: another entry today would be wasted
MapState<bool> isToldBosses;  // the server has told them, though there may be none
void GS2U_DemonsBorderBossListSync(const msg::GS2U_DemonsBorderBossListSync&) { *isToldBosses = true; }
const Handlers handlers{GS2U_DemonsBorderBossListSync};

double distance(const Boss& boss) {
  const auto here = LocalPlayer::place();
  // The map's y is the z of the player's place. From x 10, z 0 to a boss at 13, 4 it is 5, which
  // is within the 10 that play() calls near.
  return std::hypot(boss.m_x - here.x, boss.m_y - here.z);
}
const Boss* nearestBoss() {
  const Boss* best = nullptr;
  for (const Boss& boss : treasureBosses())
    if (boss.m_is_born && (!best || distance(boss) < distance(*best))) best = &boss;
  return best;
}
const Boss* huntedBoss() {
  // Looked up by id at every step, as the list may have changed since the choice. Null means that
  // the boss is gone or no longer born.
  for (const Boss& boss : treasureBosses())
    if (boss.m_is_born && boss.m_boss_id == *target) return &boss;
  return nullptr;
}

constexpr MapActivity snatch{treasureMapId, [] { send(msg::U2GS_EnterDemonsBorder{}); }};
int64_t play(int64_t at) {
  constexpr double near = 10;
  switch (at) {
    case MapActivity::there: rest(5); return chooses;
    case chooses:
      if (!rested()) return at;
      // Without this, a list that hasn't arrived would look like "no boss" and waste the day's
      // entry.
      if (!*isToldBosses) return onceThere(false, hunting);
      if (const Boss* boss = nearestBoss()) {
        *target = boss->m_boss_id;
        return hunting;
      }
      *hasSeenNone = true;
      send(msg::U2GS_ExitDemonsBorder{});
      rest(5);
      return left;
    case hunting:
      if (const Boss* boss = huntedBoss()) {
        // Walks only while farther than 10 away, so as not to disturb a fight that has begun.
        if (distance(*boss) > near) LocalPlayer::MoveTo({boss->m_x, boss->m_y});
        return inCity() ? int64_t{AssistantJob::done} : at;
      }
      rest(2);
      return chooses;
    case left: return rested() ? int64_t{MapActivity::leaves} : at;
    default: return snatch.step(at);
  }
}

List<Target> targets() {
  List<Target> all;
  for (const auto& boss : GetGlobalSetupTextParam2("Xiaozhushou_duobao"))
    if (!boss.empty())
      all.push_back(
          {.id = boss[0],
           .text = ScriptCallHost::phrase(
               "{0}Lv:{1}", MonsterInfo::nameOf(boss[0]), ServerValueManager::info().worldLevel)});
  return all;
}

const AssistantJob job{
    {.id = 24,
     .able = [] { return isSnatchRed() && !*hasSeenNone ? AssistantJob::yes : AssistantJob::no; },
     .step = play,
     .resumes = {.mapAi = MapAi::borderTreasure, .step = MapActivity::there, .onlyChosen = true},
     .done = [] { return treasureEntriesLeft() ? AssistantJob::no : AssistantJob::yes; },
     .targets = targets,
     .playsAll = true}};

}  // namespace
}  // namespace layer
