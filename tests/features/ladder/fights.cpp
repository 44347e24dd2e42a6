/*
 * Takes Mira through ladder fights as the server would tell them: the pair, the start of a game,
 * the result of each game and the end of the fight. The messages come from news() and end(), while
 * enter() moves her between maps, on which it depends whether the screens open at once or wait for
 * the city. Several tests change the order of messages, cover the screens or cut the connection,
 * since the names, games and points must outlast that.
 */
#include "features/rankings/RankingManager.h"
#include "headless/Battle.h"
#include "headless/EngineFlaws.h"
#include "headless/HostAnnouncements.h"
#include "screens/detours.h"
#include "tests/features/ladder/OnLadder.h"

namespace {

using namespace LadderManager;

constexpr std::string_view loading = "King1V1LoadingPanel", battle = "King1V1BattlePanel",
                           middle = "King1V1MiddleResultPanel", regularEnd = "King1V1RegularEndResultPanel",
                           knockoutEnd = "PeakednessEndResultPanel", regular = "RegularSeason1V1MainPanel";
constexpr int64_t ground = 2450001, waitingGround = 2108001, elsewhere = 2000007;

// Mira fights against Corvin, who is the attacker.
struct LadderFight : OnLadder {
  static constexpr int64_t corvin = 77;
  LadderFight() { receive(season()); }

  // State 1 counts down to a game and state 2 means that it is being fought. The time is noon plus
  // startsIn, so the countdown is right while the clock stands at noon. Corvin comes first and is
  // side 1 on the screens; Mira is side 2.
  static msg::GS2U_King1v1Info news(int64_t state, double startsIn = 0) {
    return {
        .m_type = 1,
        .m_state = state,
        .m_end_time = int64_t(noon + startsIn),
        .m_players = {
            {.m_player_id = corvin, .m_player_name = "Corvin", .m_grade = 2},
            {.m_player_id = 1, .m_player_name = "Mira", .m_grade = 3}}};
  }
  // In the result and in the games, 1 is the attacker and 2 the defender. The games are listed
  // with the latest first: {2, 1} means that Corvin won the first game and Mira the second.
  // Without isFinal the message ends one game, with it the whole fight.
  static msg::GS2U_King1v1SettleAccounts end(int64_t result, List<int64_t> games, bool isFinal = false) {
    return {
        .m_isFinal = isFinal,
        .m_type = 1,
        .m_result = result,
        .m_records = std::move(games),
        .m_attacker =
            {.m_player_id = corvin, .m_name = "Corvin", .m_server_name = "Oak", .m_battle_value = 900},
        .m_defender =
            {.m_player_id = 1, .m_name = "Mira", .m_server_name = "Elm", .m_grade = 3, .m_score = 310},
        .m_coinList = {{1, 200}},
        .m_exp = 50};
  }
  void settle(const msg::GS2U_King1v1SettleAccounts& end) {
    receive(end);
    tick();
  }
  // Gives one digit for each of three games. In won(1) + won(2) the first three digits are
  // Corvin's, so 100010 means that he won game 1 and Mira game 2.
  std::string won(int64_t side) {
    std::string games;
    for (int64_t game = 1; game <= 3; ++game)
      games += sees(battle, str("Fighters/", side, "/Won/", game)) ? '1' : '0';
    return games;
  }
};

TEST_F(LadderFight, ShowsWhoMeetsWhomWhileTheMapLoads) {
  // Two wins in three fights are 66.7%, which the screen cuts to 66%.
  receive(msg::GS2U_King1v1MatchRet{
      .m_attacker = {.m_player_id = corvin, .m_player_name = "Corvin", .m_rank = 8},
      .m_defender = {
          .m_player_id = 1, .m_player_name = "Mira", .m_season_fight_times = 3, .m_season_win_times = 2}});
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = ground});
  tick();
  EXPECT_EQ(read(loading, "huzhang/VFXText (1)/name"), "Regular season");
  EXPECT_EQ(read(loading, "right/VFXText/winrate"), "Won: 66%");
  EXPECT_EQ(read(loading, "left/VFXText/rank"), "Rank: 8");
  tick(1);
  receive(news(1, 5));
  EXPECT_FALSE(isOpen(loading));

  enter(city);
  enter(ground);
  EXPECT_THROW(read(loading, "left/VFXText/rank"), std::exception) << "each pair shows once";
  receive(season(4));
  EXPECT_EQ(read(loading, "huzhang/VFXText (1)/name"), "Round of 32");
}

