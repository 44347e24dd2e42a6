#pragma once
#include <algorithm>
#include <string>
#include <string_view>

#include "config/Chains.h"
#include "config/Table.h"
#include "core/Function.h"
#include "core/ModuleState.h"
#include "host/Callback.h"
#include "host/Node.h"
#include "schema/TeamManager.h"
#include "screens/Once.h"
#include "screens/Screen.h"
#include "screens/ViewSlot.h"
#include "shared/screens/gates.h"

// The player's team.
namespace layer::TeamManager {

inline constexpr Gate gate{.functionId = 139};

struct Target {
  int64_t map = 0, boss = 0;  // 0: any, none
  bool operator==(const Target&) const = default;
};
struct Team {
  int64_t teamID = 0, leaderID = 0;    // 0 without a team
  List<msg::TeamMember> members = {};  // the leader, the player, the others
  Target target = {};                  // also what a player without a team looks for
  int64_t leastLevel = 0;
  bool joinsFreely = true, isMatching = false, isPlayerMatching = false, hasApplicants = false;
  Target targetOnScreen = {};  // chosen on the screen while the player has no team
};
enum Presence : int64_t { offline, online, away };  // of a member
const Team& team();
bool isLeader();
// What most questions of the team are about (unlessChanged): which one it is, and whether the player leads it.
struct Standing {
  int64_t teamID = 0;
  bool leads = false;
  bool operator==(const Standing&) const = default;
};
inline Standing standing() { return {team().teamID, isLeader()}; }

inline bool isInTeam(int64_t playerId) {
  return std::ranges::any_of(team().members, [&](const auto& member) { return member.m_id == playerId; });
}
inline List<msg::TeamMember> teamAssistants() {
  List<msg::TeamMember> assistants;
  for (const auto& member : team().members)
    if (member.m_enter_time > 0) assistants.push_back(member);
  return assistants;
}
bool isOnOpenMap(int64_t mapId);  // people make teams there

// ---- what the player does ----

void openTeamPanel(Callback<> back = {}, int64_t map = 0, int64_t boss = 0);  // if teams are open yet
void chooseTarget(Target target);                                             // without a team
void askForTeams(bool hideFull = false);  // the teams that look for members
void createTeam();
void joinTeam(int64_t teamId, int64_t mapId = 0);  // team 0 is any for that map
void leaveTeam();
void lookForTeam(bool on);

enum Setting : int64_t { goal = 1, dismissal, disbanded, autoJoin, levelLimit, matching, leader };
void changeSetting(int64_t setting, int64_t value, int64_t extra = 0);

void openTeamInvite();
void invite(int64_t playerId);  // into a new team if there is none
void openApplicants();          // who wants to join?
void openInvitations();
const List<msg::GS2U_TeamInviteNofity>& invitations();
void acceptInvitation(int64_t teamId);
void forgetInvitations();

void findLeader(const WayBack& around = {});
void callMembers();
void askToLead();
void promptLeader();

// What the player may do again only after a while.
class Cooldown {
 public:
  explicit Cooldown(std::string_view setupKey, int64_t usual = 0) : setupKey_(setupKey), usual_(usual) {}
  int64_t secondsLeft() const;  // seconds
  bool isReadyOrSays() const;   // else tells the player how long it takes
  void start();

