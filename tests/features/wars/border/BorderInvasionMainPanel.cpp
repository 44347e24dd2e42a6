/*
 * Tests the border war's main screen and the panels reached from it by playing both server and
 * player. The fixture fills small config tables, logs in and sets the clock to noon, when a battle
 * begins; open then starts a season and shows one page. Tests send messages or move the clock, and
 * check the texts, the buttons and the requests that leave the client. Many cases turn on a
 * request that is still unanswered, since the screen has to hold back a second one until the
 * server replies. BorderGuards adds a boss summary, and helpers that open the guard panels and
 * answer their first request.
 */
#include "features/wars/border/BorderInvasionMainPanel.h"

#include "core/timer.h"
#include "headless/GameStates.h"
#include "host/PlayerPrefs.h"
#include "host/Screens.h"
#include "schema/DungeonManager.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "schema/StormCityManager.h"
#include "schema/WorldServer.h"
#include "shared/cells/Markup.h"
#include "shared/player/Me.h"
#include "tests/LoggedIn.h"

using namespace BorderInvasionManager;

namespace {

// The clock counts from this second, so at(12, 10) is midnight + 43800.
constexpr int64_t midnight = 1'772'409'600, ours = 12, other = 14, stranger = 16;
constexpr std::string_view mainPanel = "BorderInvasionMainPanel", buyPanel = "BorderBPRewardBuyPanel",
                           guardMap = "BorderGuardMapPanel", guardDetail = "BorderGuardDetailPanel";

// It is the third season, and only two have rewards of their own. Battles are at 12:00 and 20:00, collecting
// is at 15:00, the treasure snatch at 17:00.
struct BorderScreen : LoggedIn {
  BorderScreen() {
    // Times are seconds of the day: 43200 to 45000 is 12:00 to 12:30, 72000 to 73800 is 20:00 to
    // 20:30, and 61200 to 64800 is 17:00 to 18:00.
    table(
        "FunctionFore",
        "ID Oder TimeStart TimeEnd\n330 1 43200 45000\n330 2 72000 73800\n332 1 54000 57600\n333 1 61200 "
        "64800");
    table(
        "MonsterBase",
        "ID Name Icon Model ModelScal\n1310001 Ogre 90 610 2\n1310002 Giant 91 611 1\n1310003 Troll 92 612 "
        "1");
    // Bosses come InitialTime seconds after a battle begins, here at 12:01 and 20:01. MonsterBorn
    // has no row for the troll, so that one can be listed but has no place on the map. The last
    // number of a MonsterAttr row is the level, 88 for the ogre and 99 for the giant.
    table(
        "BorderBattleBase",
        "ID InitialTime SeasonLimit Monster MonsterBorn MONSTERSHOW MonsterAttr\n"
        "2109001 60 2 [[1,1310001],[2,1310002]] [[1,100,50,0],[2,-30,20,0]] [[1],[1,5,-9,170,50]] "
        "[[1,0,0,0,0,88],[2,0,0,0,0,99]]");
    // A score that begins with 1 is a plain number, 300 for the ogre. One that begins with 2 is in
    // hundredths of a percent, so 1250 is 12.5 and shows as 12%.
    table(
        "BorderMonster",
        "Monster Map Integral CursedValue\n1310001 2109001 [1,0,300] [[1,4]]\n1310002 2109001 [2,1250,0] "
        "[[1,6]]");
    // The steps differ on purpose: 10 has one common and two high rewards, 20 has high ones alone,
    // 30 has common ones alone, and 100 is the one with a Mark.
    table(
        "BorderRankAward",
        "WorldLevel Season Rank CommonAward HighAward AwardShow Mark\n"
        "1 2 10 [[0,1,1100001,1,3]] [[0,1,1100002,0,2],[0,2,1,0,900]] [] 0\n"
        "1 2 20 [] [[0,1,1100004,0,5]] [] 0\n"
        "1 2 30 [[0,1,1100001,1,4]] [] [] 0\n"
        "1 2 100 [[9,1,1100003,1,1],[0,1,1100005,0,1]] [[0,1,1100002,0,7]] [] 1");
    table(
        "BorderMertialAward",
        "WorldLevel Season Mertial CommonAward HighAward AwardShow Mark\n1 2 40 [] [] [] 0");
    // Type is the currency and the price. Row 1 sells 30 points for 20, and row 3 is the token of
    // the conquest track for 380.
    table("BorderBuyPoint", "ID PointNum Type\n1 30 [11,20]\n2 7 [11,15]\n3 0 [11,380]\n4 0 [11,280]");
    table("BorderMilitary", "ID Name ConveningAt\n4 Major 0\n5 General 1");
    table("BorderTreasuryBase", "ID Frequency\n2109002 3");
    table(
        "BorderRewardShow",
        "WorldLv Season OutShow\n0 2 [[0,1,1100004,1]]\n50 2 [[0,1,1100005,1],[0,2,11,0]]\n90 2 "
        "[[0,1,1100006,1]]");
    table("Mapsetting", "ID MapAi MiniMap\n2000000 999 -\n2109002 2 -\n2109001 998 map/border|10|-5|0");
    logIn();
    PlayerPrefs::SetInt("ServerID", ours);
    PlayerPrefs::SetInt(str("BorderInvasion", PlayerInfo::me().id), 1);
    opens({266, 319, 330, 332, 333});
    receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 9});
    receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{208}, {262}, {441}, {444}}});
    // The own server and the other one share a group, the stranger is in another; that border
    // turns out to be closed to the player.
    receive(msg::GS2U_dragon_city_info_more{.m_more_list = {{ours, 3}, {other, 3}, {stranger, 4}}});
    receive(msg::GS2U_VariantDataSet{3, {{16, 60}}});
    at(12, 0);
    tick(1);
    // Drops what the login asked for, so that sentNothing judges the test's own requests.
    forgetSent();
  }
  static void at(int64_t hour, int64_t minute, int64_t second = 0) {
    timer::set_cur_ser_time(double(midnight + hour * 3600 + minute * 60 + second));
  }
  // The season has to be known before the page opens. It is the third, at world level 60, and
  // lasts for another twenty days.
  void open(int64_t page) {
    receive(msg::GS2U_border_war_season_info{midnight - 100, midnight + 20 * 86400, 60, 3});
    openBorder(page);
    tick();
    forgetSent();
  }
  // Sets the conquest track alone; taken holds the thresholds whose rewards were claimed.
  void points(int64_t earned, bool hasToken, List<int64_t> taken = {}) {
    receive(msg::GS2U_border_war_bp_info{.m_conquerValue = earned, .m_info = {{conquest, hasToken, taken}}});
  }
};

