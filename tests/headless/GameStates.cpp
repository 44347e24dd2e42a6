/*
 * Feeds server messages to the client to take players into the game, out of it and in again, and
 * checks what is left of the earlier session. One test logs out by itself, one is thrown out by
 * the server, and one stays in the game but is brought to another map. The first two share logIn,
 * which goes from the choice of a server to the entry into a map.
 */
#include "host/GameStates.h"

#include "features/daily/DailyScreenManager.h"
#include "headless/Equipment.h"
#include "headless/GameStates.h"
#include "headless/MapTriggers.h"
#include "host/GameSettingManager.h"
#include "host/HostGuideManager.h"
#include "host/LocalPlayer.h"
#include "host/MapTriggers.h"
#include "host/VoIPManager.h"
#include "host/Walking.h"
#include "schema/CommonNotice.h"
#include "schema/DungeonManager.h"
#include "schema/Host.h"
#include "schema/LoginState.h"
#include "schema/MSG_LS2User.h"
#include "schema/PlayerInfo.h"
#include "shared/notices/CountDownManager.h"
#include "tests/Game.h"

namespace {

struct Accounts : InGame {
  // m_info holds a single player, so Players/0 is the one with the given id. The entry into the
  // map names no coordinates, and the first test then expects a default Place.
  void logIn(int64_t player) {
    receive(msg::LS2U_Request_SelGameServer{.m_ip = "10.0.0.1"});
    receive(msg::GS2U_LoginResult{.m_info = {{.m_playerID = player, .m_name = "Tarek", .m_level = 80}}});
    press("SelectPlayerPanel", "Players/0");
    receive(msg::PlayerBaseInfo{.m_id = player, .m_name = "Tarek", .m_career = 1004, .m_level = 80});
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000000});
    tick();
  }
};

TEST_F(Accounts, FindNothingThatAnotherOneLeftButTheDevice) {
  bool arrived = false, ledBack = false;
  GameSettingManager::Set(GameSettingManager::Setting::acceptsTeams, true);
  LocalPlayer::FlyTo({3, 4});
  LocalPlayer::EquipWithFashion(70, true);
  headless::standAt(1, 1101);
  VoIPManager::StartRecord(1);
  HostGuideManager::DelayShowGuide(5, 2);
  // If this skip outlived the logout, it would swallow the "3" at the end and CountDownPanle would
  // stay closed.
  CountDownManager::skipNextNotice();
  DailyScreenManager::openScreen([&] { ledBack = true; });
  headless::loseConnection();

  GameStates::BackToLogin();
  // The player sets out in the frame in which they log out.
  LocalPlayer::MoveTo({5, 6}, [&] { arrived = true; });
  // The walk starts after BackToLogin has returned, so a cleanup done wholly inside that call
  // would miss it.
  tick();
  logIn(2);
  tick(3);
  EXPECT_TRUE(GameSettingManager::AutoAcceptTeam()) << "it is the device's";
  EXPECT_EQ(LocalPlayer::place(), LocalPlayer::Place());
  EXPECT_FALSE(arrived);
  EXPECT_TRUE(headless::equipment().worn.empty());
  EXPECT_EQ(GameSceneManager::m_TriggerMainDungeonID(), 0);
  EXPECT_FALSE(VoIPManager::isRecording());
  EXPECT_FALSE(isOpen("GuidePanel"));
  EXPECT_EQ(std::ranges::count(headless::scene().hostRequests, "HeartResume"), 0)
      << "nobody comes back to a map";
  DailyScreenManager::goBack();
  EXPECT_FALSE(ledBack);
  CountDownManager::showCountDownNotice("3");
  EXPECT_TRUE(isOpen("CountDownPanle"));
}

TEST_F(Accounts, ReadWhyTheServerHasEndedTheGame) {
  for (int64_t reason : {143001, 143002, 143007}) {
    receive(msg::GS2U_KickMe{reason});
    tick();
    EXPECT_EQ(floatTexts(), ErrorMessageData.Get(reason).orEmpty().ErrorString);
    EXPECT_EQ(headless::gameState(), "gamestate/LoginState");
    logIn(2);
    // Takes away what the login said, so that the next round compares the text of its own kick
    // alone.
    floatTexts();
  }
}

TEST_F(Accounts, StandWhereTheServerBringsThem) {
  LocalPlayer::FlyTo({30, 40});
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000002, .m_x = 5, .m_y = 6});
  tick();
  EXPECT_EQ(LocalPlayer::place(), (LocalPlayer::Place{5, 6}));
}

}  // namespace
