
/*
 * Tests the tournament from its bracket up to the last screen. Some tests ask Bracket directly
 * about the matches that matches() makes up; others give such data to the screens, or send the
 * player into the ring and hand in the messages of a match. Times are set relative to now() and
 * moved on with tick(), so the expected results rest on the numbers in GodFight_MatchTime.
 * GS2U_GodFightInfo begins a match and GS2U_GodFightSettleAccounts ends it, which shows only if
 * the player is in the ring.
 */
#include "core/Module.h"
#include "core/timer.h"
#include "features/tournament/GodBattlefieldManager/GodBattlefieldManager.h"
#include "features/tournament/GodTournamentManager/Bracket.h"
#include "features/tournament/GodTournamentManager/GodTournamentManagerPrivate.h"
#include "headless/Battle.h"
#include "schema/DungeonManager.h"
#include "schema/SeatManager.h"
#include "schema/ServerSwitchManager.h"
#include "tests/LoggedIn.h"
#include "tests/coverAndDetour.h"
#include "tests/wayFrom.h"

namespace {

constexpr int64_t waiting = 2108001, ring = 2440002, me = 1;

struct Tournament : LoggedIn {
  Tournament() {
    table("Mapsetting", "ID MapAi Type\n2000000 999 0\n2108001 30 1\n2440002 17 1");
    table("GodSystem", "ID Name Open\n3 Storm 1\n1 Sun 1\n2 Moon 1");
    // From the second number on, the tests below bear out: 120 s for a match, 60 before the next
    // round, 90 before the final, 5 of waiting before the fight and 10 in which its end shows. The
    // loser's points are the second number of GodFight_Score.
    table("globalSetupText", "ID Param2\nGodFight_MatchTime [[600,120,60,90,5,10]]\nGodFight_Score [[3,1]]");
    table("FunctionFore", "ID Oder TimeStart TimeEnd Week WeekUnite\n356 1 72000 75600 [7] [7]");
    table("Item", "ID Name Character\n211 Axe 2\n212 Bow 5\n1001 Coin 3");
    logIn();
    opens({356, 357});
    receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{.m_activityID = 455}, {.m_activityID = 456}}});
    forgetSent();
  }
  ~Tournament() override { headless::fight() = {}; }

  static int64_t now(int64_t later = 0) { return int64_t(timer::time()) + later; }
  static msg::GodFighter player(int64_t id, int64_t kind = 1, int64_t rank = 1, int64_t value = 10) {
    return {
        .m_player_id = id,
        .m_god_type = kind,
        .m_name = str("P", id),
        .m_server_name = "S",
        .m_battle_value = value,
        .m_rank = rank};
  }
  // starts and ends are seconds from now, negative ones in the past. An end of 0 stays 0 and means
  // that the match isn't over; an end with a winner of 0 means that nobody won.
  static msg::GodMatch match(
      int64_t id, int64_t round, int64_t group, int64_t first, int64_t second, int64_t starts,
      int64_t ends = 0, int64_t winner = 0, int64_t kind = 1) {
    return {id, kind, round, group, first, second, now(starts), ends ? now(ends) : 0, winner};
  }
  // The first round is over in the first group and goes on in the second one.
  static msg::GS2U_GetGodFightInfoRet matches() {
    msg::GS2U_GetGodFightInfoRet told;
    // The tens of an ID tell the group and the ones the rank, so 23 is third in group 2.
    for (int64_t id : {11, 12, 13, 14, 21, 22, 23, 24}) told.m_players.push_back(player(id, 1, id % 10));
    told.m_players.push_back(player(31, 2));
    // Tests change entries by position: 2 is match 103, 4 is 105 and 6 is the final, 107, whose
    // players aren't known yet. Further matches therefore go at the end.
    told.m_rounds = {
        match(101, 1, 1, 11, 12, -500, -380, 11),
        match(102, 1, 1, 13, 14, -500, -380),
        match(103, 1, 2, 21, 22, -60),
        match(104, 1, 2, 23, 24, -60),
        match(105, 2, 1, 11, 13, 100),
        match(106, 2, 1, 12, 14, 100),
        match(107, 5, 0, 0, 0, 900),
        match(201, 1, 1, 31, me, 50, 0, 0, 2)};
    return told;
  }
  // Goes in through the battlefield's manager, which leads on to the tournament as 455 and 456 are
  // both open. What the opening sends is forgotten.
  void open(const msg::GS2U_GetGodFightInfoRet& told) {
    GodBattlefieldManager::openScreen(GodBattlefieldManager::tournament);
    tick();
    receive(told);
    tick();
    forgetSent();
  }
  // These two hide the base's versions that take a panel, hence LoggedIn::read and LoggedIn::sees
  // wherever another panel is meant.
  std::string read(std::string_view node) { return LoggedIn::read("BecomeGodFightPanel", node); }
  bool sees(std::string_view node) { return LoggedIn::sees("BecomeGodFightPanel", node); }
  std::string list(std::string_view list, std::string_view node) {
    return column("BecomeGodFightPanel", list, node);
  }
};