TEST_F(BorderScreen, AsksForAllThatItShows) {
  // The season's arrival may ask for things itself. These are forgotten, so the four requests
  // below come from opening the screen.
  receive(msg::GS2U_border_war_season_info{.m_season = 3});
  forgetSent();
  openBorder();
  // Each sent takes one request off the record, which is why sentNothing can tell below that no
  // fifth one was made.
  sent<msg::U2GS_border_war_req_info>();
  sent<msg::U2GS_border_war_bp_info_req>();
  sent<msg::U2GS_GetDemonsBorderUI>();
  sent<msg::U2GS_dragon_city_info>();
  receive(msg::GS2U_border_war_info_ret{});
  receive(msg::GS2U_border_war_bp_info{});
  receive(msg::GS2U_GetDemonsBorderUIRet{});
  EXPECT_TRUE(sentNothing()) << "an answer asks nothing";
  EXPECT_EQ(read(mainPanel, "War/Season"), "Season 3");
}

TEST_F(BorderScreen, ServersShareTheirPlaceAndFightInPairs) {
  open(warPage);
  receive(msg::PlayerBasePropertyChanged{101, 5});
  msg::GS2U_border_war_info_ret all{
      .m_serverInfo = {
          {17, "17_Ashby", 100, 0, 1, 18},
          {other, "14_<b>Elmsford", 300, 0, 1, 0},
          {ours, "12_Oakham", 300, 2, 1, 0},
          {16, "16_Yew", 500, 0, 0, 0}}};
  receive(all);
  // Rows stand by falling score: Yew 500, Elmsford 300, Oakham 300, Ashby 100. The first three
  // places have no text here, and Ashby reads 4.
  EXPECT_EQ(column(mainPanel, "Servers/List", "Rank"), "|||4");
  EXPECT_FALSE(sees(mainPanel, "Servers/List/0/Btn_Invite")) << "fights alone";
  EXPECT_FALSE(sees(mainPanel, "Servers/List/2/Btn_Invite")) << "the own one";
  EXPECT_FALSE(sees(mainPanel, "Servers/List/3/Btn_Invite")) << "has an ally";

  press(mainPanel, "Servers/List/1/Btn_Invite");
  tick();
  press("NewConfirm", "No");
  EXPECT_TRUE(sentNothing());
  press(mainPanel, "Servers/List/1/Btn_Invite");
  tick();
  press("NewConfirm", "Yes");
  EXPECT_EQ(sent<msg::U2GS_RequesetUnion>().m_server_id, other);

  // These indices follow the message and not the rows: 1 is Elmsford and 2 is Oakham. An alliance
  // has to be noted on both servers.
  all.m_serverInfo[1].m_union_server_id = ours, all.m_serverInfo[2].m_union_server_id = other;
  // With 50 points this server comes last and becomes row 4, where an invitation would be offered
  // if the own server were still alone.
  all.m_serverInfo.push_back({19, "19_Elm", 50, 0, 1, 0});
  receive(all);
  EXPECT_EQ(read(mainPanel, "Servers/List/1/Ally"), "Ally");
  EXPECT_FALSE(sees(mainPanel, "Servers/List/4/Btn_Invite")) << "the own server has an ally by now";
}

