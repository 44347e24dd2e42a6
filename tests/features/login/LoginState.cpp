/*
 * Plays the way from an account to the main city and back, with the test in the part of the player
 * and of both servers. The login server takes the account, lists the game servers and answers a
 * choice with an address; the game server then gets the login, lists the characters and lets one
 * enter a map. A step builds on the answer to the one before, so the order of the messages
 * matters. Several tests break it on purpose, with answers that are late, refused or never come.
 */
#include "features/login/LoginState.h"

#include <ctime>

#include "features/login/AntiAddictionManager.h"
#include "headless/GameStates.h"
#include "headless/Networker.h"
#include "headless/Platform.h"
#include "headless/Screens.h"
#include "host/PlayerPrefs.h"
#include "schema/AntiAddictionManager.h"
#include "schema/CommonNotice.h"
#include "schema/DungeonManager.h"
#include "schema/GameMessageManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "tests/Game.h"

namespace {

class Login : public Game {
 protected:
  Login() { headless::start(); }

  // The blank after the name is dropped before the account is sent. The identity 7 from the answer
  // has to turn up again in the login at the game server.
  void login() {
    type("LoginPanel", "Account", "mira ");
    press("LoginPanel", "Btn_Login");
    receive(msg::LS2U_LoginResult{.m_account = "mira", .m_identity = 7});
  }
  void servers() {
    receive(msg::LS2U_GameServerList{
        {{.m_name = "Dawn", .m_begintime = "2026-01-01 08:00:00", .m_serverID = 3}}});
  }
};

TEST_F(Login, LeadsFromAnAccountToTheMainCityAndBack) {
  login();
  EXPECT_EQ(sent<msg::U2LS_Login>().m_platformAccount, "mira");
  servers();
  press("GameServerPanel", "Dawn");
  EXPECT_EQ(sent<msg::U2LS_Request_SelGameServer>().m_serverID, 3);
  // The address arrives with this answer; after it the choice is stored and the login goes out to
  // the game server.
  receive(msg::LS2U_Request_SelGameServer{.m_serverID = 3, .m_ip = "10.0.0.3", .m_port = 99});
  EXPECT_EQ(PlayerPrefs::GetInt("ServerID"), 3);
  EXPECT_EQ(PlayerPrefs::GetString("ServerName"), "Dawn");
  EXPECT_EQ(sent<msg::U2GS_RequestLogin>().m_identity, 7);

  receive(msg::GS2U_LoginResult{});  // no character yet
  press("CreatePlayerPanel", "Btn_Back");
  EXPECT_TRUE(sees("GameServerPanel", "Dawn"));
  receive(msg::GS2U_LoginResult{});
  type("CreatePlayerPanel", "Name", " ");
  press("CreatePlayerPanel", "Btn_Create");
  EXPECT_EQ(floatTexts(), "Your character needs a name.");
  type("CreatePlayerPanel", "Name", "Mira");
  press("CreatePlayerPanel", "Careers/2");
  EXPECT_NE(headless::show().find("<player 1006"), std::string::npos) << "the chosen career stands there";
  press("CreatePlayerPanel", "Btn_Create");
  EXPECT_EQ(sent<msg::U2GS_requestCreateName>(), (msg::U2GS_requestCreateName{"Mira", 1006}));
  forgetSent();
  press("CreatePlayerPanel", "Btn_Create");
  EXPECT_TRUE(sentNothing()) << "one press makes one character";
  receive(msg::GS2U_LoginResult{.m_info = {{.m_playerID = 1, .m_name = "Mira", .m_level = 1}}});
  press("SelectPlayerPanel", "Players/0");
  EXPECT_EQ(sent<msg::U2GS_SelPlayerEnterGame>().m_playerID, 1);

  receive(msg::GS2U_SelPlayerResult{});
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000000});
  tick();
  tick();
  EXPECT_FALSE(isOpen("NewMainMenuPanel")) << "a new player is shown the game first";
  // After the first map a new player's game asks for map 0 by itself, and the main menu waits for
  // the answer to that.
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 0);
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000000});
  tick();
  EXPECT_TRUE(isOpen("NewMainMenuPanel"));
  EXPECT_FALSE(isOpen("SelectPlayerPanel"));

  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2109002});
  tick();
  EXPECT_EQ(headless::gameState(), "gamestate/BattleSceneState");
  AntiAddictionManager::returnToLogin();
  tick();
  EXPECT_TRUE(isOpen("LoginPanel"));
  EXPECT_FALSE(isOpen("NewMainMenuPanel"));
  EXPECT_FALSE(logged("missing: ")) << "features that are there offer all that login, maps and logout call";
}

