/*
 * Drives the team screens of a headless client from outside: receive() plays a server message in,
 * tap() and press() act for the player, tick() lets time pass, and then the texts on screen and
 * the requests in sent<>() are compared with what is expected. The fixture fills the target table
 * and offers helpers that form a team and open the panel; Crowds and Inviting build on it. A
 * change usually takes two steps, a request and the server's notice about it, and many cases put
 * something between them. sent<>() takes requests out of a shared record, so the order of checks
 * matters.
 */
#include <regex>

#include "core/eventHub.h"
#include "core/timer.h"
#include "features/teams/TeamManager.h"
#include "headless/Battle.h"
#include "schema/ChatManager.h"
#include "schema/DungeonManager.h"
#include "schema/GameMessageManager.h"
#include "schema/ViewPlayerManager.h"
#include "shared/player/Currencies.h"
#include "shared/player/PlayerEvents.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"
#include "tests/wayFrom.h"

using namespace TeamManager;

namespace {

// square and trial are keys of the target table below, for three and for two players, so a team of
// three fits the one and is too large for the other.
constexpr int64_t me = 1, city = 2000000, square = 2370001, trial = 1901001;

// An online value of 0 is shown as offline and 2 as away; with 1, a map other than the player's
// gives "(elsewhere)". The defaults describe a member who gets no such remark.
msg::TeamMember person(int64_t id, std::string_view name, int64_t online = 1, int64_t map = city) {
  return {.m_id = id, .m_name = std::string(name), .m_online = online, .m_map_id = map, .m_level = 80};
}

struct TeamPanels : InGame {
  TeamPanels() : InGame(80, [] { table("MapAISetting", "ID Type Image\n25 0 1\n"); }) {
    // Number is how many players a target takes, and System the function that has to be open for
    // it. Of the functions named here 165 and 195 are opened, and the first row needs none, so the
    // panel lists three targets: Targets/0 for four, Targets/1 for three (square) and Targets/2
    // for two (trial). The other rows stay closed.
    table(
        "Teamgoal",
        "CopyID BOSSID Number System Classification Grade TeamYelling\n"
        "0 0 4 0 1 [] -\n2370001 0 3 165 3 [[60,70]] yell\n1901001 0 2 195 4 [] -\n5 9 4 125 5 [] -\n"
        "6 0 4 293 2 [] -\n7 0 4 180 6 [] -\n");
    opens({139, 165, 195});
  }
  // Replaces the whole team by a server notice, always as team 5 with free joining switched on. A
  // test that needs another team has to send the notice itself.
  void joins(int64_t leader, List<msg::TeamMember> members, Target target = {square}) {
    receive(msg::GS2U_CurrentTeamNofity{
        {.m_team_id = 5,
         .m_mapId = target.map,
         .m_extrParam = target.boss,
         .m_auto_join = 1,
         .m_team_leader = leader,
         .m_team_member = std::move(members)}});
  }
  // Requests and texts caused by the opening are dropped, so later checks see just what the test
  // brings about. Tests about those requests, or about the way back, call openTeamPanel()
  // themselves, since the callback passed here is empty.
  void open(Target target = {}) {
    openTeamPanel({}, target.map, target.boss);
    tick();
    forgetSent();
    floatTexts();
  }
  // Callers have just tapped the button that opens this panel, so a tick has to pass before
  // anything in it is pressed.
  void choose(std::string_view target) {
    tick();
    press("BaseTeamTarGetPanel", target);
    press("BaseTeamTarGetPanel", "Btn_Sure");
    tick();
  }
  void tap(std::string_view button) { press("BaseTeamPanel", button); }
  // Removes markup such as <color=red> but keeps the "|" between rows, so an empty row still
  // counts in the comparison.
  std::string names(std::string_view screen, std::string_view list, std::string_view node = "Text_Name") {
    return std::regex_replace(column(screen, list, node), std::regex("<[^>]*>"), "");
  }
  // Gives the first of the three pages that is visible, or an empty string when none is.
  std::string page() {
    for (std::string page : {"Teams", "OwnTeam", "Matching"})
      if (sees("BaseTeamPanel", page)) return page;
    return "";
  }
};

TEST_F(TeamPanels, ThePageFollowsTheTeam) {
  int backs = 0;
  openTeamPanel([&] { ++backs; }, square);
  tick();
  EXPECT_EQ(sent<msg::U2GS_TeamInfoList>().m_mapId, square);
  EXPECT_EQ(page(), "Teams");
  tap("Button_Match");
  EXPECT_EQ(sent<msg::U2GS_TeamMatchOp>(), (msg::U2GS_TeamMatchOp{.m_state = 1, .m_mapid = square}));
  receive(msg::GS2U_PlayerTeamMatchSate{.m_state = 1, .m_mapid = square});
  EXPECT_EQ(page(), "Matching");
  receive(msg::GS2U_PlayerTeamMatchSate{});
  EXPECT_EQ(page(), "Teams");

  receive(msg::GS2U_TeamJoinRet{});  // the player has applied: the leader may still have to agree
  // A sent<>() whose result isn't compared is a check too: it throws when there is no such
  // request.
  sent<msg::U2GS_TeamRefreshDetail>();
  receive(msg::GS2U_TeamRefreshDetailRet{});
  EXPECT_EQ(page(), "Teams");
  joins(7, {person(me, "m"), person(7, "l")});
  receive(msg::GS2U_TeamRefreshDetailRet{{person(me, "m"), person(7, "l")}});
  receive(msg::GS2U_PlayerTeamMatchSate{});  // the server has found a team, and looks no more
  // The same notice led from Matching to Teams further up. Now that there is a team, it must not.
  EXPECT_EQ(page(), "OwnTeam");
  EXPECT_EQ(team().target.map, square);
  floatTexts();
  receive(msg::GS2U_TeamLeaveRet{});
  EXPECT_EQ(floatTexts(), "You have no team now.");
  EXPECT_EQ(page(), "Teams");
  EXPECT_EQ(backs, 0);
  tap("QuitBtn");
  EXPECT_EQ(backs, 1);
  EXPECT_FALSE(isOpen("BaseTeamBGPanel"));
}

TEST_F(TeamPanels, WhoWasLookingSeesTheTeamThatTookThem) {
  open();
  joins(7, {person(me, "m"), person(7, "l")});  // an invitation was accepted
  // A player who is reading the list of teams isn't torn away from it. The button to create a team
  // goes, and the second tab leads to the new one.
  EXPECT_EQ(page(), "Teams");
  EXPECT_FALSE(sees("BaseTeamPanel", "Button_Create"));
  tap("Tabs/btn2");
  EXPECT_EQ(page(), "OwnTeam");
  receive(msg::GS2U_TeamLeaveRet{});

  // Whoever waits on the matching page is taken to the team instead. The later unseen() calls show
  // that a screen out of sight also has the right page afterwards, both on joining and on leaving.
  tap("Button_Match");
  receive(msg::GS2U_PlayerTeamMatchSate{.m_state = 1});
  unseen([&] {
    joins(7, {person(me, "m"), person(7, "l")});
    receive(msg::GS2U_PlayerTeamMatchSate{});
  });
  EXPECT_EQ(page(), "OwnTeam");
  unseen([this] { receive(msg::GS2U_TeamLeaveRet{}); });
  EXPECT_EQ(page(), "Teams");
  unseen([&] { joins(7, {person(me, "m"), person(7, "l")}); });
  EXPECT_EQ(page(), "OwnTeam");
}

TEST_F(TeamPanels, WhoeverComesBackToAScreenThatOpensAnewSeesTheTeamThatTookThem) {
  int backs = 0;
  openTeamPanel([&] { ++backs; });
  tick();
  const WayBack way = wayFrom("BaseTeamPanel");
  way.leave();
  // This opening passes an empty callback over the first one. The way back has to restore the
  // first opening's callback, or backs would still be 0 after QuitBtn.
  open();
  joins(7, {person(me, "m"), person(7, "l")});
  TeamMainPanel.Close();
  way.back();
  tick();
  EXPECT_EQ(page(), "OwnTeam");
  tap("QuitBtn");
  EXPECT_EQ(backs, 1);
}

TEST_F(TeamPanels, AScreenThatWasHiddenListsTheTeamsForItsNewTarget) {
  open({trial});
  TeamMainPanel.Hide();
  openTeamPanel({}, square);
  tick();
  // Several list requests may be waiting, so the loop keeps the map of the last. The panel was
  // hidden, not closed, with trial as its target, and that must not outlast the second opening.
  int64_t asked = 0;
  while (!sentNothing()) asked = sent<msg::U2GS_TeamInfoList>().m_mapId;
  EXPECT_EQ(asked, square);
}

TEST_F(TeamPanels, AfterALookAtAMemberTheScreenStillLeadsBack) {
  int backs = 0;
  joins(7, {person(me, "m"), person(7, "l")});
  openTeamPanel([&] { ++backs; });
  tick();
  tap("OwnTeam/Places/0/person/Button");
  receive(msg::GS2U_player_view{.m_player_id = 7});
  tick();
  EXPECT_FALSE(sees("BaseTeamPanel", "QuitBtn"));
  // Going back from the look at a member leads to the team panel and no further. A count above 0
  // right after it would mean that the panel had been skipped.
  back();
  tick();
  EXPECT_EQ(backs, 0);
  tap("QuitBtn");
  EXPECT_EQ(backs, 1);
}

TEST_F(TeamPanels, WhoeverDoesntGetToTheLeaderIsBackAtTheTeam) {
  int backs = 0;
  // The leader stands on another map than the player, so Button_Go has somewhere to lead.
  joins(7, {person(me, "m"), person(7, "l", 1, 2000002)});
  openTeamPanel([&] { ++backs; });
  tick();
  forgetSent();
  tap("Button_Go");
  tick();
  press("ConfirmUI", "Btn_Back");
  tick();
  EXPECT_TRUE(sees("BaseTeamPanel", "QuitBtn"));
  tap("Button_Go");
  tick();
  press("ConfirmUI", "Btn_Sure");
  tick();
  EXPECT_FALSE(sees("BaseTeamPanel", "QuitBtn"));
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 2000002);
  // A result other than 0 refuses the journey. The panel had stepped aside for it, so it has to
  // return with its callback intact.
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 7, .m_mapDataID = 2000002});
  tick();
  tap("QuitBtn");
  EXPECT_EQ(backs, 1) << "and from there where they had come from";
}

