/*
 * Draws the screens of the Dragon City battle, from the display during the fight to the result
 * after it. Their controls read battle(), king() or lastResult() when drawn, so the panels hold
 * hardly any state themselves. Panels that follow the fight subscribe to battleChanged in
 * enable(), and those that need rankings also ask the server for them there. Presses open another
 * panel, send the player walking, or pass an order to the manager.
 */
#include "core/timer.h"
#include "features/arenas/GuildBattleExitPanel.h"
#include "features/wars/city/DragonCityManagerPrivate.h"
#include "host/Texts.h"
#include "host/Walking.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/cells/Safe.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/player/Me.h"

namespace layer {

using namespace DragonCityManager;
using ScriptCallHost::phrase;

namespace {

// The screen over the battle: the time, the player's kills and points, the
// best three, chariots and other help.
class BattlePanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Time", showsWhile([] { return secondsLeft() > 0; }),
         countsDown("KingOfDragonCityBattleUI_Time", &BattlePanel::secondsLeft)},
        {"Kills", says([] { return phrase("KingOfDragonCityBattleUI_Kills", battle().kills); })},
        {"Points", says([] { return phrase("KingOfDragonCityBattleUI_Points", battle().points); })},
        {"Pillars", says([] { return phrase("KingOfDragonCityBattleUI_Pillars", ownPillars()); })},
        {"Inspired", says([] {
           // The two values belong to the kinds that InspirePanel numbers 1 and 2.
           return phrase("KingOfDragonCityBattleUI_Inspired", battle().inspired[0], battle().inspired[1]);
         })},
        {"Btn_Ranks", label("KingOfDragonCityBattleUI_Ranks"),
         press([] { DragonCityBattleRankingPanel.Open(); })},
        {"Btn_Report", label("KingOfDragonCityBattleUI_Report"),
         press([] { DragonCityPillarsPanel.Open(); })},
        {"Btn_Inspire", label("KingOfDragonCityBattleUI_Inspire"),
         press([] { DragonCityInspirePanel.Open(); })},
        {"Btn_Chariot", says([] {
           // One button serves for boarding and leaving. Its text, its press and restsOnceChanged
           // all go by battle().rides, so they have to be changed together.
           return phrase(
               battle().rides ? "KingOfDragonCityBattleUI_Leave" : "KingOfDragonCityBattleUI_Board");
         }),
         press([] {
           if (battle().rides) leaveChariot();
           else boardChariot();
         }),
         restsOnceChanged([] { return battle().rides; })},
    };
  }
  // Asks at once, since secondUpdate() would otherwise leave the list of the best without fresh
  // data for the first ten seconds.
  void enable() override {
    redrawsOn(battleChanged);
    askForBestFighters();
  }
  void secondUpdate() override {
    constexpr int64_t pause = 10;  // seconds between two looks at how many points others have
    // The counter goes up before the test, so the 10th, 20th and 30th calls ask, and not the
    // first.
    if (++seconds_ % pause == 0) askForBestFighters();
  }

  // battle().ends is a moment, not a duration. After it the result is 0 or less, which hides the
  // time.
  static double secondsLeft() { return double(battle().ends) - timer::time(); }
  static int64_t ownPillars() {
    return std::ranges::count_if(battle().holders, [](const auto& pillar) {
      // A free pillar and a player without a guild both have an empty name. Without the first test
      // such a player would seem to own every free pillar.
      return !pillar.second.empty() && pillar.second == PlayerInfo::me().guildName;
    });
  }

  int64_t seconds_ = 0;
  RankPage best_{
      *this,
      "Best",
      {.places =
           [] {
             // The rows are built anew from battle().best whenever the page asks for them, so
             // there is no copy to keep up to date.
             List<Ranker> places;
             for (const auto& fighter : battle().best)
               places.push_back(Ranker::ofDamage(fighter.m_rank, fighter.m_name, fighter.m_value));
             return places;
           },
       .most = 3}};
};

// The city's gates and pillars, with their life. A press makes the player walk to one.
class TargetsPanel final : public PanelScript {
  // The start of the battle divides this panel: before it the countdown shows, from then on the
  // list. The countdown is given redraw so that the change happens even if no message about the
  // battle comes at that moment. Gates and pillars are both copied from the one node "Target",
  // which itself stays hidden.
  Controls controls() override {
    return {
        {"Starts", showsWhile([] { return untilStart() > 0; }),
         countsDown(
             "FireKingOfDragonCityPanel_Starts", &TargetsPanel::untilStart, Node::Timer::minutes,
             &TargetsPanel::redraw)},
        {"List", showsWhile([] { return untilStart() <= 0; })},
        {"List/Gates", copies(
                           "Target", [] { return battle().gates; }, draw)},
        {"List/Pillars", copies(
                             "Target", [] { return battle().pillars; }, draw)},
        {"Target", hidden()},
    };
  }
  void enable() override { redrawsOn(battleChanged); }

  // Turns negative once the battle has begun, so the list stays visible for the rest of it.
  static double untilStart() { return double(battle().begins) - timer::time(); }
  // Gates and pillars share this function because both are maps from a monster's id to its state.
  // The id gives the name, decides the mark and is where a press leads.
  static void draw(Node row, const std::pair<const int64_t, GateOrPillar>& target) {
    const auto& [id, object] = target;
    row.child("Name").setText(MonsterInfo::nameOf(id));
    row.child("Life").setText(phrase("FireKingOfDragonCityPanel_Life", object.life));
    // Set to true or false at each draw, so the mark leaves the old target when another one is
    // chosen.
    row.child("Marked").setActive(id == battle().marked);
    row.child("Marked").setText(phrase("FireKingOfDragonCityPanel_Marked"));
    // Captures the id by value, because the press comes long after this call and its reference to
    // the target have ended.
    row.onPress([id] { LocalPlayer::SetLocalMoveTarget(id); });
  }
};

