/*
 * Draws the screens of the guild defence: the battle panel on the map, the boss and reinforcement
 * panels that it opens, and the ranks, result and countdown after the end. Almost everything shown
 * is read from `GuildDefenceManager` at the time of drawing, and most panels redraw on its
 * `changed` event. Orders go back to the server through the manager or, for reinforcements,
 * through `pay`. After a fight the countdown is given the rank panel, from which a button leads on
 * to the result.
 */
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/arenas/GuildBattleExitPanel.h"
#include "features/guild/defence/GuildDefenceManager.h"
#include "host/GuildContests.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/RankPage.h"

namespace layer {

using namespace GuildDefenceManager;
using ScriptCallHost::phrase;

namespace {

// Both the running ranks and the final ones pass through here, in the order of the given list.
List<Ranker> rankers(const List<msg::DefenceRanked>& list) {
  List<Ranker> places;
  for (const auto& ranked : list)
    places.push_back(Ranker::ofDamage(ranked.m_rank, ranked.m_name, ranked.m_damage));
  return places;
}

// Tells how the defence goes, as long as the player is there.
class BattlePanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Time", showsWhile([this] { return secondsLeft() > 0; }),
         countsDown("GuardGuildBattleUI_Time", &BattlePanel::secondsLeft)},
        {"Waves", showsWhile([] { return waves().total > 0; }),
         says([] { return phrase("GuardGuildBattleUI_Waves", str(waves().now, "/", waves().total)); })},
        {"Kills", says([] { return phrase("GuardGuildBattleUI_Kills", currentDefence().m_kill_num); })},
        {"Exp", says([] { return phrase("GuardGuildBattleUI_Exp", currentDefence().m_exp); })},
        {"Buildings", copies("Buildings/Row", buildingsByMonster, &BattlePanel::drawBuilding)},
        {"Btn_Boss", says([] {
           return phrase(isBossCalled() ? "GuardGuildCallBossPanel_Called" : "GuardGuildCallBossPanel_Call");
         }),
         greyWhile(isBossCalled), press([] { GuildDefenceBossPanel.Open(); })},
        {"Btn_Reinforce", says([] {
           return phrase("GuardGuildBattleUI_Reinforce", str(totalReinforced(), "/", mostReinforced()));
         }),
         press([] { GuildDefenceReinforcePanel.Open(); })},
    };
  }
  void enable() override { redrawsOn(changed); }
  // Both panels are opened from this one and act on the same fight, so they must not stay behind
  // when it goes.
  void disable() override {
    GuildDefenceBossPanel.Close();
    GuildDefenceReinforcePanel.Close();
  }
  void secondUpdate() override {  // nobody tells when a building is hit
    const int64_t strength = buildingStrength();
    // `exchange` stores the new sum and hands back the old one, so the panel redraws only in
    // seconds when the sum has changed. As `strength_` starts at 0, the first sum above 0 also
    // causes a redraw.
    if (std::exchange(strength_, strength) != strength) redraw();
  }

  // Goes below zero once the end time has passed; the `Time` line is shown only while this is
  // above 0.
  double secondsLeft() { return double(currentDefence().m_ac_end_time) - timer::time(); }
  void drawBuilding(Node row, const std::pair<const int64_t, int64_t>& building) {
    // The pair holds the monster's id, which gives the name, and the id of the building on the
    // map, which gives its life.
    const auto& [monster, id64] = building;
    const int64_t most = ScriptCallHost::GetGuardGuildBuildMaxHP(id64);
    // A most of 0 draws an empty bar and avoids dividing by zero. A life of 300 out of 1200 fills
    // 0.25.
    row.child("Name").setText(MonsterInfo::nameOf(monster));
    row.child("Life").setFill(
        most > 0 ? double(ScriptCallHost::GetGuardGuildBuildHP(id64)) / double(most) : 0);
  }
  static int64_t buildingStrength() {
    int64_t strength = 0;
    for (const auto& [monster, id64] : buildingsByMonster())
      strength += ScriptCallHost::GetGuardGuildBuildHP(id64);
    return strength;
  }

  int64_t strength_ = 0;
  // The page gets functions rather than lists, so it can read the manager's ranks as they are at
  // each call. The player's name is added here because the kept ranks hold only the own place and
  // damage.
  RankPage ranks_{
      *this,
      "Ranks",
      {.places = [] { return rankers(ranks().list); },
       .mine = [] { return Ranker::ofDamage(ranks().rank, PlayerInfo::me().name, ranks().damage); }}};
};

// Lets officers call a boss that brings more experience. The guild's funds pay for it.
class BossPanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&BossPanel::Close)},
        {"Text", label("GuardGuildCallBossPanel_Text")},
        {"Price", itemCells([] {
           // The price is an item id followed by an amount. A shorter list means there is no price
           // to show, and the check keeps `price[1]` within bounds.
           const auto& price = GuildProtectData.Get(mapID).orEmpty().CallBoss_Consume;
           return price.size() > 1 ? List<ItemCellData>{{.m_itemId = price[0], .m_itemNum = price[1]}}
                                   : List<ItemCellData>{};
         })},
        {"Btn_Call", label("GuardGuildCallBossPanel_Call"), greyWhile([] { return !whyNoBoss().empty(); }),
         press([] {
           // Asked again at the press, because the funds or the fight may have changed since the
           // button was drawn. The reason is a phrase key, and an empty one means that the call
           // may go out.
           if (const auto reason = whyNoBoss(); !reason.empty()) say(reason);
           else callDefenceBoss();
         })},
    };
  }
  void enable() override { redrawsOn(changed); }
};