TEST_F(TeamPanels, WhoIsSentAwayIsAskedNothingMoreForTheTeam) {
  // Each call forms the team anew, because the dismissal at the end of the previous one took the
  // player out of it.
  auto sentAwayFrom = [&](std::string_view screen, auto opens) {
    joins(me, {person(me, "m"), person(7, "Rolf")});
    open();
    opens();
    tick();
    EXPECT_TRUE(isOpen(screen));
    receive(msg::GS2U_TeamSetNotify{.m_set_type = dismissal, .m_param = me});
    EXPECT_FALSE(isOpen(screen)) << screen;
  };
  sentAwayFrom("BaseTeamTalkPanel", [&] { tap("Button_talk"); });
  sentAwayFrom("BaseTeamTarGetPanel", [&] { tap("OwnTeam/target/Image/Button"); });
  sentAwayFrom("BaseTeamApplyListPanel", [&] {
    tap("Button_aplyList");
    receive(msg::GS2U_TeamPullRequestRet{});
  });
  sentAwayFrom("BaseTeamSendInvitedPanel", [&] {
    openTeamInvite();
    receive(msg::GS2U_GetTeamInvateListRet{});
  });
  sentAwayFrom(
      "BaseTeamLoversMergePanel", [&] { receive(msg::GS2U_TeamMemberMergeTimes{.m_is_leader = true}); });

  joins(me, {person(me, "m"), person(7, "Rolf")});
  open();
  // The question still stands after the team is disbanded, so OK can be pressed, but the answer
  // would concern a team that is gone.
  receive(msg::GS2U_TeamApplyLeaderNofity{7});
  receive(msg::GS2U_TeamSetNotify{.m_set_type = disbanded});
  forgetSent();
  tick();
  press("NewConfirm", "OK");
  EXPECT_TRUE(sentNothing());
}

