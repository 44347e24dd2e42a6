/*
 * Plays the server to the team code: messages go in through receive, and the tests check the
 * stored team, the floating texts, the messages sent back and the questions put to the player.
 * Teams supplies the goal table and a whole team in one message, while View sits in for the team
 * screen and notes the calls it gets. Reading the floating texts or a sent message also takes it
 * away, so each check sees only what came since the last one, and reordering the checks changes
 * their results.
 */
#include "features/teams/TeamManager.h"

#include "core/timer.h"
#include "headless/GameStates.h"
#include "headless/Platform.h"
#include "host/Walking.h"
#include "schema/DungeonManager.h"
#include "schema/PlayerInfo.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/notices/CommonNotice.h"
#include "tests/Game.h"

using namespace TeamManager;

namespace {

msg::TeamMember person(int64_t id, std::string_view name, int64_t online = 1) {
  return {.m_id = id, .m_name = std::string(name), .m_online = online, .m_level = 80};
}

struct Teams : InGame {
  static constexpr int64_t me = 1, city = 2000000, square = 2370001;

  Teams() {
    // The first row gives a goal for 3 members with levels from 60; the second has an empty Grade,
    // for the case without a level.
    table("Teamgoal", "CopyID BOSSID Number System Grade\n2370001 0 3 165 [[60,70]]\n1901001 0 2 195 []\n");
  }
  void joins(int64_t leader, List<msg::TeamMember> members, int64_t map = square) {
    receive(msg::GS2U_CurrentTeamNofity{
        {.m_team_id = 5,
         .m_mapId = map,
         .m_auto_join = 1,
         .m_team_leader = leader,
         .m_team_member = std::move(members)}});
  }
  static std::string names() {
    std::string names;
    for (const auto& member : team().members) names += member.m_name;
    return names;
  }
};

struct View final : TeamView {
  std::string heard;
  void refreshTeamList() override { heard += "list "; }
  void refreshTeam() override { heard += "team "; }
  void refreshSettings() override {}
  void matchingChanged() override { heard += "match "; }
  void joined(int64_t code) override { heard += str("joined", code, " "); }
  // Notes the team's number at the moment of the call, so "left0" proves that the team was cleared
  // before the screen heard of it.
  void left() override { heard += str("left", TeamManager::team().teamID, " "); }
};

TEST_F(Teams, MembersStandInTheirOrderAndComeAndGo) {
  // The leader stands first and the player next, then d, whose online value 2 goes ahead of c's 1.
  // Once c leads, the former leader l falls behind d for the same reason.
  joins(7, {person(3, "c"), person(4, "d", 2), person(me, "m"), person(7, "l")});
  EXPECT_EQ(names(), "lmdc");
  receive(msg::GS2U_TeamMemberDetailNofity{.m_player_id = 3, .m_type = 7});
  EXPECT_EQ(names(), "cmdl");
  // A name comes from another player, so its "<" is shown as a wide "＜" and the control character
  // is dropped; otherwise it could act as markup in the floating text.
  receive(msg::GS2U_TeamMemberNofity{person(9, "<size=99>n\x1b")});
  EXPECT_EQ(floatTexts(), "＜size=99>n has joined the team.");
  receive(msg::GS2U_TeamMemberDetailNofity{.m_player_id = 9, .m_type = 6});
  // Nobody in the team has the number 99, so this adds no text to the ones checked below.
  receive(msg::GS2U_TeamMemberDetailNofity{.m_player_id = 99, .m_type = 6});
  receive(msg::GS2U_TeamSetNotify{.m_set_type = dismissal, .m_param = 4});
  EXPECT_EQ(floatTexts(), "＜size=99>n has left the team.|d has left the team.");
  EXPECT_EQ(names(), "cml");
}

TEST_F(Teams, HoweverATeamEndsTheScreenHearsItOnceAndAfterwards) {
  View screen;
  auto seat = teamView.take(screen);
  auto ends = [&](const auto& news) {
    joins(me, {person(me, "m"), person(7, "l")});
    // Sets the applicants' mark first, as its clearing couldn't be seen otherwise.
    receive(msg::GS2U_TeamRequestNotice{});
    EXPECT_TRUE(team().hasApplicants);
    screen.heard.clear();
    receive(news);
    // The same news again must stay silent: the search from position 1 finds no second "left". The
    // target map outlives the team.
    receive(news);
    EXPECT_TRUE(screen.heard.starts_with("left0 ")) << screen.heard;
    EXPECT_EQ(screen.heard.find("left", 1), std::string::npos);
    EXPECT_TRUE(!team().teamID && !team().leaderID && team().members.empty() && !team().hasApplicants);
    EXPECT_EQ(team().target.map, square);
  };
  ends(msg::GS2U_TeamLeaveRet{});
  ends(msg::GS2U_TeamSetNotify{.m_set_type = dismissal, .m_param = me});
  ends(msg::GS2U_TeamSetNotify{.m_set_type = disbanded});
  ends(msg::GS2U_TeamRefreshDetailRet{});
  ends(msg::GS2U_TeamMemberDetailNofity{.m_player_id = me, .m_type = 6});
  joins(me, {person(me, "m")});
  // With an error code the leave has failed, so the team stays.
  receive(msg::GS2U_TeamLeaveRet{.m_errorCode = 3});
  EXPECT_EQ(team().teamID, 5);
}

TEST_F(Teams, TheBestTeamsComeFirst) {
  auto listed = [](int64_t id, int64_t members, int64_t limit, int64_t leaderLevel) {
    return msg::TeamListed{
        .m_team_id = id,
        .m_mapId = square,
        .m_memberCareer = List<int64_t>(members),
        .m_level_limit = limit,
        .m_team_leader = {.m_level = leaderLevel}};
  };
  // Team 5 is the player's own and comes first, though it has 3 of 3 members and a limit of 99.
  // Teams 6, 4 and 3 can be joined: more members go first, then the higher leader, 60 before 50.
  // Team 2 asks for level 99, and team 1 is full, so they come last.
  const msg::GS2U_TeamInfoListRet reply{
      {listed(1, 3, 0, 90), listed(2, 1, 99, 90), listed(3, 1, 80, 50), listed(4, 1, 0, 60),
       listed(6, 2, 0, 1), listed(5, 3, 99, 1)}};
  receive(reply);
  EXPECT_TRUE(listedTeams().empty()) << "nobody looks";
  View screen;
  auto seat = teamView.take(screen);
  joins(me, {person(me, "m")});
  receive(reply);
  std::string ids;
  for (const auto& team : listedTeams()) ids += str(team.m_team_id, "/", int64_t{team.state}, " ");
  EXPECT_EQ(ids, "5/1 6/2 4/2 3/2 2/3 1/4 ");
}

TEST_F(Teams, TargetsSayHowManyMayComeAndHowHighTheyAre) {
  EXPECT_EQ(mostMembers({square}), 3);
  // A map without a row in the goal table falls back to 4.
  EXPECT_EQ(mostMembers({99}), 4);
  joins(me, {person(me, "m")}, 0);
  // The player leads, so a new goal makes the client send the lowest level of its Grade, here 60,
  // as the team's limit.
  receive(msg::GS2U_TeamSetNotify{.m_set_type = goal, .m_param = square});
  EXPECT_EQ(
      sent<msg::U2GS_TeamSet>(),
      (msg::U2GS_TeamSet{.m_team_id = 5, .m_set_type = levelLimit, .m_param = 60}));
  receive(msg::GS2U_TeamSetNotify{.m_set_type = goal, .m_param = 1901001});
  EXPECT_TRUE(sentNothing()) << "no level is told for it";
}

TEST_F(Game, TeamTargetsAreCalledByTheirMapAndBoss) {
  table("Mapsetting", "ID Name\n5 Square\n");
  table("MonsterBase", "ID Name\n9 Dragon\n");
  text("Square", "The red square");
  // Map 5 is named "Square", which is itself the key of the shown text. Boss 8 has no row and adds
  // nothing, while map 0 stands for any place.
  EXPECT_EQ(targetText({5, 8}), "The red square");
  EXPECT_EQ(targetText({0, 9}), "Any place-Dragon");
}

TEST_F(Teams, InvitationsWaitOnTheMainMenu) {
  openInvitations();
  EXPECT_EQ(floatTexts(), "Nobody has invited you.");
  // Team 8 invites twice but is kept once, which leaves two invitations.
  for (int64_t id : {8, 8, 9}) receive(msg::GS2U_TeamInviteNofity{.m_team_id = id});
  EXPECT_EQ(invitations().size(), 2);
  tick(1);
  press("MainMenuPanelDy", "Invitation");
  tick();
  EXPECT_TRUE(isOpen("BaseTeamInviteListPanel"));
  // With this set, an invitation is answered at once instead of being listed, and the two that
  // waited are gone as well.
  headless::platform().acceptsTeams = true;
  receive(msg::GS2U_TeamInviteNofity{.m_team_id = 10});
  headless::platform().acceptsTeams = false;
  EXPECT_EQ(sent<msg::U2GS_TeamInviteHandle>().m_teamid, 10);
  EXPECT_TRUE(invitations().empty());
}

TEST_F(Teams, TheLeadersCallLeadsThereOnlyFromThatMap) {
  joins(7, {person(me, "m"), person(7, "l")});
  const msg::GS2U_TeamConveneMemberNotify here{.m_sendID = 7, .m_posX = 3, .m_posY = 4, .m_mapDataID = city};
  receive(here);
  tick();
  press("NewConfirm", "OK");
  EXPECT_EQ(LocalPlayer::place(), (LocalPlayer::Place{3, 4}));
  tick(1);
  EXPECT_FALSE(sees("MainMenuPanelDy", "The leader calls")) << "it was answered";

  receive(here);
  // The question from leader 7 is still open when the player lands in team 6, so its OK must no
  // longer move them.
  receive(
      msg::GS2U_CurrentTeamNofity{{.m_team_id = 6, .m_team_leader = 8, .m_team_member = {person(me, "m")}}});
  tick(1);
  floatTexts();
  // Puts the player back at the default place, so that a wrong flight to 3, 4 would show.
  LocalPlayer::FlyTo({});
  press("NewConfirm", "OK");
  EXPECT_EQ(LocalPlayer::place(), LocalPlayer::Place()) << "another team's leader has called";
  EXPECT_EQ(floatTexts(), "This has changed meanwhile. Look again.");

  receive(here);
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = square});
  tick();
  press("MainMenuPanelDy", "The leader calls");
  EXPECT_EQ(floatTexts(), "The leader calls you from another map.");
}