TEST_F(LadderFight, NobodyFightsBeforeAGameBegins) {
  // The log keeps older requests too, so the search runs from its end and the latest SetCombatWait
  // decides.
  auto waits = [] {
    const auto& asked = headless::scene().hostRequests;
    const auto last = std::find_if(
        asked.rbegin(), asked.rend(), [](const auto& one) { return one.starts_with("SetCombatWait"); });
    return last != asked.rend() && *last == "SetCombatWait true";
  };
  enter(ground);
  // The wait can end in two ways: the server tells that the game has begun, or the battle screen
  // closes first. A wait that outlived its screen would leave the player unable to fight.
  for (bool closes : {false, true}) {
    receive(news(1, 5));
    detours::cover(0);
    EXPECT_TRUE(waits());
    if (closes) ScriptCallHost::TryCloseUIScene(battle);
    else receive(news(2));
    tick();
    EXPECT_FALSE(waits());
    detours::uncover();
  }
}

TEST_F(LadderFight, GoesOnAfterALostConnection) {
  enter(ground);
  receive(news(1, 5));
  settle(end(1, {1}));
  // The game was to begin at noon plus 5, so a second later the countdown has run out and must not
  // be started again by the reconnection. Clearing the log leaves just what the reconnection asks
  // for.
  at(noon + 6);
  headless::scene().hostRequests.clear();
  loseConnection();
  EXPECT_FALSE(isOpen(loading));
  EXPECT_EQ(read(battle, "Fighters/1/Name"), "Corvin");
  EXPECT_EQ(won(1) + won(2), "100000");
  const auto& asked = headless::scene().hostRequests;
  EXPECT_EQ(std::ranges::count(asked, "SetCombatWait true"), 0) << "the game has begun";

  // This tells the 310 points from before the fight. The 330 that come after its end must not
  // replace them as the starting value, not even when the connection is lost once more.
  receive(season());
  settle(end(2, {2, 1, 2}, true));
  auto counted = season();
  counted.m_score = 330;
  receive(counted);
  tick();
  loseConnection();
  EXPECT_EQ(read(regularEnd, "Score/Before"), "310");
  EXPECT_EQ(read(regularEnd, "Score/Now"), "330 (20)");
  press(regularEnd, "Btn_Quit");
  sent<msg::U2GS_RequestEnterMap>();
}

TEST_F(LadderFight, FollowsLifeAndGames) {
  // Sent before the map changes, so it must be forgotten on the way to the fighting ground.
  receive(news(0));
  enter(city);
  enter(ground);
  EXPECT_FALSE(sees(battle, "Fighters/1")) << "those were news of another map";
  headless::scene().hostRequests.clear();
  receive(news(1, 5));
  EXPECT_EQ(
      headless::scene().hostRequests,
      (std::vector<std::string>{"SetCombatWait true", "ShowStartCountDown 5.0"}));
  EXPECT_EQ(read(battle, "Fighters/1/Name"), "Corvin");
  EXPECT_EQ(read(battle, "Fighters/2/Grade"), "Grade: Leave");
  using BattleManager::Fighter;
  // Mira's own figure fills side 2 and the mirror fills side 1. The other player, with 1 of 9,
  // belongs to neither and must not show up.
  headless::setFighter({.entity = {5}, .kind = Fighter::self, .level = 80, .life = 900, .mostLife = 1000});
  headless::setFighter({.entity = {6}, .kind = Fighter::player, .life = 1, .mostLife = 9});
  headless::setFighter({.entity = {7}, .kind = Fighter::mirror, .level = 81, .life = 450, .mostLife = 600});
  EXPECT_EQ(read(battle, "Fighters/1/Life"), "450/600");
  EXPECT_EQ(read(battle, "Fighters/2/Life"), "900/1000");

  // The time in this message is noon itself, so the three minutes come from the 180 in
  // LMatch1v1_Time1.
  receive(news(2));
  EXPECT_EQ(read(battle, "Time"), "03:00");
  settle(end(1, {1}));
  EXPECT_EQ(read(middle, "Games/1/Attacker"), "Won");
  EXPECT_FALSE(sees(middle, "Games/2"));
  EXPECT_EQ(won(1) + won(2), "100000");
  tick(6);
  EXPECT_FALSE(isOpen(middle));
  settle(end(2, {2, 1}));
  EXPECT_EQ(won(1) + won(2), "100010");
  EXPECT_EQ(read(middle, "Games/2/Defender"), "Won");
  tick(6);
  // A game that ends while the screens are covered has to be counted once they are back.
  detours::cover(0);
  settle(end(1, {1, 2, 1}));
  detours::uncover();
  EXPECT_EQ(won(1) + won(2), "101010");
}