TEST_F(Tournament, KnowsItsRoundsGroupsAndRanking) {
  const Bracket sun(matches(), 1);
  // Both matches of group 1 have an end, so its second round is the open one. Those of group 2
  // have begun without an end, so it stays at 1.
  EXPECT_EQ(sun.openRound(1), 2);
  EXPECT_EQ(sun.openRound(2), 1);
  EXPECT_EQ(sun.groupOf(14), 1);
  EXPECT_EQ(sun.groupOf(21), 2);
  EXPECT_FALSE(sun.player(31)) << "another kind's";
  EXPECT_TRUE(sun.isFighting(22));
  EXPECT_FALSE(sun.isFighting(11));
  EXPECT_EQ(sun.ranked(1).size(), 4);
  EXPECT_EQ(sun.ranked(2).size(), 0) << "its first round goes on";
  EXPECT_EQ(sun.results(*sun.player(11)), List<bool>{true});
  EXPECT_EQ(sun.results(*sun.player(14)), List<bool>{false}) << "nobody won that match";
  EXPECT_EQ(matchOf(me, matches().m_rounds).kind, 2);
  for (int64_t group : {-1, 0, 3}) EXPECT_TRUE(sun.round(group, 1).empty()) << "a server may name any group";
}

TEST_F(Tournament, TheFinalFollowsTheThirdRoundOrAnExtraMatch) {
  auto told = matches();
  told.m_rounds.push_back(match(301, 3, 1, 11, 12, 1000));
  EXPECT_EQ(Bracket(told, 1).finalStart(), 0) << "a round has two matches";
  told.m_rounds.push_back(match(302, 3, 1, 13, 14, 1000));
  // The third round begins at 1000, lasts 120, shows its end for 10 and is followed by a pause of
  // 90: 1220.
  EXPECT_EQ(Bracket(told, 1).finalStart(), double(now(1000 + 120 + 10 + 90)));
  told.m_rounds.push_back(match(303, 4, 2, 21, 22, 1200));
  // An extra match adds its own 60, 120 and 10, which makes 1410. That is reckoned from the third
  // round; from the told start of 1200 it would be 1420.
  EXPECT_EQ(Bracket(told, 1).finalStart(), double(now(1000 + 120 + 10 + 60 + 120 + 10 + 90)));
  told.m_rounds[6].m_player2 = 22;
  const Bracket bracket(told, 1);
  const auto finalists = bracket.finalists();
  EXPECT_FALSE(finalists[0]);
  EXPECT_EQ(finalists[1]->m_player_id, 22);
}

TEST_F(Tournament, TheFirstMatchMayBeginWithTheTournament) {
  table("globalSetupText", "ID Param2\nGodFight_MatchTime [[0,120,60,90,5,10]]");
  auto told = matches();
  for (int64_t id : {301, 302}) told.m_rounds.push_back(match(id, 3, 1, 11, 12, 1000));
  EXPECT_EQ(Bracket(told, 1).finalStart(), double(now(1000 + 120 + 10 + 90)));
}

TEST_F(Tournament, ADotLeadsToOnesOwnKindUntilTheEnd) {
  // The screen shows Sun while the player's own match, 201, is of kind 2, so the mark stands at
  // [All gods].
  auto isRed = [this](int64_t stage) {
    receive(msg::GS2U_GodFightAcStateSync{stage, now(120)});
    receive(matches());
    return headless::show().find("[All gods] (!)") != std::string::npos;
  };
  open(matches());
  EXPECT_TRUE(isRed(3));
  EXPECT_FALSE(isRed(12));
}

