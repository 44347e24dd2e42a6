/*
 * Keeps the account's team and answers what other features ask about it: who leads, how many may
 * enter a target, what buff its size gives, how long a cool-down lasts. Readers go through team(),
 * while the team's own sources write through mutableTeam() and then tell the open views. The
 * module registers four groups of message handlers and offers some functions by name to callers
 * outside. It also moves the small team panel into the areas beside a fight.
 */
#include "features/teams/TeamManager.h"

#include "config/MapAi.h"
#include "config/nameOfMap.h"
#include "core/Module.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/teams/TeamManagerPrivate.h"
#include "features/teams/teamScreens.h"
#include "features/trials/square/DemonSquareManager.h"
#include "host/Screens.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"

namespace layer {

using ScriptCallHost::phrase;

namespace TeamManager {
namespace {

AccountState<Team> state;

const MainMenuEntry entry{
    {.name = "TeamBtn",
     .gate = gate,
     .red = [] { return team().hasApplicants; },
     .press = [] { openTeamPanel(); }}};

// Gives an empty node while that screen isn't there, which showTeamIn tests for.
Node areaOfSidePanel(std::string_view name) {
  UIScene panel = ScriptCallHost::FindUISceneByName(MainMenuManager::BattleTeamPanel.name);
  return panel ? panel.child(str("panel/DetailPanel/Panel/", name)) : Node();
}

// Called by name from outside, for the marks over players' heads. 0: no mark.
int64_t teamOf(int64_t playerId) {
  const auto& map = DungeonManager::map();
  // Everybody in the player's team gets the same number. Outside a map, on maps of the
  // crossServerRing kind and for strangers it is 0.
  return map.id && map.ai != MapAi::crossServerRing && isInTeam(playerId) ? team().teamID : 0;
}

// unregMsg goes through the same four groups. A new group has to be added to both, or its handlers
// stay registered after the module has ended.
void regMsg() {
  for (const Handlers* handlers : {&members, &requests, &invitationsAndCalls, &vote}) handlers->reg();
}
void unregMsg() {
  for (const Handlers* handlers : {&members, &requests, &invitationsAndCalls, &vote}) handlers->unreg();
}

}  // namespace

Team& mutableTeam() { return *state; }
const Team& team() { return *state; }
// teamID is tested too, because a leaderID of 0 would otherwise match a player id that is still 0.
bool isLeader() { return state->teamID && state->leaderID == PlayerInfo::me().id; }

void tellTeamChanged() {
  teamView.tell(&TeamView::refreshSettings);
  teamSideView.tell(&TeamSideView::refresh);
}

std::string nameOf(int64_t playerId) {
  auto member = lookUp(state->members, playerId, &msg::TeamMember::m_id);
  return member ? ChatManager::safe(member->m_name) : "";
}

void askForMember(
    ConfirmQuestion::News news, std::string text, Callback<> agrees, const Callback<>& refuses) {
  CommonNotice::confirm(
      {.content = std::move(text), .buttons = cancelOrSure(agrees, refuses), .news = std::move(news)});
}

// A map without a row counts as closed.
bool isOnOpenMap(int64_t mapId) {
  auto map = MapsettingData.Get(mapId);
  return map && !map->Invitation;
}

// ---- targets ----

LookupResult<TeamgoalRow> goalRow() { return TeamgoalData.Get(key(state->target.map, state->target.boss)); }

// A target without a row in the table admits the usual four.
int64_t mostMembers(Target target) {
  constexpr int64_t usual = 4;
  auto goal = TeamgoalData.Get(key(target.map, target.boss));
  return goal ? goal->Number : usual;
}
// Map 0 reads as any target. The boss follows after a dash only if it has a name, so boss 0
// doesn't leave a dangling dash.
std::string targetText(Target target) {
  std::string text = target.map ? nameOfMap(target.map) : phrase("全部");
  if (const auto boss = MonsterInfo::nameOf(target.boss); !boss.empty()) text += str("-", boss);
  return text;
}
bool allowsMerging(int64_t functionId) {
  return functionId == DemonSquareManager::gate.functionId && DemonSquareManager::canMerge();
}
bool targetAllowsMerging() { return allowsMerging(goalRow().orEmpty().System); }
int64_t expBuff() {
  // The first buff is that of a team of two.
  const auto& buffs = ScriptCallHost::GetGlobalSetupTextParam2("Team_expbuffQ7");
  // Two members give place 0 and four give place 2; a single one gives -1 and so no buff. The
  // tests run before the indexing, so an empty table or a team larger than the table yields 0.
  const int64_t place = state->members.size() - 2;
  return place < 0 || buffs.empty() || place >= buffs[0].size() ? 0 : buffs[0][place];
}

// ---- cool-downs ----

Cooldown appealCooldown{"organize_team1"}, callCooldown{"organize_team2"}, promptCooldown{"organize_team3"},
    leadCooldown{"organize_team4"};

int64_t Cooldown::secondsLeft() const {
  // The rest belongs to the player who started it: another one logging in on the same client isn't
  // held up by it.
  if (rest_->playerId != PlayerInfo::me().id) return 0;
  // Rounded up, so 2.3 seconds read as 3 and the result is 0 only when the time is really over.
  return std::max<int64_t>(0, math::ceil(rest_->ends - timer::time()));
}
bool Cooldown::isReadyOrSays() const {
  if (secondsLeft()) say("organize_team77", secondsLeft());
  return !secondsLeft();
}
void Cooldown::start() {
  const auto lasts = double(ScriptCallHost::GetGlobalSetupParam(setupKey_, usual_));
  *rest_ = {PlayerInfo::me().id, timer::time() + lasts};
}

Node battleArea() { return areaOfSidePanel("battlePanel"); }
Node teamArea() { return areaOfSidePanel("teamPanel"); }
void showTeamIn(Function<Node()> area) {
  TeamSidePanel.Open();
  // The area is passed as a function and looked up only when this runs, as either screen may have
  // come or gone by then. If one is missing, the panel stays where it opened.
  ScriptCallHost::PostCallScriptFunction([area = std::move(area)] {
    const UIScene team = ScriptCallHost::FindUISceneByName(TeamSidePanel.name);
    if (const Node place = area(); team && place) team.setParent(place);
  });
}

}  // namespace TeamManager

namespace BaseTeamManager = TeamManager;  // its name outside the layer
MODULE(
    "manager/BaseTeamManager", BaseTeamManager, regMsg, unregMsg, knownAs("GetPlayerTeamId", teamOf),
    openTeamPanel, knownAs("OpenSendInvite", openTeamInvite), knownAs("OpenInvitListPanel", openInvitations))

}  // namespace layer
