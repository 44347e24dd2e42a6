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

// The way into the game: the player logs in with an account, chooses a game server,
// and enters it with a character.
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
void openOnly(LoginScreen panel);  // opens that screen and hides the others

struct LoginProgress {
  std::optional<bool> hasLoggedIn;  // nothing before the first try
  std::string account;
  int64_t identity = 0;
  std::vector<PlatformInterface::GameServer> gameServers;
  msg::LS2U_LoginHistory history;                   // the servers on which the account played last
  msg::GS2U_LoginResult players;                    // the account's characters on the chosen server
  std::string createdName;                          // of the character that was just created
  std::optional<msg::LS2U_LoginQueueResult> queue;  // the player's place in it, if the chosen server is full
  std::optional<WebTools::NoticeNode> notice;
  bool noticePopsUp = false;
};
const LoginProgress& loginProgress();
inline constexpr std::string_view changed = "LoginChanged";  // an event: loginProgress() has changed

void askForNotice();
void closeNotice();

// Each sends a request. The server's answer leads to the next screen.
void requestLogin(std::string account);  // `account` is ignored if the platform has accounts of its own
void chooseServer(int64_t serverId);
void cancel();  // cancels the login, or the wait for a server: answers that still come are ignored
void createCharacter(std::string name, int64_t career);
void enterGame(int64_t playerId);

}  // namespace layer::LoginState