TEST_F(TeamPanels, WhoLeadsNoMoreHasNobodyToAnswer) {
  joins(me, {person(me, "m"), person(7, "Rolf")});
  receive(msg::GS2U_TeamRequestNotice{});
  receive(msg::GS2U_TeamSetNotify{.m_set_type = leader, .m_param = 7});
  // The mark set by the notice has to go with the leadership, since another member now answers
  // those who apply.
  EXPECT_FALSE(team().hasApplicants) << "there is no button to it";
}

TEST_F(TeamPanels, OnlyTheLeaderTakesTheTeamElsewhere) {
  joins(7, {person(me, "m"), person(7, "l")});
  openTeamPanel({}, trial);
  tick();
  // For a member, the refresh is the sole request: the target given on opening is ignored. For the
  // leader further down, the same opening asks the server for the new goal.
  sent<msg::U2GS_TeamRefreshDetail>();
  EXPECT_TRUE(sentNothing());
  EXPECT_FALSE(sees("BaseTeamPanel", "target/Image/Button"));
  joins(me, {person(me, "m"), person(7, "l")});
  openTeamPanel({}, trial);
  tick();
  EXPECT_EQ(
      sent<msg::U2GS_TeamSet>(), (msg::U2GS_TeamSet{.m_team_id = 5, .m_set_type = goal, .m_param = trial}));
  receive(msg::GS2U_TeamSetNotify{.m_set_type = goal, .m_param = square});
  // The server has set the goal to square meanwhile. Coming back from the detour must not repeat
  // the wish for trial that the panel was opened with.
  onADetour([this] { open(); });
  tick();
  EXPECT_EQ(page(), "OwnTeam");
  EXPECT_THROW(sent<msg::U2GS_TeamSet>(), std::exception) << "they had chosen another goal since";
}

TEST_F(TeamPanels, AListedTeamSaysWhyNobodyCanJoin) {
  open();
  // The number of members is the length of the career list, so a list of that many zeros is
  // enough.
  auto listed = [](int64_t id, int64_t members, int64_t level) {
    return msg::TeamListed{
        .m_team_id = id,
        .m_mapId = square,
        .m_memberCareer = List<int64_t>(members),
        .m_level_limit = level,
        .m_team_leader = {.m_name = "<size=9>R\x1b"}};
  };
  receive(msg::GS2U_TeamInfoListRet{{listed(8, 3, 0), listed(9, 1, 90), listed(6, 1, 0)}});
  // The teams arrive as 8, 9, 6 and are shown as 6, 9, 8, so the one that can be joined comes
  // first. Team 9 wants level 90 while the player has 80, and team 8 already has the three members
  // that square takes.
  EXPECT_EQ(column("BaseTeamPanel", "Teams/Teams", "Status"), "|Level 90 is needed.|The team is full.");
  // A "<" in a name becomes its full-width form and the control character is dropped, so a name
  // can't act as markup.
  EXPECT_EQ(read("BaseTeamPanel", "Teams/Teams/0/Text_Name"), "＜size=9>R");
  tap("Teams/Teams/0/Button_Join");
  EXPECT_EQ(sent<msg::U2GS_TeamJoin>(), (msg::U2GS_TeamJoin{.m_mapID = square, .m_team_id = 6}));
}

TEST_F(TeamPanels, AnotherMatchIsAskedForUntilThePlayerWantsNoQuestion) {
  receive(msg::GS2U_PlayerTeamMatchSate{.m_state = 1});
  open();
  // A match is already running, so the first new target needs an OK. The second round has to send
  // its request at once, with no dialog in between.
  for (int64_t asked : {1, 0}) {
    tap("target/Image/Button");
    choose(asked ? "Targets/1" : "Targets/2");
    if (asked) press("NewConfirm", "OK");
    EXPECT_EQ(sent<msg::U2GS_TeamMatchOp>().m_mapid, asked ? square : trial);
    EXPECT_FALSE(isOpen("NewConfirm"));
  }
}

TEST_F(TeamPanels, PlacesShowWhoIsWhere) {
  joins(me, {person(9, "a", 0), person(me, "m"), person(8, "b", 2)});
  receive(msg::GS2U_TeamMemberDetailNofity{.m_player_id = 8, .m_type = 4, .m_value = square});
  open();
  // The leader comes first and whoever is offline last, whatever the order in the notice. There
  // are four places, and the empty fourth one ends the text with a "|".
  EXPECT_EQ(names("BaseTeamPanel", "OwnTeam/Places", "person/Text_Name"), "m|b (away)|a (offline)|");
  EXPECT_TRUE(sees("BaseTeamPanel", "OwnTeam/Places/3/notOpen")) << "three can go there";
  receive(msg::GS2U_TeamSetNotify{.m_set_type = dismissal, .m_param = 9});
  EXPECT_TRUE(sees("BaseTeamPanel", "OwnTeam/Places/2/noperson/AddImg"));
  receive(msg::GS2U_TeamSetNotify{.m_set_type = matching, .m_param = 1});
  // While the server looks for members, the empty place offers no invitation.
  EXPECT_FALSE(sees("BaseTeamPanel", "OwnTeam/Places/2/noperson/AddImg"));
  tap("Tabs/btn1");
  forgetSent();
  // This is the third member of three. The leader's client has to end the search itself, although
  // the page with the team isn't the one on display; the default m_param of 0 means off.
  receive(msg::GS2U_TeamMemberNofity{person(10, "c", 1, square)});
  EXPECT_EQ(sent<msg::U2GS_TeamSet>(), (msg::U2GS_TeamSet{.m_team_id = 5, .m_set_type = matching}))
      << "the team is full, whichever page shows";
  tap("Tabs/btn2");
  EXPECT_EQ(names("BaseTeamPanel", "OwnTeam/Places", "person/Text_Name"), "m|b (away)|c (elsewhere)|");

  tap("OwnTeam/Places/1/person/Button");
  EXPECT_EQ(sent<msg::U2GS_player_view>().m_player_id, 8);
}

