/*
 * Plays a date from the invitation to its rewards by feeding in server messages and reading the
 * panels. An invitation waits in the main menu and opens the answer panel; an agreement starts a
 * short countdown that ends in the request to enter, and the lake's map brings up the date panel.
 * Dates holds the tables and the messages for asking and agreeing, and OnADate builds on it to
 * start at the lake. Much depends on time, so many ticks are chosen to land just before or after a
 * limit in the tables.
 */
#include "core/Module.h"
#include "core/timer.h"
#include "features/couples/DateManager.h"
#include "headless/EngineFlaws.h"
#include "headless/GameStates.h"
#include "headless/HostAnnouncements.h"
#include "headless/Networker.h"
#include "headless/Overlap.h"
#include "schema/ActiveCareers.h"
#include "schema/CoupleManager.h"
#include "schema/DungeonManager.h"
#include "schema/GameMessageManager.h"
#include "schema/LoginState.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerValueManager.h"
#include "schema/SocialManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "tests/Game.h"

namespace {

constexpr int64_t lake = 2800001, ticket = 1100029, coins = 1;

struct Dates : InGame {
  Dates() : InGame(80, [] { table("globalSetup", "ID Param\nYuehui_time1 90\nyuehui_chaoshi 60"); }) {
    // Row 1 allows two dates a day, costs a ticket and aims at 30 points. In its PointFW the
    // second number is what one firework is worth, 10 points, and the last two are the pause of 5
    // seconds and the limit of 2.
    table(
        "LoveEnga",
        "ID EverTime MapID PointMax Cost PointFW PointInte EndAward\n"
        "1 2 2800001 30 [[1100029,1]] [[1,10,1,20,5,2]] [[1,10,20],[2,5,40]] [[9,3]]\n"
        "2 1 2800001 30 [] [] [] []");
    text("Yuehui_text13", "{0} asks to {1}");
  }
  static int64_t now() { return int64_t(timer::time()); }
  void asks(int64_t playerId, int64_t intimacy, int64_t end) {
    receive(msg::GS2U_GenInviteNotice{
        .m_type = DateManager::date,
        .m_fromid = playerId,
        .m_fromName = str("Player", playerId),
        .m_time_out = end,
        .m_info = {{1, intimacy}, {3, 1}}});
  }
  // Error 0 is a yes from player 5, 1 means the invitation is out and its answer awaited, and
  // 164006 is a refusal.
  void agree(int64_t error = 0) {
    receive(msg::GS2U_RequestTrystRet{.m_errorCode = error, .m_fromid = 5, .m_trystType = 1});
  }
};

// The requests come in as 5, 4, 3 and are answered as 3, 4, 5. Player 3 is the partner and goes
// first despite an intimacy of only 10; then 500 beats 30. Player 5's 50 seconds outlast the few
// that the loop takes.
TEST_F(Dates, ThePartnerIsAnsweredFirstAndThenTheClosestFriend) {
  receive(msg::GS2U_WeddingInfo{.m_state = 2, .m_otherPlayerID = 3});
  asks(1, 500, now());  // its time is over already
  EXPECT_FALSE(sees("MainMenuPanelDy", "Somebody asks for a date"));
  asks(5, 30, now() + 50);
  asks(4, 500, now() + 90);
  asks(3, 10, now() + 90);
  tick(0.2);
  for (auto who : {"Player3", "Player4", "Player5"}) {
    tick(1);
    press("MainMenuPanelDy", "Somebody asks for a date");
    EXPECT_EQ(read("DateTwoComfirm", "Panel/Text"), str(who, " asks to The lake"));
    press("DateTwoComfirm", "Panel/Cancel");
    EXPECT_EQ(sent<msg::U2GS_GenInviteNoticeReply>().m_reply, 0);
    receive(msg::GS2U_GenInviteNoticeReplyRet{.m_type = 1});
    tick();
  }
  EXPECT_FALSE(sees("MainMenuPanelDy", "Somebody asks for a date"));

  asks(5, 30, now() + 50);
  tick(1);
  // The clock is now 10 seconds past the end of the request, but no tick has passed since, so the
  // menu entry can still be pressed. The press itself has to check the time.
  timer::set_cur_ser_time(double(now() + 60));  // the server has set its clock forward
  press("MainMenuPanelDy", "Somebody asks for a date");
  EXPECT_FALSE(isOpen("DateTwoComfirm"));

  asks(5, 30, now() + 50);
  tick(1);
  EXPECT_TRUE(sees("MainMenuPanelDy", "Somebody asks for a date"));
  AnyModuleState::renewAccount();
  tick(1);
  EXPECT_FALSE(sees("MainMenuPanelDy", "Somebody asks for a date")) << "another character was asked";
}

TEST_F(Dates, WhoAnswersTooLateReadsSo) {
  DateManager::DateAnswerPanel.Open({.m_type = 1, .m_fromid = 5, .m_time_out = int64_t(now()) + 5});
  EXPECT_EQ(read("DateTwoComfirm", "Panel/time"), "00:05");
  tick(6);
  EXPECT_EQ(read("DateTwoComfirm", "Panel/time"), "It is too late.");
}

TEST_F(Dates, OnlyWhoIsInTheCityCanAccept) {
  asks(5, 30, now() + 50);
  tick(1);
  press("MainMenuPanelDy", "Somebody asks for a date");
  // Going back differs from Cancel: it sends no reply, so the request stays in the menu, whereas
  // Cancel sends 0.
  back();
  EXPECT_TRUE(sentNothing()) << "whoever goes elsewhere may still answer";
  tick();
  press("MainMenuPanelDy", "Somebody asks for a date");
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = lake});
  tick();
  DateManager::DateAnswerPanel.Open({.m_type = 1, .m_fromid = 5, .m_fromName = "Tom"});
  EXPECT_EQ(read("DateTwoComfirm", "Panel/time"), "It is too late.");
  press("DateTwoComfirm", "Panel/OK");
  EXPECT_EQ(floatTexts(), "Go back to the main city first, then on your date.");
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000000});
  tick();
  DateManager::DateAnswerPanel.Open({.m_type = 1, .m_fromid = 5, .m_fromName = "Tom"});
  press("DateTwoComfirm", "Panel/OK");
  EXPECT_EQ(sent<msg::U2GS_GenInviteNoticeReply>().m_reply, 1);
  agree();
  EXPECT_EQ(read("DateOderSuccess", "EstimatedTime"), "You go with Tom.");
  tick(5.5);
  EXPECT_EQ(sent<msg::U2GS_TrystEnter>().m_trystType, 1);
  headless::net::sentRecords().clear();
  agree();
  // The second agreement starts the countdown over. By now 9.5 seconds have passed since the first
  // one, and a try that isn't let in is closed after 9 at the latest, as the next ticks show: 4 +
  // 1.5 + 3.5.
  tick(4);
  EXPECT_TRUE(isOpen("DateOderSuccess")) << "they try again";
  tick(1.5);
  EXPECT_EQ(sent<msg::U2GS_TrystEnter>().m_trystType, 1);
  tick(3.5);
  EXPECT_TRUE(sentNothing());
  EXPECT_FALSE(isOpen("DateOderSuccess")) << "nobody was let in";
  EXPECT_NE(floatTexts(), "");

  agree();
  tick(5.5);
  // A map that loads for 10 seconds outlasts the wait after which a try is given up, but the
  // server has let them in, so no failure may float up. The flaws are shared state and are reset
  // afterwards.
  headless::engineFlaws.mapSeconds = 10;
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = lake});
  tick(10.5);
  headless::engineFlaws = {};
  EXPECT_EQ(floatTexts(), "") << "the map only takes its time";
}

