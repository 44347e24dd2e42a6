/*
 * Reads from the config tables what the border's bosses are like: place, level, score, curse and
 * times, and also which rewards to show. The place, level and delay come from the one border row,
 * while score and curse come from rows keyed by boss and map together. A lookup that finds nothing
 * falls back to an empty row, so callers need no check of their own.
 */
#include "config/columns.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "features/wars/border/BorderInvasionManager.h"
#include "host/Texts.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/CommonUI/Cells.h"

// The bosses that guard a border.
namespace layer::BorderInvasionManager {
namespace {

const BorderBattleBaseRow& border() { return BorderBattleBaseData.Get(borderMapId).orEmpty(); }
LookupResult<BorderMonsterRow> monster(int64_t boss) { return BorderMonsterData.Get(key(boss, borderMapId)); }

}  // namespace

// Joins two columns by place: Monster pairs it with a boss, MonsterBorn with a position and
// rotation. A boss without a position stays in the list and keeps Guard's defaults.
List<Guard> guards() {
  List<Guard> all;
  for (const auto& [place, boss] : rowsOf<2>(border().Monster)) {
    Guard guard{.boss = boss, .place = place};
    // The place number shares its entry with coordinates, so it is rounded before it is compared
    // with a whole number.
    for (const auto& [number, x, z, rotation] : rowsOf<4>(border().MonsterBorn))
      if (math::round(number) == place) {
        guard.x = x;
        guard.z = z;
        guard.rotation = rotation;
      }
    all.push_back(guard);
  }
  return all;
}

// Finds the entry whose first cell is the place and hands its index on; 0 means that no entry
// fits.
int64_t guardLevel(int64_t place) {
  const auto& all = border().MonsterAttr;
  for (int64_t i = 0; i < all.size(); ++i)
    if (!all[i].empty() && all[i][0] == place) return MonsterInfo::levelOf(all, i);
  return 0;
}

// The first cell picks the form: 1 shows the third cell as it is, 2 shows the second as hundredths
// of a percent, so 1500 reads 15%.
std::string guardScore(int64_t boss) {
  enum Kind : int64_t { fixed = 1, share };
  const auto& score = monster(boss).orEmpty().Integral;
  if (score.size() > 2 && score[0] == fixed) return str(score[2]);
  if (score.size() > 1 && score[0] == share) return str(score[1] / 100, '%');
  print(str("GetGuardBossScore is nil!monsterId:  ", boss));
  return "0";
}

// The value is the second cell of the first entry, or 0 if that is missing.
int64_t guardCurse(int64_t boss) {
  const auto& curse = monster(boss).orEmpty().CursedValue;
  return curse.empty() || curse[0].size() < 2 ? 0 : curse[0][1];
}

int64_t guardDelay() { return border().InitialTime; }
int64_t collectingDelay() { return BorderCollBaseData.Get(borderMapId).orEmpty().InitialTime; }
// Adds the delay to each battle's start: 72000 (20:00) with a delay of 300 seconds reads 20:05.
std::string guardTimes() {
  std::string all;
  for (const auto& battle : hours(battles))
    all +=
        str(all.empty() ? "" : ScriptCallHost::phrase("、"),
            timer::hoursMinutes(double(battle.start + guardDelay())));
  return all;
}

List<ItemCellData> shownRewards(int64_t season, List<List<int64_t>> BorderRewardShowRow::* column) {
  int64_t level = 0;
  // Picks the highest level not above the world's: with rows for 100 and 200, a world at 150 uses
  // 100.
  for (const auto& row : BorderRewardShowData.rows())
    if (row.WorldLv <= ServerValueManager::info().worldLevel) level = std::max(level, row.WorldLv);
  auto rewards = CommonUI::rewards(BorderRewardShowData.Get(key(level, season)).orEmpty().*column);
  // The list tells which items there are, not how many.
  for (auto& reward : rewards) reward.m_itemNum = 0;
  return rewards;
}

void askGuards() { send(msg::U2GS_ServerBossSummaryInfo{}); }

}  // namespace layer::BorderInvasionManager