TEST_F(Login, ARefusedLoginSaysWhyAndShowsNoServers) {
  press("LoginPanel", "Btn_Login");
  EXPECT_TRUE(sentNothing());  // no account yet
  type("LoginPanel", "Account", "mira");
  press("LoginPanel", "Btn_Login");
  // Reading the floating texts empties them, so nothing that came up earlier can mix with the
  // refusal.
  floatTexts();
  receive(msg::LS2U_LoginResult{.m_result = 4, .m_msg = "Banned"});
  EXPECT_EQ(floatTexts(), "Banned");
  servers();
  EXPECT_TRUE(isOpen("LoginPanel"));
  EXPECT_FALSE(isOpen("LoadingPanel"));
}

TEST_F(Login, AnAccountThatWasMadeWithABlankStaysWithinReach) {
  PlayerPrefs::SetString("Account", "mira ");
  // The panel takes up the stored account when it opens, so it has to be opened anew. An account
  // from there keeps its blank, while one that is typed loses it.
  LoginState::LoginPanel.Close();
  LoginState::LoginPanel.Open();
  press("LoginPanel", "Btn_Login");
  EXPECT_EQ(sent<msg::U2LS_Login>().m_platformAccount, "mira ");
  press("LoadingPanel", "Btn_Quit");
  type("LoginPanel", "Account", "tom ");
  press("LoginPanel", "Btn_Login");
  EXPECT_EQ(sent<msg::U2LS_Login>().m_platformAccount, "tom") << "the phone has put the blank there";
}

TEST_F(Login, AGameServerThatTakesNobodySaysWhy) {
  table("ErrorMessage", "ID ErrorString\n143004 Banned");
  login();
  servers();
  press("GameServerPanel", "Dawn");
  // The address has been given, so both refusals come from the game server, once as an error and
  // once as a kick. Both find their text in the table by 143004.
  receive(msg::LS2U_Request_SelGameServer{.m_serverID = 3, .m_ip = "10.0.0.3", .m_port = 99});
  floatTexts();
  receive(msg::GS2U_GenErrorNotify{143004});
  EXPECT_EQ(floatTexts(), "Banned");
  receive(msg::GS2U_KickMe{143004});
  EXPECT_EQ(floatTexts(), "Banned");
}

TEST_F(Login, ComesAheadOfWhatWaitedForTheServer) {
  login();
  servers();
  press("GameServerPanel", "Dawn");
  headless::net::setReady(false);
  // The server isn't ready, so this message waits. It must not go out ahead of the login, which
  // itself passes although the server still isn't ready.
  send(msg::U2GS_BuyFightValue{}, quietlyForFree);
  receive(msg::LS2U_LoginQueueResult{.m_noid = 12, .m_waitTime = 70});
  EXPECT_TRUE(read("LoadingPanel", "Text").find("12; it will take about 1 min 10 s") != std::string::npos);
  floatTexts();
  // 20 seconds are longer than the 11 within which a silent server is given up in other tests
  // here, but a place in the queue counts as an answer.
  tick(20);
  EXPECT_EQ(floatTexts(), "") << "who stands in the queue isn't told that the server is silent";
  headless::net::sentRecords().clear();
  receive(msg::LS2U_Request_SelGameServer{.m_ip = "10.0.0.3", .m_port = 99});
  EXPECT_FALSE(isOpen("LoadingPanel"));
  EXPECT_EQ(sent<msg::U2GS_RequestLogin>().m_identity, 7);
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_LoginResult{});
  sent<msg::U2GS_BuyFightValue>();
}

TEST_F(Login, NewCharactersDoNotFreeMinorsOfTheirLimits) {
  PlayerPrefs::SetInt("AnitiAddictionSys_Age", 12);
  login();
  servers();
  receive(msg::GS2U_LoginResult{});
  // 90 of 90 minutes are used up before the character exists. The answer that brings the new
  // character must not wipe this out, or the press on it would send the request to enter.
  receive(msg::GS2U_game_fcm_info{.m_useTime = 90, .m_maxTime = 90, .m_funcswitch = {{508, 1}}});
  type("CreatePlayerPanel", "Name", "Mira");
  press("CreatePlayerPanel", "Btn_Create");
  receive(msg::GS2U_LoginResult{.m_info = {{.m_playerID = 1, .m_name = "Mira", .m_level = 1}}});
  forgetSent();
  press("SelectPlayerPanel", "Players/0");
  EXPECT_TRUE(sentNothing());
  tick();
  EXPECT_TRUE(isOpen("NewConfirm"));
}

