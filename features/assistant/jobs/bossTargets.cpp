/*
 * Builds the lists of bosses to choose from by walking the config tables and keeping the maps that
 * are open and within the player's reach. Demons, islands and cursed maps share addBosses, which
 * turns one map into several targets; world and solo bosses make one target per row themselves.
 * Each list is built anew on every call, so it follows the player's current level. Apart from the
 * lists, aimAt turns the player to a monster unless its name is already shown as the target.
 */
#include "features/assistant/jobs/bossTargets.h"

#include <algorithm>

#include "features/bosses/bossEntries.h"
#include "features/wars/border/BorderInvasionManager.h"
#include "host/Screens.h"
#include "host/Texts.h"
#include "host/Walking.h"
#include "schema/DungeonManager.h"
#include "schema/Host.h"
#include "shared/activities/WorldServer.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/player/Me.h"

namespace layer {

using ScriptCallHost::phrase;
using namespace BossHuntManager;

namespace {

using Target = AssistantJob::Target;

enum class Detail { plain, withServer };
std::string lineOf(const Target& boss, int64_t monster, int64_t grade = 0, Detail detail = Detail::plain) {
  std::string line;
  if (detail == Detail::withServer)
    line = phrase(boss.isLocalServer ? "AssistantPlay_Text085" : "AssistantPlay_Text084");
  line += phrase("{0}Lv:{1}", MonsterInfo::nameOf(monster), phrase("Demon_BaseDesc1", boss.level));
  // A grade of 0 means none and leaves the line as it is.
  return grade ? str(line, ' ', phrase("Wing_text5", grade)) : line;
}

enum MapType : int64_t { ofOwnServer = 1, ofAllServers };
int64_t typeOf(const BossMapRow& map) { return map.MapType.empty() ? 0 : map.MapType[0]; }
int64_t levelFor(const BossMapRow& map) { return MapsettingData.Get(map.ID).orEmpty().Level_min; }
void addBosses(List<Target>& all, const BossMapRow& map, Detail detail) {
  const int64_t level = PlayerInfo::myLevel();
  for (int64_t i = 0; i < map.BossBorn.size(); ++i) {
    // The three lists run in parallel, but LvLimit and EBossLv may be shorter: a boss beyond their
    // end has no upper level and no grade. With a limit of 300, a player of level 300 still gets
    // the boss, one of level 301 doesn't.
    if (map.BossBorn[i].size() < 2 || (i < map.LvLimit.size() && level > map.LvLimit[i])) continue;
    const int64_t monster = map.BossBorn[i][1];
    Target boss{
        .id = monster,
        .mapId = map.ID,
        .level = levelOfBoss(map.ID, monster),
        .isLocalServer = typeOf(map) == ofOwnServer};
    // The text comes last, as lineOf reads the boss's level and server.
    boss.text = lineOf(boss, monster, i < map.EBossLv.size() ? map.EBossLv[i] : 0, detail);
    all.push_back(std::move(boss));
  }
}
List<Target> sorted(List<Target> all) {
  // False sorts before true, and the negated level puts the higher one first: level 200 across
  // servers, then 180 across servers, then 250 on the own server. Equal ones keep the table's
  // order.
  std::ranges::stable_sort(
      all, {}, [](const Target& boss) { return std::pair(boss.isLocalServer, -boss.level); });
  return all;
}

// The demons on all maps that the player's level allows. The table lists the maps of the own server first, by
// level, then those across servers: these follow once the own maps end, or ask for a higher level.
List<Target> demons(bool across) {
  List<Target> all;
  int64_t type = ofOwnServer, last = 0;
  const int64_t level = PlayerInfo::myLevel();
  for (const DemonRow& map : DemonData.rows()) {
    if (!BorderInvasionManager::isOrdinaryMap(map.ID)) continue;
    // This stands before the check of the type, so that the row which causes the change can itself
    // be taken.
    if (across && type == ofOwnServer && typeOf(map) == ofAllServers && last <= level) type = ofAllServers;
    if (map.OpenControl != 1 || typeOf(map) != type) continue;
    last = levelFor(map);
    if (last <= level) addBosses(all, map, Detail::withServer);
    else if (across && type == ofOwnServer) type = ofAllServers;
    else break;
  }
  return sorted(std::move(all));
}
// A mostType of 1 gives the own server's islands, 2 adds those across servers. Maps without a type
// count as 0 and are left out.
List<Target> islands(int64_t mostType) {
  List<Target> all;
  for (const PantheonIslandRow& map : PantheonIslandData.rows())
    if (map.OpenControl == 1 && typeOf(map) >= 1 && typeOf(map) <= mostType && !missingFor(map).any())
      addBosses(all, map, Detail::withServer);
  return sorted(std::move(all));
}

}  // namespace

void aimAt(int64_t monster) {
  constexpr std::string_view name = "Panel/bossUI/BossText";
  const UIScene shown = ScriptCallHost::OnlyFindActiveUIScene("TargetUIPanel");
  const bool hasTarget = shown && shown.hasChild(name) && shown.child(name).isActive();
  const std::string target = hasTarget ? shown.child(name).text() : "";
  // Names are compared, not ids, so another monster of the same name counts as the right target.
  if (target.empty() || target != MonsterInfo::nameOf(monster)) LocalPlayer::SetLocalMoveTarget(monster);
}

List<Target> ownDemons() { return demons(false); }
List<Target> allDemons() { return demons(true); }
List<Target> ownIslands() { return islands(ofOwnServer); }
List<Target> allIslands() { return islands(ofAllServers); }

List<Target> cursedBosses() {
  List<Target> all;
  for (const DemonLimitRow& map : DemonLimitData.rows()) {
    if (map.OpenControl != 1) continue;
    // Stopping here relies on rows that rise by level. Closed maps are skipped before, so they
    // can't end the walk early.
    if (levelFor(map) > PlayerInfo::myLevel()) break;
    addBosses(all, map, Detail::plain);
  }
  return all;
}

List<Target> worldBosses() {
  List<Target> all;
  for (const WildBossNewRow& map : WildBossNewData.rows()) {
    if (map.OpenControl != 1 || map.NeedLevel > PlayerInfo::myLevel() || map.BossrId.empty()) continue;
    // While no world server is open, bosses across servers count as local too.
    Target boss{
        .id = map.BossrId[0],
        .mapId = map.ID,
        .level = worldBossOn(map.ID).orEmpty().m_boss_lv,
        .isLocalServer = map.ServerType != ofAllServers || !WorldServerManager::isOpenWorldServer()};
    boss.text = lineOf(boss, boss.id, 0, Detail::withServer);
    all.push_back(std::move(boss));
  }
  std::ranges::stable_sort(all, std::greater(), &Target::level);
  return all;
}

List<Target> soloBosses() {
  List<Target> all;
  for (const DungeonBaseNewRow* dungeon : personalBosses()) {
    if (dungeon->MonsterShow.empty() || missingFor(*dungeon).any()) continue;
    // The dungeon's id stands for both boss and map; the monster shown only lends its name to the
    // text.
    Target boss{.id = dungeon->ID, .mapId = dungeon->ID, .level = levelOfBoss(dungeon->ID, 0)};
    boss.text = lineOf(boss, dungeon->MonsterShow[0]);
    all.push_back(std::move(boss));
  }
  std::ranges::stable_sort(all, std::greater(), &Target::level);
  return all;
}

}  // namespace layer