TEST_F(BorderScreen, BossesHaveFallenOnceTheyHadTimeToCome) {
  // Sends a list in which the giant alone is alive, and writes an x for each of the four guards
  // that is marked as fallen. Being absent from the list counts from ten minutes after the
  // battle's begin: nothing at 12:09, "x-xx" at 12:10.
  const auto fallen = [this](int64_t hour, int64_t minute) {
    at(hour, minute);
    receive(msg::GS2U_border_war_info_ret{.m_alive_boss = {1310002}});
    std::string all;
    for (int64_t i = 0; i < 4; ++i) all += sees(mainPanel, str("Guards/", i, "/Fallen")) ? 'x' : '-';
    return all;
  };
  open(warPage);
  EXPECT_EQ(fallen(12, 9), "----");
  EXPECT_EQ(fallen(12, 10), "x-xx");
  EXPECT_EQ(fallen(12, 31), "----") << "the battle is over";
  // The list arrives at 20:09 and no newer one follows. When the clock reaches 20:10 it must not
  // be taken as proof that the missing bosses were beaten.
  fallen(20, 9);
  at(20, 10);
  tick(1);
  EXPECT_FALSE(sees(mainPanel, "Guards/0/Fallen")) << "that list is older than the bosses";
  EXPECT_EQ(column(mainPanel, "War/Guards", "Score"), "Score: 300|Score: 12%||");
}