TEST_F(Login, OnlyTheNewCharacterIsShownTheGameFirst) {
  login();
  servers();
  receive(msg::GS2U_LoginResult{.m_info = {{.m_playerID = 1, .m_name = "Tom"}}});
  press("SelectPlayerPanel", "Btn_Create");
  type("CreatePlayerPanel", "Name", "Mira ");
  press("CreatePlayerPanel", "Btn_Create");
  receive(msg::GS2U_LoginResult{
      .m_info = {{.m_playerID = 1, .m_name = "Tom"}, {.m_playerID = 2, .m_name = "Mira"}}});
  press("SelectPlayerPanel", "Players/1");
  // The choice of Mira is still unanswered, so this press changes nothing and the mark for a new
  // character stays. After the refusal with 5 the same press counts, and Tom goes in without the
  // mark.
  press("SelectPlayerPanel", "Players/0");
  EXPECT_TRUE(DungeonManager::marks().showsGameFirst) << "the other one doesn't enter now";
  receive(msg::GS2U_SelPlayerResult{5});
  press("SelectPlayerPanel", "Players/0");
  EXPECT_FALSE(DungeonManager::marks().showsGameFirst);
}

TEST_F(Login, CanBeTriedAgainWhenAServerIsSilent) {
  type("LoginPanel", "Account", "mira");
  press("LoginPanel", "Btn_Login");
  EXPECT_TRUE(isOpen("LoadingPanel"));
  tick(11);
  EXPECT_FALSE(isOpen("LoadingPanel"));
  // This time the account is accepted but no list of servers follows, so the wait for that has to
  // end too.
  login();
  EXPECT_TRUE(isOpen("LoadingPanel"));
  tick(11);
  EXPECT_FALSE(isOpen("LoadingPanel"));
  login();
  servers();
  EXPECT_TRUE(sees("GameServerPanel", "Dawn"));
}

TEST_F(Login, MayBeCancelled) {
  type("LoginPanel", "Account", "mira");
  press("LoginPanel", "Btn_Login");
  press("LoadingPanel", "Btn_Quit");
  forgetSent();
  receive(msg::LS2U_LoginResult{.m_account = "mira", .m_identity = 7});
  EXPECT_TRUE(sentNothing());
  login();
  servers();
  EXPECT_TRUE(isOpen("GameServerPanel"));
}

TEST_F(Login, WhoeverLeavesTheQueueStaysOutUntilTheyChooseAServerAgain) {
  login();
  servers();
  press("GameServerPanel", "Dawn");
  receive(msg::LS2U_LoginQueueResult{.m_noid = 12, .m_waitTime = 70});
  press("LoadingPanel", "Btn_Quit");
  // The server goes on telling the place in the queue, but news for someone who left must not
  // bring the panel back.
  receive(msg::LS2U_LoginQueueResult{.m_noid = 11, .m_waitTime = 60});
  EXPECT_FALSE(isOpen("LoadingPanel"));
  headless::net::sentRecords().clear();
  receive(msg::LS2U_Request_SelGameServer{.m_ip = "10.0.0.3", .m_port = 99});
  EXPECT_TRUE(sentNothing()) << "it would log in";

  press("GameServerPanel", "Dawn");
  receive(msg::LS2U_LoginQueueResult{.m_noid = 15, .m_waitTime = 90});
  EXPECT_TRUE(isOpen("LoadingPanel"));
  receive(msg::LS2U_Request_SelGameServer{.m_ip = "10.0.0.3", .m_port = 99});
  sent<msg::U2GS_RequestLogin>();

  AntiAddictionManager::returnToLogin();
  tick();
  login();
  servers();
  press("GameServerPanel", "Dawn");
  receive(msg::LS2U_LoginQueueResult{.m_noid = 15, .m_waitTime = 90});
  // This time the queue is left by going back to the login, not by the panel's button; the late
  // address must be ignored as well.
  AntiAddictionManager::returnToLogin();
  tick();
  headless::net::sentRecords().clear();
  receive(msg::LS2U_Request_SelGameServer{.m_ip = "10.0.0.3", .m_port = 99});
  EXPECT_TRUE(sentNothing()) << "nobody is logged in any more";
}

