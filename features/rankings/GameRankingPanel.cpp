/*
 * Shows the rankings in tabs, the admired players on a screen of their own, and the name of the
 * first of them on another. The chosen tab sets `type_`, and the lambdas of the page read the
 * places and the player's own line for that type whenever they are called. The event `changed`
 * redraws all three screens, so they keep no copy of the lists.
 */
#include "features/rankings/GameRankingManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/newDay.h"
#include "shared/cells/Safe.h"
#include "shared/screens/TogToggleGroup.h"

namespace layer {

using namespace GameRankingManager;

namespace {

// The order here is the order of the tabs, and `Show` picks the first by its number. If another
// entry moves to the front, `type_` should start with that one as well.
constexpr std::pair<RankingType, std::string_view> tabs[] = {
    {fighting, "GameRankingPanel_Power"},
    {level, "GameRankingPanel_Level"},
    {arena, "GameRankingPanel_Arena"},
    {contestLocal, "GameRankingPanel_Contest"},
    {contestGlobal, "GameRankingPanel_WorldContest"},
    {charm, "GameRankingPanel_Charm"},
    {guard, "GameRankingPanel_Guard"},
    {havoc, "GameRankingPanel_Havoc"},
    {worship, "GameRankingPanel_Worship"},
};

// All rankings of the server. All but the last one have come by the time it opens.
class Panel final : public PanelScript {
  Controls controls() override {
    return {{"Title", label("GameRankingPanel_Title")}, {"Btn_Quit", press(&Panel::Back)}};
  }
  void awake() override {
    for (const auto& [type, name] : tabs)
      tabs_.addTab({.name = ScriptCallHost::phrase(name), .func = [this, type](bool on) {
                      // A call with false means that the tab was turned off; the one turned on
                      // sets the type.
                      if (!on) return;
                      // The type has to be set before `redraw`, since `places` and `mine` read it
                      // from the field.
                      type_ = type;
                      if (type == worship) ask(type);
                      redraw();
                    }});
  }
  void enable() override { redrawsOn(changed); }

  int64_t type_ = fighting;
  TogToggleGroup tabs_{*this, "Tabs"};
  RankPage ranks_{
      *this, "Ranks", {.places = [this] { return places(type_); }, .mine = [this] { return myself(type_); }}};

 public:
  void Show(const Callback<>& back) {
    comesBackTo(back);
    tabs_.switchTo(1);
  }
};

class AdmiredPanel final : public PanelScript {
  Controls controls() override {
    return {{"Title", label("GameRankingPanel_Worship")}, {"Btn_Quit", press(&AdmiredPanel::Back)}};
  }
  void enable() override {
    redrawsOn(changed);
    if (!isNewDay()) WorshipTopPlayerPanel.Open();
  }
  void disable() override { WorshipTopPlayerPanel.Close(); }

  // Without `mine`, this page is given no line for the player's own place.
  RankPage ranks_{*this, "Ranks", {.places = [] { return places(worship); }}};
};

class FirstPanel final : public PanelScript {
  Controls controls() override {
    // Guards the access to element 0 below, as the list is empty until players have come.
    const auto isThere = [] { return !places(worship).empty(); };
    return {{"Name", showsWhile(isThere), says([] { return Markup::safe(places(worship)[0].name); })}};
  }
  void enable() override { redrawsOn(changed); }
};

}  // namespace

SCREEN(GameRankingManager::WorshipPlayerPanel, AdmiredPanel)
SCREEN(GameRankingManager::WorshipTopPlayerPanel, FirstPanel)
SCREEN(GameRankingManager::GameRankingPanel, Panel)

}  // namespace layer