TEST_F(BorderScreen, StepsShowWhatCanBeDone) {
  open(conquestPage);
  // Joins the names of the visible parts in a fixed order, so one string compares a whole step.
  const auto shown = [this](int64_t step) {
    std::string all;
    for (std::string_view name :
         {"Btn_Claim", "Btn_Unlock", "CommonGlow", "HighGlow", "CommonTaken", "HighTaken1", "HighTaken2",
          "HighLocked1", "HighLocked2"})
      if (sees(mainPanel, str("Steps/", step, "/", name))) all += str(name, ' ');
    return all;
  };
  // With 19 points step 10 can be claimed and step 20 can't. With 20 points and the common reward
  // of 10 taken, both offer to unlock, as their high rewards need the token. With the token, 29
  // points claim the high reward of step 20. Step 30 never shows a lock, having no high reward.
  // The two HighLocked and HighTaken parts of step 10 stand for its two high rewards.
  const struct {
    int64_t points;
    bool hasToken;
    List<int64_t> taken;
    std::string steps[3];
  } cases[] = {
      {19, false, {}, {"Btn_Claim CommonGlow HighLocked1 HighLocked2 ", "HighLocked1 ", ""}},
      {20, false, {10}, {"Btn_Unlock CommonTaken HighLocked1 HighLocked2 ", "Btn_Unlock HighLocked1 ", ""}},
      {29, true, {10}, {"CommonTaken HighTaken1 HighTaken2 ", "Btn_Claim HighGlow ", ""}},
      {30, true, {20}, {"Btn_Claim CommonGlow HighGlow ", "HighTaken1 ", "Btn_Claim CommonGlow "}},
  };
  for (const auto& [total, hasToken, taken, steps] : cases) {
    points(total, hasToken, taken);
    for (int64_t i = 0; i < 3; ++i) EXPECT_EQ(shown(i), steps[i]) << total << " points, step " << i;
  }
  press(mainPanel, "Steps/2/Btn_Claim");
  EXPECT_EQ(sent<msg::U2GS_border_war_bp_award>(), (msg::U2GS_border_war_bp_award{conquest, 30}));
}

TEST_F(BorderScreen, TheNextGreatStepIsAnnouncedBeyondThoseThatShow) {
  std::string steps = "WorldLevel Season Rank CommonAward HighAward AwardShow Mark";
  // Twelve steps from 10 to 120, of which 80 and 100 are the great ones.
  for (int64_t i = 1; i <= 12; ++i) steps += str("\n1 2 ", i * 10, " [] [] [] ", i == 8 || i == 10 ? 1 : 0);
  table("BorderRankAward", steps);
  open(conquestPage);
  const auto ahead = [this] { return read(mainPanel, "Ahead/Threshold"); };
  EXPECT_EQ(ahead(), "80");
  // Once 80 is taken it is passed over, even when the list is slid back to its start further down.
  points(80, false, {10, 20, 30, 40, 50, 60, 70, 80});
  EXPECT_EQ(ahead(), "100");
  slide(mainPanel, "Steps", 0.9);
  EXPECT_EQ(ahead(), "120") << "the last one, as no great one follows";
  slide(mainPanel, "Steps", 0);
  EXPECT_EQ(ahead(), "100");
}

TEST_F(BorderScreen, TheTokenIsBoughtOnce) {
  open(conquestPage);
  points(5, false);
  // One less than the price of 380.
  money(11, 379);
  press(mainPanel, "Btn_BuyToken");
  tick();
  EXPECT_NE(read("NewConfirm", "Content").find("380"), std::string::npos);
  tick();
  press("NewConfirm", "Yes");
  tick();
  EXPECT_TRUE(isOpen("GainWayPanel")) << "a diamond is missing";
  EXPECT_TRUE(sentNothing());
  back();

  money(11, 380);
  press(mainPanel, "Btn_BuyToken");
  tick();
  press("NewConfirm", "Yes");
  sent<msg::U2GS_border_war_bp_score_buy>();
  // A refusal ends the waiting, so the token can be asked for again; the button has to stay for
  // that.
  receive(msg::GS2U_border_war_bp_score_buy_ret{.m_err_code = 1, .m_type = 3});
  EXPECT_TRUE(sees(mainPanel, "Btn_BuyToken")) << "refused";
  press(mainPanel, "Btn_BuyToken");
  tick();
  press("NewConfirm", "Yes");
  EXPECT_EQ(sent<msg::U2GS_border_war_bp_score_buy>(), (msg::U2GS_border_war_bp_score_buy{3, 1}));
  press(mainPanel, "Btn_BuyToken");  // again, while the first purchase is on its way
  tick();
  EXPECT_FALSE(isOpen("NewConfirm"));
  receive(msg::GS2U_border_war_bp_score_buy_ret{.m_type = 3});
  // The button goes with the answer, before the message that names the token's owner. Otherwise a
  // quick second press could ask for it again.
  EXPECT_FALSE(sees(mainPanel, "Btn_BuyToken")) << "who has it is told a moment later";
  points(5, true);
  EXPECT_FALSE(sees(mainPanel, "Btn_BuyToken"));
}