// Shows the ranking of the fighters. It asks for the list when it is enabled and redraws on
// battleChanged; unlike BattlePanel, it doesn't repeat the request while it stays open.
class BattleRankingPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&BattleRankingPanel::Close)}, {"Title", label("KingOfDragonCityBattleUI_Ranks")}};
  }
  void enable() override {
    redrawsOn(battleChanged);
    askForRanking();
  }

  RankPage ranks_{*this, "Ranks", fighters()};
};

// Who holds which pillar.
class PillarsPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&PillarsPanel::Close)},
        {"Title", label("KingOfDragonCityBattleUI_Report")},
        {"Pillars", copies(
                        "Pillars/Row", [] { return battle().holders; },
                        [](Node row, const auto& pillar) {
                          // The pillar's number goes straight into the phrase here, whereas
                          // TargetsPanel looks names up by monster id.
                          row.child("Name").setText(
                              phrase("KingOfDragonCityBattleReport_Pillar", pillar.first));
                          row.child("Holder").setText(guildOrNobody(pillar.second));
                        })}};
  }
  void enable() override { redrawsOn(battleChanged); }
};

// Lets the player inspire in two ways. The buttons show the present value of their kind, and a
// press sends only the kind to the manager; the new value appears with the next battleChanged.
class InspirePanel final : public PanelScript {
  Controls controls() override {
    Controls all{
        {"Btn_Quit", press(&InspirePanel::Close)}, {"Title", label("KingOfDragonCityBattleUI_Inspire")}};
    // Kinds count from 1 in node names, text keys and the order to the manager, but from 0 in
    // battle().inspired: kind 2 uses Btn_Inspire2 and inspired[1]. The lambdas copy kind, since
    // they outlive the loop.
    for (int64_t kind : {1, 2})
      all.push_back(
          {str("Btn_Inspire", kind), says([=] {
             return phrase(
                 str("KingOfDragonCityInspirePanel_Kind", kind), battle().inspired[size_t(kind - 1)]);
           }),
           press([=] { inspire(kind); })});
    return all;
  }
  void enable() override { redrawsOn(battleChanged); }
};

// How the battle ended, and who is king. DragonCityCountdownPanel beside it takes the player out of the map.
class EndPanel final : public PanelScript {
  // Reads the result and the king rather than the running battle, and so doesn't subscribe to
  // battleChanged. The rank shows only above 0, so a player without one sees no line for it.
  Controls controls() override {
    return {
        {"Btn_Quit", press(&EndPanel::Close)},
        {"Title", label("KingOfDragonCityBattleEndPanel_Title")},
        {"King", says([] {
           // An empty guild name means that there is no king, and then the server and player names
           // aren't used either.
           if (king().guild.empty()) return phrase("KingOfDragonCityPanel_Nobody");
           return phrase(
               "KingOfDragonCityBattleEndPanel_King", Markup::safe(king().guild), Markup::safe(king().server),
               Markup::safe(king().player));
         })},
        {"Rank", showsWhile([] { return lastResult().m_my_point_rank > 0; }),
         says([] { return phrase("KingOfDragonCityBattleEndPanel_Rank", lastResult().m_my_point_rank); })},
        {"Cities", copies(
                       "Cities/City", [] { return lastResult().m_manors; },
                       [](Node row, const auto& city) {
                         row.child("Name").setText(nameOfCity(city.m_manor_id));
                         row.child("Winner").setText(guildOrNobody(city.m_guild_name));
                       })}};
  }
  void enable() override {
    constexpr int64_t ofFight = 103;
    // What covering returns is handed to keep, so that it lasts beyond this call.
    keep(covering(
        scene(), ofFight, "KingOfDragonCityBattleWinOrLosePanel|KingOfDragonCityBattleCountdownPanel"));
  }
};

// The guild has won before the time was over.
class EarlyWinPanel final : public PanelScript {
  // Has a fixed text and a way to close it, so it needs neither a subscription nor a redraw.
  Controls controls() override {
    return {{"Btn_Quit", press(&EarlyWinPanel::Close)}, {"Text", label("KingOfDragonCityPromptPanel_Won")}};
  }
};

// Takes all its behaviour from GuildBattleExitPanel and only names the end panel that it belongs
// to.
struct CountdownPanel final : GuildBattleExitPanel {
  CountdownPanel() : GuildBattleExitPanel(DragonCityBattleEndPanel) {}
};

}  // namespace

// The classes above are local to this file, so other code reaches them through the names given
// first here. BattlePanel opens the ranking, pillars and inspire panels in this way too.
SCREEN(DragonCityBattlePanel, BattlePanel)
SCREEN(DragonCityTargetsPanel, TargetsPanel)
SCREEN(DragonCityBattleRankingPanel, BattleRankingPanel)
SCREEN(DragonCityPillarsPanel, PillarsPanel)
SCREEN(DragonCityInspirePanel, InspirePanel)
SCREEN(DragonCityBattleEndPanel, EndPanel)
SCREEN(DragonCityEarlyWinPanel, EarlyWinPanel)
SCREEN(DragonCityCountdownPanel, CountdownPanel)

}  // namespace layer