TEST_F(TeamPanels, AssistantsStayForAWhileAndCanBeSentAway) {
  auto helper = person(9, "Edda");
  // An assistant stays 600 seconds after the enter time: 590 have passed, so 00:10 is left. Eleven
  // seconds later the text is empty, while the member can still be sent away.
  helper.m_enter_time = int64_t(timer::time()) - 590;
  joins(me, {person(me, "m"), helper});
  open();
  EXPECT_EQ(read("BaseTeamPanel", "Places/1/person/Mirror/Time"), "00:10");
  tick(11);
  EXPECT_EQ(column("BaseTeamPanel", "OwnTeam/Places", "person/Mirror/Time"), "|||");
  tap("Places/1/person/Button");
  tap("Places/1/person/Mirror/Button");
  tick();
  press("NewConfirm", "OK");
  EXPECT_EQ(
      sent<msg::U2GS_TeamSet>(), (msg::U2GS_TeamSet{.m_team_id = 5, .m_set_type = dismissal, .m_param = 9}));
}

TEST_F(TeamPanels, TheLeaderSetsLevelAndDoors) {
  joins(me, {person(me, "m")});
  open();
  tap("levelLimet/Button");
  tap("levelLimet/List/Levels/1");
  // The second entry of the list is 70, which is also the second number in the Grade of square.
  EXPECT_EQ(sent<msg::U2GS_TeamSet>().m_param, 70);
  EXPECT_FALSE(sees("BaseTeamPanel", "levelLimet/List"));
  // joins() switched free joining on, so this toggle asks for 0.
  toggle("BaseTeamPanel", "ComUI_choiceLabel");
  EXPECT_EQ(sent<msg::U2GS_TeamSet>(), (msg::U2GS_TeamSet{.m_team_id = 5, .m_set_type = autoJoin}));
  receive(msg::GS2U_TeamSetNotify{.m_set_type = autoJoin});
  // The server's notice sets the toggle as well, and that must not count as another tap, or the
  // request would be sent again.
  EXPECT_TRUE(sentNothing());
}

// The team has three members, and its new target, a trial, is for two.
struct Crowds : TeamPanels {
  Crowds() {
    joins(me, {person(me, "m"), person(7, "Rolf"), person(8, "Ann")});
    open();
  }
  void retarget() {
    tap("target/Image/Button");
    choose("Targets/2");
  }
  // Plays the server's confirmation, not the leader's request: the default m_param of 0 switches
  // free joining off, and the tick lets a waiting change of target go on.
  void closeDoors() {
    receive(msg::GS2U_TeamSetNotify{.m_set_type = autoJoin});
    tick();
  }
};

TEST_F(Crowds, SomebodyHasToGoWhileNobodyCanJoin) {
  retarget();
  // Free joining is switched off first, and the choice of who goes waits for the confirmation.
  // Otherwise somebody could join while the leader is still choosing.
  EXPECT_EQ(sent<msg::U2GS_TeamSet>(), (msg::U2GS_TeamSet{.m_team_id = 5, .m_set_type = autoJoin}));
  EXPECT_FALSE(isOpen("BaseTeamKickPlayerPanel"));
  closeDoors();
  EXPECT_EQ(
      column("BaseTeamKickPlayerPanel", "Players", "Text_Atk"),
      "Battle value 0|Battle value 0|Battle value 0|Free");
  press("BaseTeamKickPlayerPanel", "Btn_Sure");
  EXPECT_EQ(floatTexts(), "Those are too many.");
  // Row 2 is Ann, id 8. Without her two players are left, which is what the trial takes.
  toggle("BaseTeamKickPlayerPanel", "Players/2/Stays");
  press("BaseTeamKickPlayerPanel", "Btn_Sure");
  std::string set;
  for (int i = 0; i < 3; ++i)
    if (auto one = sent<msg::U2GS_TeamSet>(); true) set += str(one.m_set_type, ":", one.m_param, " ");
  // The order counts: Ann is dismissed (2:8), then the goal changes (1:1901001), and free joining
  // comes back last (4:1). Opened earlier, the freed place could be taken before the trial is the
  // target.
  EXPECT_EQ(set, "2:8 1:1901001 4:1 ");
  EXPECT_FALSE(isOpen("BaseTeamKickPlayerPanel"));

  // No notice of the dismissal or the new goal has arrived, so the team still has three members
  // and the same change can be asked for again.
  receive(msg::GS2U_TeamSetRet{});
  receive(msg::GS2U_TeamSetNotify{.m_set_type = autoJoin, .m_param = 1});
  retarget();
  EXPECT_EQ(sent<msg::U2GS_TeamSet>(), (msg::U2GS_TeamSet{.m_team_id = 5, .m_set_type = autoJoin}));
  closeDoors();
  EXPECT_TRUE(isOpen("BaseTeamKickPlayerPanel")) << "another time, too";
}

TEST_F(Crowds, ACancelledChangeCanBeAskedForAgain) {
  retarget();
  closeDoors();
  press("BaseTeamKickPlayerPanel", "Btn_Quit");
  receive(msg::GS2U_TeamSetNotify{.m_set_type = autoJoin, .m_param = 1});  // nothing else answers
  // The second request is made 8 seconds after the first and confirmed 3 seconds later. The wait
  // has to be counted from the second: counted from the first, about 11 seconds would have passed
  // and the confirmation would come too late.
  tick(8);
  forgetSent();
  retarget();
  EXPECT_EQ(sent<msg::U2GS_TeamSet>(), (msg::U2GS_TeamSet{.m_team_id = 5, .m_set_type = autoJoin}));
  tick(3);  // by now the first request counts as lost
  closeDoors();
  EXPECT_TRUE(isOpen("BaseTeamKickPlayerPanel"));
}