TEST_F(Tournament, ShowsTheMatchesOfAKind) {
  open(matches());
  EXPECT_EQ(read("Center/Kind"), "Sun");
  // Group 1 is in its second round, where 11 meets 13 and 12 meets 14. From the first round the
  // names would be 11 and 13.
  EXPECT_EQ(
      list("Left/Round/Matches", "First/Name"),
      "<color=#FFECBFFF>[S]P11</color>|<color=#FFECBFFF>[S]P12</color>");
  EXPECT_TRUE(sees("Left/Round/Matches/0/Btn_Watch"));
  press("BecomeGodFightPanel", "Left/Tabs/btn_5");
  EXPECT_EQ(sent<msg::U2GS_GetGodFightInfo>().m_type, 1) << "for news";
  EXPECT_EQ(list("Left/Ranking/Players", "Name").substr(0, 29), "<color=#FFECBFFF>[S]P11</colo");
  EXPECT_TRUE(sees("Right/Round/Matches/1/Btn_Watch"));

  press("BecomeGodFightPanel", "Btn_Next");
  EXPECT_EQ(sent<msg::U2GS_GetGodFightInfo>().m_type, 2);
  // The answer about kind 1 arrives after the player has gone on to kind 2 and must not replace
  // what shows.
  auto late = matches();
  late.m_type = 1;
  receive(late);
  receive(msg::GS2U_GetGodFightInfoRet{.m_type = 2, .m_next_start = now(90)});
  EXPECT_EQ(read("Center/Kind"), "Moon");
  EXPECT_EQ(read("Btn_Next"), "Storm");
  EXPECT_TRUE(sees("Left/Ranking/None")) << "nothing is drawn yet";
  EXPECT_FALSE(sees("Btn_Enter"));
  tick(91);
  EXPECT_TRUE(sees("Btn_Enter"));
}

TEST_F(Tournament, ARoundWithoutMatchesShowsEmptyCards) {
  auto told = matches();
  // With one match where a round has two, the round shows as not drawn, much as finalStart() stays
  // 0 in that case.
  told.m_rounds.push_back(match(301, 3, 1, 11, 12, 1000));
  open(told);
  press("BecomeGodFightPanel", "Left/Tabs/btn_3");
  EXPECT_EQ(list("Left/Round/Matches", "First/Name"), "Nobody yet|Nobody yet");
  EXPECT_FALSE(sees("Left/Round/Matches/0/Btn_Watch"));
}

TEST_F(Tournament, OnesOwnMatchIsNeverWatched) {
  auto told = matches();
  told.m_players.push_back(player(me));
  told.m_rounds[2].m_player1 = me;
  open(told);
  EXPECT_FALSE(sees("Right/Round/Matches/0/Btn_Watch"));
  EXPECT_FALSE(sees("Right/Round/Matches/1/Btn_Watch")) << "who fights has no time for others";
}

TEST_F(Tournament, WhoWantsToWatchIsLedThereWhenItBegins) {
  auto told = matches();
  open(told);
  press("BecomeGodFightPanel", "Left/Round/Matches/0/Btn_Watch");
  EXPECT_FALSE(LoggedIn::sees("BecomeGodLookFightPanel", "Btn_Watch"));
  receive(msg::GS2U_GodFightAcStateSync{5, now(120)});
  // Match 105 was due in 100 s; now it began a second ago. That brings the button and starts a
  // countdown that ends between 2 and 3.5 s later.
  told.m_rounds[4].m_start_time = now(-1);
  told.m_type = 1;
  receive(told);
  EXPECT_TRUE(LoggedIn::sees("BecomeGodLookFightPanel", "Btn_Watch"));
  forgetSent();
  tick(2);
  EXPECT_TRUE(sentNothing());
  tick(1.5);
  EXPECT_EQ(sent<msg::U2GS_EnterGodFight>().m_fight_id, 105);
  EXPECT_FALSE(isOpen("BecomeGodLookFightPanel"));
}