// Shows a row for each kind of reinforcement with its count and price. A press checks the limit,
// then passes the price and the order to `pay`.
class ReinforcePanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&ReinforcePanel::Close)},
        {"Title", label("GuardGuildReinforcePanel_Title")},
        {"Kinds", copies("Kinds/Row", &ReinforcePanel::reinforcementKinds, &ReinforcePanel::drawKind)},
    };
  }
  void enable() override { redrawsOn(changed); }

  // The manager keeps counters for just these three kinds. A fourth would also need a counter in
  // `reinforcementsDone` and in the sum below, and rows in the table.
  List<int64_t> reinforcementKinds() { return {1, 2, 3}; }
  void drawKind(Node row, int64_t kind) {
    const Reinforcement now = reinforcement(kind);
    row.child("Name").setText(phrase(str("GuardGuildReinforcePanel_Kind", kind)));
    row.child("Count").setText(str(now.done, "/", now.most));
    row.child("Price").setText(str(now.price, " ", PlayerInfo::currencyName(now.currency)));
    Node button = row.child("Btn_Reinforce");
    button.setText(phrase("GuardGuildReinforcePanel_Reinforce"));
    button.setGrey(now.done >= now.most);
    // The button keeps only the kind. `reinforce` looks up count and price anew, so a press does
    // not work with numbers from an older drawing.
    button.onPress([=] { reinforce(kind); });
  }
  static void reinforce(int64_t kind) {
    const Reinforcement now = reinforcement(kind);
    if (now.done >= now.most) return say("GuardGuildReinforcePanel_Most");
    // Nothing is sent at this point: the order goes along to `pay` with the price and the key of
    // the message for a player who is short. The value watched by `until` adds up all three
    // counters, so a step of any kind changes it: 2, 1 and 0 make 3, and one more step makes 4.
    auto order = [kind] {
      send(msg::U2GS_GuildGuardJiaGu{kind}, until([] {
             const auto& done = currentDefence();
             return math::sum(math::sum(done.m_jiagu_times1, done.m_jiagu_times2), done.m_jiagu_times3);
           }));
    };
    pay({now.currency, now.price}, "GuardGuildReinforcePanel_Short", order);
  }
};

// The ranks once the defence is over. The countdown beside them leads out of the map.
class EndPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&EndPanel::Close)},
        {"Title", label("GuardGuildSettlementRankPanel_Title")},
        {"Btn_Result", label("GuardGuildSettlementRankPanel_Result"), press([this] {
           Close();
           GuildDefenceResultPanel.Open();
         })},
    };
  }
  void enable() override { redrawsOn(changed); }

  // No `mine` is given here, as the final ranks are kept without a separate entry for the player.
  RankPage ranks_{*this, "Ranks", {.places = [] { return rankers(finalRanks()); }}};
};

// Unlike the other panels here it has no redraw on `changed`. It can do without, since the manager
// stores the result before it opens the countdown that leads here.
class ResultPanel final : public PanelScript {
  Controls controls() override {
    // Builds a text function from a phrase key and a field of the result. The inner function
    // outlives this call, so it copies both. The key is a view, which is fine for the literals
    // below but would dangle with a temporary string.
    auto gain = [](std::string_view key, int64_t msg::GS2U_GuildGuardResult::* exp) {
      return [=] { return phrase(key, result().*exp); };
    };
    using Result = msg::GS2U_GuildGuardResult;
    return {
        {"Btn_Quit", press(&ResultPanel::Close)},
        {"Result", says([] {
           return phrase(
               result().m_is_win ? "GuardGuildWinOrLosePanel_Won" : "GuardGuildWinOrLosePanel_Lost");
         })},
        {"Kills", says(gain("GuardGuildWinOrLosePanel_Kills", &Result::m_exp1))},
        {"Rank", says(gain("GuardGuildWinOrLosePanel_Rank", &Result::m_exp2))},
        {"Buildings", says(gain("GuardGuildWinOrLosePanel_Buildings", &Result::m_exp3))},
    };
  }
};

// The behaviour comes from the base class; only the panel to go with it and a text of two names
// are set here.
class CountdownPanel final : public GuildBattleExitPanel {
 public:
  CountdownPanel()
      : GuildBattleExitPanel(GuildDefenceEndPanel, "YanmoBattleEndPanel|GuardGuildWinOrLosePanel") {}
};

}  // namespace

// The classes above are local to this file, so other code opens and closes the panels through
// these names.
SCREEN(GuildDefenceBattlePanel, BattlePanel)
SCREEN(GuildDefenceBossPanel, BossPanel)
SCREEN(GuildDefenceReinforcePanel, ReinforcePanel)
SCREEN(GuildDefenceEndPanel, EndPanel)
SCREEN(GuildDefenceResultPanel, ResultPanel)
SCREEN(GuildDefenceCountdownPanel, CountdownPanel)

}  // namespace layer
