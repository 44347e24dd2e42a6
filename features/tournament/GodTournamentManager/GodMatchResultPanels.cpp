/*
 * Shows how a match ended, on two screens that open together: a backdrop with both fighters as
 * figures, and a panel in front with the outcome, the points or games, and the rewards. Both turn
 * the same settlement message into an Outcome, which decides who stands on the player's side. The
 * countdown and the quit button lead to endSettlement() in the manager, which also decides what
 * comes next.
 */
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/tournament/GodTournamentManager/GodTournamentManagerPrivate.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/tabs.h"
#include "shared/gains/Gains.h"
#include "shared/looks/PlayerLook.h"
#include "shared/models/FightersPage.h"
#include "shared/player/Me.h"
#include "shared/screens/Effect.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace GodTournamentManager;
using ScriptCallHost::phrase;

namespace {

using End = msg::GS2U_GodFightSettleAccounts;

// The outcome as the player sees it. For spectators the winner's side counts as their own.
struct Outcome {
  // These defaults also serve for a message with fewer than two players: nobody is named, and it
  // counts as a win that was only watched.
  msg::GodFought own = {}, rival = {};
  bool won = true, fought = false;
};
// Suppose players 7 and 9 fought and 7 won. Player 9 sees themselves as own, with won false; a
// spectator sees 7 as own, with won true. If the winner is neither of them, a spectator gets the
// first player as own.
Outcome outcomeOf(const End& end) {
  const auto& players = end.m_players;
  if (players.size() < 2) return {};
  const int64_t me = PlayerInfo::me().id;
  const bool fought = players[0].m_player_id == me || players[1].m_player_id == me;
  const int64_t own = players[1].m_player_id == (fought ? me : end.m_winner) ? 1 : 0;
  return {players[own], players[1 - own], !fought || end.m_winner == me, fought};
}

// Id 0 means that the place is empty, so no figure is made for it.
std::optional<Pattern> lookOf(const msg::GodFought& fighter) {
  return fighter.m_player_id ? std::optional(figure(fighter)) : std::nullopt;
}

// Both fighters as figures, behind the result.
class ResultBackdrop final : public PanelScript {
  std::array<FightersPage::Side, 2> sides_;
  // Reads sides_ through the function, so what Show() stores later is still seen. The page shows
  // no outcome of its own, as the Outcome node of the panel in front plays that effect.
  FightersPage fighters_{
      *this, "Fighters", [this] { return sides_; }, {.ofDefeat = "enemyPlayer/Light", .hasOutcome = false}};

 public:
  void Show(const End& end) {
    const Outcome outcome = outcomeOf(end);
    sides_ = {
        {{.look = lookOf(outcome.own), .lost = !outcome.won},
         {.look = lookOf(outcome.rival), .lost = outcome.won}}};
  }
};

// The result in figures and words: points for a match of the group rounds, games won for the
// final. Spectators see neither points nor rewards.
class Panel final : public PanelScript {
  Controls controls() override {
    // isFinal here asks for the round, while end_.m_isFinal tells whether the final has been
    // decided. If it hasn't, goesOn holds: the quit button is hidden and the countdown leads to
    // the next game.
    auto isMatch = [this] { return end_.m_round < Bracket::final; };
    auto isFinal = [this] { return end_.m_round >= Bracket::final; };
    auto goesOn = [this] { return end_.m_round >= Bracket::final && !end_.m_isFinal; };
    return {
        {"Title", says([this] { return phrase(outcome_.won ? "DWZD_Text32" : "DWZD_Text33"); })},
        {"Outcome", Trait{
                        .draw =
                            [this](Node place) {
                              effect_.keep(
                                  FightersPage::outcomeEffect(!outcome_.won), place, {}, fightChain + 3);
                            },
                        .hide = [this](Node) { effect_.end(); }}},
        {"Own/Name", says([this] { return nameOf(outcome_.own.m_name, outcome_.own.m_server_name); })},
        {"Own/ValueLabel", label("DWZD_Text40")},
        {"Own/Value", says([this] { return outcome_.own.m_battle_value; })},
        {"Rival/Name", says([this] { return nameOf(outcome_.rival.m_name, outcome_.rival.m_server_name); })},
        {"Rival/ValueLabel", label("DWZD_Text40")},
        {"Rival/Value", says([this] { return outcome_.rival.m_battle_value; })},

        {"Match", showsWhile([=, this] { return isMatch() && outcome_.fought; })},
        {"Match/Points", says([this] { return phrase("DWZD_Text38", outcome_.own.m_score + gained()); })},
        {"Match/Gained", says([this] { return str("+", gained()); })},
        {"Final", label("DWZD_Text31"), showsWhile(isFinal)},
        {"Final/Games", says([this] {
           // The first number is the winner's and the second the loser's, with 0 for a missing
           // one. The text puts the player's own first, so {2, 1} reads 2 and 1 after a win, but 1
           // and 2 after a defeat.
           const auto& games = end_.m_fight_score;
           const int64_t winner = games.empty() ? 0 : games[0], loser = games.size() < 2 ? 0 : games[1];
           return outcome_.won ? phrase("DWZD_Text39", winner, loser) : phrase("DWZD_Text39", loser, winner);
         })},
        {"Items", itemCells([this] { return rewards(); })},
        {"Btn_Quit", label("DWZD_Text30"), showsWhile([=] { return !goesOn(); }), quits(endSettlement)},
        {"Time", live(says([=] {
           // Whole seconds, rounded down: with 0.8 seconds left the text is already empty.
           const auto left = math::floor(settledUntil() - timer::time());
           return left > 0 ? phrase(goesOn() ? "DWZD_Text37" : "DWZD_Text36", left) : "";
         }))},
    };
  }
  void awake() override {  // whoever leaves one of them leaves both
    tabs::setHost(GodMatchResultBackdrop.name, GodMatchResultPanel.name);
  }

  // The panel adds this to m_score. With 3 points for a win and a score of 5, it shows 8 and "+3".
  int64_t gained() const { return outcome_.won ? points().won : points().lost; }
  Gains rewards() const {
    if (!outcome_.fought) return {};
    Gains all = gains(end_);
    // The greatest value of GetItemPinzhi comes first, hence the minus; equal ones stay in the
    // order of the message.
    std::ranges::stable_sort(
        all, {}, [](const ItemCellData& cell) { return -ScriptCallHost::GetItemPinzhi(cell.m_itemId); });
    return all;
  }

  End end_;
  Outcome outcome_;
  Effect effect_;

 public:
  void Show(const End& end) {
    // Both are set together, since the controls read end_ for the round and the rewards but
    // outcome_ for names and sides.
    end_ = end;
    outcome_ = outcomeOf(end);
  }
};

}  // namespace

SCREEN(GodMatchResultBackdrop, ResultBackdrop)
SCREEN(GodMatchResultPanel, Panel)

}  // namespace layer
