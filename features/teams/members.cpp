#include "core/handler.h"
#include "core/lookUp.h"
#include "features/chat/NewChatManager/NewChatManager.h"
#include "features/teams/team.h"
#include "host/LocalPlayer.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"

// Who is in the team, and what is set for it, as the server tells.
namespace layer::BaseTeamManager {
namespace {

AccountState<List<Listed>> listed;

void floats(std::string_view key, std::string_view name = {}) {
  if (isOnOpenMap(DungeonManager::map().id)) say(key, name);
}

// The leader, the player, the others: those who are near ahead of those who are not.
void sort() {
  std::ranges::stable_sort(own().member, std::greater(), [](const msg::TeamMember& member) {
    return std::tuple(member.m_id == team().leaderID, member.m_id == PlayerInfo::me().id, member.m_online);
  });
}

// A team that looks for members itself has a player no more who looks for a team.
void setMatching(bool on) {
  own().isMatching = on;
  if (on && isLeader()) own().playerMatchState = false;
}

// What only the leader decides.
void leadsNoMore() {
  own().hasApplicants = false;
  BaseTeamApplyListPanel.Close();
  BaseTeamKickPlayerPanel.Close();
  BaseTeamTalkPanel.Close();
}

void ended() {
  if (!team().teamID) return;
  own().teamID = own().leaderID = 0;
  own().member.clear();
  leadsNoMore();
  endCall();
  LocalPlayer::OnGuildTeamChanged();
  BaseTeamEnterMapPanel.Close();
  BaseTeamLoversMergePanel.Close();
  BaseTeamSendInvitedPanel.Close();
  BaseTeamTarGetPanel.Close();
  teamView.tell(&TeamView::left);
  changed();
  iochandler::emit(NewChatManager::voiceChannelsChanged);
}

void remove(int64_t playerId) {
  const std::string name = nameOf(playerId);
  if (playerId == PlayerInfo::me().id) return ended();
  if (!isInTeam(playerId)) return;
  erase_if(own().member, [=](const msg::TeamMember& member) { return member.m_id == playerId; });
  floats("Xianmeng_team20", name);
  LocalPlayer::OnGuildTeamChanged();
}

void setLeader(int64_t playerId) {
  own().leaderID = playerId;
  if (!isLeader()) leadsNoMore();
  sort();
}

void GS2U_CurrentTeamNofity(const msg::GS2U_CurrentTeamNofity& news) {
  const auto& told = news.m_teamInfo;
  if (!told.m_team_id) return ended();
  Team& team = own();
  team.teamID = told.m_team_id;
  team.member = told.m_team_member;
  setLeader(told.m_team_leader);
  team.target = {told.m_mapId, told.m_extrParam};
  team.leastLevel = told.m_level_limit;
  team.joinsFreely = told.m_auto_join == 1;
  setMatching(told.m_fastmatch == 1);
  teamView.tell(&TeamView::refreshTeam);
  partyView.tell(&PartyView::refresh);
  LocalPlayer::OnGuildTeamChanged();
  BaseTeamSendInvitedPanel.Close();
  iochandler::emit(
      NewChatManager::voiceChannelsChanged);  // the leader may have agreed long after the player applied
}

void GS2U_TeamMemberNofity(const msg::GS2U_TeamMemberNofity& news) {
  erase_if(own().member, [&](const msg::TeamMember& member) { return member.m_id == news.m_member.m_id; });
  own().member.push_back(news.m_member);
  sort();
  LocalPlayer::OnGuildTeamChanged();
  teamView.tell(&TeamView::refreshTeam);
  floats("Xianmeng_team18", NewChatManager::safe(news.m_member.m_name));
  partyView.tell(&PartyView::refresh);
}

void setGoal(Target target) {
  own().target = target;
  const List<List<int64_t>>& levels = goalRow().orEmpty().Grade;
  if (isLeader() && !levels.empty() && !levels[0].empty()) changeSetting(levelLimit, levels[0][0]);
}

void GS2U_TeamSetNotify(const msg::GS2U_TeamSetNotify& news) {
  const int64_t value = news.m_param;
  switch (news.m_set_type) {
    case goal: setGoal({value, news.m_extraParam}); break;
    case without:
      if (value == PlayerInfo::me().id && team().teamID) floats("Xianmeng_team19");
      remove(value);
      break;
    case disbanded: ended(); break;
    case autoJoin:
      own().joinsFreely = value == 1;
      iochandler::emit(autoApplyChanged);
      break;
    case levelLimit: own().leastLevel = value; break;
    case matching: setMatching(value == 1); break;
    case leader:
      setLeader(value);
      if (isInTeam(value)) floats("Xianmeng_team33", nameOf(value));
      break;
    default: return;
  }
  teamView.tell(
      news.m_set_type == autoJoin || news.m_set_type == levelLimit ? &TeamView::refreshTeamBase
                                                                   : &TeamView::refreshTeam);
  partyView.tell(&PartyView::refresh);
}

void GS2U_TeamRefreshDetailRet(const msg::GS2U_TeamRefreshDetailRet& reply) {
  if (reply.m_memberInfo.empty()) return ended();
  own().member = reply.m_memberInfo;
  sort();
  teamView.tell(&TeamView::refreshTeam);
  partyView.tell(&PartyView::refresh);
}

void GS2U_TeamLeaveRet(const msg::GS2U_TeamLeaveRet& reply) {
  if (!reply.m_errorCode) ended();
}

void GS2U_TeamMemberDetailNofity(const msg::GS2U_TeamMemberDetailNofity& news) {
  enum { online = 1, career, level, map, vip, gone, leads };
  auto member = lookUp(own().member, news.m_player_id, &msg::TeamMember::m_id);
  if (member) switch (news.m_type) {
      case online:
        member->m_online = news.m_value;
        if (!news.m_value) member->m_map_id = 0;
        sort();
        break;
      case career: member->m_career = member->m_ui_info.m_career = news.m_value; break;
      case level: member->m_level = news.m_value; break;
      case map: member->m_map_id = news.m_value; break;
      case vip: member->m_vip = news.m_value; break;
      case gone: remove(news.m_player_id); break;
      case leads: setLeader(news.m_player_id); break;
    }
  teamView.tell(&TeamView::refreshTeam);
  partyView.tell(&PartyView::refresh);
}

void GS2U_PlayerTeamMatchSate(const msg::GS2U_PlayerTeamMatchSate& news) {
  own().playerMatchState = news.m_state == 1;
  if (news.m_state || !team().teamID) own().target = {news.m_mapid, news.m_extraParam};  // a team has its own
  teamView.tell(&TeamView::matchingChanged);
  partyView.tell(&PartyView::refresh);
}

Listed::State stateOf(const msg::TeamListed& listed) {
  if (listed.m_team_id == team().teamID) return Listed::own;
  if (listed.m_memberCareer.size() >= mostMembers({listed.m_mapId, listed.m_extrParam})) return Listed::full;
  return listed.m_level_limit > PlayerInfo::me().level ? Listed::tooHigh : Listed::open;
}

void GS2U_TeamInfoListRet(const msg::GS2U_TeamInfoListRet& reply) {
  if (!teamView.taken()) return;
  listed->clear();
  for (const auto& team : reply.m_team_info) listed->push_back({{team}, stateOf(team)});
  std::ranges::stable_sort(*listed, {}, [](const Listed& team) {
    return std::tuple(team.state, -team.m_memberCareer.size(), -team.m_team_leader.m_level);
  });
  teamView.tell(&TeamView::refreshMain);
}

}  // namespace

const List<Listed>& listedTeams() { return *listed; }

const Handlers members{GS2U_TeamInfoListRet,      GS2U_CurrentTeamNofity,  GS2U_TeamMemberDetailNofity,
                       GS2U_TeamRefreshDetailRet, GS2U_TeamSetNotify,      GS2U_TeamMemberNofity,
                       GS2U_TeamLeaveRet,         GS2U_PlayerTeamMatchSate};

}  // namespace layer::BaseTeamManager