TEST_F(Crowds, WhoeverChoosesATargetForAllOfThemMeanwhileNeedsNoRoom) {
  for (const std::string_view other : {"Targets/0", "Targets/1"}) {  // the last is the present one
    retarget();
    // Drops the request to switch free joining off, so that the check below finds the one that
    // switches it on again.
    forgetSent();
    tap("target/Image/Button");
    choose(other);
    EXPECT_EQ(sent<msg::U2GS_TeamSet>(), (msg::U2GS_TeamSet{5, autoJoin, 1})) << other;
    // The confirmation of the abandoned change still arrives, and must not bring up the choice of
    // who goes.
    closeDoors();
    EXPECT_FALSE(isOpen("BaseTeamKickPlayerPanel")) << other;
    receive(msg::GS2U_TeamSetNotify{.m_set_type = autoJoin, .m_param = 1});
  }
}

TEST_F(Crowds, AQuestionMeanwhileChangesNothing) {
  retarget();
  forgetSent();
  // Something covers the screen when the confirmation comes. The change has to wait until it is
  // uncovered, neither lost nor sent.
  detours::cover(0);
  closeDoors();
  EXPECT_TRUE(sentNothing());
  detours::uncover();
  tick();
  ASSERT_TRUE(isOpen("BaseTeamKickPlayerPanel"));
  toggle("BaseTeamKickPlayerPanel", "Players/2/Stays");
  // Being covered for a moment isn't a cancellation, so free joining must stay off while the
  // leader is still choosing.
  detours::cover(0);
  detours::uncover();
  EXPECT_THROW(sent<msg::U2GS_TeamSet>(), std::logic_error) << "still nobody can join";
  detours::cover(0);
  // Closed from elsewhere rather than by its own button, the panel still counts as cancelled, and
  // free joining is switched on again.
  ScriptCallHost::TryCloseUIScene("BaseTeamKickPlayerPanel");
  tick();
  EXPECT_EQ(sent<msg::U2GS_TeamSet>(), (msg::U2GS_TeamSet{5, autoJoin, 1}));
}

TEST_F(Crowds, ARefusedRetargetingIsForgotten) {
  retarget();
  // Both a general error and a failed TeamSetRet, tried below, have to clear the waiting change.
  // If it stayed, the next notice that free joining is off would open the panel unasked.
  receive(msg::GS2U_GenErrorNotify{7});
  closeDoors();
  EXPECT_FALSE(isOpen("BaseTeamKickPlayerPanel"));
  receive(msg::GS2U_TeamSetNotify{.m_set_type = autoJoin, .m_param = 1});
  floatTexts();
  retarget();
  receive(msg::GS2U_TeamSetRet{.m_errorCode = 3});
  EXPECT_TRUE(floatTexts().ends_with(": 3"));
  closeDoors();
  EXPECT_FALSE(isOpen("BaseTeamKickPlayerPanel"));
  forgetSent();
  retarget();  // players can't join freely any more, so the leader can choose at once
  EXPECT_TRUE(isOpen("BaseTeamKickPlayerPanel"));
  press("BaseTeamKickPlayerPanel", "Btn_Quit");
  // Free joining was already off before this change, so cancelling has nothing to restore. Where
  // the change itself switched it off, cancelling switches it on again.
  EXPECT_TRUE(sentNothing());
}

TEST_F(TeamPanels, StartingDependsOnTheTarget) {
  // Returns the texts that appear on the attempt. open() clears older texts and requests, so both
  // belong to this attempt alone.
  auto starts = [&](Target target, List<msg::TeamMember> members, int64_t leader = me) {
    joins(leader, std::move(members), target);
    open();
    tap("Button_startGame");
    tick();
    return floatTexts();
  };
  const auto m = person(me, "m"), rolf = person(7, "Rolf"), ann = person(8, "Ann");
  EXPECT_EQ(starts({square}, {m, rolf}), "");
  sent<msg::U2GS_startEnterTeamMap>();
  receive(msg::GS2U_startEnterTeamMapResult{});
  tick(0.3);
  // With Rolf as leader the same button can't start the game, and prompts him instead.
  starts({square}, {m, rolf}, 7);
  sent<msg::U2GS_TeamPromptLeader>();
  receive(msg::GS2U_TeamPromptLeaderRet{});

  // Alone in a target for three, the player is asked once. The toggle in the dialog takes the
  // question away, so the second round starts at once.
  for (bool asks : {true, false}) {
    starts({square}, {m});
    EXPECT_EQ(isOpen("NewConfirm"), asks);
    if (asks) {
      toggle("NewConfirm", "Toggle");
      press("NewConfirm", "OK");
    }
    sent<msg::U2GS_startEnterTeamMap>();
    receive(msg::GS2U_startEnterTeamMapResult{});
    tick(0.3);
  }
  // Three refusals with texts of their own: too many members for the trial, then two targets whose
  // functions are closed. Target 99 has no row in the table and gives neither a text nor a
  // request.
  EXPECT_EQ(starts({trial}, {m, rolf, ann}), "The trial is for two.");
  EXPECT_EQ(starts({7}, {m, rolf}), "No treasure dungeon is open.");
  EXPECT_EQ(starts({6}, {m, rolf}), "This isn't open yet.");
  EXPECT_EQ(starts({99}, {m, rolf}), "");
  EXPECT_TRUE(sentNothing());
}

TEST_F(TeamPanels, TargetsStandUnderTheirFunctions) {
  open();
  tap("target/Image/Button");
  tick();
  EXPECT_EQ(column("BaseTeamTarGetPanel", "Targets", "Text_Limit"), "For 4|For 3|For 2")
      << "the others aren't open";
  // The open targets have the classifications 1, 3 and 4, so three tabs are enough. The second one
  // keeps the row with classification 3, which is square.
  EXPECT_FALSE(sees("BaseTeamTarGetPanel", "Tabs/btn_4"));
  press("BaseTeamTarGetPanel", "Tabs/btn_2");
  EXPECT_EQ(column("BaseTeamTarGetPanel", "Targets", "Text_Limit"), "For 3");
}