TEST_F(LadderFight, EndsInTheCityWithPointsAndAGrade) {
  enter(ground);
  // The new score is known before the result, yet the screen has to start from 310 and not from
  // 330. The 330 points reach the 320 that LMatch1v1Base has for its fourth grade.
  msg::GS2U_King1v1PlayerInfoSync news;  // it comes ahead of the fight's end
  news.m_score = 330;
  receive(news);
  settle(end(2, {2, 1, 2}, true));
  EXPECT_EQ(read(regularEnd, "Title"), "Victory");
  const headless::HostAnnouncement fanfare{headless::HostAnnouncement::sound, "*juqingbenshengli"};
  EXPECT_EQ(std::ranges::count(headless::announcements(), fanfare), 1);
  EXPECT_EQ(read(regularEnd, "Score/Before"), "310");
  EXPECT_EQ(read(regularEnd, "Score/Now"), "330 (20)");
  EXPECT_EQ(read(regularEnd, "Grade"), "Grade: None");
  // Losing takes 10 from the same 310, not from 330. The 300 left are exactly what the third grade
  // asks, so that grade is kept.
  settle(end(1, {1, 1}, true));
  EXPECT_EQ(read(regularEnd, "Score/Now"), "300 (-10)");
  EXPECT_EQ(read(regularEnd, "Grade"), "Grade: Leave");

  press(regularEnd, "Btn_Quit");
  sent<msg::U2GS_RequestEnterMap>();
  // The server refuses to let her leave, so the button has to work a second time.
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 5});
  floatTexts();
  press(regularEnd, "Btn_Quit");
  sent<msg::U2GS_RequestEnterMap>();
  enter(city);
  tick();
  EXPECT_TRUE(isOpen(regular) && !isOpen(regularEnd));
}

TEST_F(LadderFight, LeavesByItselfAfterAWhile) {
  enter(ground);
  settle(end(2, {2, 2}, true));
  // Nothing goes out after 9 seconds, and the tenth brings the request.
  tick(9);
  EXPECT_TRUE(sentNothing());
  tick(1);
  sent<msg::U2GS_RequestEnterMap>();

  enter(ground);
  settle(end(2, {2, 2}, true));
  // The time runs on while the screen is hidden, but nobody is sent away then. When it shows again
  // after 13 seconds, the request follows with the next tick.
  tick(1);
  LadderRegularResultPanel.Hide();
  tick(12);
  EXPECT_TRUE(sentNothing());
  ScriptCallHost::TryShowUIScene(regularEnd);
  tick();
  sent<msg::U2GS_RequestEnterMap>();
}

TEST_F(LadderFight, CountsOnItsOwnGroundAlone) {
  settle(end(2, {2, 2}, true));
  EXPECT_FALSE(isOpen(regularEnd));
  // On a map that is neither of the ladder's nor a place to be kept from it, this message opens
  // the ladder and a note at once.
  receive(msg::GS2U_King1v1SettleAccounts{.m_isDirect = 1});
  tick();
  EXPECT_TRUE(isOpen(regular) && isOpen("NewConfirm"));
  press("NewConfirm", "OK");
  closeLadder();

  // From the ladder's own two maps the player is sent home, from the third she isn't. In each case
  // the screens wait until she is in the city, and closing them keeps one round of the loop from
  // passing for the next.
  for (const int64_t map : {ground, waitingGround, elsewhere}) {
    enter(map);
    receive(msg::GS2U_King1v1SettleAccounts{.m_isDirect = 1});
    if (map == elsewhere) EXPECT_TRUE(sentNothing()) << "nobody is torn from what they do there";
    else sent<msg::U2GS_RequestEnterMap>();
    EXPECT_FALSE(isOpen(regular));
    enter(city);
    tick();
    EXPECT_TRUE(isOpen(regular) && isOpen("NewConfirm")) << map;
    press("NewConfirm", "OK");
    closeLadder();
  }
}

TEST_F(LadderFight, AsksBeforeThePlayerLeaves) {
  enter(ground);
  press(battle, "Btn_Exit");
  tick();
  press("NewConfirm", "Cancel");
  EXPECT_TRUE(sentNothing());
  // Type 3 is a challenge out of the ranking, so leaving it leads back there and not to the
  // ladder.
  auto challenge = news(2);
  challenge.m_type = 3;
  receive(challenge);
  press(battle, "Btn_Exit");
  tick();
  press("NewConfirm", "OK");
  sent<msg::U2GS_RequestEnterMap>();
  enter(city);
  EXPECT_TRUE(isOpen("RankingMainPanel"));
}