// The yes comes from player 5, while the answer panel was last open for player 4. The name shown
// must belong to whoever agreed.
TEST_F(Dates, WhoAgreesIsNotTakenForWhoAsked) {
  DateManager::DateAnswerPanel.Open({.m_type = 1, .m_fromid = 4, .m_fromName = "Ann"});
  press("DateTwoComfirm", "Panel/OK");
  agree();  // the friend whom the player had invited before agrees
  EXPECT_EQ(read("DateOderSuccess", "EstimatedTime").find("Ann"), std::string::npos);
}

TEST_F(Dates, ALateYesTakesNobodyOutOfAFight) {
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 1901001});
  tick();
  agree();
  // 6 seconds are longer than the countdown before TrystEnter. Nothing goes out, so the countdown
  // can't have begun; it has to wait for the OK.
  tick(6);
  EXPECT_FALSE(isOpen("DateOderSuccess"));
  EXPECT_TRUE(sentNothing());
  press("NewConfirm", "OK");
  tick();
  EXPECT_TRUE(isOpen("DateOderSuccess"));
}

TEST_F(Dates, WhoLeavesTheFightWithoutAnAnswerGoesOnTheirDateFromTheCity) {
  const auto go = [this](int64_t map) {
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = map});
    for (int frame = 0; frame < 4; ++frame) tick();
  };
  // Leaving the fight with the question still open counts as a yes once the player is in the city.
  // Cancel counts as a no, and so do 60 seconds without an answer. In all three cases the question
  // itself must be gone.
  for (const std::string_view answer : {"", "Cancel", "too late"}) {
    go(1901001);
    agree();
    tick(1);
    if (answer == "Cancel") press("NewConfirm", answer);
    if (answer == "too late") tick(60);
    go(2000000);
    EXPECT_EQ(isOpen("DateOderSuccess"), answer.empty()) << answer;
    EXPECT_FALSE(isOpen("NewConfirm")) << answer;
  }
}