TEST_F(TeamPanels, WhoLooksForMembersCallsOnceInAWhile) {
  joins(me, {person(me, "m")});
  open();
  tap("Button_talk");
  tick();
  press("BaseTeamTalkPanel", "Btn_Guild");
  EXPECT_EQ(floatTexts(), "You have no guild.");
  press("BaseTeamTalkPanel", "Btn_Recruit");
  const auto line = sent<msg::U2GS_ChatInfo>();
  EXPECT_TRUE(line.m_content.ends_with("[~0]")) << line.m_content;
  // The call carries the team id and the target map along with its text.
  EXPECT_EQ(line.m_p1_list, (List<int64_t>{5, square, 0}));
  tick(1);
  // The pause lasts 30 seconds: after one of them 29 are left, and once it is over the number
  // goes.
  EXPECT_EQ(read("BaseTeamPanel", "Button_talk"), "Call for members 29");
  tick(30);
  EXPECT_EQ(read("BaseTeamPanel", "Button_talk"), "Call for members");
}

// ---- invitations ----

struct Inviting : TeamPanels {
  // Rolf has no team and Ann belongs to team 3. The request for this list is dropped before the
  // answer is played in.
  void invites() {
    openTeamInvite();
    forgetSent();
    receive(msg::GS2U_GetTeamInvateListRet{
        .m_friendList = {
            {.m_playerID = 7, .m_playerName = "Rolf"},
            {.m_playerID = 8, .m_playerName = "Ann", .m_teamid = 3}}});
    tick();
  }
};

TEST_F(Inviting, WhoHasATeamIsAskedForAPlaceThere) {
  invites();
  // Ann already has a team, so the player asks to join it instead of inviting her.
  press("BaseTeamSendInvitedPanel", "Players/1/Btn_Ask");
  EXPECT_EQ(sent<msg::U2GS_TeamJoin>().m_team_id, 3);
  receive(msg::GS2U_TeamJoinRet{1});
  press("BaseTeamSendInvitedPanel", "Players/0/Btn_Ask");
  sent<msg::U2GS_TeamCreate>();
  forgetSent();
  // Inviting Rolf without a team first creates one. Further invitations, before and after the
  // server's answer, must not create a second while the first is on its way.
  invite(9);
  receive(msg::GS2U_TeamCreateRet{});
  invite(10);
  EXPECT_TRUE(sentNothing()) << "one team is enough for all";
  joins(me, {person(me, "m")}, {});
  tick(0.6);
  // The invitation was kept until the team existed, and 7 is the one who was asked first.
  EXPECT_EQ(sent<msg::U2GS_TeamInvite>().m_playerid, 7);
  EXPECT_FALSE(isOpen("BaseTeamSendInvitedPanel")) << "the new team closed it";
  invites();
  // With a team of their own the player can't ask for a place in Ann's, so she is left out.
  EXPECT_EQ(names("BaseTeamSendInvitedPanel", "Players"), "Rolf");
  press("BaseTeamSendInvitedPanel", "Tabs/btn_2");
  press("BaseTeamSendInvitedPanel", "Btn_Guild");
  EXPECT_TRUE(isOpen("BaseTeamSendInvitedPanel")) << "guilds aren't open";
  opens({13});
  TeamMainPanel.Open({});
  tick();
  press("BaseTeamSendInvitedPanel", "Btn_Guild");
  EXPECT_FALSE(isOpen("BaseTeamPanel"));
  tick();
  press("GuildBasePanel", "Btn_Quit");
  tick();
  EXPECT_TRUE(isOpen("BaseTeamPanel"));
}

TEST_F(Inviting, DiamondsStandInForAnAssistantOnceThePlayerAgrees) {
  joins(me, {person(me, "m"), person(9, "x")});
  money(CurrencyType::diamonds, 90);
  invites();
  receive(msg::GS2U_send_team_assistant{{{.m_id = 21, .m_rank = 3}}});
  forgetSent();
  press("BaseTeamSendInvitedPanel", "Assistants/0/Btn_Ask");
  tick();
  // This OK agrees to the assistant, not to paying with diamonds. That is a second question, and
  // the request waits for its second button.
  press("NewConfirm", "OK");
  tick();
  EXPECT_TRUE(sentNothing());
  press("NewConfirm", "Buttons/1");
  EXPECT_EQ(sent<msg::U2GS_invite_team_assistant>().m_id, 21);
}

TEST_F(Inviting, NoFriendsShowWhereAssistantsWillBeListed) {
  joins(me, {person(me, "m"), person(9, "x")});
  invites();
  EXPECT_EQ(names("BaseTeamSendInvitedPanel", "Players"), "");
  // "None" would be a claim before the assistants have arrived. The empty answer below settles it.
  EXPECT_FALSE(sees("BaseTeamSendInvitedPanel", "Text_None")) << "nobody knows yet whether there are any";
  receive(msg::GS2U_send_team_assistant{});
  EXPECT_TRUE(sees("BaseTeamSendInvitedPanel", "Text_None"));
}