TEST_F(Teams, WhatMembersWantWaitsForThePlayersOwnQuestion) {
  joins(me, {person(me, "m"), person(7, "l"), person(8, "n")});
  bool bought = false;
  CommonNotice::askToConfirm("Buy it?", [&] { bought = true; });
  tick();
  // Both wishes arrive while the player's own question is open. They queue behind it, and its OK
  // must not answer either of them; afterwards they are asked one by one, 7 before 8.
  for (int64_t member : {7, 8}) receive(msg::GS2U_TeamApplyLeaderNofity{.m_memberid = member});
  tick();
  press("NewConfirm", "OK");
  EXPECT_TRUE(bought);
  EXPECT_TRUE(sentNothing());
  tick(1);
  press("NewConfirm", "Cancel");
  EXPECT_EQ(sent<msg::U2GS_TeamApplyLeaderClean>().m_memberid, 7);
  tick(1);
  press("NewConfirm", "OK");
  EXPECT_EQ(sent<msg::U2GS_TeamSet>().m_param, 8);
}

TEST_F(Teams, ACallRestsFromTheServersEcho) {
  callMembers();
  EXPECT_EQ(floatTexts(), "There is nobody to call.");
  joins(me, {person(me, "m"), person(7, "l")});
  callMembers();
  // The second call still goes out, because the rest begins only with the server's echo. It lasts
  // 10 s: after 4 of them 6 are left.
  callMembers();
  sent<msg::U2GS_TeamConveneMember>();
  sent<msg::U2GS_TeamConveneMember>();
  receive(msg::GS2U_TeamConveneMemberNotify{.m_sendID = me});
  tick(4);
  callMembers();
  EXPECT_EQ(floatTexts(), "Wait another 6 s.");
  // Forgetting the account doesn't shorten the rest for the same player, who could otherwise call
  // again by logging in anew.
  DungeonManager::forgetAccount();
  receive(msg::PlayerBaseInfo{.m_id = me});  // the same player logs in again
  EXPECT_EQ(callCooldown.secondsLeft(), 6);
  joins(me, {person(me, "m"), person(7, "l")});
  tick(6);
  callMembers();
  sent<msg::U2GS_TeamConveneMember>();
}

TEST_F(Teams, TheScreenOpensOnceTeamsAre) {
  int backs = 0;
  // While teams are locked the callback runs at once; later the panel opens and the callback isn't
  // run by that.
  openTeamPanel([&] { ++backs; });
  EXPECT_EQ(backs, 1);
  opens({139});
  openTeamPanel([&] { ++backs; });
  tick();
  EXPECT_TRUE(isOpen("BaseTeamPanel"));
  EXPECT_EQ(backs, 1);
}

}  // namespace