TEST_F(BorderScreen, PointsAreBoughtUpToTheTop) {
  open(conquestPage);
  points(15, false);
  money(11, 1000);
  press(mainPanel, "Btn_BuyPoints");
  // From 15 points to the step at 20. One pack makes 45, which reaches 20 and 30; 20 has no common
  // reward and 30 gives the 4.
  EXPECT_EQ(read(buyPanel, "Text_Missing"), "5 more to the next step");
  const auto rewards = [this] { return column(buyPanel, "Awards", "Count"); };
  EXPECT_EQ(rewards(), "4") << "for 45 points; those with a token get more";
  press(buyPanel, "maxBtn");
  // Three packs of 30 are the least that cover 85, and they cost 3 times 20.
  EXPECT_EQ(read(buyPanel, "Count/Text"), "3") << "85 points are missing";
  EXPECT_EQ(read(buyPanel, "Price"), "60");
  press(buyPanel, "Count/Text");
  tick();
  // A typed 0 is raised to the least count, 1. The 2 typed next makes 2 and not 12, so the pad
  // goes on from what was typed and not from what is shown.
  press("NumberPad", "0");
  EXPECT_EQ(read(buyPanel, "Count/Text"), "1");
  press("NumberPad", "2");
  press("NumberPad", "OK");
  EXPECT_EQ(read(buyPanel, "Points"), "60");
  press(buyPanel, "Btn_Buy");
  // Row 1 of BorderBuyPoint, twice.
  EXPECT_EQ(sent<msg::U2GS_border_war_bp_score_buy>(), (msg::U2GS_border_war_bp_score_buy{1, 2}));
  EXPECT_FALSE(isOpen(buyPanel));

  press(mainPanel, "Btn_BuyPoints");
  press(buyPanel, "Btn_Buy");
  EXPECT_TRUE(isOpen(buyPanel)) << "the first purchase isn't answered yet";
  EXPECT_TRUE(sentNothing());
  // The panel was opened at 15 points and still offers what was right then. Rather than buy with
  // old numbers, the press closes it.
  points(90, false);
  press(buyPanel, "Btn_Buy");
  EXPECT_TRUE(sentNothing());
  EXPECT_FALSE(isOpen(buyPanel)) << "the offer was made when they had fewer points";
  // 100 is the last threshold, so there is nothing left to buy and the panel doesn't open.
  points(100, false);
  press(mainPanel, "Btn_BuyPoints");
  EXPECT_FALSE(isOpen(buyPanel));
  EXPECT_TRUE(floatTexts().ends_with("|You have all points that this season needs."));
}