TEST_F(Inviting, AssistantsRestAndCostMoney) {
  table("Item", "ID Name GetWay\n1001 Coins [9]\n");
  table("Jump", "ID OpenAction Pram1 Pram2\n9 46 0 0");
  opens({46});
  table("MirrorGroup", "ID Cost\n2 [1,50]\n");
  joins(me, {person(me, "m"), person(9, "x")});
  // An assistant of rank 2 costs 50 of currency 1, so 49 is one short, and 50 further down is just
  // enough.
  money(1, 49);
  invites();
  sent<msg::U2GS_getTeamAssistant>();
  const int64_t now = int64_t(timer::time());
  auto mirror = [](int64_t id, int64_t rank, int64_t hired = 0) {
    return decltype(msg::GS2U_send_team_assistant::m_member_list)::value_type{
        .m_id = id, .m_rank = rank, .m_invite_time = hired, .m_ui_info = {.m_name = str("r", rank)}};
  };
  const msg::GS2U_send_team_assistant list{{mirror(21, 3), mirror(22, 1, now), mirror(23, 2), mirror(9, 1)}};
  receive(list);
  // Assistant 9 is already in the team and left out. Of those ready to come the lower rank is
  // first, and 22, hired just now, goes last although its rank is the lowest.
  EXPECT_EQ(names("BaseTeamSendInvitedPanel", "Assistants"), "r2|r3|r1");
  // Rank 3 has no row in MirrorGroup, so no price is shown for it.
  EXPECT_EQ(names("BaseTeamSendInvitedPanel", "Assistants", "Cost/Text"), "50||");
  press("BaseTeamSendInvitedPanel", "Assistants/0/Btn_Ask");
  EXPECT_EQ(floatTexts(), "You can't pay that.");
  tick();
  press("GainWayPanel", "Btn_Go");
  tick();
  EXPECT_FALSE(isOpen("BaseTeamSendInvitedPanel"));
  back();
  tick();
  money(1, 50);
  press("BaseTeamSendInvitedPanel", "Assistants/0/Btn_Ask");
  tick();
  press("NewConfirm", "OK");
  EXPECT_EQ(sent<msg::U2GS_invite_team_assistant>().m_id, 23);
  receive(msg::GS2U_invite_team_assistant_result{});
  sent<msg::U2GS_getTeamAssistant>();
  receive(msg::GS2U_TeamMemberNofity{person(23, "r2")});
  receive(msg::GS2U_send_team_assistant{{mirror(21, 3), mirror(22, 1, now), mirror(24, 1)}});
  // Rows keep their places when the list arrives anew: the hired 23 stays on top although the
  // server no longer names it, and the new 24 goes to the end. A second tap in the same spot thus
  // can't hire whoever would have moved up.
  EXPECT_EQ(names("BaseTeamSendInvitedPanel", "Assistants"), "r2|r3|r1|r1");
  EXPECT_THROW(press("BaseTeamSendInvitedPanel", "Assistants/0/Btn_Ask"), std::exception)
      << "a second tap would pay for another";
}

TEST_F(TeamPanels, InvitationsAreShownOnce) {
  receive(msg::GS2U_TeamInviteNofity{.m_team_id = 8, .m_leaderInfo = {.m_name = "Rolf"}});
  openInvitations();
  tick();
  // Showing the invitations empties the store, so they don't wait for the player a second time.
  EXPECT_TRUE(invitations().empty());
  receive(msg::GS2U_TeamInviteNofity{.m_team_id = 8, .m_leaderInfo = {.m_name = "Rolf"}});
  eventHub::emit("NewDay");
  // Two invitations from team 8 make one row.
  EXPECT_EQ(names("BaseTeamInviteListPanel", "Teams"), "Rolf");
  press("BaseTeamInviteListPanel", "Teams/0/Btn_Join");
  EXPECT_EQ(sent<msg::U2GS_TeamInviteHandle>().m_teamid, 8);
  // An answer with an error leaves the list open for another try; success closes it.
  receive(msg::GS2U_TeamInviteHandleRet{2});
  EXPECT_TRUE(floatTexts().ends_with(": 2"));
  EXPECT_TRUE(isOpen("BaseTeamInviteListPanel"));
  receive(msg::GS2U_TeamInviteHandleRet{});
  EXPECT_FALSE(isOpen("BaseTeamInviteListPanel"));
}

TEST_F(TeamPanels, WhoeverAppliesIsAnswered) {
  openApplicants();
  receive(msg::GS2U_TeamPullRequestRet{
      {{.m_playerid = 7, .m_name = "Rolf"}, {.m_playerid = 8, .m_name = "Ann"}, {.m_playerid = 9}}});
  tick();
  press("BaseTeamApplyListPanel", "Players/1/Btn_Refuse");
  EXPECT_EQ(sent<msg::U2GS_TeamallowJoin>(), (msg::U2GS_TeamallowJoin{8, 2}));
  eventHub::emit(PlayerInfo::levelled);  // draws it anew
  // The answered row is hidden where it was. If the rows closed up, applicant 9 would now stand in
  // row 1.
  EXPECT_FALSE(sees("BaseTeamApplyListPanel", "Players/1"));
  receive(msg::GS2U_TeamallowJoinRet{});
  press("BaseTeamApplyListPanel", "Btn_AcceptAll");
  // Accepting everybody sends one request for each id of the received list, in its order, with 1
  // for yes. Refusing everybody is a single request with id 0 and 2 for no.
  for (int64_t id : {7, 8, 9}) EXPECT_EQ(sent<msg::U2GS_TeamallowJoin>(), (msg::U2GS_TeamallowJoin{id, 1}));
  press("BaseTeamApplyListPanel", "Btn_RefuseAll");
  EXPECT_EQ(sent<msg::U2GS_TeamallowJoin>(), (msg::U2GS_TeamallowJoin{0, 2}));
  EXPECT_FALSE(isOpen("BaseTeamApplyListPanel"));

  openApplicants();
  receive(msg::GS2U_TeamPullRequestRet{{{.m_playerid = 7, .m_name = "Rolf"}}});
  tick();
  forgetSent();
  back();
  EXPECT_FALSE(isOpen("BaseTeamApplyListPanel"));
  EXPECT_TRUE(sentNothing()) << "whoever closes the list refuses nobody";
}

// ---- questions that stand while the team changes ----

