/*
 * Lists what the ashura ground awards, as bands for a RewardBands list. Everything comes from the
 * config tables, the current tier and the player's dragon tower floors; the server is not asked.
 * The bands function puts the winner first, then the table's last row, the points, and the
 * remaining places, whose bands bandOf extends with the tower rewards.
 */
#include "config/columns.h"
#include "config/lastReached.h"
#include "features/arenas/ashura/AshuraManagerPrivate.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/RewardBands.h"

namespace layer {

using namespace AshuraManager;
using ScriptCallHost::phrase;

namespace {

// Further rewards for players who have climbed the dragon tower, by tiers. If there is only one tier,
// everybody is in it.
Gains towerRewards(const AshuraRankRow& row) {
  auto tower = lastReached(row.Hierarchy, ServerValueManager::info().dragonTowerFloors);
  // These two cases override what lastReached found: no steps at all mean tier 0, and a single
  // step counts whatever floors the player has.
  if (row.Hierarchy.empty()) tower = 0;
  else if (row.Hierarchy.size() == 1) tower = row.Hierarchy[0][1];
  if (!tower) return {};

  using Column = AshuraRewardColumnRow;
  // The config has ten separate columns, so a column number is turned into a pointer to a member.
  // Numbers count from 1: 3 picks columns[2], which is AwardBoxTwo3.
  constexpr List<List<int64_t>> Column::* columns[] = {
      &Column::AwardBoxTwo1, &Column::AwardBoxTwo2, &Column::AwardBoxTwo3, &Column::AwardBoxTwo4,
      &Column::AwardBoxTwo5, &Column::AwardBoxTwo6, &Column::AwardBoxTwo7, &Column::AwardBoxTwo8,
      &Column::AwardBoxTwo9, &Column::AwardBoxTwo10};
  for (const auto& [ofTower, id, column] : rowsOf<3>(row.AwardBoxTwo)) {
    // The first row for the player's tower tier decides. If its reward row is missing or its
    // column is outside 1 to 10, the result is empty and later rows are not tried.
    if (ofTower != *tower) continue;
    const auto rewards = AshuraRewardColumnData.Get(id);
    if (!rewards || column < 1 || column > std::ssize(columns)) return {};
    return CommonUI::rewards((*rewards).*columns[column - 1], tier());
  }
  return {};
}

RewardBand bandOf(const AshuraRankRow& row) {
  // A band for places 4 to 10 reads "4-10"; where both ends are 1 it reads just "1".
  RewardBand band{
      .name = phrase("AutoExport1458"),
      .range = phrase(
          "XueSeDesc31", row.Param1 == row.Param2 ? str(row.Param1) : str(row.Param1, "-", row.Param2)),
      .rewards = CommonUI::rewards(row.AwardBoxNew, tier())};
  guarded([&] {
    for (auto& more : towerRewards(row)) band.rewards.push_back(std::move(more));
  });
  return band;
}

List<RewardBand> bands() {
  List<RewardBand> all{
      {.name = phrase("Ashura_Desc18"),
       .range = phrase("Ashura_Desc13"),
       .rewards = CommonUI::rewards(base().AwardFirstNew, tier())}};
  const auto& rows = AshuraRankData.rows();
  // The last row is no ordinary place. With 8 rows, places is 7: rows 0 to 6 get bands from
  // bandOf, and rows[7] gets the one just below. An empty table gives -1, which skips both.
  const int64_t places = std::ssize(rows) - 1;
  if (places >= 0 && !rows[places].AwardBoxNew.empty())
    all.push_back(
        {.name = phrase("Ashura_Desc19"),
         .range = phrase("Ashura_Desc14"),
         .rewards = CommonUI::rewards(rows[places].AwardBoxNew, tier())});
  RewardBand forPoints{.name = phrase("AutoExport1459"), .range = phrase("AutoExport1704")};
  for (const auto& [ofTier, item, count] : rowsOf<3>(base().ShowAward))
    if (ofTier == tier()) forPoints.rewards.push_back({.m_itemId = item, .m_itemNum = count});
  if (!base().ShowAward.empty()) all.push_back(forPoints);
  for (int64_t i = 0; i < places; ++i) all.push_back(bandOf(rows[i]));
  return all;
}

class RewardPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&RewardPanel::Close)},
        {"Title", label("MeleeNewDesc24")},
        {"Bands/List", arrows()}};
  }

  RewardBands bands_{*this, "Bands", bands};
};

}  // namespace

SCREEN(AshuraRewardPanel, RewardPanel)

}  // namespace layer