TEST_F(LadderFight, ChallengesWhoeverIsInTheKnockout) {
  auto told = season(5);
  // Players 77 and 78 are in two fights each but are listed once, and the empty place is left out.
  // P78 has a rank and comes first; the others follow in the order of their fights.
  told.m_rounds = {fight(1, 1, 1, 1, corvin), fight(2, 1, 2, 0, 78), fight(3, 2, 1, corvin, 78)};
  told.m_rounds[1].m_defender.m_king_rank = 1;
  told.m_rank = 6;
  receive(told);
  RankingManager::openRanking(2, 14);
  EXPECT_EQ(
      column("RankingMainPanel", "Ranks/List", "Name"),
      "<color=#2FBDFF>P78</color>|<color=#2FBDFF>P1</color>|<color=#2FBDFF>P77</color>");
  EXPECT_FALSE(sees("RankingMainPanel", "Ranks/List/1/Btn")) << "that is the player";
  EXPECT_FALSE(sees("RankingMainPanel", "Ranks/Self/Btn"));
  EXPECT_EQ(read("RankingMainPanel", "Ranks/Self/Rank"), "6") << "on the ladder";
  press("RankingMainPanel", "Ranks/List/0/Btn");
  // The second press comes before any answer and must not send a second challenge.
  press("RankingMainPanel", "Ranks/List/0/Btn");
  EXPECT_EQ(sent<msg::U2GS_King1v1Match>().m_target_id, 78);
  EXPECT_TRUE(sentNothing());
}

TEST_F(LadderFight, WaitsForTheRoundOnAMapOfItsOwn) {
  at(noon + 24 * day + 8 * 3600 - 90);  // Friday, 90 seconds before 20:00
  enter(waitingGround);
  receive(season(3));
  EXPECT_EQ(read("King1V1PreparePanel", "CenterTop/Text"), "Round of 32 starts in 01:30");
  EXPECT_FALSE(sees("BattleBasePanel", "Exit"));
  // The waiting map brings an exit of its own in place of the usual one, and it leads to the main
  // screen of the ladder.
  press("King1V1PreparePanel", "BaseButton/Exit");
  tick();
  press("NewConfirm", "OK");
  sent<msg::U2GS_RequestEnterMap>();
  enter(city);
  EXPECT_TRUE(isOpen("King1V1MainPanel"));
}

TEST_F(LadderFight, EndsTheKnockoutByRounds) {
  receive(season(4));
  enter(ground);
  auto told = end(1, {1, 1}, true);
  told.m_type = 2;
  settle(told);
  EXPECT_EQ(read(knockoutEnd, "Title"), "Round of 32");
  EXPECT_EQ(read(knockoutEnd, "right/VFXText/area"), "Server: Elm");
  EXPECT_EQ(read(knockoutEnd, "left/VFXText/area"), "Server: Oak");
  // State 5 already belongs to the round of 16, but the title has to name the round in which the
  // fight took place.
  receive(season(5));
  settle(told);
  EXPECT_EQ(read(knockoutEnd, "Title"), "Round of 32") << "which is over by now";
  told.m_type = 3;
  settle(told);
  EXPECT_EQ(read(knockoutEnd, "Title"), "Challenge");

  floatTexts();
  // Without the node for a win of the left side, a floating text tells the pair instead. The
  // screen is closed first so that it opens anew, and the longer tick would reveal a text that
  // repeats. The flaws are global and have to be reset for later tests.
  headless::engineFlaws.missingNodes = {"Prefabs/VFX/UI/Fx_ui_wz1v1_fight_leftwin"};
  LadderKnockoutResultPanel.Close();
  settle(told);
  tick(2);
  headless::engineFlaws = {};
  EXPECT_EQ(floatTexts(), "Mira vs Corvin") << "once";
}

TEST_F(OnLadder, LeafsThroughThePreview) {
  constexpr std::string_view preview = "King1V1PreviewPanel";
  // The presses lead to the second page, back to the first, by tab to the second again and on to
  // the third, which is the last and has no tabs.
  LadderPreviewPanel.Open();
  EXPECT_FALSE(sees(preview, "Btn_Left"));
  press(preview, "Btn_Right");
  press(preview, "Btn_Left");
  press(preview, "Tabs/btn_2");
  press(preview, "Btn_Right");
  EXPECT_FALSE(sees(preview, "Btn_Right") || sees(preview, "Tabs"));
  press(preview, "Btn_Go");
  tick();
  EXPECT_TRUE(isOpen("King1V1MainPanel") && !isOpen(preview));
}

}  // namespace