TEST_F(Login, LateAnswersLeadNobodyToAServerThatTheyLeft) {
  login();
  receive(
      msg::LS2U_GameServerList{{{.m_name = "Dawn", .m_serverID = 3}, {.m_name = "Dusk", .m_serverID = 4}}});
  press("GameServerPanel", "Dawn");
  receive(msg::LS2U_LoginQueueResult{.m_noid = 12, .m_waitTime = 70});
  press("LoadingPanel", "Btn_Quit");
  press("GameServerPanel", "Dusk");
  headless::net::sentRecords().clear();
  // The game does wait for an address now, but for that of Dusk, server 4. The ID 3 tells that
  // this one belongs to the earlier choice.
  receive(msg::LS2U_Request_SelGameServer{.m_serverID = 3, .m_ip = "10.0.0.3", .m_port = 99});
  EXPECT_TRUE(sentNothing()) << "it would log in at Dawn";
  // Going back ends the wait for Dusk, so no complaint about a silent server may follow, and its
  // address may not serve the next login.
  press("GameServerPanel", "Btn_Back");
  floatTexts();
  tick(20);
  EXPECT_EQ(floatTexts(), "") << "nobody waits for an answer any more";
  login();
  headless::net::sentRecords().clear();
  receive(msg::LS2U_Request_SelGameServer{.m_serverID = 4, .m_ip = "10.0.0.4", .m_port = 99});
  EXPECT_TRUE(sentNothing()) << "another account would log in";
}

TEST_F(Login, NobodySendsWhatWasAskedForBefore) {
  login();
  headless::net::setReady(false);
  send(msg::U2GS_BuyFightValue{}, quietlyForFree);
  // A new login result drops what still waited, or it would go out for whoever has logged in
  // since.
  receive(msg::LS2U_LoginResult{.m_account = "mira"});
  headless::net::sentRecords().clear();
  headless::net::setReady(true);
  EXPECT_TRUE(sentNothing());
}

TEST_F(Login, AnEndlessListOfServersShowsAtOnce) {
  login();
  const auto begun = std::clock();
  receive(msg::LS2U_GameServerList{List<msg::LS2U_GameServerList::GameServers>(70'000)});
  EXPECT_LT(std::clock() - begun, 5 * CLOCKS_PER_SEC);
  EXPECT_TRUE(sees("GameServerPanel", "Servers/0"));
  Node list = headless::findScreen("GameServerPanel").child("Servers");
  EXPECT_LT(list.children().size(), 1000u) << "rows are made for what the player sees";
  // 1 is the far end of the list, so row 69999, the last of 70,000, has to be there and the first
  // gone. The short list that follows must show its row although the long one was scrolled down.
  list.scrollTo(1);
  EXPECT_TRUE(sees("GameServerPanel", "Servers/69999"));
  EXPECT_FALSE(sees("GameServerPanel", "Servers/0"));
  servers();
  EXPECT_EQ(column("GameServerPanel", "Servers", "Name"), "Dawn");
}

TEST_F(Login, ThePlatformsOwnNoticePopsUpOnce) {
  headless::platform().loginType = LOGIN_TYPE::SDK;
  headless::platform().account = {"mira", "shop", "top secret"};
  headless::platform().platformId = 7;
  // Platform 7 gets the notice whose list holds 7, not simply the first one.
  headless::platform().notices["login"] = {{"[1]", "All", ""}, {"[7]", "Ours", "Rain of coins"}};
  LoginState::askForNotice();
  press("LoginPanel", "Btn_Login");
  EXPECT_EQ(sent<msg::U2LS_Login>().m_accessToken, "top secret");
  receive(msg::LS2U_LoginResult{});
  servers();
  EXPECT_EQ(read("GameServerPanel", "Notice/Text"), "Rain of coins");
  press("GameServerPanel", "Notice/Btn_Quit");
  servers();
  EXPECT_FALSE(sees("GameServerPanel", "Notice/Text"));
  EXPECT_FALSE(logged("top secret"));
}

TEST_F(Login, ThePlatformsServersStandForThoseOfTheLoginServer) {
  headless::platform().loginType = LOGIN_TYPE::SDK;
  headless::platform().account.m_platformAccount = "mira";
  headless::platform().gameServers = {{.m_serverID = 9, .m_name = "Dusk"}};
  login();
  // Dawn still comes from the login server but gives way to the platform's list, whose ID 9 then
  // goes into the request.
  servers();
  EXPECT_FALSE(sees("GameServerPanel", "Dawn"));
  press("GameServerPanel", "Dusk");
  EXPECT_EQ(sent<msg::U2LS_Request_SelGameServer>().m_serverID, 9);
}

}  // namespace
