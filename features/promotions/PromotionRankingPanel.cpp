/*
 * Shows a ranking through a RankPage that gets the places and the player's own row from callbacks.
 * There are two ways in: the registered kind for activities, and hub guests for rankings without
 * an activity. Both open the same page, which needs just the ranking's id.
 */
#include "features/promotions/ActivityPage.h"
#include "features/promotions/PromotionCenterManagerPrivate.h"
#include "host/Texts.h"
#include "shared/player/Me.h"
#include "shared/screens/RankPage.h"

namespace layer {

using namespace PromotionCenterManager;

namespace {

// The players who are ahead in an activity that ranks them.
class Panel final : public ActivityPage {
  // Empty because ranks_ shows the places instead.
  List<Line> lines() override { return {}; }

  List<Ranker> places() const {
    List<Ranker> places;
    for (const auto& player : ranking(id()).orEmpty().m_rank_list)
      places.push_back(
          {.rank = player.m_rank,
           .playerId = player.m_player_id,
           .name = player.m_name,
           .values = {ScriptCallHost::GetNumberString(player.m_value)}});
    return places;
  }
  // Rank and value come from fields of their own, so this row doesn't depend on the player being
  // among the listed places.
  Ranker myself() const {
    const msg::TopActivity& activity = ranking(id()).orEmpty();
    return {
        .rank = activity.m_my_rank,
        .name = PlayerInfo::me().name,
        .values = {ScriptCallHost::GetNumberString(activity.m_my_value)}};
  }

  RankPage ranks_{
      *this, "Ranks", {.places = [this] { return places(); }, .mine = [this] { return myself(); }}};
};

const ActivityKind kind{{.type = 102, .page = &PromotionRankingPanel}};

// Rankings whose id no activity has: they get an entry in the hub, too.
const PromotionHubGuests others{[] {
  List<PromotionHubEntry> entries;
  if (!gate.isOpen()) return entries;
  // Rankings that do have an activity are skipped, as they would otherwise be in the hub twice.
  for (const msg::TopActivity& ranking : rankings())
    if (!activity(ranking.m_id))
      entries.push_back(
          {.id = ranking.m_id,
           .group = ranking.m_teamType,
           .title = ScriptCallHost::phrase("PromotionNew_Rank_Tab"),
           .page = &PromotionRankingPanel,
           .hasButton = false});
  return entries;
}};

}  // namespace

SCREEN(PromotionRankingPanel, Panel)

}  // namespace layer
