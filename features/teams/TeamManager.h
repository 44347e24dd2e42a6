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

// What a team sets out for: a map, and perhaps a boss there.
struct Target {
  int64_t map = 0, boss = 0;  // map 0: anything; boss 0: none
  bool operator==(const Target&) const = default;
};
struct Team {
  int64_t teamID = 0, leaderID = 0;    // 0 without a team
  List<msg::TeamMember> members = {};  // the leader first, then the player, then the others
  Target target = {};                  // without a team: the target of the team that the player looks for
  int64_t leastLevel = 0;              // nobody below it can join
  // joinsFreely: applicants are in at once; else the leader has to agree. isMatching: the server looks for
  // members for this team. isPlayerMatching: it looks for a team for the player.
  bool joinsFreely = true, isMatching = false, isPlayerMatching = false, hasApplicants = false;
  Target targetOnScreen = {};  // chosen on the screen while the player has no team
};
enum Presence : int64_t { offline, online, away };  // of a member; an away one can't be travelled to
const Team& team();
bool isLeader();
// For questions to the player, with unlessChanged: their answer only counts while they are in the same team,
// and lead it or not as before.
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
bool isOnOpenMap(int64_t mapId);  // false for maps where players can't be invited, such as most dungeons

// ---- what the player does ----

// Opens the team screen, if the player may use it yet, with that target chosen; map 0: the last one stays.
void openTeamPanel(Callback<> back = {}, int64_t map = 0, int64_t boss = 0);
void chooseTarget(Target target);         // for a player without a team: which teams to list, join or create
void askForTeams(bool hideFull = false);  // the list of teams that look for members
void createTeam();
void joinTeam(int64_t teamId, int64_t mapId = 0);  // team 0: any team for that map
void leaveTeam();
void lookForTeam(bool on);  // the server starts or stops looking for a team for the player

// The team's settings, by the numbers of the server. For `goal` the value is the map and `extra` the boss;
// the others don't use `extra`.
enum Setting : int64_t { goal = 1, dismissal, disbanded, autoJoin, levelLimit, matching, leader };
void changeSetting(int64_t setting, int64_t value, int64_t extra = 0);

void openTeamInvite();
void invite(int64_t playerId);  // makes a team first if the player has none
void openApplicants();          // shows the leader who wants to join
void openInvitations();
const List<msg::GS2U_TeamInviteNofity>& invitations();
void acceptInvitation(int64_t teamId);
void forgetInvitations();

void findLeader(const WayBack& around = {});  // travels to where the leader is
void callMembers();                           // the leader asks the others to come to this place
void askToLead();                             // asks the leader to hand over the team
void promptLeader();                          // asks the leader to set out

// The time that has to pass until the player can do something again. It lasts as many seconds as the global
// setup parameter says, or `usual` if there is none.
class Cooldown {
 public:
  explicit Cooldown(std::string_view setupKey, int64_t usual = 0) : setupKey_(setupKey), usual_(usual) {}
  int64_t secondsLeft() const;
  bool isReadyOrSays() const;  // if it isn't over, the player reads how long it still takes
  void start();

 private:
  std::string_view setupKey_;
  int64_t usual_;
  struct Rest {
    int64_t playerId = 0;
    double ends = 0;
  };
  ModuleState<Rest> rest_;  // goes on when the same player logs in again
};
// For: a line in the chat that looks for members (TeamAppealPanel), callMembers, promptLeader, askToLead.
extern Cooldown appealCooldown, callCooldown, promptCooldown, leadCooldown;

// ---- the vote: before the team enters its target together, all members must agree ----

void startVote();
void answerVote(bool agrees);  // answers no if the player can't get into the target from here
double voteEnd();              // the time at which the vote ends
bool isOwnVote();              // the player led the team when the vote began, and agrees without being asked
// Runs when the vote's screen has closed. If only a change of the map closed it, and the player hasn't
// agreed yet, it opens again.
void continueVote();
// How many runs a member merges into this one; 0: the member hasn't agreed yet.
int64_t agreedRuns(int64_t playerId);
inline constexpr std::string_view memberAgreed = "BaseTeam_Agreed";  // event: a member has agreed

// ---- targets ----

LookupResult<TeamgoalRow> goalRow();  // the row of the team's own target
int64_t mostMembers(Target target);
std::string targetText(Target target);
bool allowsMerging(int64_t functionId);  // whether its runs can be merged now: only those of the demon square
bool targetAllowsMerging();
int64_t expBuff();  // the buff that a team of this size gets; 0: none, as for a player alone

// The teams that look for members, the best first.
struct ListedTeam : msg::TeamListed {
  enum State { ownTeam = 1, open, tooHigh, full } state = ownTeam;
};
const List<ListedTeam>& listedTeams();

// ---- screens ----

// What the manager tells the team screen while it is open.
struct TeamView {
  virtual void refreshTeamList() = 0;  // the list of teams that look for members has come
  virtual void refreshTeam() = 0;      // the members, the leader, the target or isMatching have changed
  virtual void refreshSettings() = 0;  // the settings have changed, or whether somebody applies
  virtual void matchingChanged() = 0;  // the server starts or stops looking for a team for the player
  // The answer to creating or joining a team. 0: it went well, though a leader may still have to agree.
  virtual void joined(int64_t errorCode) = 0;
  virtual void left() = 0;  // the player is no longer in a team

 protected:
  ~TeamView() = default;
};
inline ViewSlot<TeamView> teamView;
// The same for the small team beside the main screen.
struct TeamSideView {
  virtual void refresh() = 0;

 protected:
  ~TeamSideView() = default;
};
inline ViewSlot<TeamSideView> teamSideView;

struct TeamVisit {
  Callback<> back = {};
  Once<Target> target = {};  // what the player wants a team for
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
// A new target for fewer players than the team has: the leader chooses who has to leave.
struct CrowdedTarget {
  Target target = {};
  bool joinsFreely = true;  // how Team::joinsFreely was before the choice, and is set again after it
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

// The two areas of BattleTeamPanel, into which features put what they show beside a fight. Both are empty
// while that screen isn't there.
Node battleArea();
Node teamArea();
void showTeamIn(Function<Node()> area);  // opens TeamSidePanel, and moves it there in the next frame

}  // namespace layer::TeamManager