TEST_F(BorderScreen, TheTreasureSnatchOpensOnceADay) {
  at(16, 59);
  open(treasurePage);
  EXPECT_FALSE(sees(mainPanel, "Btn_Enter"));
  // One minute to 17:00. The 3 of the next line is the Frequency of the treasure map, and entry 32
  // below counts the runs used.
  EXPECT_EQ(read(mainPanel, "Wait/Time"), "00:01:00");
  EXPECT_EQ(read(mainPanel, "Entries"), "Runs today: 0/3");
  at(17, 0);
  tick(60);
  // The second press comes before any answer and must not ask again.
  press(mainPanel, "Btn_Enter"), press(mainPanel, "Btn_Enter");
  sent<msg::U2GS_EnterDemonsBorder>();
  EXPECT_TRUE(sentNothing()) << "once";
  // The refusal frees the button; without it the next press would be held back as a repeat and the
  // text about the runs would not come.
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 5});
  receive(msg::GS2U_VariantDataSet{2, {{32, 3}}});
  // Takes away what the refusal said, so that the next check reads the new text alone.
  floatTexts();
  press(mainPanel, "Btn_Enter");
  EXPECT_EQ(floatTexts(), "You have been there often enough today.");
  at(18, 0);
  tick(1);
  // From 18:00:01 to 17:00 on the next day.
  EXPECT_EQ(read(mainPanel, "Wait/Time"), "22:59:59") << "tomorrow";
}

TEST_F(BorderScreen, ThePlayerComesBackFromOtherScreens) {
  open(conquestPage);
  press(mainPanel, "Tabs/btn_1");
  press(mainPanel, "Btn_Shop");
  EXPECT_TRUE(isOpen(mainPanel)) << "there is no shop";
  press(mainPanel, "Btn_Ranking");
  EXPECT_FALSE(isOpen(mainPanel) || isOpen("WorldServerMainPanel"));
  // Leaving the ranking brings back the page that was open before, the war, and not the conquest
  // page that the screen first opened with.
  press("RankingMainPanel", "Btn_Quit");
  tick();
  EXPECT_TRUE(sees(mainPanel, "War"));
  press(mainPanel, "Btn_Battle");
  tick();
  EXPECT_FALSE(isOpen(mainPanel));
  EXPECT_TRUE(isOpen("StormDragonCityPanel"));
}

TEST_F(BorderScreen, WhereThePlayerCameFromIsKnownOnEachTab) {
  int returned = 0;
  // The way back must survive the closing of the preview and the change to the battle tab. It is
  // called once, when the outer screen is quit.
  openBorder(warPage, [&] { ++returned; });
  tick();
  BorderInvasionPreviewPanel.Open();
  press("BorderInvasionPreviewPanel", "Btn_Quit");
  tick();
  press(mainPanel, "Btn_Battle");
  tick();
  press("WorldServerMainPanel", "Btn_Quit");
  EXPECT_EQ(returned, 1);
}

struct BorderGuards : BorderScreen {
  // Each boss comes with 1 if alive and 0 if not. The third value is 0 for the own server, 1 for
  // the ally and 2 for the stranger. Servers and bosses are out of order, so the tests can see
  // that the panels sort them.
  const msg::GS2U_ServerBossSummaryInfoRet all{
      .m_info_list = {
          {stranger, "16_Yew", 2, {{1310002, 0}}},
          {ours, "12_Oakham", 0, {{1310002, 1}, {1310003, 1}, {1310001, 0}}},
          {other, "14_Elmsford", 1, {{1310001, 1}}}}};

  // Goes through the button of the main screen, so closing the map can lead back. The panel asks
  // when it opens and has nothing to list until the summary arrives.
  void openMap() {
    open(warPage);
    press(mainPanel, "Btn_Guards");
    tick();
    sent<msg::U2GS_ServerBossSummaryInfo>();
    receive(all);
  }
  // Opens the detail panel straight on one boss, over the main screen as in play.
  void openBoss(int64_t server, int64_t boss) {
    open(warPage);
    BorderGuardDetailPanel.Open({server, boss});
    tick();
    sent<msg::U2GS_ServerBossSummaryInfo>();
    receive(all);
  }
};