TEST_F(Tournament, WhoWaitsReadsWhatComesNext) {
  const auto tips = [this](int64_t stage, int64_t ends) {
    receive(msg::GS2U_GodFightAcStateSync{stage, now(ends)});
    tick(4.1);
    const std::string all = headless::show();
    const auto at = all.find("Tip \"");
    return at == all.npos ? "" : all.substr(at + 5, all.find('"', at + 5) - at - 5);
  };
  EXPECT_EQ(tips(3, 30), "") << "only in the hall";
  enter(waiting);
  // 30 + 60 - 4.1 is 85.9, shown as 86. Stage 7 adds the 90 before the final instead, and stage 9
  // adds nothing.
  EXPECT_EQ(tips(3, 30), "86 s to round 2") << "and the pause before it";
  EXPECT_EQ(tips(7, 30), "116 s to the final");
  EXPECT_EQ(tips(9, 30), "26 s to the final");
}

TEST_F(Tournament, AFighterWaitsForTheStart) {
  enter(ring);
  auto& asked = headless::scene().hostRequests;
  asked.clear();
  // The entities appear before the players of the match are known. Once they are, 9, who isn't one
  // of them, is made a spectator.
  callFeature("HostInfoToScript.OnPlayerEntityInited", {Value::object(Entity{7})});
  callFeature("HostInfoToScript.OnPlayerEntityInited", {Value::object(Entity{9})});
  receive(msg::GS2U_GodFightInfo{.m_state = 1, .m_players = {{.m_player_id = 7}, {.m_player_id = me}}});
  tick();
  EXPECT_EQ(asked, (std::vector<std::string>{"SetSpectator 9 true", "SetCombatWait true"}));
  // 2 + 1 + 1 s of the 5 pass, one of them covered, so 1 is left. The 1.1 s further down go past
  // the start and lift the wait.
  tick(2);
  detours::cover(0);
  tick(1);
  detours::uncover();
  tick(1);
  EXPECT_EQ(LoggedIn::read("BecomeGodBattlePanel", "Numbers/Number"), "1")
      << "they went on beneath a question";
  EXPECT_FALSE(LoggedIn::sees("BecomeGodBattlePanel", "Fighters"));
  EXPECT_EQ(asked.back(), "SetCombatWait true");
  tick(1.1);
  EXPECT_TRUE(LoggedIn::sees("BecomeGodBattlePanel", "Fighters"));
  EXPECT_EQ(asked.back(), "SetCombatWait false");
  tick(20);
  unseen([] { eventHub::emit(GodTournamentManager::nextGameBegins); });
  EXPECT_EQ(LoggedIn::read("BecomeGodBattlePanel", "Fighters/Time"), "02:00");
}

TEST_F(Tournament, ALostConnectionLeavesTheMatchAndItsEnd) {
  enter(ring);
  receive(msg::GS2U_GodFightInfo{.m_state = 1, .m_players = {{.m_player_id = 7}, {.m_player_id = me}}});
  tick(20);
  headless::scene().hostRequests.clear();
  loseConnection();
  // 01:40 is 120 less 20: the clock goes on and doesn't start anew with the reloaded map.
  EXPECT_EQ(LoggedIn::read("BecomeGodBattlePanel", "Fighters/Time"), "01:40");
  EXPECT_EQ(std::ranges::count(headless::scene().hostRequests, "SetCombatWait true"), 0)
      << "they fight already";
  receive(msg::GS2U_GodFightSettleAccounts{
      .m_players = {{.m_player_id = me}, {.m_player_id = 7}}, .m_winner = me});
  tick(4);
  loseConnection();
  EXPECT_TRUE(isOpen("BecomeGodSettlePanel"));
  // 4 + 8 s go past the 10 of the end, though 8 alone wouldn't, so the count went on across the
  // lost connection.
  tick(8);
  sent<msg::U2GS_EnterGodFight>();
}

TEST_F(Tournament, AMatchThatIsToldBeforeItsMapHasLoadedShowsThere) {
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = ring});
  receive(msg::GS2U_GodFightInfo{.m_state = 1, .m_players = {{.m_player_id = 7}, {.m_player_id = me}}});
  for (int frame = 0; frame < 4; ++frame) tick();
  headless::fight().fighters = {{.entity = {me}, .life = 29, .mostLife = 100}};
  tick(5.1);
  EXPECT_EQ(LoggedIn::read("BecomeGodBattlePanel", "Fighters/Own/Life/Text"), "29%");
}

