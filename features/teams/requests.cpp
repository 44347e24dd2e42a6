/*
 * Sends the player's team requests to the server and handles the replies. The request functions
 * check what is known locally, then send a message built from their arguments and the shared team
 * state. The handlers in the unnamed namespace show the outcome and tell the open team view, and
 * the table at the end gathers them. The cooldowns for asking to lead and for prompting are
 * checked before sending but started by the reply, so a refused request can be repeated at once.
 */
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/timer.h"
#include "features/activities/SeaFightManager.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/teams/TeamManagerPrivate.h"
#include "host/Walking.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/notices/say.h"
#include "shared/ways/FindWayManager.h"

// What the player asks for, and the server's answers.
namespace layer::TeamManager {

// With the gate open, the callback moves into the panel's visit and isn't called here. With the
// gate closed, it runs right after the notice. The sea fight check comes first and returns without
// calling it.
void openTeamPanel(Callback<> back, int64_t map, int64_t boss) {
  if (!SeaFightManager::mayChangeTeamOrSays()) return;
  if (gate.isOpen()) return TeamMainPanel.Open({std::move(back), Target{map, boss}});
  say("FUNCTION_NO");
  back();
}

// This is the target picked on screen, apart from team().target. Set it before asking for teams,
// creating one or looking for one, since those requests read it from here.
void chooseTarget(Target target) { mutableTeam().targetOnScreen = target; }
void askForTeams(bool hideFull) { send(msg::U2GS_TeamInfoList{team().targetOnScreen.map, hideFull}); }
void createTeam() {
  if (!SeaFightManager::mayChangeTeamOrSays()) return;
  send(msg::U2GS_TeamCreate{team().targetOnScreen.map, team().targetOnScreen.boss});
}
// The parameters and the message's fields come in opposite order: the map goes first in the
// message.
void joinTeam(int64_t teamId, int64_t mapId) { send(msg::U2GS_TeamJoin{mapId, teamId}); }
void leaveTeam() {
  if (team().teamID) send(msg::U2GS_TeamLeave{team().teamID});
}
void lookForTeam(bool on) {
  send(msg::U2GS_TeamMatchOp{
      .m_state = on, .m_mapid = team().targetOnScreen.map, .m_extraParam = team().targetOnScreen.boss});
}
void changeSetting(int64_t setting, int64_t value, int64_t extra) {
  if (team().teamID)
    send(msg::U2GS_TeamSet{
        .m_team_id = team().teamID, .m_set_type = setting, .m_param = value, .m_extraParam = extra});
}

// Does nothing if the leader isn't in the member list, and shows a notice instead of travelling if
// the leader is offline.
void findLeader(const WayBack& around) {
  auto leader = lookUp(team().members, team().leaderID, &msg::TeamMember::m_id);
  if (!leader) return;
  if (leader->m_online != online) return say("Xianmeng_team42");
  FindWayManager::travelTo({.mapId = leader->m_map_id, .userId = leader->m_id, .around = around});
}

void callMembers() {
  if (team().members.size() < 2) return say("没有可召集队员");
  if (!callCooldown.isReadyOrSays()) return;
  // The place on the ground is x and z, and z travels in the field m_posY.
  const auto [x, z] = LocalPlayer::place();
  send(msg::U2GS_TeamConveneMember{.m_posX = x, .m_posY = z, .m_mapDataID = DungeonManager::map().id});
}
void askToLead() {
  if (leadCooldown.isReadyOrSays()) send(msg::U2GS_TeamApplyLeader{});
}
void promptLeader() {
  if (!promptCooldown.isReadyOrSays()) return;
  // Compares with the team's own target, not with the one chosen on screen.
  if (DungeonManager::map().id == team().target.map) return say("isOnThisMap");
  send(msg::U2GS_TeamPromptLeader{});
}

namespace {

void tellVoiceChannelsChanged() { eventHub::emit(ChatManager::voiceChannelsChanged); }

void GS2U_TeamCreateRet(const msg::GS2U_TeamCreateRet& reply) {
  if (!refused(reply.m_errorCode)) {
    say("Xianmeng_team46");
    // If no view takes the news, the main panel is opened instead. The 0 is the same success code
    // that the reply to joining passes on.
    if (!teamView.tell(&TeamView::joined, 0)) TeamMainPanel.Open(TeamVisit());
  }
  tellVoiceChannelsChanged();
}

void GS2U_TeamJoinRet(const msg::GS2U_TeamJoinRet& reply) {
  enum { sent, sentBefore };
  switch (reply.m_errorCode) {
    case sent: say("Xianmeng_team28"); break;
    case sentBefore: say("已经发送过请求"); break;
    default: refused(reply.m_errorCode);
  }
  // The view gets the code after a refusal too, so it has to tell the cases apart itself.
  teamView.tell(&TeamView::joined, reply.m_errorCode);
  tellVoiceChannelsChanged();
}

void GS2U_TeamApplyLeaderRet(const msg::GS2U_TeamApplyLeaderRet& reply) {
  if (reply.m_errorCode) return refusal(reply);
  leadCooldown.start();
  say("已发出申请");
}
void GS2U_TeamPromptLeaderRet(const msg::GS2U_TeamPromptLeaderRet& reply) {
  if (reply.m_errorCode) return refusal(reply);
  promptCooldown.start();
  say("催促成功");
}

}  // namespace

const Handlers requests{
    GS2U_TeamCreateRet,
    GS2U_TeamJoinRet,
    GS2U_TeamApplyLeaderRet,
    GS2U_TeamPromptLeaderRet,
    refusal<msg::GS2U_TeamSetRet>,
    refusal<msg::GS2U_TeamApplyLeaderCleanRet>,
    refusal<msg::GS2U_TeamInviteRet>,
    refusal<msg::GS2U_TeamallowJoinRet>};

}  // namespace layer::TeamManager
