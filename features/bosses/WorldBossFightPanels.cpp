/*
 * Shows the world boss's damage ranking during the fight and the result after it. Both panels
 * build their ranking with rankingOf, which is given a way to fetch the record, not the record
 * itself. RankPanel reads the shared worldBossRanks, while RewardPanel reads the copy that Show
 * stores. Both redraw on the changed event.
 */
#include "config/MapAi.h"
#include "core/timer.h"
#include "features/bosses/BossHuntManager.h"
#include "features/bosses/BossHuntManagerPrivate.h"
#include "features/teams/TeamManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/FightEndPanel.h"
#include "shared/gains/Gains.h"
#include "shared/player/Me.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/RankPage.h"

namespace layer {

using namespace BossHuntManager;
using ScriptCallHost::phrase;

namespace {

Ranker rankerOf(const msg::BossDamage& damage) {
  return {
      .rank = damage.m_rank,
      .playerId = damage.m_playerID,
      .name = damage.m_playerName,
      .values = {ScriptCallHost::GetNumberString(damage.m_damage)},
      .amount = double(damage.m_damage)};
}
// The ranking in a record of either message, with the player's own line.
template <class News>
RankPage::Definition rankingOf(News news, int64_t most) {
  // news is a callable that is asked again on each use, so the page follows the current record.
  return {
      .places =
          [=] {
            List<Ranker> places;
            for (const auto& damage : news().m_rank_list) places.push_back(rankerOf(damage));
            return places;
          },
      .mine =
          [=] {
            // The player's own line goes through rankerOf too, so that it is formatted like the
            // others; only rank, name and damage are filled in.
            return rankerOf(
                {.m_rank = news().m_my_rank,
                 .m_playerName = PlayerInfo::me().name,
                 .m_damage = news().m_my_damage});
          },
      .bars = true,
      .most = most,
      .medals = "Atlas03/03_oth_",
      .unranked = ""};
}

// Stands beside the fight: who has hurt the boss most, and once it is dead, when it comes back.
class RankPanel final : public PanelScript {
  Controls controls() override {
    // The countdown shows only while the boss is dead and time is left; at its end the panel
    // redraws, which lets this condition hide it.
    return {
        {"Dead", showsWhile([] { return worldBossRanks().m_is_dead && untilBack() > 0; }),
         countsDown("NewWorldBossRankPanel_Back", untilBack, Node::Timer::hours, &RankPanel::redraw)}};
  }
  void awake() override {
    // Moves under the team's battle area if there is one, and otherwise stays where it is.
    if (Node area = TeamManager::battleArea()) root().setParent(area);
  }
  void enable() override { redrawsOn(changed); }

  static double untilBack() {
    constexpr int64_t arrival = 15;
    // The boss is expected 15 seconds after the refresh time: with a refresh at 1000 and the clock
    // at 990, 25 are left. After that the result is negative.
    return double(worldBossRanks().m_refresh_time + arrival) - timer::time();
  }

  RankPage ranks_{*this, "Ranks", rankingOf(worldBossRanks, 10)};
};

// The end of the fight: the ranking, what the player got, and a button for a further reward without a fight.
class RewardPanel final : public FightEndPanel {
  Controls controls() override {
    return {
        {"Title", label("NewWorldBossRewardPanel_Title")},
        {"Gains", itemCells([this] { return gains(end_); })},
        {"Quick", showsWhile([] { return offersQuickReward(ofWorldBosses); })},
        {"Quick/Left",
         says([] { return phrase("NewWorldBossRewardPanel_Quick", runs(ofWorldBosses).quick); })},
        {"Quick/Btn_Quick", label("KSSY_Text1"),
         press([this] { takeQuickReward(ofWorldBosses, end_.m_map_id); })},
        {"Btn_Exit", label("TheOmenBossStatePanel_Leave"), quits(&RewardPanel::leave)},
        {"Time", showsWhile(&RewardPanel::leavesSoon),
         countsDown("Barlogs_Desc2", &RewardPanel::secondsLeft, Node::Timer::seconds, &RewardPanel::leave)},
    };
  }
  void enable() override {
    redrawsOn(changed);
    constexpr int64_t screensOfFight = 100;
    keep(covering(scene(), screensOfFight));
  }
  // Ties the panel to the map of a world boss.
  bool isThere() const override { return DungeonManager::map().ai == MapAi::worldBoss; }

  msg::GS2U_BossWorldResult end_;
  // The return type is a reference so that the record isn't copied on each call. The lambda holds
  // this, so it sees what Show stores later.
  RankPage ranks_{*this, "Ranks", rankingOf([this]() -> const auto& { return end_; }, 100)};

 public:
  void Show(const msg::GS2U_BossWorldResult& end) {
    // The gains, the quick reward's map and the ranking are read from this copy, so it is set
    // before the countdown to leaving starts.
    end_ = end;
    leaveIn(double(ScriptCallHost::GetGlobalSetupParam("Common_QuitTime", 60)));
  }
};

}  // namespace

SCREEN(WorldBossRankPanel, RankPanel)
SCREEN(WorldBossRewardPanel, RewardPanel)

}  // namespace layer
