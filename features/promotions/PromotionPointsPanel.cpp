/*
 * Compares the player's points with the price of each reward and turns the result into rows that
 * are done, claimable or open. The same rewards() function serves the registered kind, the dot and
 * the page, so the three can't disagree about a reward's state. The page adds the items, a button
 * to claim and the current points.
 */
#include "features/promotions/ActivityPage.h"
#include "features/promotions/PromotionCenterManagerPrivate.h"
#include "host/Texts.h"

namespace layer {

using namespace PromotionCenterManager;
using ScriptCallHost::phrase;
using Row = ActivityKind::Row;

// Players earn points while the activity runs. Each reward can be taken once by whoever has enough of them.
namespace {

// Only the first entry counts; a player without entries has 0 points.
int64_t pointsOf(const Player& player) {
  return player.m_commit_list.empty() ? 0 : player.m_commit_list[0].m_curNum;
}
// A reward without conditions costs 0, so it can be claimed even with 0 points.
int64_t priceOf(const msg::ActivityEntry& reward) {
  return reward.m_condition_list.empty() ? 0 : reward.m_condition_list[0].m_targetNum;
}

// The rows follow the order of m_cid_list, while Row::index is the place in m_activityList, which
// lines() uses to find the reward again. An id without an entry there gives no row.
List<Row> rewards(const Activity& activity, const Player& player) {
  List<Row> rows;
  if (activity.m_resPoint_list.empty()) return rows;
  for (int64_t id : activity.m_resPoint_list[0].m_cid_list)
    for (int64_t i = 0; i < activity.m_activityList.size(); ++i) {
      const auto& reward = activity.m_activityList[i];
      if (reward.m_id != id) continue;
      // Being claimed is tested first, so a reward that was taken stays done whatever the points
      // are now.
      if (timesClaimed(player, id)) rows.push_back({Row::done, i});
      else rows.push_back({priceOf(reward) <= pointsOf(player) ? Row::claimable : Row::open, i});
    }
  return rows;
}
ActivityKind::Dot dot(const Activity& activity, const Player& player) {
  if (!player.m_id) return {};  // the server hasn't told of the points
  const List<Row> rows = rewards(activity, player);
  return {.red = std::ranges::find(rows, Row::claimable, &Row::state) != rows.end(), .orNew = false};
}

class Panel final : public ActivityPage {
  List<Line> lines() override {
    List<Line> lines;
    for (const Row& row : rewards(activity(), player())) {
      const auto& reward = activity().m_activityList[row.index];
      lines.push_back(
          {.text = phrase("PromotionScore_Price", priceOf(reward)),
           .items = cellsOf(reward),
           .button = takeButton(
               row.state == Row::claimable, row.state == Row::done,
               actionCallback(Action::claim, reward.m_id))});
    }
    return lines;
  }
  Controls others() override {
    return {{"Points", says([this] { return phrase("PromotionScore_Points", pointsOf(player())); })}};
  }
};

constexpr Screen<int64_t> PromotionPointsPanel = pageCard("ui/PromotionNew/PromotionNew_ExchangeScore");
const ActivityKind kind{{.type = 112, .rows = rewards, .dot = dot, .page = &PromotionPointsPanel}};

}  // namespace

SCREEN(PromotionPointsPanel, Panel)

}  // namespace layer