TEST_F(Dates, AFriendIsChosenAndAsked) {
  bool isBack = false;
  DateManager::openDateInvite([&] { isBack = true; });
  receive(msg::GS2U_GenErrorNotify{});
  tick();
  EXPECT_TRUE(isBack) << "refused";
  DateManager::openDateInvite();
  receive(msg::GS2U_RequestFriendsCanTrystTimesRet{{{1, 0}, {2, 0}, {3, 2}, {4, 0}, {5, 0}, {6, 0}, {7, 0}}});
  tick();
  EXPECT_FALSE(sees("CoupleDateInvite", "NoFriends")) << "they aren't known yet";
  receive(msg::GS2U_WeddingInfo{.m_state = 2, .m_otherPlayerID = 7});
  constexpr int64_t woman = 1, none = 2;
  // The partner comes first, even offline. Then come those who can be asked, by intimacy and then
  // by strength, and behind them those who can't: Busy has used both dates, Away is offline, and
  // Young is 29 where 30 is needed, so their 800 and 900 intimacy don't help. Man and Nobody are
  // left out because of their sex.
  receive(msg::GS2U_FriendsInfo{{
      {.m_playerID = 1, .m_playerName = "Young", .m_sex = woman, .m_level = 29, .m_intimacyLevel = 900},
      {.m_playerID = 2, .m_playerName = "Away", .m_sex = woman, .m_level = 30, .m_offlineTime = 5},
      {.m_playerID = 3, .m_playerName = "Busy", .m_sex = woman, .m_level = 30, .m_intimacyLevel = 800},
      {.m_playerID = 4, .m_playerName = "Man", .m_level = 30},
      {.m_playerID = 8, .m_playerName = "Nobody", .m_sex = none, .m_level = 30},
      {.m_playerID = 5, .m_playerName = "Close", .m_sex = woman, .m_level = 30, .m_intimacyLevel = 9},
      {.m_playerID = 6, .m_playerName = "Strong", .m_sex = woman, .m_level = 30, .m_fightPower = 9},
      {.m_playerID = 7, .m_playerName = "Wife", .m_sex = woman, .m_level = 30, .m_offlineTime = 5},
  }});
  EXPECT_EQ(column("CoupleDateInvite", "FriendsList", "Name"), "Wife|Close|Strong|Busy|Away|Young");
  EXPECT_EQ(
      column("CoupleDateInvite", "FriendsList", "State"),
      "Offline|||None are left today.|Offline|Level 30 is needed.");

  press("CoupleDateInvite", "FriendsList/1/Btn_Choose");
  press("CoupleDateInvite", "Invite");
  EXPECT_TRUE(isOpen("GainWayPanel") || (tick(), isOpen("GainWayPanel"))) << "a ticket is missing";
  back();
  own(ticket);
  press("CoupleDateInvite", "FriendsList/1/Btn_Choose");  // presses the same friend again: nobody is chosen
  press("CoupleDateInvite", "Invite");
  EXPECT_EQ(floatTexts(), "Whom do you want to ask?");
  press("CoupleDateInvite", "FriendsList/2/Btn_Choose");
  press("CoupleDateInvite", "Invite");
  const auto asked = sent<msg::U2GS_RequestTryst>();
  EXPECT_EQ(asked.m_roleidList, List<int64_t>{6});
  EXPECT_EQ(asked.m_trystType, 1);

  agree(1);
  EXPECT_EQ(read("DateOneWait", "TimeDown"), "01:30");
  back();
  EXPECT_TRUE(isOpen("DateOneWait") && isOpen("CoupleDateInvite")) << "the answer is still to come";
  agree(164006);
  receive(msg::GS2U_RequestFriendsCanTrystTimesRet{});  // the screen lists the friends anew
  EXPECT_FALSE(isOpen("DateOneWait"));
  // The wait lasts the 90 seconds of YueHui_time1, shown above as 01:30, so 91 are enough to end
  // it without an answer.
  agree(1);
  tick(91);
  EXPECT_FALSE(isOpen("DateOneWait"));
  EXPECT_EQ(floatTexts(), "Close doesn't want to.|There was no answer. Try again later.");

  receive(msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{65, 2}}});
  press("CoupleDateInvite", "Invite");
  EXPECT_EQ(floatTexts(), "None are left today.");
}

