/*
 * Keeps what others want of the player or the team until it is answered: invitations, the leader's
 * call, applicants and requests to lead. Handlers at the end of the list below store news in
 * state; the two menu entries show themselves for as long as state holds something for them. Lists
 * for inviting and for applicants are fetched on demand: the request's callback opens the screen
 * with what the handler has stored by then. A call lives from its message until endCall(), which
 * the delay, a yes or the end of the team brings about.
 */
#include "core/timer.h"
#include "features/activities/SeaFightManager.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/teams/TeamManagerPrivate.h"
#include "host/GameSettingManager.h"
#include "host/Texts.h"
#include "host/Walking.h"
#include "schema/DungeonManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Me.h"

namespace layer {

using ScriptCallHost::phrase;

// Invitations and applications; the leader's calls to a place; members who ask to become the leader.
namespace TeamManager {
namespace {

struct Wanted {
  List<msg::GS2U_TeamInviteNofity> invitations;           // at most one of each team
  std::optional<msg::GS2U_TeamConveneMemberNotify> call;  // the leader's, as long as its button shows
  Subscription callEnding;                                // cancels the delay that ends the call
  msg::GS2U_GetTeamInvateListRet invitable;
  msg::GS2U_TeamPullRequestRet applicants;
};
AccountState<Wanted> state;

const MainMenuEntry invited{
    {.name = "TeamInviteBtn",
     .area = MainMenuEntry::strip,
     .shows = [] { return !state->invitations.empty(); },
     .press = openInvitations,
     .textKey = "Team_Invited"}};

// Declared ahead because the menu entry needs it, while its definition needs helpers further down.
void answerCall();
const MainMenuEntry called{
    {.name = "TeamCallBtn",
     .area = MainMenuEntry::strip,
     .shows = [] { return state->call.has_value(); },
     .press = answerCall,
     .textKey = "Team_Called"}};

void sendAcceptance(int64_t teamId) { send(msg::U2GS_TeamInviteHandle{teamId, 1}); }

void GS2U_TeamInviteNofity(const msg::GS2U_TeamInviteNofity& news) {
  // With this setting an invitation is never stored. If the sea fight forbids a change of team it
  // is dropped without a message, as the player pressed nothing.
  if (GameSettingManager::AutoAcceptTeam()) {
    if (SeaFightManager::mayChangeTeam()) sendAcceptance(news.m_team_id);
    return;
  }
  auto& all = state->invitations;
  // A repeated invitation from the same team is ignored, and the first one keeps its place and
  // content.
  if (std::ranges::find(all, news.m_team_id, &msg::GS2U_TeamInviteNofity::m_team_id) != all.end()) return;
  constexpr int64_t most = 100;
  // The oldest is at the front: when 100 are stored, the next one pushes it out.
  if (all.size() >= most) all.erase(all.begin());
  all.push_back(news);
}
void GS2U_GetTeamInvateListRet(const msg::GS2U_GetTeamInvateListRet& reply) { state->invitable = reply; }

template <class News>
void sayRefused(const News& news) {
  say("organize_team91", ChatManager::safe(news.m_name));
}

void GS2U_TeamRequestNotice(const msg::GS2U_TeamRequestNotice&) {
  // The notice just sets the mark. The applicants themselves are fetched by openApplicants().
  mutableTeam().hasApplicants = true;
  tellTeamChanged();
}
void GS2U_TeamPullRequestRet(const msg::GS2U_TeamPullRequestRet& reply) { state->applicants = reply; }

// ---- the leader calls the members to a place ----

constexpr std::string_view callEndTag = "BaseTeamCall";

bool isHereOrSays(const msg::GS2U_TeamConveneMemberNotify& call) {
  const bool here = DungeonManager::map().id == call.m_mapDataID;
  if (!here) say("organize_team93");
  return here;
}
constexpr double callSeconds = 15;
void answerCall() {
  // Needs a stored call, since value() throws without one. The button shows only while there is
  // one, and the handler stores the call before it comes here. The copy also keeps the place for
  // the question's answer after endCall() has emptied the state.
  const auto call = state->call.value();
  if (isHereOrSays(call))
    askForMember(
        {"team call", timer::time() + callSeconds}, phrase("organize_team68"),
        unlessChanged(
            [] { return team().teamID; },
            [call] {
              // The button goes first. The map is then tested a second time, because the player
              // may have changed it while the question was open.
              endCall();
              if (isHereOrSays(call)) LocalPlayer::FlyTo({call.m_posX, call.m_posY});
            }));
}

void GS2U_TeamConveneMemberNotify(const msg::GS2U_TeamConveneMemberNotify& news) {
  // The leader's own call comes back as well; it starts the cooldown instead of a question.
  if (news.m_sendID == PlayerInfo::me().id) return callCooldown.start();
  enum { energy = 2, run };  // what entering a dungeon costs: whoever has paid doesn't leave for a call
  auto dungeon = DungeonBaseNewData.Get(DungeonManager::map().id);
  if (dungeon && (dungeon->ConsType == energy || dungeon->ConsType == run)) return say("organize_team98");
  // One delay serves all calls that arrive while it runs: after calls at 0 and 10 seconds, the
  // button goes at 15. A later call replaces the place but not the delay.
  if (!state->callEnding) {
    timer::delay(callSeconds, endCall, callEndTag);
    state->callEnding = Subscription([] { timer::cancelDelay(callEndTag); });
  }
  state->call = news;
  answerCall();
}
void GS2U_TeamConveneMemberResult(const msg::GS2U_TeamConveneMemberResult& news) {
  for (const std::string& name : news.m_name_list) say("organize_team99", ChatManager::safe(name));
}

void GS2U_TeamApplyLeaderNofity(const msg::GS2U_TeamApplyLeaderNofity& news) {
  const int64_t member = news.m_memberid;
  if (!isInTeam(member)) return;
  // The member's id is part of the question's key, so requests from two members stay apart. A yes
  // counts only if the player's standing is unchanged and the member is still in the team.
  askForMember(
      {str("team leader", member)}, phrase("organize_team79", nameOf(member)),
      unlessChanged(
          [=] { return std::pair(standing(), isInTeam(member)); },
          [=] {
            changeSetting(leader, member);
            TeamInvitePanel.Close();
          }),
      [=] { send(msg::U2GS_TeamApplyLeaderClean{member}); });
}

}  // namespace

void endCall() {
  // Ending the subscription cancels the delay, so it can't cut short a later call. Without a call
  // both steps change nothing, so endTeam() may come here at any time.
  state->callEnding.end();
  state->call.reset();
}

void openTeamInvite() {
  // Without a team the target chosen on the screen stands in for the team's.
  const Target target = team().teamID ? team().target : team().targetOnScreen;
  send(
      msg::U2GS_GetTeamInvateList{target.map, target.boss}, {[] { TeamInvitePanel.Open(state->invitable); }});
}
void invite(int64_t playerId) {
  auto invite = [=] { send(msg::U2GS_TeamInvite{playerId}); };
  if (team().teamID) return invite();
  // Creating a team is a change of team too, so the sea fight may forbid it. Members of a team
  // skip this test.
  if (!SeaFightManager::mayChangeTeamOrSays()) return;
  send(msg::U2GS_TeamCreate{}, quietly);
  timer::delay(0.5, invite);  // by then the server should have made the team
}

void openInvitations() {
  if (state->invitations.empty()) say("没有邀请信息");
  else TeamInvitationsPanel.Open();
}
const List<msg::GS2U_TeamInviteNofity>& invitations() { return state->invitations; }
void acceptInvitation(int64_t teamId) {
  // Here the player pressed a button, so a refusal is told, unlike with automatic acceptance. The
  // invitation stays in the list until forgetInvitations() clears it.
  if (SeaFightManager::mayChangeTeamOrSays()) sendAcceptance(teamId);
}
void forgetInvitations() { state->invitations.clear(); }

void openApplicants() {
  // A full team can't take anybody, so the list isn't even fetched: with room for five, the fifth
  // member already brings the message.
  if (team().members.size() >= mostMembers(team().target)) say("organize_team20");
  else send(msg::U2GS_TeamPullRequest{}, {[] { TeamApplicantsPanel.Open(state->applicants); }});
  // The mark goes out in both cases, as the player has now looked; the next notice sets it again.
  mutableTeam().hasApplicants = false;
  tellTeamChanged();
}

// The template sayRefused stands here twice, since both messages carry the m_name of whoever
// refused.
const Handlers invitationsAndCalls{
    GS2U_GetTeamInvateListRet,
    GS2U_TeamInviteNofity,
    GS2U_TeamPullRequestRet,
    GS2U_TeamRequestNotice,
    GS2U_TeamConveneMemberNotify,
    GS2U_TeamConveneMemberResult,
    GS2U_TeamApplyLeaderNofity,
    sayRefused<msg::GS2U_TeamNotallowJoinRet>,
    sayRefused<msg::GS2U_TeamInviteRefuseRet>};

}  // namespace TeamManager
}  // namespace layer
