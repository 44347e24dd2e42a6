/*
 * Draws three screens from the lists that BestPlayersManager keeps: one with a tab for each
 * ranking, one for the admired players alone, and a small one with the first of these. None of
 * them stores rows; they read the manager anew at each redraw, which its event `changed` brings
 * about. So a list that comes late simply appears.
 */
#include "features/rankings/BestPlayersManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/newDay.h"
#include "shared/cells/Safe.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace BestPlayersManager;

namespace {

constexpr std::pair<RankingType, std::string_view> tabs[] = {
    {battleValues, "GameRankingPanel_Power"},
    {level, "GameRankingPanel_Level"},
    {arena, "GameRankingPanel_Arena"},
    {contestLocal, "GameRankingPanel_Contest"},
    {contestGlobal, "GameRankingPanel_WorldContest"},
    {charm, "GameRankingPanel_Charm"},
    {guard, "GameRankingPanel_Guard"},
    {havoc, "GameRankingPanel_Havoc"},
    {admired, "GameRankingPanel_Worship"},
};

// All rankings of the server. They were asked for before it opened, except for the last one.
class Panel final : public PanelScript {
  Controls controls() override {
    return {{"Title", label("GameRankingPanel_Title")}, {"Btn_Quit", press(&Panel::Back)}};
  }
  void awake() override {
    for (const auto& [type, name] : tabs)
      tabs_.addTab({.name = ScriptCallHost::phrase(name), .turned = [this, type](bool on) {
                      // The tab that is left is told too, with false; without this check it could
                      // set `type_` back to its own ranking.
                      if (!on) return;
                      type_ = type;
                      // Opening the screen doesn't ask for this list, so its tab does. The redraw
                      // below shows what is known until the answer comes.
                      if (type == admired) askForRanking(type);
                      redraw();
                    }});
  }
  void enable() override { redrawsOn(changed); }

  int64_t type_ = battleValues;
  TabStrip tabs_{*this, "Tabs", "Ranks/List"};
  RankPage ranks_{
      *this,
      "Ranks",
      {.places = [this] { return rankedPlayers(type_); }, .mine = [this] { return myself(type_); }}};

 public:
  void Show(const Callback<>& back) {
    comesBackTo(back);
    // Tabs count from 1, so this is `battleValues`, the value that `type_` starts with.
    tabs_.switchTo(1);
  }
};

class PlayersPanel final : public PanelScript {
  Controls controls() override {
    return {{"Title", label("GameRankingPanel_Worship")}, {"Btn_Quit", press(&PlayersPanel::Back)}};
  }
  void enable() override {
    redrawsOn(changed);
    if (!isNewDay()) MostAdmiredPlayerPanel.Open();
  }
  // Closes the second screen together with this one, whether or not `enable` opened it.
  void disable() override { MostAdmiredPlayerPanel.Close(); }

  RankPage ranks_{*this, "Ranks", {.places = [] { return rankedPlayers(admired); }}};
};

class AdmiredPlayerPanel final : public PanelScript {
  Controls controls() override {
    // The name is read from element 0, which exists only once the list has a player.
    const auto isThere = [] { return !rankedPlayers(admired).empty(); };
    return {{"Name", showsWhile(isThere), says([] { return Markup::safe(rankedPlayers(admired)[0].name); })}};
  }
  void enable() override { redrawsOn(changed); }
};

}  // namespace

SCREEN(BestPlayersManager::AdmiredPlayersPanel, PlayersPanel)
SCREEN(BestPlayersManager::MostAdmiredPlayerPanel, AdmiredPlayerPanel)
SCREEN(BestPlayersManager::BestPlayersPanel, Panel)

}  // namespace layer