// The answer to the renewed question arrives after the screen was closed, and it must not open the
// screen again.
TEST_F(Dates, AClosedInvitationStaysClosed) {
  DateManager::openDateInvite();
  receive(msg::GS2U_RequestFriendsCanTrystTimesRet{});
  tick();
  agree(164006);  // a refusal makes the screen ask for the friends' dates anew
  tick();
  press("CoupleDateInvite", "Close");
  receive(msg::GS2U_RequestFriendsCanTrystTimesRet{});
  tick();
  EXPECT_FALSE(isOpen("CoupleDateInvite"));
}

// Brings the player to the lake in the order the game needs: the login ends, the friend agrees,
// the map is entered. The rules come up on arrival and are closed here, so that the date panel can
// be used.
struct OnADate : Dates {
  OnADate() {
    receive(msg::GS2U_SelPlayerResult{});  // ends the login
    receive(msg::GS2U_WeddingInfo{});
    agree();
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = lake});
    tick();
    tick(0.2);
    press("DatingHelp", "Close");
    money(coins, 50);
  }
  // Kind 1 is a firework, 2 the start of a deed, 3 its end and 0 mere news. The source is player
  // 1, the player; the partner would be 5.
  void did(int64_t kind, int64_t action, int64_t intimacy = 0) {
    receive(msg::GS2U_IntimacyAddByTrystRet{
        .m_addType = kind, .m_param = action, .m_sourcePlayerID = 1, .m_intimacy = intimacy});
  }
  std::string points() { return read("DatingPanel", "Intimacy/Text2"); }
};