TEST_F(BorderGuards, StandOnTheMapOfEachServer) {
  // Half a minute before the bosses come at 12:01, hence the 30 seconds below.
  at(12, 0, 30);
  openMap();
  EXPECT_EQ(read(guardMap, "Servers/btn_1/Text"), "12_Oakham (ours)");
  EXPECT_EQ(read(guardMap, "Servers/btn_2/Text"), "14_Elmsford (ally)");
  EXPECT_EQ(column(guardMap, "Map/Guards", "Name"), "Giant|Ogre") << "the troll has no place";
  EXPECT_EQ(column(guardMap, "Map/Guards", "Time"), "|Back in " + Markup::inRed("00:00:30"))
      << "the giant lives";
  const Node map = ScriptCallHost::FindUISceneByName(guardMap).child("Map");
  // The ogre stands at 100, 50 in the table, and the picture uses 1.897 units for each of these.
  EXPECT_EQ(map.child("Guards/1").position(), (Vector3{189.7, 94.85, 0}));
  // Changing the server redraws the guards but must not move the map away from the 10, -5 that its
  // MiniMap entry gives.
  press(guardMap, "btn_3");
  press(guardMap, "btn_2");
  EXPECT_EQ(map.position(), (Vector3{10, -5, 0})) << "it stays there";

  press(guardMap, "Map/Guards/0");
  tick();
  EXPECT_FALSE(isOpen(guardMap));
  receive(all);
  EXPECT_EQ(read(guardDetail, "Facts/Server"), "Server: 14_Elmsford");
  // Covering the screen and uncovering it, twice, has to leave the same picture.
  const std::string before = headless::show();
  for (int frames = 0; frames < 2; ++frames) {
    detours::cover(100);
    tick();
    detours::uncover();
  }
  EXPECT_EQ(headless::show(), before) << "with its model";
  back();
  tick();
  EXPECT_TRUE(isOpen(guardMap));
  // The map asks anew when it comes back, and shows Elmsford, whose list holds the ogre alone.
  receive(all);
  EXPECT_EQ(column(guardMap, "Map/Guards", "Name"), "Ogre") << "the border that they had chosen";
  receive(msg::GS2U_ServerBossSummaryInfoRet{});
  EXPECT_FALSE(isOpen(guardMap)) << "there is nothing to show";
}

TEST_F(BorderGuards, AreBackAfterEachBattleBegins) {
  // The next battle counts, plus its 60 seconds: from 12:10 to 20:01 is 07:51:00, and from 21:00
  // to 12:01 tomorrow is 15:01:00.
  const std::tuple<int64_t, int64_t, std::string> cases[] = {{12, 10, "07:51:00"}, {21, 0, "15:01:00"}};
  for (const auto& [hour, minute, text] : cases) {
    at(hour, minute);
    openBoss(ours, 1310001);
    EXPECT_EQ(read(guardDetail, "Bosses/0/Time"), "Back in " + Markup::inRed(text));
    EXPECT_TRUE(sees(guardDetail, "Bosses/0/Fallen"));
    BorderGuardDetailPanel.Close();
  }
  openBoss(ours, 1310001);
  // It is 21:00 and the season ends at midnight, before the next battle. No return can be promised
  // then, but the fallen stay marked.
  receive(msg::GS2U_border_war_season_info{midnight - 100, midnight + 86400, 60, 3});
  receive(all);
  EXPECT_EQ(column(guardDetail, "Bosses", "Time"), "||") << "the season ends tonight";
  EXPECT_TRUE(sees(guardDetail, "Bosses/0/Fallen"));
}

// The server is asked once the bosses are back, so the open screens show anew which are alive.
TEST_F(BorderGuards, AreAskedForOnceTheyAreBack) {
  // The map and the detail panel each keep their own countdown, so both are tried.
  for (bool isMap : {true, false}) {
    at(12, 0, 30);
    if (isMap) openMap();
    else openBoss(ours, 1310001);
    at(12, 1, 0);
    tick(1);
    EXPECT_TRUE(sentNothing());
    // At 12:01:00 nothing is asked yet, two seconds later it is.
    at(12, 1, 2);
    tick(1);
    sent<msg::U2GS_ServerBossSummaryInfo>();
    // The answer still calls the ogre fallen. The panel must not ask again each second, but count
    // on to the next return at 20:01.
    receive(all);
    tick(1);
    EXPECT_TRUE(sentNothing());
    const std::string_view panel = isMap ? guardMap : guardDetail;
    EXPECT_NE(column(panel, isMap ? "Map/Guards" : "Bosses", "Time").find("Back in"), std::string::npos);
    if (isMap) BorderGuardMapPanel.Close();
    else BorderGuardDetailPanel.Close();
  }
}

