/*
 * Turns the server's messages about the team into the one state behind team() and tells the
 * screens to redraw. A handler changes mutableTeam() first and only then tells teamView and
 * teamSideView, because they read the state when told. Changes of leader go through setLeader()
 * and the loss of the whole team through endTeam(), which keep the order of members and the open
 * screens in step with it. The list of other teams is separate: it is rebuilt from a reply and
 * read through listedTeams().
 */
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/teams/TeamManagerPrivate.h"
#include "host/LocalPlayer.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"

// What the server tells of the team's members and settings, and the list of teams that look for members.
namespace layer::TeamManager {
namespace {

AccountState<List<ListedTeam>> teamList;

// For changes in the team, which don't disturb players in dungeons and the like.
void sayOnOpenMap(std::string_view key, std::string_view name = {}) {
  if (isOnOpenMap(DungeonManager::map().id)) say(key, name);
}

// Sorts the leader first, then the player, then the others: away, online, offline.
void sortMembers() {
  // Compares three values from the greatest down: the leader has (1, ...), the player (0, 1, ...)
  // and others (0, 0, state). The sort is stable, so members in the same state keep their order
  // and don't jump about on a redraw.
  std::ranges::stable_sort(mutableTeam().members, std::greater(), [](const msg::TeamMember& member) {
    return std::tuple(member.m_id == team().leaderID, member.m_id == PlayerInfo::me().id, member.m_online);
  });
}

// Once their own team looks for members, the server no longer looks for a team for the leader.
void setMatching(bool on) {
  mutableTeam().isMatching = on;
  if (on && isLeader()) mutableTeam().isPlayerMatching = false;
}

// Closes the screens of decisions that only the leader may take.
void closeLeaderScreens() {
  mutableTeam().hasApplicants = false;
  TeamApplicantsPanel.Close();
  TeamMakeRoomPanel.Close();
  TeamAppealPanel.Close();
}

void endTeam() {
  // Several messages can report the same end, such as the reply to leaving and a dismissal. The
  // first does the work, and the others return here.
  if (!team().teamID) return;
  // Cleared before the screens close, so that whatever they run on closing already finds no team,
  // and a nested call returns at once.
  mutableTeam().teamID = mutableTeam().leaderID = 0;
  mutableTeam().members.clear();
  closeLeaderScreens();
  endCall();
  LocalPlayer::OnGuildTeamChanged();
  TeamVotePanel.Close();
  TeamMergeDisputePanel.Close();
  TeamInvitePanel.Close();
  TeamTargetPanel.Close();
  teamView.tell(&TeamView::left);
  tellTeamChanged();
  eventHub::emit(ChatManager::voiceChannelsChanged);
}

void removeMember(int64_t playerId) {
  // The name is read while the member is still in the list, for the message after the removal.
  const std::string name = nameOf(playerId);
  // Losing the player themselves means losing the team, not one entry.
  if (playerId == PlayerInfo::me().id) return endTeam();
  // A second report about the same member brings no second message.
  if (!isInTeam(playerId)) return;
  erase_if(mutableTeam().members, [=](const msg::TeamMember& member) { return member.m_id == playerId; });
  sayOnOpenMap("Xianmeng_team20", name);
  LocalPlayer::OnGuildTeamChanged();
}

void setLeader(int64_t playerId) {
  mutableTeam().leaderID = playerId;
  // Also runs when somebody else simply follows another leader; closing screens that aren't open
  // is the usual case then.
  if (!isLeader()) closeLeaderScreens();
  sortMembers();
}

void GS2U_CurrentTeamNofity(const msg::GS2U_CurrentTeamNofity& news) {
  const auto& info = news.m_teamInfo;
  // A team id of 0 says that the player has no team.
  if (!info.m_team_id) return endTeam();
  Team& team = mutableTeam();
  team.teamID = info.m_team_id;
  team.members = info.m_team_member;
  // Comes after the members, which it sorts, and before setMatching(), which asks whether the
  // player leads.
  setLeader(info.m_team_leader);
  team.target = {info.m_mapId, info.m_extrParam};
  team.leastLevel = info.m_level_limit;
  team.joinsFreely = info.m_auto_join == 1;
  setMatching(info.m_fastmatch == 1);
  teamView.tell(&TeamView::refreshTeam);
  teamSideView.tell(&TeamSideView::refresh);
  LocalPlayer::OnGuildTeamChanged();
  TeamInvitePanel.Close();
  // The player may have joined just now: a leader can agree long after they applied.
  eventHub::emit(ChatManager::voiceChannelsChanged);
}

void GS2U_TeamMemberNofity(const msg::GS2U_TeamMemberNofity& news) {
  // The old entry is removed first, so a member reported again is replaced and stays in the list
  // once.
  erase_if(mutableTeam().members, [&](const msg::TeamMember& member) {
    return member.m_id == news.m_member.m_id;
  });
  mutableTeam().members.push_back(news.m_member);
  sortMembers();
  LocalPlayer::OnGuildTeamChanged();
  teamView.tell(&TeamView::refreshTeam);
  sayOnOpenMap("Xianmeng_team18", ChatManager::safe(news.m_member.m_name));
  teamSideView.tell(&TeamSideView::refresh);
}

void setGoal(Target target) {
  mutableTeam().target = target;
  const List<List<int64_t>>& levels = goalRow().orEmpty().Grade;
  // The leader's client sets the least level to the first number of the goal's Grade, so with
  // {{60, 80}} it asks for 60. Both lists are tested, because either may be empty.
  if (isLeader() && !levels.empty() && !levels[0].empty()) changeSetting(levelLimit, levels[0][0]);
}

void GS2U_TeamSetNotify(const msg::GS2U_TeamSetNotify& news) {
  const int64_t value = news.m_param;
  switch (news.m_set_type) {
    case goal: setGoal({value, news.m_extraParam}); break;
    case dismissal:
      // Said before removeMember(), which ends the team and would make the test of teamID fail.
      if (value == PlayerInfo::me().id && team().teamID) sayOnOpenMap("Xianmeng_team19");
      removeMember(value);
      break;
    case disbanded: endTeam(); break;
    case autoJoin:
      mutableTeam().joinsFreely = value == 1;
      eventHub::emit(autoApplyChanged);
      break;
    case levelLimit: mutableTeam().leastLevel = value; break;
    case matching: setMatching(value == 1); break;
    case leader:
      setLeader(value);
      if (isInTeam(value)) sayOnOpenMap("Xianmeng_team33", nameOf(value));
      break;
    // Unknown settings change nothing, so the screens aren't told.
    default: return;
  }
  // These two settings don't touch the list of members, so the smaller refresh is enough.
  teamView.tell(
      news.m_set_type == autoJoin || news.m_set_type == levelLimit ? &TeamView::refreshSettings
                                                                   : &TeamView::refreshTeam);
  teamSideView.tell(&TeamSideView::refresh);
}

void GS2U_TeamRefreshDetailRet(const msg::GS2U_TeamRefreshDetailRet& reply) {
  // An empty list of members counts as having no team.
  if (reply.m_memberInfo.empty()) return endTeam();
  mutableTeam().members = reply.m_memberInfo;
  sortMembers();
  teamView.tell(&TeamView::refreshTeam);
  teamSideView.tell(&TeamSideView::refresh);
}

void GS2U_TeamLeaveRet(const msg::GS2U_TeamLeaveRet& reply) {
  // With an error code the server has refused, and the team stays as it was.
  if (!reply.m_errorCode) endTeam();
}

void GS2U_TeamMemberDetailNofity(const msg::GS2U_TeamMemberDetailNofity& news) {
  // These are kinds of news, and inside this function they hide outer names: online here is not
  // the member's state that the side panel compares with.
  enum { online = 1, career, level, map, vip, gone, leads };
  auto member = lookUp(mutableTeam().members, news.m_player_id, &msg::TeamMember::m_id);
  if (member) switch (news.m_type) {
      case online:
        member->m_online = news.m_value;
        // An offline member is on no map, so comparisons with the player's map fail from now on.
        // The new state also changes the order, hence the sort.
        if (!news.m_value) member->m_map_id = 0;
        sortMembers();
        break;
      // The career is held twice and both have to agree: the side panel reads the one in
      // m_ui_info.
      case career: member->m_career = member->m_ui_info.m_career = news.m_value; break;
      case level: member->m_level = news.m_value; break;
      case map: member->m_map_id = news.m_value; break;
      case vip: member->m_vip = news.m_value; break;
      // This erases the entry that member refers to, so member must not be used afterwards.
      case gone: removeMember(news.m_player_id); break;
      case leads: setLeader(news.m_player_id); break;
    }
  teamView.tell(&TeamView::refreshTeam);
  teamSideView.tell(&TeamSideView::refresh);
}

void GS2U_PlayerTeamMatchSate(const msg::GS2U_PlayerTeamMatchSate& news) {
  mutableTeam().isPlayerMatching = news.m_state == 1;
  // When the player's own search ends inside a team, the news must not overwrite the target that
  // the team has set.
  if (news.m_state || !team().teamID)
    mutableTeam().target = {news.m_mapid, news.m_extraParam};  // else this is the target of the team
  teamView.tell(&TeamView::matchingChanged);
  teamSideView.tell(&TeamSideView::refresh);
}

ListedTeam::State stateOf(const msg::TeamListed& listed) {
  // The first match wins: the player's own team is marked as such even when full, and a full team
  // counts as full even if its level is too high. A limit of 60 is tooHigh at level 59 and open at
  // 60.
  if (listed.m_team_id == team().teamID) return ListedTeam::ownTeam;
  if (listed.m_memberCareer.size() >= mostMembers({listed.m_mapId, listed.m_extrParam}))
    return ListedTeam::full;
  return listed.m_level_limit > PlayerInfo::me().level ? ListedTeam::tooHigh : ListedTeam::open;
}

void GS2U_TeamInfoListRet(const msg::GS2U_TeamInfoListRet& reply) {
  // Without a screen to show it, the reply is dropped and the old list stays.
  if (!teamView.taken()) return;
  teamList->clear();
  // The state is worked out on arrival, so a later change of the player's level shows only with
  // the next reply.
  for (const auto& team : reply.m_team_info) teamList->push_back({{team}, stateOf(team)});
  // The order of ListedTeam::State comes first. Among teams equal in state and size, the minus
  // sign puts the one with the higher leader's level ahead.
  std::ranges::stable_sort(*teamList, {}, [](const ListedTeam& team) {
    return std::tuple(team.state, -team.m_memberCareer.size(), -team.m_team_leader.m_level);
  });
  teamView.tell(&TeamView::refreshTeamList);
}

}  // namespace

const List<ListedTeam>& listedTeams() { return *teamList; }

const Handlers members{GS2U_TeamInfoListRet,      GS2U_CurrentTeamNofity,  GS2U_TeamMemberDetailNofity,
                       GS2U_TeamRefreshDetailRet, GS2U_TeamSetNotify,      GS2U_TeamMemberNofity,
                       GS2U_TeamLeaveRet,         GS2U_PlayerTeamMatchSate};

}  // namespace layer::TeamManager