TEST_F(OnADate, EachActionHasItsPauseAndItsLimit) {
  auto light = [this] { press("DatingPanel", "Fireworks/0/Item/UIItem/Image1"); };
  light();
  press("DatingPanel", "Deeds/0");
  EXPECT_EQ(floatTexts(), "The date hasn't begun yet.|The date hasn't begun yet.") << "it hasn't begun";
  receive(msg::GS2U_TrystStart{});

  for (int64_t i = 0; i < 2; ++i) {
    light();
    EXPECT_EQ(sent<msg::U2GS_IntimacyAddByTryst>().m_addType, 1);
    did(1, 1);
    light();
    EXPECT_EQ(floatTexts(), "Wait a moment.");
    tick(5.5);
  }
  light();
  EXPECT_EQ(floatTexts(), "You have lit all of these.");
  EXPECT_EQ(read("DatingPanel", "Intimacy1/Text2"), "20");
  money(coins, 30);  // the server tells what is left after its answer
  tick();
  EXPECT_EQ(read("DatingPanel", "Fireworks/0/Item/UIItem/Count"), "30");

  press("DatingPanel", "Deeds/0");
  EXPECT_EQ(sent<msg::U2GS_IntimacyAddByTryst>().m_addType, 2);
  did(2, 1);
  tick(0.1);
  EXPECT_EQ(sent<msg::U2GS_IntimacyAddByTryst>().m_addType, 3) << "whoever began it tells its end";
  // The message carries the total, and the points of the fireworks are taken off before it is
  // shown: 50 - 20 = 30, and then 55 - 20 = 35. The display may go past the goal.
  did(3, 1, 50);
  EXPECT_EQ(points(), "30/30");
  did(0, 0, 55);
  EXPECT_EQ(points(), "35/30");
  tick(10.5);
  headless::net::sentRecords().clear();
  press("DatingPanel", "Deeds/1");
  tick();
  EXPECT_TRUE(sentNothing());
  press("NewConfirm", "OK");
  EXPECT_EQ(sent<msg::U2GS_IntimacyAddByTryst>().m_param, 2);

  // Actions count from 1, so firework 9 is entry 8 of a list that has one. It is logged, not read.
  did(1, 9);
  EXPECT_TRUE(logged("entry 8 of a list of 1"));
}

TEST_F(OnADate, NewsOfTheDatePaysForNoSecondFirework) {
  receive(msg::GS2U_TrystStart{});
  headless::net::sentRecords().clear();
  const auto light = [this] {
    press("DatingPanel", "Fireworks/0/Item/UIItem/Image1");
    return !sentNothing();
  };
  EXPECT_TRUE(light());
  // light() tells whether anything at all was sent, so the records must be empty before it is
  // called. The first firework stays unanswered from here on, and that alone keeps the next ones
  // back, even after the pause of 5 seconds.
  headless::net::sentRecords().clear();
  did(0, 0, 5);
  tick(3);
  EXPECT_FALSE(light());
  receive(msg::GS2U_IntimacyAddByTrystRet{.m_addType = 1, .m_param = 1, .m_sourcePlayerID = 5});
  tick(5.5);  // the partner's firework doesn't answer the player's
  EXPECT_FALSE(light());
}

TEST_F(OnADate, ItGoesOnAfterALostConnection) {
  receive(msg::GS2U_TrystStart{});
  tick(20);
  did(1, 1);
  did(3, 1, 30);
  EXPECT_EQ(points(), "20/30");
  const std::string left = read("DatingPanel", "Time/Text2");
  auto& asked = headless::scene().hostRequests;
  asked.clear();
  headless::loseConnection();
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = lake});
  tick();
  tick(0.2);
  EXPECT_EQ(points(), "20/30");
  EXPECT_EQ(read("DatingPanel", "Intimacy1/Text2"), "10");
  // The times are text of fixed width, such as 00:08:59, so comparing them as strings compares the
  // time left. After the 20 seconds above, a clock that started over would show more.
  EXPECT_LE(read("DatingPanel", "Time/Text2"), left);
  EXPECT_EQ(std::ranges::count(asked, "PlayDatingCinematic"), 0) << "its film has played";
}