TEST_F(Tournament, WithoutAWaitTheyFightAtOnce) {
  table("globalSetupText", "ID Param2\nGodFight_MatchTime [[600,120,60,90,0,10]]");
  enter(ring);
  headless::scene().hostRequests.clear();
  receive(msg::GS2U_GodFightInfo{.m_state = 1, .m_players = {{.m_player_id = 7}, {.m_player_id = me}}});
  EXPECT_TRUE(LoggedIn::sees("BecomeGodBattlePanel", "Fighters"));
  EXPECT_EQ(headless::scene().hostRequests, std::vector<std::string>());
}

TEST_F(Tournament, WhoLeavesBeforeTheStartMayFightElsewhere) {
  enter(ring);
  receive(msg::GS2U_GodFightInfo{.m_state = 1, .m_players = {{.m_player_id = 7}, {.m_player_id = me}}});
  tick();
  // The wait set for the ring would otherwise still hold the player in the city, so leaving has to
  // lift it.
  enter(city);
  EXPECT_NE(
      std::ranges::find(headless::scene().hostRequests, "SetCombatWait false"),
      headless::scene().hostRequests.end());
}

// Makes an end in which the player comes second in both lists, with 7 points and one game won
// against 2; the screen turns that round to put the own side first. Round 5 is the final, whose
// games don't lead out of the ring until isFinal is 1.
msg::GS2U_GodFightSettleAccounts endOf(int64_t winner, int64_t round = 1, int64_t isFinal = 0) {
  msg::GS2U_GodFightSettleAccounts end{.m_winner = winner, .m_round = round, .m_isFinal = isFinal};
  end.m_players.resize(2);
  end.m_players[0].m_player_id = 7;
  end.m_players[1].m_player_id = me;
  end.m_players[1].m_score = 7;
  end.m_fight_score = {2, 1};
  end.m_itemList = {{.m_itemID = 211, .m_count = 1}, {.m_itemID = 212, .m_count = 1}};
  return end;
}

TEST_F(Tournament, AMatchLeadsBackAndAGameToTheNext) {
  receive(endOf(me));
  tick();
  EXPECT_FALSE(isOpen("BecomeGodSettlePanel")) << "of a match that the player has left";
  enter(ring);
  receive(endOf(7));
  tick();
  EXPECT_EQ(LoggedIn::read("BecomeGodSettlePanel", "Match/Points"), "Your points: 8");
  EXPECT_EQ(LoggedIn::read("BecomeGodSettlePanel", "Match/Gained"), "+1");
  press("BecomeGodSettlePanel", "Btn_Quit");
  EXPECT_EQ(sent<msg::U2GS_EnterGodFight>().m_fight_id, 0);
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 77});
  // A refused request isn't repeated by the countdown, however long the panel stays.
  for (int minute = 0; minute < 10; ++minute) tick(60);
  EXPECT_TRUE(sentNothing()) << "it isn't asked for ever";
  press("BecomeGodSettlePanel", "Btn_Quit");  // after a refusal only the player can try again
  sent<msg::U2GS_EnterGodFight>();
  tick(12);
  EXPECT_TRUE(sentNothing());

  receive(endOf(7, 5));
  tick();
  EXPECT_EQ(LoggedIn::read("BecomeGodSettlePanel", "Final/Games"), "1 : 2");
  EXPECT_FALSE(LoggedIn::sees("BecomeGodSettlePanel", "Btn_Quit"));
  tick(11.1);
  EXPECT_FALSE(isOpen("BecomeGodSettlePanel"));
  EXPECT_TRUE(sentNothing()) << "they go on there";

  // With isFinal set the way leads out to map 0, not back with a fight ID of 0 as after a common
  // match.
  receive(endOf(me, 5, 1));
  tick(11.1);
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 0);
}