TEST_F(BorderGuards, TellWhatTheyGive) {
  openBoss(ours, 1310002);
  // The summary had them as giant, troll, ogre; here they stand by their IDs.
  EXPECT_EQ(column(guardDetail, "Bosses", "Name"), "Ogre|Giant|Troll");
  EXPECT_EQ(read(guardDetail, "Facts/Name"), "Giant, level 99");
  EXPECT_EQ(read(guardDetail, "Facts/Score"), "Its score: 12%");
  EXPECT_EQ(column(guardDetail, "Facts/Awards", "Count"), "") << "no rewards are told of the third season";
  press(guardDetail, "Bosses/0");
  EXPECT_EQ(read(guardDetail, "Facts/Curse"), "Its greatest curse: 4");
  // A boss without a place can't be chosen, so the facts stay with the ogre.
  press(guardDetail, "Bosses/2");
  EXPECT_EQ(read(guardDetail, "Facts/Name"), "Ogre, level 88") << "the troll has no place";

  press(guardDetail, "Btn_Records");
  press(guardDetail, "Bosses/1");
  // The answer doesn't say whose records it holds. It belongs to the ogre, asked for before the
  // choice changed, and must not show under the giant.
  receive(msg::GS2U_BorderWarBossKillMsgRet{{{300, "Anna"}}});
  EXPECT_FALSE(sees(guardDetail, "Records")) << "they were another boss's";
  press(guardDetail, "Btn_Records");
  // Both requests are still on the record and come off in the order in which they were made.
  EXPECT_EQ(sent<msg::U2GS_BorderWarBossKillMsgReq>().m_boss_id, 1310001);
  EXPECT_EQ(sent<msg::U2GS_BorderWarBossKillMsgReq>().m_boss_id, 1310002);
  receive(msg::GS2U_BorderWarBossKillMsgRet{{{300, "Anna"}, {900, "Tom"}, {600, "Ines"}}});
  // The latest kill stands first: 900, 600, 300.
  EXPECT_EQ(column(guardDetail, "Records/List", "Text"), "Tom|Ines|Anna");
  press(guardDetail, "Bosses/0");
  EXPECT_FALSE(sees(guardDetail, "Records"));
}

TEST_F(BorderGuards, AreReachedUnlessTheirBorderIsClosed) {
  openBoss(stranger, 1310002);
  press(guardDetail, "Btn_Go");
  EXPECT_EQ(floatTexts(), "That border is closed to you.");
  EXPECT_TRUE(isOpen(guardDetail));
  table("BackmapNew", "ID GotoMapAI\n2 [998]");
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = treasureMapId});
  tick(1);
  openBoss(other, 1310001);
  press(guardDetail, "Btn_Go");
  EXPECT_NE(floatTexts(), "") << "no way leads there from this map";
  EXPECT_TRUE(isOpen(guardDetail));
  openBoss(ours, 1310001);
  press(guardDetail, "Btn_Go");
  // The screens close as soon as the request goes out, before the server has agreed.
  EXPECT_FALSE(isOpen(guardDetail) || isOpen(mainPanel) || isOpen("WorldServerMainPanel"));
  EXPECT_EQ(sent<msg::U2GS_dragon_city_border_enter>().m_server_id, ours);
  // So a refusal has to bring both back.
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 5});
  tick();
  EXPECT_TRUE(isOpen(guardDetail) && isOpen(mainPanel)) << "refused, they look at it again";
}

}  // namespace