TEST_F(TeamPanels, WhatThePlayerAgreesToIsAboutTheTeamOfTheQuestion) {
  table("MirrorGroup", "ID Cost\n2 [1,50]\n");
  const auto m = person(me, "m"), rolf = person(7, "Rolf"), ann = person(8, "Ann");
  auto helper = person(9, "Edda");
  helper.m_enter_time = int64_t(timer::time());
  // Another id with the same leader and target: the team looks alike, so the id has to tell that
  // the question is out of date.
  auto another = [=, this] {
    receive(msg::GS2U_CurrentTeamNofity{{6, square, 0, 0, 1, me, {m, rolf, helper}}});
  };
  auto sets = [this](int64_t setting, int64_t value) {
    // The callback runs after sets() has returned, so it holds its own copies of the two values.
    return [=, this] { receive(msg::GS2U_TeamSetNotify{.m_set_type = setting, .m_param = value}); };
  };
  const auto follows = sets(leader, 7), rolfLeaves = sets(dismissal, 7), ends = sets(disbanded, 0);
  const struct {
    std::string_view name;
    List<msg::TeamMember> members;  // none: the player looks for a team
    Callback<> ask;
    // Just those changes that make the question void. Leaving, for example, doesn't depend on who
    // leads, so a new leader isn't among its changes.
    List<Callback<>> changes;
    std::string_view screen = "NewConfirm";
  } questions[] = {
      {"leave?", {m, rolf}, [&] { tap("OwnTeam/Button_Leave"); }, {another, ends}, "ConfirmUI"},
      {"they want to start",
       {m, rolf},
       [&] { receive(msg::GS2U_TeamPromptLeaderNotify{}); },
       {another, ends, follows, rolfLeaves}},
      {"go alone?", {m}, [&] { tap("Button_startGame"); }, {another, ends, follows}},
      {"send the helper away?",
       {m, helper},
       [&] {
         tap("Places/1/person/Button");
         tap("Places/1/person/Mirror/Button");
       },
       {another, ends, follows}},
      {"pay a helper?",
       {m},
       [&] {
         openTeamInvite();
         receive(msg::GS2U_GetTeamInvateListRet{});
         tick();
         receive(msg::GS2U_send_team_assistant{{{.m_id = 23, .m_rank = 2}}});
         press("BaseTeamSendInvitedPanel", "Assistants/0/Btn_Ask");
       },
       {another, ends, follows}},
      {"lead instead of you?",
       {m, rolf},
       [&] { receive(msg::GS2U_TeamApplyLeaderNofity{7}); },
       {another, ends, follows, rolfLeaves}},
      {"another target?",
       {},
       [&] {
         tap("Matching/target/Image/Button");
         choose("Targets/1");
       },
       {another}},
  };
  // Enough for the assistant's 50, so that question is about hiring and not about missing money.
  money(1, 999);
  auto asks = [&](const auto& question) {
    // Clears what the previous round left: a start still unanswered, the team, and a search. A
    // question without members is put to a player who is looking for a team.
    receive(msg::GS2U_startEnterTeamMapResult{});
    receive(msg::GS2U_TeamLeaveRet{});
    receive(msg::GS2U_PlayerTeamMatchSate{.m_state = question.members.empty()});
    if (!question.members.empty()) joins(me, question.members);
    open();
    question.ask();
    tick(1);
    EXPECT_TRUE(isOpen(question.screen)) << question.name;
  };
  auto agrees = [&](const auto& question) {
    forgetSent();
    floatTexts();
    press(question.screen, question.screen == "ConfirmUI" ? "Btn_Sure" : "OK");
  };
  for (const auto& question : questions) {
    for (const Callback<>& change : question.changes) {
      asks(question);
      change();
      agrees(question);
      EXPECT_TRUE(sentNothing()) << question.name;
      EXPECT_EQ(floatTexts(), "This has changed meanwhile. Look again.") << question.name;
    }
    asks(question);
    // A new member voids none of these questions, so the agreement has to go through, even for the
    // player who was about to go alone.
    if (!question.members.empty()) receive(msg::GS2U_TeamMemberNofity{ann});
    agrees(question);
    EXPECT_FALSE(sentNothing()) << question.name << " It still is so.";
  }
}

// ---- beside the main screen ----

TEST_F(TeamPanels, TheSmallPageFollowsHowMembersAre) {
  TeamSidePanel.Open();
  EXPECT_TRUE(sees("BaseTeamMainPanel", "createTeam"));
  receive(msg::GS2U_PlayerTeamMatchSate{.m_state = 1, .m_mapid = square});
  // The 3 is the Number of the chosen target, square.
  EXPECT_EQ(read("BaseTeamMainPanel", "Matching/Text"), "Looking for members (0/3)");
  press("BaseTeamMainPanel", "Matching/ComUI_Btn2_sml_yellow");
  EXPECT_EQ(sent<msg::U2GS_TeamMatchOp>().m_state, 0);

  joins(7, {person(me, "m"), person(7, "Rolf", 1, square)});
  EXPECT_FALSE(sees("BaseTeamMainPanel", "createTeam"));
  EXPECT_TRUE(sees("BaseTeamMainPanel", "GoBtn"));
  press("BaseTeamMainPanel", "LeaveBtn");
  tick();
  // The members are the same and only the team differs, yet the agreement to leave was given for
  // the old one.
  receive(msg::GS2U_CurrentTeamNofity{{.m_team_id = 6, .m_team_leader = 7, .m_team_member = team().members}});
  forgetSent();
  press("ConfirmUI", "Btn_Sure");
  EXPECT_TRUE(sentNothing()) << "the question was about another team";
  headless::fight().playerLife = 0.5;
  tick(6);
  sent<msg::U2GS_TeamMap_Pull>();
  // Id 99 belongs to no member and has to be passed over.
  receive(msg::GS2U_TeamMap_Pull_Ret{{{7, 2500}, {99, 1}}});
  receive(msg::GS2U_ChatInfo{
      {.m_channelID = 8, .m_senderID = 7, .m_senderName = "Rolf", .m_content = "<size=99>Come!"}});
  // The leader's row comes first. Chat gets the same full-width "<" as names, and the words vanish
  // after about five seconds.
  EXPECT_EQ(column("BaseTeamMainPanel", "Members", "Says"), "＜size=99>Come!|");
  tick(5.1);
  EXPECT_EQ(column("BaseTeamMainPanel", "Members", "Says"), "|");

  receive(msg::GS2U_TeamMemberDetailNofity{.m_player_id = me, .m_type = 1});
  forgetSent();
  // The same six seconds brought a request above, so the silence is due to the members and not to
  // the time.
  tick(6);
  EXPECT_TRUE(sentNothing()) << "nobody is near";
}

}  // namespace
