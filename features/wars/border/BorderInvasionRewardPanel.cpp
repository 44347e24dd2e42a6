#include "core/timer.h"
#include "features/achievements/PlayerTitleManager.h"
#include "features/wars/WorldServerManager.h"
#include "features/wars/border/BorderInvasionMainPanel.h"
#include "features/wars/border/seasonRows.h"
#include "features/wars/storm/StormCityManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/RankPage.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace BorderInvasionManager;
using ScriptCallHost::phrase;

namespace {

// A line on one of the tabs: who gets which rewards. If `medal` is set, it shows in place of `whom`.
struct Tier {
  std::string whom = {};
  int64_t medal = 0, title = 0;
  Gains items = {};
};

// The daily rewards by the server's rank. The more servers the group has, the more ranks are rewarded.
List<BorderDailyAwardRow> ranksWithRewards() {
  const auto& rows = BorderDailyAwardData.rows();
  const int64_t group = lastUpTo(StormCityManager::borderCount(), rows, &BorderDailyAwardRow::NUM, 2);
  auto all = ofSeason(rows);
  erase_if(all, [=](const BorderDailyAwardRow& row) { return row.NUM != group; });
  return all;
}
List<Tier> byRank() {
  const auto rows = ranksWithRewards();
  List<Tier> tiers;
  for (int64_t i = 0; i < rows.size(); ++i) {
    const int64_t first = rows[i].Rank, next = i + 1 < rows.size() ? rows[i + 1].Rank : 0;
    Tier tier{.items = CommonUI::rewards(rows[i].DailyRankAward)};
    if (!next) tier.whom = phrase("SHJDText15", first);
    else if (next > first + 1) tier.whom = phrase("SHJDText16", first, next - 1);
    else if (first <= 3) tier.medal = first;
    else tier.whom = phrase("Barlogs_Desc45", first);
    tiers.push_back(std::move(tier));
  }
  return tiers;
}

// The daily rewards by the player's rank and merit. The last ones, with the rank 9999, only ask for merit.
List<Tier> byMerit() {
  constexpr int64_t anyRank = 9999;
  auto rows = ofSeason(BorderDailyAwardMData.rows());
  std::ranges::stable_sort(
      rows, {}, [](const BorderDailyAwardMRow& row) { return std::pair(row.Rank, -row.Mertial); });
  List<Tier> tiers;
  int64_t from = 1;  // the first rank of a row; rows for the same ranks ask for different merits
  for (int64_t i = 0; i < rows.size(); ++i) {
    const auto& row = rows[i];
    if (i > 0 && rows[i - 1].Rank < row.Rank) from = rows[i - 1].Rank + 1;
    tiers.push_back(
        {.whom = i == 0                ? phrase("BJRQText89", row.Mertial)
                 : row.Rank >= anyRank ? phrase("BJRQText91", row.Mertial)
                                       : phrase("BJRQText90", from, row.Rank, row.Mertial),
         .title = row.MertialTitle,
         .items = CommonUI::rewards(row.DailyMertialAward)});
  }
  return tiers;
}

// The rewards at the end of a season for those who have killed most players (type 1) or bosses (type 2).
List<Tier> byKills() {
  auto rows = ofSeason(BorderKillTitleData.rows());
  std::ranges::stable_sort(
      rows, {}, [](const BorderKillTitleRow& row) { return std::pair(row.Type, row.Rank); });
  List<Tier> tiers;
  for (const auto& row : rows)
    tiers.push_back(
        {.whom = row.Type == 1   ? phrase("BJRQText99", row.Rank)
                 : row.Type == 2 ? phrase("BJRQText100", row.Rank)
                                 : "",
         .title = row.TitleAward,
         .items = CommonUI::rewards(row.ItemAward)});
  return tiers;
}

// Today's reward, which the player claims here, and lists of all that a season brings.
class RewardPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&RewardPanel::Close)},
        {"Title", label("AutoExport1986")},
        {"Notice", showsWhile([this] { return tab() > 1; }),
         says([this] { return tab() == 2 ? phrase("BJRQText88") : phrase("BJRQText98", 3); })},
        {"Own", showsWhile([this] { return tab() == 1; })},
        {"Own/Title", label("BJRQText174")},
        {"Own/Rank", says(yesterdaysRank)},
        {"Own/Rule", label("BJRQText175")},
        {"Own/Rule/Text", label("BJRQText176")},
        {"Own/Award", label("BJRQText177")},
        {"Own/Award/Items", itemCells(reward, [this] { return wayBack(); })},
        {"Own/Btn_Claim", showsWhile([] { return isGiven() && dailyRewardWaits(); }), label("AwardItem_Get"),
         redPoint(true), press(claimDailyReward)},
        {"Own/Taken", showsWhile([] { return isGiven() && isDailyRewardTaken(); }), label("AwardItem_Geted")},
        {"List", rows(
                     [this] {
                       tiers_ = list_();
                       return tiers_.size();
                     },
                     &RewardPanel::draw)},
    };
  }
  void awake() override {
    tabs_.addTab({.name = phrase("BJRQText38"), .turned = showTiers(byRank), .redPoint = dailyRewardWaits});
    tabs_.addTab({.name = phrase("BJRQText39"), .turned = showTiers(byMerit)});
    tabs_.addTab({.name = phrase("BJRQText40"), .turned = showTiers(byKills)});
  }
  void enable() override {
    redrawsOn(changed);
    if (!tabs_.currentTab()) tabs_.switchTo(1);
  }

  int64_t tab() const { return tabs_.currentTab(); }
  Callback<bool> showTiers(List<Tier> (*tiers)()) {
    return [this, tiers](bool on) {
      if (!on) return;
      list_ = tiers;
      redraw();
    };
  }

  static Gains reward() {  // today's, for the rank that the server had yesterday
    Gains items;
    if (season().holds(timer::time()))
      for (const auto& row : ranksWithRewards())
        if (row.Rank <= yesterdaysRank()) items = CommonUI::rewards(row.DailyRankAward);
    return items;
  }
  static bool isGiven() { return !isFirstRewardHeldBack() && !reward().empty(); }

  void draw(Node row, int64_t index) {
    const Tier& tier = tiers_[index];
    showPlace(row, tier.medal, usualMedals, tier.whom);
    const Node title = row.child("PrizeTitle");
    title.setActive(tier.title > 0);
    if (tier.title > 0) PlayerTitleManager::createTitle(tier.title, title);
    showItemCells(row.child("Items"), tier.items, wayBack());
  }

  List<Tier> (*list_)() = byRank;
  List<Tier> tiers_;  // what list_ gave when it was drawn last
  TabStrip tabs_{*this, "Tabs", "List"};
};

// What the border invasion is, for whoever sees it for the first time.
class PreviewPanel final : public PanelScript {
  Controls controls() override {
    Controls all{
        {"Title", label("BJRQText4")}, {"Btn_Quit", label("Tiqin_text54"), quits([this] {
                                          Close();
                                          WorldServerManager::panel.turnTo(WorldServerManager::border);
                                        })}};
    for (int64_t block = 0; block < 4; ++block) {
      all.push_back({str("Title", block + 1), label(str("BJRQText", 5 + 2 * block))});
      all.push_back({str("Text", block + 1), label(str("BJRQText", 6 + 2 * block))});
    }
    return all;
  }
};

}  // namespace

SCREEN(BorderInvasionRewardPanel, RewardPanel)
SCREEN(BorderInvasionPreviewPanel, PreviewPanel)

}  // namespace layer
