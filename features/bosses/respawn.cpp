/*
 * Sorts a map into its kind of hunt and works out from the server's times of death when each boss
 * stands again. bossMap() finds the map's kind, its family and, for some kinds, its table row; the
 * functions for levels, tiers and times start from that. statesOf() shortens the usual time by
 * activityFactor(), then by hunterFactor(), but not below the row's least time. Two states feed
 * it: the hunter counts, which a message replaces family by family, and the activity factors,
 * which are rebuilt on the next use after the activities change.
 */
#include "config/MapAi.h"
#include "config/columns.h"
#include "core/EventHandler.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "features/bosses/BossHuntManager.h"
#include "features/bosses/BossHuntManagerPrivate.h"
#include "features/promotions/PromotionCenterManager.h"
#include "features/wars/border/BorderInvasionManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "schema/HolyWarRelicsManager.h"
#include "schema/Host.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/player/Me.h"
#include "shared/player/VipManager.h"

// Which kind of hunt a map belongs to, how strong its bosses are, and when they come back.
namespace layer::BossHuntManager {
namespace {

// Maps whose hunters the server counts together, by its numbers. A setup of each family tells how much sooner
// its bosses come back the more hunters there were.
enum MapFamily : int64_t {
  demons = 1,
  demonsAcross,
  nest,
  cursedLand,
  island,
  islandAcross,
  relics = 9,
  worldBosses,
  starryRuins
};
std::string_view setupOf(int64_t mapFamily) {
  switch (mapFamily) {
    case demons: return "BOSS_ResuTime_Demon1";
    case demonsAcross: return "BOSS_ResuTime_Demon3";
    case nest: return "BOSS_ResuTime_Demon2";
    case cursedLand: return "BOSS_ResuTime_DemonLimit";
    case island: return "BOSS_ResuTime_PantheonIsland1";
    case relics: return "BOSS_ResuTime_HolyWarRelic";
    case worldBosses: return "BOSS_ResuTime_WildBoss";
    case islandAcross:
    case starryRuins: return "BOSS_ResuTime_PantheonIsland2";
    default: return {};
  }
}

constexpr int64_t whole = 10000;  // factors are in 1/10000

struct Hunters {
  int64_t yesterday = 0, before = 0;
};
AccountState<std::map<int64_t, Hunters>> hunters;  // by MapFamily

void GS2U_DemonJoinNumPush(const msg::GS2U_DemonJoinNumPush& news) {
  // Both counts of a family named in the message are replaced; a family left out keeps its earlier
  // ones.
  for (const auto& kind : news.m_infoList) (*hunters)[kind.m_type] = {kind.m_zday_num, kind.m_qday_num};
  eventHub::emit(changed);
}
const Handlers handlers{GS2U_DemonJoinNumPush};

// Activities that bring bosses back sooner while they run. Place 0 stands for all bosses of the map. If
// several apply, the last one counts.
struct Sooner {
  struct Factor {
    int64_t from = 0, until = 0, place = 0, per = whole;
  };
  bool known = false;                              // `factors` fits the activities as they are now
  std::map<int64_t, std::vector<Factor>> factors;  // by map
};
AccountState<Sooner> sooner;
// The event only marks the factors as stale. activityFactor() rebuilds them when it is next asked,
// so several changes in a row cost one rebuild.
const EventHandler activities{PromotionCenterManager::changed, [] { sooner->known = false; }};

int64_t activityFactor(const BossMap& map, int64_t mapId, int64_t place) {
  if (map.kind == DemonMapsAcross) return whole;
  // exchange() reads the flag and sets it in one step, so only the first call after a change
  // rebuilds the factors.
  if (!std::exchange(sooner->known, true)) {
    sooner->factors.clear();
    constexpr int64_t kind = 8;  // activities of this kind bring bosses back sooner
    // The times are copied along with each factor, so the start or end of an activity needs no
    // rebuild: the loop below compares them with the clock.
    for (int64_t id : PromotionCenterManager::activityIdsOfType(kind))
      if (auto activity = PromotionCenterManager::activity(id);
          activity && !activity->m_timeResetList.empty())
        for (const auto& boss : activity->m_timeResetList[0].m_reset_list)
          sooner->factors[boss.m_mapDataID].push_back(
              {activity->m_startTime, activity->m_endTime, boss.m_bossIndex, boss.m_resetPer});
  }
  int64_t factor = whole;
  const double now = timer::time();
  // The start belongs to the time span and the end doesn't: an activity from 1000 until 2000
  // applies at 1000 but no longer at 2000.
  if (auto found = lookUp(sooner->factors, mapId))
    for (const auto& speedUp : *found)
      if (double(speedUp.from) <= now && now < double(speedUp.until) &&
          (speedUp.place == 0 || speedUp.place == place))
        factor = speedUp.per;
  return factor;
}

// The part of the usual time after which a boss is back. The setup's rows: (least number of hunters, factor).
int64_t hunterFactor(int64_t mapFamily, int64_t count) {
  const std::string_view setup = setupOf(mapFamily);
  if (setup.empty()) return whole;  // the server doesn't count the hunters of that map
  int64_t factor = whole;
  // The rows must ascend by hunters, since the loop stops at the first row that asks for more than
  // came. With the rows (10, 9000) and (50, 8000), 5 hunters give 10000, 30 give 9000 and 50 give
  // 8000.
  for (const auto& [hunters, rowFactor] : rowsOf<2>(ScriptCallHost::GetGlobalSetupTextParam2(setup))) {
    if (hunters > count) break;
    factor = rowFactor;
  }
  return factor;
}

// `types` stands in the order of MapType, which counts from 1: type 2 takes the second entry. Any
// other type, such as the 0 of an empty MapType, yields a map with nothing but its row, from which
// levels and times can still be read.
BossMap mapOfType(int64_t type, const BossMapRow* row, std::initializer_list<BossMap> types) {
  if (type < 1 || type > std::ssize(types)) return {.row = row};
  BossMap map = types.begin()[type - 1];
  map.row = row;
  return map;
}
int64_t typeOf(const BossMapRow& row) { return row.MapType.empty() ? 0 : row.MapType[0]; }

// Searches by the place in the first column, because the index in MonsterAttr needn't equal the
// place. If the place isn't listed, levelOf() gets the index just past the end.
int64_t levelAt(const BossMapRow& row, int64_t place) {
  auto found = std::ranges::find_if(
      row.MonsterAttr, [=](const auto& attributes) { return !attributes.empty() && attributes[0] == place; });
  return MonsterInfo::levelOf(row.MonsterAttr, found - row.MonsterAttr.begin());
}
int64_t placeOf(const BossMapRow& row, int64_t bossId) {  // -1: the map doesn't have that boss
  for (const auto& [place, boss] : rowsOf<2>(row.BossBorn))
    if (boss == bossId) return place;
  return -1;
}

}  // namespace

// The tables are asked in turn and the first that fits decides. A map in DemonData that isn't an
// ordinary one goes on to the later tables, and a map in none of them is judged by its MapAi.
BossMap bossMap(int64_t mapId) {
  if (auto row = DemonData.Get(mapId); row && BorderInvasionManager::isOrdinaryMap(mapId))
    return mapOfType(
        typeOf(*row), &*row, {{DemonMaps, demons}, {DemonMapsAcross, demonsAcross}, {DemonNest, nest}});
  if (auto row = DemonLimitData.Get(mapId)) return {CursedLand, cursedLand, &*row};
  if (auto row = PantheonIslandData.Get(mapId))
    return mapOfType(typeOf(*row), &*row, {{PantheonIslands, island}, {PantheonIslandsAcross, islandAcross}});
  // From here on the results carry no row, so code that uses `row` must allow for its absence, as
  // levelOfBoss() and statesOf() do.
  if (HolyWarRelicData.Get(mapId)) return {HolyWarRelics, relics};
  if (WildBossNewData.Get(mapId)) return {WorldBoss, worldBosses};
  switch (MapsettingData.Get(mapId).orEmpty().MapAi) {
    case MapAi::personalBoss:
    case MapAi::personalBossUnrated: return {PersonalBossMaps};
    case MapAi::elementTrial: return {ElementTrial};
    case MapAi::starrySkyRuins: return {StarryRuins, starryRuins};
    default: return {};
  }
}

// Gives 0 if the map has no row or the row doesn't have the boss. Personal boss maps ignore bossId
// and take the first attributes of their dungeon.
int64_t levelOfBoss(int64_t mapId, int64_t bossId) {
  const BossMap map = bossMap(mapId);
  if (map.kind == PersonalBossMaps)
    return MonsterInfo::levelOf(DungeonBaseNewData.Get(mapId).orEmpty().MonsterAttr, 0);
  if (!map.row) return 0;
  const int64_t place = placeOf(*map.row, bossId);
  return place < 0 ? 0 : levelAt(*map.row, place);
}

// EBossLv runs parallel to BossBorn, so the boss's index there picks the tier, not its place
// number. An index beyond the end of EBossLv gives an empty text.
std::string tierText(int64_t mapId, int64_t bossId) {
  const BossMap map = bossMap(mapId);
  const BossMapRow& row = map.row.orEmpty();
  const auto boss = std::ranges::find_if(
      row.BossBorn, [=](const auto& born) { return born.size() > 1 && born[1] == bossId; });
  const int64_t place = boss - row.BossBorn.begin();
  return place < row.EBossLv.size() ? ScriptCallHost::phrase("Wing_text5", row.EBossLv[place]) : "";
}

List<MapBoss> statesOf(int64_t mapId, const List<msg::OmenBoss>& bosses) {
  List<MapBoss> states;
  const BossMap map = bossMap(mapId);
  const BossMapRow& row = map.row.orEmpty();
  const double midnight = timer::time() - static_cast<double>(timer::timeOfDay());
  const double usual = row.ResuTime.empty() ? 0 : static_cast<double>(row.ResuTime[0]);
  const double least = row.ResuTime.size() < 2 ? 0 : static_cast<double>(row.ResuTime[1]);
  // A family without news gets an entry of zeros here, so hunterFactor() then reckons with 0
  // hunters.
  const Hunters& came = (*hunters)[map.mapFamily];
  const int64_t now = hunterFactor(map.mapFamily, came.yesterday),
                before = hunterFactor(map.mapFamily, came.before);
  for (const msg::OmenBoss& boss : bosses) {
    const int64_t place = placeOf(row, boss.m_bossID);
    MapBoss& state = states.emplace_back(boss.m_bossID, place < 0 ? 0 : levelAt(row, place));
    if (boss.m_deadTime <= 0) continue;
    const double died = static_cast<double>(boss.m_deadTime);
    // The count of the day before a death decides. For a boss that died before midnight, that is
    // by now the older of the two counts; with the newer one its return would shift as the day
    // changes.
    const int64_t factor = died < midnight ? before : now;
    const double shorter = math::share(usual, activityFactor(map, mapId, place));
    // With a usual time of 3600, an activity factor of 5000 and a hunter factor of 8000, 3600
    // becomes 1800 and then 1440. A least time of 1500 would raise that to 1500.
    state.returnsAt = died + std::max(std::ceil(math::share(shorter, factor)), least);
  }
  return states;
}

// Takes the number from the first row of Entry without looking at its kind, so the caller must
// know whether it is a level or a VIP level. Without such a row it is 0.
int64_t entryLevel(const BossMapRow& map) {
  return map.Entry.empty() || map.Entry[0].size() < 2 ? 0 : map.Entry[0][1];
}

// Of several unmet rows of one kind the highest counts: a player of level 50 who faces rows for 60
// and 80 is told 80.
MissingLevels missingFor(const BossMapRow& map) {
  enum Kind { byLevel = 1, byVip = 4 };
  MissingLevels missing;
  for (const auto& [kind, least] : rowsOf<2>(map.Entry)) {
    if (kind == byLevel && PlayerInfo::myLevel() < least) missing.level = std::max(missing.level, least);
    if (kind == byVip && VipManager::levelInForce() < least) missing.vip = std::max(missing.vip, least);
  }
  return missing;
}

std::string stateText(const MapBoss& boss) {
  const double left = boss.returnsAt - timer::time();
  return left > 0 ? ScriptCallHost::phrase("Boss_BackIn", timer::hoursMinutesSeconds(std::floor(left)))
                  : ScriptCallHost::phrase("AutoExport398");
}

}  // namespace layer::BossHuntManager
