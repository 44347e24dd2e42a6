/*
 * Shows two screens for the fights of couples: one ranks players from the server's reply, the
 * other lists the rewards of the ranks from the FightLoveBaseData table. The ranking sends its
 * request when it is enabled; the reply is kept in the panel, sorted, and shown by a redraw. The
 * reward list asks the server for nothing, since its rows come straight from the table.
 */
#include "schema/CoupleFightRankPanel.h"
#include "features/couples/fights/CoupleFightManager.h"
#include "host/Texts.h"
#include "schema/PlayerProfileManager.h"
#include "screens/PanelScript.h"
#include "shared/cells/Safe.h"
#include "shared/player/Me.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace CoupleFightManager;

namespace {

// The players with the most points this season.
class RankPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("LoverFight_Rank")},
        {"Btn_Quit", press(&RankPanel::Close)},
        {"Player", hidden()},
        {"List", copies(
                     "Player", [this] { return players_; },
                     [](Node row, const msg::Ranked& player) {
                       row.child("Rank").setText(player.m_rank);
                       row.child("Name").setText(Markup::safe(player.m_name));
                       row.child("Points").setText(player.m_value);
                       row.child("Mine").setActive(player.m_playerId == PlayerInfo::me().id);
                     })},
    };
  }
  void enable() override {
    // The handler is registered before the request goes out, so that the reply finds it.
    on(&RankPanel::GS2U_CoupleFightRankRet);
    send(msg::U2GS_CoupleFightRank{});
  }
  void GS2U_CoupleFightRankRet(const msg::GS2U_CoupleFightRankRet& reply) {
    players_ = reply.m_topPlayers;
    // The lowest rank number comes first, whatever order the server sent; players of equal rank
    // keep the server's order.
    std::ranges::stable_sort(players_, {}, &msg::Ranked::m_rank);
    redraw();
  }

  // Empty until the first reply, so the list starts without rows; each reply replaces it whole.
  List<msg::Ranked> players_;
};

// The rewards that each rank brings at the end of the season.
class RewardPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("LoverFight_Rewards")},
        {"Btn_Quit", press(&RewardPanel::Close)},
        {"Own", says([] { return ScriptCallHost::phrase("LoverFight_OwnRank", ownRank()); })},
        {"Rank", hidden()},
        {"List", copies(
                     "Rank", [] { return FightLoveBaseData.rows(); },
                     [](Node row, const FightLoveBaseRow& rank) {
                       row.child("Name").setText(rank.Name);
                       showItemCells(row.child("Awards"), CommonUI::rewards(rank.Award));
                     })},
    };
  }
};

}  // namespace

SCREEN(CoupleFightRankPanel, RankPanel)
SCREEN(CoupleFightRewardPanel, RewardPanel)

}  // namespace layer
