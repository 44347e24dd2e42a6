#pragma once
#include <optional>
#include <string>
#include <vector>

#include "config/Chains.h"
#include "host/PlatformInterface.h"
#include "host/WebTools.h"
#include "schema/LoginState.h"
#include "schema/MSG_LS2User.h"
#include "screens/Screen.h"

// The way in: an account, a game server, a character.
namespace layer::LoginState {

inline const Screen<> LoadingPanel{
    .path = "ui/LoginPanel/LoadingPanel", .chain = Chains::loadingScreens, .layer = 3};
inline const Screen<> LoginPanel{.path = "ui/LoginPanel/LoginPanel", .chain = Chains::aboveMainMenu};
inline const Screen<> GameServerPanel{
    .path = "ui/LoginPanel/GameServerPanel", .chain = Chains::aboveMainMenu};
inline const Screen<> CreatePlayerPanel{
    .path = "ui/LoginPanel/CreatePlayerPanel", .chain = Chains::aboveMainMenu};
inline const Screen<> SelectPlayerPanel{
    .path = "ui/LoginPanel/SelectPlayerPanel", .chain = Chains::aboveMainMenu};

enum LoginScreen { login = 1, gameServer, createPlayer, selectPlayer };
void openOnly(LoginScreen panel);  // shows it and no other

struct LoginProgress {
  std::optional<bool> hasLoggedIn;  // nothing before the first try
  std::string account;
  int64_t identity = 0;
  std::vector<PlatformInterface::GameServer> gameServers;
  msg::LS2U_LoginHistory history;                   // where the account played last
  msg::GS2U_LoginResult players;                    // its characters on the chosen server
  std::string createdName;                          // the name of the new one
  std::optional<msg::LS2U_LoginQueueResult> queue;  // before a full server
  std::optional<WebTools::NoticeNode> notice;
  bool noticePopsUp = false;
};
const LoginProgress& loginProgress();
inline constexpr std::string_view changed = "LoginChanged";  // the event that tells the screens

void askForNotice();
void closeNotice();

// Each asks a server; its answer leads to the next screen.
void requestLogin(std::string account);  // platform accounts need none
void chooseServer(int64_t serverId);
void cancel();  // the login, or the queue before a server: no answer to it counts any more
void createCharacter(std::string name, int64_t career);
void enterGame(int64_t playerId);

}  // namespace layer::LoginState
