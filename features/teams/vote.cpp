#include "core/arrival.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/timer.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/couples/trial/CoupleTrialManager.h"
#include "features/teams/TeamManagerPrivate.h"
#include "features/trials/square/DemonSquareManager.h"
#include "host/HostTaskManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "host/Walking.h"
#include "schema/Host.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Me.h"
#include "shared/screens/onceOnMap.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using ScriptCallHost::phrase;

// The vote before a team enters its target together: the leader starts it, and all members must agree.
namespace TeamManager {
namespace {

struct Vote {
  std::map<int64_t, int64_t> runs;  // the members who agreed, and how many runs each merges into one
  double ends = 0;
  bool isOwn = false;  // the player led the team when the vote began, and agrees without being asked
  bool isAnswered = false;
  double offered = 0;  // when the player was last offered what the entry costs
};
AccountState<Vote> state;

void sendAnswer(bool agrees) {
  state->isAnswered = true;
  send(msg::U2GS_replyEnterTeamMap{agrees});
}

void openVote() {
  if (state->ends < timer::time()) return;  // it is over: a map took long, or somebody has refused
  if (!team().teamID || !DungeonManager::canEnterMap(team().target.map)) return sendAnswer(false);
  if (team().members.size() <= 1) return sendAnswer(true);
  TeamVotePanel.Open(team().target);
  HostTaskManager::EndCurTask();
  LocalPlayer::Stop();
}

void openVoteOnMap() { onceOnMap("GS2U_syncEnterTeamMap", openVote); }

void GS2U_syncEnterTeamMap(const msg::GS2U_syncEnterTeamMap&) {
  state->runs.clear();
  state->ends = timer::time() - message::secondsSinceArrival() +
                double(ScriptCallHost::GetGlobalSetupParam("Team_Set"));
  state->isOwn = isLeader();
  state->isAnswered = false;
  openVoteOnMap();
}

void GS2U_syncReplyEnterTeamMap(const msg::GS2U_syncReplyEnterTeamMap& news) {
  if (news.m_agree == 1) {
    state->runs[news.m_playerID] = std::max<int64_t>(news.m_mergeTimes, 1);
    return eventHub::emit(memberAgreed);
  }
  state->ends = 0;
  if (isInTeam(news.m_playerID)) say("organize_team87", nameOf(news.m_playerID));
  TeamVotePanel.Close();
}

// Asks a player who couldn't enter whether to get more runs, or the items that the entry costs.
void offerWhatIsMissing(int64_t reason) {
  using DemonSquareManager::moreRuns, DemonSquareManager::morePasses;
  enum { missesRuns = 4, missesItems };
  if (reason != missesRuns && reason != missesItems) return;
  auto lead = [reason, function = goalRow().orEmpty().System] {
    if (function)
      UIJumpManager::jumpToFunction(
          function, TeamMainPanel.wayBack({}), reason == missesRuns ? moreRuns : morePasses);
  };
  askForMember({"entry refused"}, phrase(reason == missesRuns ? "organize_team95" : "organize_team96"), lead);
}

void GS2U_startEnterTeamMapResult(const msg::GS2U_startEnterTeamMapResult& reply) {
  constexpr double rest = 30;  // seconds between two such offers
  for (const auto& [reason, name, playerId] : reply.m_reason_list) {
    say(str("baseteam_error", reason), ChatManager::safe(name));
    if (playerId != PlayerInfo::me().id || timer::time() - state->offered <= rest) continue;
    state->offered = timer::time();
    return offerWhatIsMissing(reason);
  }
  if (reply.m_reason_list.empty() && reply.m_result) refused(reply.m_result);
}

void GS2U_TeamPromptLeaderNotify(const msg::GS2U_TeamPromptLeaderNotify&) {
  say("organize_team90");
  if (!teamView.taken()) return;
  // Others may leave while the question is open: the leader hasn't agreed to go alone.
  auto whoGoes = [] { return std::pair(standing(), team().members.size() > 1); };
  auto start = [] { send(msg::U2GS_startEnterTeamMap{}, quietly); };
  askForMember({"team start"}, phrase("队员催你速速开始，是否立即进副本？"), unlessChanged(whoGoes, start));
}

void GS2U_TeamMemberMergeTimes(const msg::GS2U_TeamMemberMergeTimes& news) {
  const auto& info = news.m_info;
  const bool differs = info.size() != 2 || info[0].m_merge_times != info[1].m_merge_times;
  const bool looks = TeamMainPanel.isOpen() || CoupleTrialManager::CoupleTrialPanel.isOpen();
  if (news.m_is_leader || (looks && differs))
    onceOnMap("GS2U_TeamMemberMergeTimes", [news] {
      if (team().teamID) TeamMergeDisputePanel.Open(news);
    });
}

}  // namespace

void startVote() { send(msg::U2GS_startEnterTeamMap{}); }
void answerVote(bool agrees) { sendAnswer(agrees && DungeonManager::canEnterMapOrSays(team().target.map)); }

double voteEnd() { return state->ends; }
bool isOwnVote() { return state->isOwn; }
void continueVote() {
  const bool isIn = MapsettingData.Get(team().target.map).orEmpty().MapAi == DungeonManager::map().ai;
  const bool hasAgreed = isOwnVote() ? state->isAnswered : agreedRuns(PlayerInfo::me().id) > 0;
  if (team().teamID && !isIn && !hasAgreed) timer::delay(0, openVoteOnMap);
}
int64_t agreedRuns(int64_t playerId) {
  if (auto voted = lookUp(state->runs, playerId)) return *voted;
  auto member = lookUp(team().members, playerId, &msg::TeamMember::m_id);
  if (!member) return 0;
  const bool isAssistant = member->m_enter_time > 0;  // they always agree
  return isAssistant || (isOwnVote() && playerId == PlayerInfo::me().id) ? 1 : 0;
}

const Handlers vote{
    GS2U_syncEnterTeamMap, GS2U_syncReplyEnterTeamMap, GS2U_startEnterTeamMapResult,
    GS2U_TeamPromptLeaderNotify, GS2U_TeamMemberMergeTimes};

}  // namespace TeamManager
}  // namespace layer