TEST_F(OnADate, WhoeverClosesItsRulesWithTwoTapsStays) {
  receive(msg::GS2U_TrystStart{});
  receive(msg::GS2U_DatingIntimacyMax{});
  tick();
  press("NewConfirm", "Stay a while");
  press("DatingPanel", "MapOption/Help");
  tick(1);
  forgetSent();
  // The two taps follow each other without a frame between them. The first closes the rules; the
  // second must not reach the date, where going back sends FinishTryst, as the last lines show.
  headless::pressBack();
  headless::pressBackAgain();
  EXPECT_TRUE(isOpen("DatingPanel") && sentNothing()) << "it would be over for both";
  back();
  sent<msg::U2GS_FinishTryst>();
}

TEST_F(OnADate, ItEndsWellOrAlone) {
  // Just past the 60 seconds of yuehui_chaoshi, after which a player who is still alone is asked
  // whether to leave.
  tick(60.5);
  EXPECT_EQ(floatTexts(), "") << "the server answers once both are there";
  EXPECT_TRUE(isOpen("NewConfirm")) << "nobody came";
  receive(msg::GS2U_TrystStart{});
  EXPECT_FALSE(isOpen("NewConfirm")) << "only late";
  press("DatingPanel", "MapOption/Exit");
  tick();
  press("NewConfirm", "Leave");
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 0);
  EXPECT_EQ(read("DatingPanel", "Time/Text2"), "00:08:59");
  receive(msg::GS2U_TrystFinish{.m_type = 1});
  tick();
  EXPECT_FALSE(isOpen("NewConfirm")) << "the player is leaving already";
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 7});
  tick();
  press("NewConfirm", "End the date");  // the server didn't let them leave: they are asked again
  sent<msg::U2GS_RequestEnterMap>();

  receive(msg::GS2U_DatingIntimacyMax{});
  tick();
  press("NewConfirm", "Stay a while");
  receive(msg::GS2U_DatingIntimacyMax{});
  tick();
  EXPECT_FALSE(isOpen("NewConfirm")) << "it was told once";
  did(3, 1, 30);
  receive(msg::GS2U_TrystFinish{.m_type = 1});
  EXPECT_FALSE(isOpen("DatingPanel"));
  tick(2);
  // The reward shows up as a change in money after the finish, from 50 coins to 60, so the result
  // panel has to pick it up later.
  money(coins, 60);  // the date's reward arrives
  tick();
  tick();
  EXPECT_TRUE(sees("DatingResult", "Rewards/UIItem"));
  headless::announcements().clear();
  tick(2);
  EXPECT_TRUE(headless::announcements().empty()) << "the rewards come up once";
  headless::loseConnection();
  forgetSent();
  // Entering the lake again would normally start a date. With the result still open it must not,
  // so six frames pass before the checks for a date panel and for a wait on TrystStart.
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = lake});
  for (int frame = 0; frame < 6; ++frame) tick();
  EXPECT_TRUE(isOpen("DatingResult"));
  EXPECT_FALSE(isOpen("DatingPanel")) << "the date is over";
  EXPECT_FALSE(message::awaitsReply(msg::GS2U_TrystStart::id));
  forgetSent();
  press("DatingResult", "exitBtn");
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 0);
}

TEST_F(OnADate, WhoHasAllPointsByTheTimeTheyLeaveEndsItWell) {
  receive(msg::GS2U_TrystStart{});
  press("DatingPanel", "MapOption/Exit");
  tick();
  // The points are complete only after the question has opened, so what Leave does must be decided
  // at the press: FinishTryst, not RequestEnterMap.
  receive(msg::GS2U_DatingIntimacyMax{});
  forgetSent();
  press("NewConfirm", "Leave");
  sent<msg::U2GS_FinishTryst>();  // the date ends with its rewards
  EXPECT_TRUE(sentNothing());
}

TEST_F(Dates, ANewCareerWearsItsOwnFashions) {
  receive(msg::GS2U_CareerSwitch{.m_errorCode = 5});
  receive(msg::GS2U_CareerSwitch{});
  // Only the last request to the host is compared, so this holds as long as a career switch asks
  // for nothing after it.
  EXPECT_EQ(headless::scene().hostRequests.back(), "UpdatePlayerProps 1004 0 0 0 0");
}

}  // namespace
