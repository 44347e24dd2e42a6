/*
 * Looks up in the configuration tables what the trial gives, both for the list of all rewards and
 * for the single stages of damage. inBand() first narrows a table to the rows for this server type
 * and level, and the other functions then turn those rows into a Reward or search them for a
 * stage. No result is stored, so each call follows the info() and level of the moment.
 */
#include "config/columns.h"
#include "features/activities/demon/FlameDemonManager/FlameDemonManager.h"
#include "host/Texts.h"
#include "shared/player/forMe.h"
#include "shared/screens/CommonUI/Cells.h"

namespace layer {

using ScriptCallHost::phrase;

namespace FlameDemonManager {
namespace {

// The rows that hold at a level: of all rows for this type of server, those with the highest value in the
// column `band` that the level reaches.
template <class Row>
std::vector<const Row*> inBand(const List<Row>& rows, int64_t Row::* band, int64_t level) {
  std::vector<const Row*> found;
  for (const Row& row : rows) {
    if (row.ServerType != info().m_server_type || row.*band > level) continue;
    // found holds rows of one band only, so its first stands for all; a higher band clears it.
    // With bands 1, 50 and 100 and level 80, the rows of 50 remain, in table order. The pointers
    // lead into rows, which must outlive them.
    if (!found.empty() && row.*band < found[0]->*band) continue;
    if (!found.empty() && row.*band > found[0]->*band) found.clear();
    found.push_back(&row);
  }
  return found;
}
auto stages(int64_t level) {
  return inBand(YanMoStageAwardData.rows(), &YanMoStageAwardRow::PersonLevel, level);
}

// Tables list equipment as (career, item, quality, stars, bound), and what is in boxes or goes to the guild's
// auction as (career, item, bound).
void addPieces(Gains& gains, const List<List<int64_t>>& rows) {
  for (const auto& row : rows)
    guarded([&] {
      const auto [career, item, quality, stars, isBound] = columns<5>(row);
      if (isForMe(career))
        gains.push_back({.m_itemId = item, .m_bind = isBound, .quality = quality, .m_star = stars});
    });
}
void addItems(Gains& gains, const List<List<int64_t>>& rows) {
  for (const auto& row : rows)
    guarded([&] {
      const auto [career, item, isBound] = columns<3>(row);
      if (isForMe(career)) gains.push_back({.m_itemId = item, .m_bind = isBound});
    });
}

Reward rewardOfPlaces(const YanMoRankAwardRow& row) {
  constexpr int64_t boxes = 3;
  const std::string places =
      row.RankMin == row.RankMax ? str(row.RankMin) : str(row.RankMin, "-", row.RankMax);
  Reward reward{.whatFor = phrase("Yanmo_Place", places), .items = CommonUI::rewards(row.YanMoRankAward)};
  addPieces(reward.items, row.EquipShow);
  // Rows that begin at place 1, 2 or 3 have a box; one for places 4 to 10 keeps box 0.
  if (row.RankMin <= boxes) {
    reward.box = row.RankMin;
    addItems(reward.items, row.BoxShow);
  }
  addItems(reward.auctioned, row.AuctShow);
  return reward;
}

}  // namespace

List<Reward> allRewards() {
  const int64_t level = info().m_worldLevel;
  List<Reward> all;
  for (auto row : inBand(YanMoRankAwardData.rows(), &YanMoRankAwardRow::WorldLevel, level))
    all.push_back(rewardOfPlaces(*row));

  enum AwardType { kill = 1, luck };
  const auto prizes = inBand(YanMoKLAwardData.rows(), &YanMoKLAwardRow::WorldLevel, level);
  auto add = [&](AwardType type, std::string_view key) {
    for (auto row : prizes)
      if (row->AwardType == type)
        all.push_back({.whatFor = phrase(key), .items = CommonUI::rewards(row->YanMoKLAward)});
  };
  // The order of these calls is the order of the list: places, last blow, stages, luck.
  add(kill, "Yanmo_LastBlow");
  for (auto row : stages(level))
    all.push_back(
        {.whatFor = phrase("Yanmo_Damage", ScriptCallHost::GetNumberString(row->StageDamage)),
         .items = CommonUI::rewards(row->YanMoStageAward)});
  add(luck, "Yanmo_Luck");
  return all;
}

std::optional<int64_t> nextStage(int64_t level, int64_t damage) {
  // Takes the first match, so the table must list the stages by rising damage. With stages at 1000
  // and 5000, a damage of exactly 1000 gives 5000, and 5000 gives no value.
  for (auto row : stages(level))
    if (row->StageDamage > damage) return row->StageDamage;
  return {};
}
LookupResult<YanMoStageAwardRow> stageOf(int64_t level, int64_t stage) {
  for (auto row : stages(level))
    if (row->Stage == stage) return row;
  return {};
}

}  // namespace FlameDemonManager
}  // namespace layer
