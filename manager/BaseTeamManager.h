#pragma once
#include <algorithm>

#include "CommonClass/Seat.h"
#include "core/notBuilt.h"
#include "host/Callback.h"
#include "host/Node.h"
#include "schema/BaseTeamManager.h"

// The player's team.
namespace BaseTeamManager {

struct Target {
  int64_t map = 0, boss = 0;  // 0: any, none
};
struct Team {
  int64_t teamID = 0, leaderID = 0;   // 0 without a team
  List<msg::TeamMember> member = {};  // the leader, the player, the others
  Target target = {};                 // also what a player without a team looks for
  int64_t levelLimet = 0;
  bool auto_join = true, fastmatch = false, playerMatchState = false, isHaveApply = false;
  Target panelSel = {};  // chosen on the screen while the player has no team
};
inline const Team& team() { return notBuilt(); }

inline bool IsTeamPlayer(int64_t playerId) {
  return std::ranges::any_of(team().member, [&](const auto& member) { return member.m_id == playerId; });
}
inline List<msg::TeamMember> GetAutoPlayerList() {  // the assistants
  List<msg::TeamMember> assistants;
  for (const auto& member : team().member)
    if (member.m_enter_time > 0) assistants.push_back(member);
  return assistants;
}

inline void openTeamPanel(Callback<> /*back*/ = {}, Target = {}) { notBuilt(); }
inline void OpenInvitListPanel() { notBuilt(); }

// What the team's screens do. Without a team they ask for a new one with the target that is chosen.
inline void reqRefreshMain(bool /*hideFull*/ = false) { notBuilt(); }  // the teams that look for members
inline void CreateTeam() { notBuilt(); }
inline void JoinTeam(int64_t /*teamId*/) { notBuilt(); }
inline void LeaveTeam() { notBuilt(); }
inline void Set(int64_t /*kind*/, int64_t /*value*/, int64_t /*extra*/ = 0) {
  notBuilt();
}  // as the server's
inline void Match(bool /*on*/) { notBuilt(); }
inline void OpenSendInvite() { notBuilt(); }
inline void findLeader() { notBuilt(); }
inline void CallMember() { notBuilt(); }
inline void ApplyLeader() { notBuilt(); }
inline void PromptLeader() { notBuilt(); }
inline void startEnter() { notBuilt(); }

// Targets.
inline int64_t GetTargetNumLimit(Target) { return notBuilt(); }
inline std::string GetTargetTextByMapid(Target) { return notBuilt(); }
inline bool isCanMerge(int64_t /*functionId*/) { return notBuilt(); }  // several runs into one

// The teams that look for members, the best first.
struct Listed : msg::TeamListed {
  enum State { own = 1, open, tooHigh, full } state = own;
};
inline const List<Listed>& getTeamInfo() { return notBuilt(); }

// The team screen, and the team beside the main screen.
struct TeamView {
  virtual void refreshMain() = 0;      // the teams that look for members
  virtual void refreshTeam() = 0;      // the members
  virtual void refreshTeamBase() = 0;  // the settings
  virtual void OnPlayerMatchChange() = 0;
  virtual void joined(int64_t errorCode) = 0;
  virtual void left() = 0;

 protected:
  ~TeamView() = default;
};
inline Seat<TeamView> teamView;
struct PartyView {
  virtual void Refresh() = 0;
  virtual void onReciveMsg(int64_t playerId, double seconds, const std::string& text) = 0;

 protected:
  ~PartyView() = default;
};
inline Seat<PartyView> partyView;

// Where fights put their screens beside the main one: empty while that isn't there.
inline Node battleArea() { return notBuilt(); }
inline Node teamArea() { return notBuilt(); }

}  // namespace BaseTeamManager