TEST_F(Tournament, TheEndThatShowsAgainCountsAnew) {
  enter(ring);
  receive(endOf(me));
  tick(6);
  receive(endOf(me));
  // 12 s have passed since the first end but 6 since the second, and the second counts. The 5.1
  // below make 11.1, and a single request goes out.
  tick(6);
  EXPECT_TRUE(isOpen("BecomeGodSettlePanel"));
  EXPECT_TRUE(sentNothing());
  tick(5.1);
  sent<msg::U2GS_EnterGodFight>();
  EXPECT_TRUE(sentNothing());
}

TEST_F(Tournament, ADetourFromTheEndOfAGameDoesntHoldUpTheNext) {
  enter(ring);
  // After 3 s away the end still has time left and shows again; after 12 its 10 s are over, so it
  // stays shut.
  for (const double away : {3., 12.}) {
    receive(endOf(7, 5));
    tick();
    const WayBack way = leavingAll(wayFrom("BecomeGodSettlePanel"));
    way.leave();
    EXPECT_FALSE(ScriptCallHost::OnlyFindActiveUIScene("BecomeGodSettleBgPanel"));
    tick(away);
    int begun = 0;
    // Listening starts after the time away: with 12 s the next game has begun by then, and nothing
    // more is heard.
    const Subscription hears = eventHub::subscribe("BecomeGodFight_FinaLGameBegin", [&] { ++begun; });
    way.back();
    tick();
    EXPECT_EQ(isOpen("BecomeGodSettlePanel"), away < 10);
    EXPECT_EQ(isOpen("BecomeGodSettleBgPanel"), away < 10);
    tick(12);
    EXPECT_EQ(begun, away < 10 ? 1 : 0) << "it begins once";
    EXPECT_FALSE(isOpen("BecomeGodSettlePanel"));
  }
}

TEST_F(Tournament, WhatWasWonShowsTheBestFirst) {
  enter(ring);
  receive(endOf(me));
  tick();
  const std::string all = headless::show();
  EXPECT_LT(all.find("Bow"), all.find("Axe"));
}

TEST_F(Tournament, ItsEndDoesntFollowWhoHasLeft) {
  enter(ring);
  receive(endOf(me));
  tick();
  enter(city);
  tick(12);
  EXPECT_TRUE(sentNothing());
}

TEST_F(Tournament, WhoLooksOnSeesTheWinnersSide) {
  enter(ring);
  headless::scene().hostRequests.clear();
  const msg::GS2U_GodFightInfo info{
      .m_is_viewer = 1,
      .m_state = 2,
      .m_end_time = now(60),
      .m_players = {{.m_player_id = 7}, {.m_player_id = 8}}};
  receive(info);
  // The same news twice asks the host once, but after the map has loaded anew it has to be asked
  // again.
  receive(info);
  auto& asked = headless::scene().hostRequests;
  EXPECT_EQ(asked, std::vector<std::string>{"SetSpectator 1 true"});
  asked.clear();
  loseConnection();
  EXPECT_TRUE(std::ranges::count(asked, "SetSpectator 1 true")) << "the map has loaded again";
  auto end = endOf(8);
  // 8 takes the player's place in the list and is the winner, who is shown on the own side for a
  // spectator.
  end.m_players[1].m_player_id = 8;
  end.m_players[1].m_name = "Anna";
  receive(end);
  tick();
  EXPECT_EQ(LoggedIn::read("BecomeGodSettlePanel", "Own/Name"), "[]Anna");
  EXPECT_FALSE(LoggedIn::sees("BecomeGodSettlePanel", "Match"));
  forgetSent();
  press("BecomeGodSettlePanel", "Btn_Quit");
  sent<msg::U2GS_RequestEnterMap>();
  enter(city);
  EXPECT_TRUE(std::ranges::count(asked, "SetSpectator 1 false"));
}

TEST_F(Tournament, WhatIsOverCantBeWatched) {
  enter(ring);
  // In state 4 nothing is left to see: no panel opens, and the request to leave goes out without a
  // press.
  receive(msg::GS2U_GodFightInfo{
      .m_is_viewer = 1, .m_state = 4, .m_players = {{.m_player_id = 7}, {.m_player_id = 8}}});
  tick();
  EXPECT_FALSE(isOpen("BecomeGodBattlePanel"));
  sent<msg::U2GS_RequestEnterMap>();
}

}  // namespace
