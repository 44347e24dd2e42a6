/*
 * Draws the contest's battle: the score during the fight, the ranks with their rewards, the result
 * and the countdown at the end. The panels for score, ranks and result read battle() at each draw
 * instead of keeping a copy, and redraw on battleChanged. The score opens the ranks; after the
 * battle EndPanel shows the settled ranks with the controls of RankPanel and leads on to the
 * result.
 */
#include "features/arenas/GuildBattleExitPanel.h"
#include "features/guild/contest/GuildContestManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/Safe.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace GuildContestManager;
using ScriptCallHost::phrase;

namespace {

// Sides count from 1 and the array from 0, so yellow (1) is teams[0] and blue (2) is teams[1].
// Rule out `nobody` (0) before the call: it would become a huge index, at which at() throws.
const msg::ContestTeam& team(int64_t side) { return battle().teams.at(size_t(side - 1)); }
std::string nameOf(int64_t side) { return Markup::safe(team(side).m_name); }

void drawRank(Node row, const msg::ContestRanked& ranked) {
  row.child("Rank").setText(ranked.m_rank);
  row.child("Name").setText(Markup::safe(ranked.m_name));
  // The guild stays blank for a colour that is neither side, since nameOf() takes only yellow and
  // blue.
  row.child("Guild").setText(
      ranked.m_color == yellow || ranked.m_color == blue ? nameOf(ranked.m_color) : "");
  row.child("Points").setText(ranked.m_point);
}

// Shows during the battle how both sides, the two bosses of the map and the best three players do.
class BattlePanel final : public PanelScript {
  Controls controls() override {
    Controls all;
    constexpr std::string_view places[] = {"Yellow", "Blue"};
    for (int64_t side : {yellow, blue}) {
      const std::string place(places[side - 1]);
      // Makes one text control of a side: for yellow, "Points" becomes the path "Yellow/Points"
      // and shows that team's m_point. The pointer to the field lets the inner function read the
      // figure anew at each draw. Pass literals as keys, because that function keeps only a view
      // of them.
      auto value = [=, this](std::string_view path, std::string_view key, int64_t msg::ContestTeam::* field) {
        return Control(str(place, "/", path), says([=] { return phrase(key, team(side).*field); }));
      };
      all.push_back({place + "/Name", says([=] { return nameOf(side); })});
      all.push_back(
          {place + "/Own", showsWhile([=] { return battle().side == side; }),
           label("GuildContendHegemonyBattleUI_Own")});
      all.push_back(value("Points", "GuildContendHegemonyBattleUI_Points", &msg::ContestTeam::m_point));
      all.push_back(value("People", "GuildContendHegemonyBattleUI_People", &msg::ContestTeam::m_num_person));
      all.push_back(value("Flags", "GuildContendHegemonyBattleUI_Flags", &msg::ContestTeam::m_num_flag));
    }
    // Bosses count from 0 in the array but from 1 in the scene and the texts, so bosses[0] is
    // drawn at Boss1.
    for (int64_t boss : {0, 1})
      all.push_back({str("Boss", boss + 1), says([=] {
                       constexpr std::string_view states[] = {"Waits", "Fights", "Dead"};
                       // The clamp keeps the index within the three words: a state of 3 would read
                       // as Dead, one of -1 as Waits.
                       const int64_t state = std::clamp<int64_t>(battle().bosses.at(size_t(boss)), 0, 2);
                       return phrase(str("GuildContendHegemonyBattleUI_Boss", states[state]), boss + 1);
                     })});
    all.push_back(
        {"Best", copies(
                     "Best/Row",
                     [] {
                       // A copy, since resize() would otherwise shorten the shared list. The first
                       // three are taken as they stand, without sorting, and the check for the
                       // size keeps a list of two from being filled up with an empty row.
                       List<msg::ContestRanked> best = battle().ranks;
                       if (best.size() > 3) best.resize(3);
                       return best;
                     },
                     drawRank)});
    all.push_back({"Btn_Ranks", label("GuildContendHegemonyBattleUI_Ranks"), press([] {
                     GuildContestRankPanel.Open();
                   })});
    return all;
  }
  void enable() override { redrawsOn(battleChanged); }
};

// The rows come through the virtual ranks(), so a derived panel can show another list without
// touching how it is drawn.
class RankPanel : public PanelScript {
 protected:
  Controls controls() override {
    return {
        {"Btn_Quit", press(&RankPanel::Close)},
        {"Title", label("GuildContendHegemonyBattleUI_Ranks")},
        {"Ranks", copies(
                      "Ranks/Row", [this] { return ranks(); },
                      [](Node row, const msg::ContestRanked& ranked) {
                        drawRank(row, ranked);
                        // The reward is that of the rank in the zone of the player's own guild,
                        // whichever guild the ranked player belongs to.
                        showItemCells(row.child("Award"), CommonUI::rewards(rankReward(ranked.m_rank)));
                      })},
        {"Stages", copies(
                       "Stages/Row", stageRewards,
                       [](Node row, const StageReward& stage) {
                         row.child("Points").setText(
                             phrase("GuildContendHegemonyBattleUI_Points", stage.points));
                         showItemCells(row.child("Award"), CommonUI::rewards(stage.items));
                       })},
    };
  }
  void enable() override {
    redrawsOn(battleChanged, contestChanged);
    // ownZone() is 0 until the lists of guilds have come. Their reply sends contestChanged, which
    // draws the rewards again with the zone known.
    if (!ownZone()) askForContest();  // rewards differ by zone
  }
  virtual const List<msg::ContestRanked>& ranks() const { return battle().ranks; }
};

// The ranks at the end of the battle. The countdown beside them leads out of the map.
class EndPanel final : public RankPanel {
  Controls controls() override {
    // The inherited controls already read the settled ranks through ranks(), so only the button is
    // added.
    Controls all = RankPanel::controls();
    all.push_back({"Btn_Result", label("GuildContendHegemonyBattleEndPanel_Result"), press([this] {
                     Close();
                     GuildContestResultPanel.Open();
                   })});
    return all;
  }
  const List<msg::ContestRanked>& ranks() const override { return battle().settled; }
};

class ResultPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&ResultPanel::Close)},
        {"Result", says([] {
           // Whatever is neither yellow nor blue counts as a draw, and this must be settled first
           // because nameOf() takes only the two sides. Both other texts name the winner: if blue
           // wins, a player on yellow reads the Lost text with blue's name.
           const int64_t winner = battle().result.m_win_color;
           if (winner != yellow && winner != blue) return phrase("GuildContendHegemonyWinOrLosePanel_Draw");
           return phrase(
               winner == battle().side ? "GuildContendHegemonyWinOrLosePanel_Won"
                                       : "GuildContendHegemonyWinOrLosePanel_Lost",
               nameOf(winner));
         })},
        {"Yellow", says([] { return str(nameOf(yellow), " ", team(yellow).m_point); })},
        {"Blue", says([] { return str(nameOf(blue), " ", team(blue).m_point); })},
    };
  }
  void enable() override { redrawsOn(battleChanged); }
};

// How it counts and leaves lies in GuildBattleExitPanel; only the panel of the final ranks and the
// names of two panels, parted by a bar, are given here.
class CountdownPanel final : public GuildBattleExitPanel {
 public:
  CountdownPanel()
      : GuildBattleExitPanel(
            GuildContestEndPanel, "GuildContendHegemonyBattleEndPanel|GuildContendHegemonyWinOrLosePanel") {}
};

}  // namespace

SCREEN(GuildContestBattlePanel, BattlePanel)
SCREEN(GuildContestRankPanel, RankPanel)
SCREEN(GuildContestEndPanel, EndPanel)
SCREEN(GuildContestResultPanel, ResultPanel)
SCREEN(GuildContestCountdownPanel, CountdownPanel)

}  // namespace layer