 private:
  std::string_view setupKey_;
  int64_t usual_;  // seconds
  struct Rest {
    int64_t playerId = 0;
    double ends = 0;
  };
  ModuleState<Rest> rest_;  // a new login doesn't end it
};
extern Cooldown appealCooldown, callCooldown, promptCooldown,
    leadCooldown;  // the first for a line that looks for members

// ---- the way into the target: all must agree ----

void startVote();
void answerVote(bool agrees);  // no, if there is no way from here
double voteEnd();              // when time is up
bool isOwnVote();              // the player led as it came, and agrees by that
void continueVote();           // its screen has gone with the map, but not into the target
// How many runs that member merges into this one; 0: hasn't agreed yet.
int64_t agreedRuns(int64_t playerId);
inline constexpr std::string_view agreed = "BaseTeam_Agreed";  // somebody has

// ---- targets ----

LookupResult<TeamgoalRow> goalRow();  // of the team's target
int64_t mostMembers(Target target);
std::string targetText(Target target);
bool allowsMerging(int64_t functionId);  // several runs into one
bool targetAllowsMerging();
int64_t expBuff();  // for the size of the team; 0 for one player

// The teams that look for members, the best first.
struct ListedTeam : msg::TeamListed {
  enum State { mutableTeam = 1, open, tooHigh, full } state = mutableTeam;
};
const List<ListedTeam>& listedTeams();

// ---- screens ----

// The team screen, and the team beside the main screen.
struct TeamView {
  virtual void refreshMain() = 0;      // the teams that look for members
  virtual void refreshTeam() = 0;      // the members
  virtual void refreshTeamBase() = 0;  // the settings, and whether somebody applies
  virtual void matchingChanged() = 0;
  virtual void joined(int64_t errorCode) = 0;  // a team of others, or a new one
  virtual void left() = 0;

 protected:
  ~TeamView() = default;
};
inline ViewSlot<TeamView> teamView;
struct TeamSideView {
  virtual void refresh() = 0;

 protected:
  ~TeamSideView() = default;
};
inline ViewSlot<TeamSideView> teamSideView;

struct TeamVisit {
  Callback<> back = {};
  Once<Target> target = {};  // what the player came for
};
inline const Screen<TeamVisit> TeamMainPanel{
    .path = "ui/BaseTeamPanel/BaseTeamPanel", .chain = Chains::teamScreens, .layer = 1, .later = true};
inline const Screen<> TeamSidePanel{
    .path = "ui/BaseTeamPanel/BaseTeamMainPanel", .chain = Chains::mainMenuScreens + 1};
struct TargetChoice {
  Target now = {};
  Callback<Target> chosen = {};
};
inline const Screen<TargetChoice> TeamTargetPanel{
    .path = "ui/BaseTeamPanel/BaseTeamTarGetPanel",
    .chain = Chains::teamScreens + 2,
    .layer = 1,
    .later = true};
inline const Screen<msg::GS2U_GetTeamInvateListRet> TeamInvitePanel{
    .path = "ui/BaseTeamPanel/BaseTeamSendInvitedPanel",
    .chain = Chains::teamScreens + 3,
    .layer = 1,
    .later = true};
inline const Screen<msg::GS2U_TeamPullRequestRet> TeamApplicantsPanel{
    .path = "ui/BaseTeamPanel/BaseTeamApplyListPanel",
    .chain = Chains::teamScreens + 3,
    .layer = 1,
    .later = true};
struct CrowdedTarget {
  Target target = {};       // that fewer may come to than there are
  bool joinsFreely = true;  // as it was before
};
inline const Screen<CrowdedTarget> TeamMakeRoomPanel{
    .path = "ui/BaseTeamPanel/BaseTeamKickPlayerPanel",
    .chain = Chains::teamScreens + 4,
    .layer = 2,
    .later = true};
inline const Screen<> TeamAppealPanel{
    .path = "ui/BaseTeamPanel/BaseTeamTalkPanel",
    .chain = Chains::teamScreens + 4,
    .layer = 1,
    .later = true};
inline const Screen<> TeamInvitationsPanel{
    .path = "ui/BaseTeamPanel/BaseTeamInviteListPanel", .chain = Chains::teamScreens + 3, .later = true};
inline const Screen<Target> TeamVotePanel{
    .path = "ui/BaseTeamPanel/BaseTeamEnterMapPanel",
    .chain = Chains::teamScreens + 4,
    .layer = 3,
    .later = true};
inline const Screen<msg::GS2U_TeamMemberMergeTimes> TeamMergeDisputePanel{
    .path = "ui/BaseTeamPanel/BaseTeamLoversMergePanel",
    .chain = Chains::teamScreens + 4,
    .layer = 3,
    .later = true};

// Where fights put their screens beside the main one: empty while that isn't there.
Node battleArea();
Node teamArea();
void showTeamIn(Function<Node()> area);  // the team in short, from the next frame on

}  // namespace layer::TeamManager
