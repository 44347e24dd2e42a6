/*
 * Holds what the team's screens have in common: filling a player's row, standing the members up as
 * figures, and the question before leaving. The figures need open() first, since show() creates
 * them on the backdrop. Each show() clears what the last one made or still had to load.
 */
#include "features/teams/teamScreens.h"

#include "config/MapAiSetting.h"
#include "core/textAndNumbers.h"
#include "features/teams/TeamManager.h"
#include "host/Pattern.h"
#include "host/Texts.h"
#include "shared/cells/Markup.h"
#include "shared/cells/Safe.h"
#include "shared/looks/HeadManager.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/MaxLevelManager.h"

namespace layer {

using ScriptCallHost::phrase;

namespace TeamManager {

void showPlayer(Node row, const PlayerRow& player) {
  HeadManager::createHead(row.child("Head"), player.headId, player.career, player.frameId);
  row.child("Text_Level").setInLineText(MaxLevelManager::levelText(player.level));
  // The name is made safe before the icon is added, so the icon's own markup survives. An empty
  // guild gets a phrase, unlike a guild without a value.
  const std::string name = Markup::safe(player.name);
  row.child("Text_Name").setInLineText(player.sex ? Markup::nameWithIcon(*player.sex, name) : name);
  if (player.guild)
    row.child("Text_Guild")
        .setText(player.guild->empty() ? phrase("ManorWar_MainDesc11") : Markup::safe(*player.guild));
  if (player.battleValue) row.child("Text_Atk").setText(shortNumber(*player.battleValue));
}

// ---- figures ----

namespace {
// The tag is shared by all delayed loads, so that clear() can cancel them together.
constexpr std::string_view backdropName = "BaseTeamBGPanel", loadingTag = "teamLoad";
}

void TeamFigures::open() {
  backdrop_ = ScriptCallHost::TryOpenUIScene(backdropName, Chains::teamScreens);
  backdrop_.moveBack();
}
void TeamFigures::hide() {
  clear();
  ScriptCallHost::TryHideUIScene(backdropName);
}
void TeamFigures::close() { ScriptCallHost::TryCloseUIScene(backdropName); }

void TeamFigures::show(const List<Pattern>& figures) {
  clear();
  for (int64_t place = 1; Pattern figure : figures) {
    figure.clips = {"show_LoopIdle"};
    // Captures by value, because it runs after the loop has moved on. It is built before place++,
    // so the third figure waits with delay 3 and stands at "modelPanel/model3".
    auto load = [=, this] {
      Node made = backdrop_.createPattern(figure, backdrop_.child(str("modelPanel/model", place)));
      if (!made) return;
      made.setPosition({});
      made.setScale(200);
      made.setRotation({0, 180, 0});
      shown_.push_back(made);
    };
    backdrop_.postCall(place++, load, loadingTag);
  }
}
void TeamFigures::clear() {
  if (!backdrop_) return;
  // Waiting loads are cancelled first, or they would add figures after the clearing. The list is
  // emptied by the exchange, so a second call releases nothing twice.
  backdrop_.cancelCall(loadingTag);
  for (Node figure : std::exchange(shown_, {})) backdrop_.releasePattern(figure);
}

// ---- the rest ----

List<ConfirmQuestion::Button> cancelOrSure(const Callback<bool>& sure, const Callback<bool>& cancel) {
  return {{phrase("CANCEL"), cancel, "Atlas00/H00_btn_da01"}, {phrase("SURE"), sure}};
}
bool takesAssistants() {
  return team().teamID && team().target.map && mapAiSetting(team().target.map).orEmpty().Image == 1;
}
Callback<> leavingThisTeam() {
  // leaveTeam reads the team's ID only when it runs, so without the guard a late answer would
  // leave a newer team.
  return unlessChanged([] { return team().teamID; }, leaveTeam);
}
void askToLeave() {
  CommonNotice::askInTurn(
      phrase(teamAssistants().empty() ? "Xianmeng_team38" : "TeamAuto25"), leavingThisTeam());
}

}  // namespace TeamManager
}  // namespace layer
