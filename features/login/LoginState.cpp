/*
 * Leads the player from the account login over the choice of a game server to a character. The
 * public functions send requests; the handlers store the answers in state->login, then switch
 * screens with openOnly or emit `changed`. The login server's answer to the chosen server holds an
 * address, and the account logs in a second time there. As answers can arrive after the player has
 * moved on, cancelled, chosen and abandonedServers decide which still count. init resets the
 * progress and registers the handlers, and release takes them off again.
 */
#include "features/login/LoginState.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/print.h"
#include "features/login/AntiAddictionManager.h"
#include "host/CameraManager.h"
#include "host/Clock.h"
#include "host/GameConfigManager.h"
#include "host/GameStates.h"
#include "host/Log.h"
#include "host/Networker.h"
#include "host/PlatformToGame.h"
#include "host/PlayerPrefs.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"

namespace layer {
namespace LoginState {
namespace {

// The order must match LoginScreen, which starts at 1: openOnly(gameServer) takes screens[2 - 1],
// the GameServerPanel. LoadingPanel isn't listed, so openOnly leaves it alone.
constexpr const Screen<>* screens[] = {&LoginPanel, &GameServerPanel, &CreatePlayerPanel, &SelectPlayerPanel};

struct State {
  LoginProgress login;
  bool noticeShown = false;            // the notice pops up only once in each run of the program
  bool cancelled = false;              // the player has cancelled the login: its answer will be ignored
  std::optional<int64_t> chosen;       // the game server that the player has chosen, until the answer comes
  std::set<int64_t> abandonedServers;  // those chosen before: late answers about them are ignored
};
ModuleState<State> state;

bool logsInByPlatform() { return GameConfigManager::loginType() == LOGIN_TYPE::SDK; }

void tellScreens() { eventHub::emit(changed); }

// Goes with requests that are made while LoadingPanel is up: its otherwise branch hides the panel,
// so that the player isn't stuck behind it.
const After letsTryAgain{.otherwise = [] { LoadingPanel.Hide(); }};

// The login server

void LS2U_LoginResult(const msg::LS2U_LoginResult& reply) {
  // cancel() sets this if no server is chosen yet; the next requestLogin clears it.
  if (state->cancelled) return;
  state->login.hasLoggedIn = reply.m_result == 0;
  if (reply.m_result) {
    LoadingPanel.Hide();
    // Words from the server are shown as they are; only without them does the result code go to
    // refused().
    if (reply.m_msg.empty()) refused(reply.m_result);
    else CommonNotice::floatText(reply.m_msg);
    return;
  }
  state->login.account = reply.m_account;
  state->login.identity = reply.m_identity;
  state->login.history = {};  // it may be another account's
  // Must stay ahead of the two sends, or their requests could be dropped as well.
  message::clearcache();      // drops requests that were meant for the last game server
  send(msg::U2LS_Request_GameServerList{}, letsTryAgain);
  send(msg::U2LS_LoginHistory{.m_account = reply.m_account});
}

// Brings the login server's list into the platform's type, so that either source can fill
// login.gameServers. A negative begin time becomes 0, and the two flags count as set only if they
// equal 1.
std::vector<PlatformInterface::GameServer> serversOf(const msg::LS2U_GameServerList& list) {
  std::vector<PlatformInterface::GameServer> servers;
  for (const auto& server : list.m_gameServers)
    servers.push_back(
        {server.m_serverID, server.m_name, server.m_state,
         std::max<int64_t>(0, ScriptCallHost::GetScriptTime(server.m_begintime)), server.m_remmond == 1,
         server.m_isnew == 1});
  return servers;
}

void LS2U_GameServerList(const msg::LS2U_GameServerList& list) {
  LoginProgress& login = state->login;
  WebTools::sendPointer(20071);
  print(
      str("LS2U_GameServerListCallBack LoginWithSdk: ", logsInByPlatform() ? 1 : 0,
          " loginSuccess: ", login.hasLoggedIn == true ? 1 : 0));
  if (state->cancelled) return;
  LoadingPanel.Hide();
  // requestLogin sets false, so a list that overtakes the login's answer stops here, as does one
  // after a refusal. An empty optional isn't equal to false and passes.
  if (login.hasLoggedIn == false) return;
  openOnly(gameServer);
  WebTools::sendPointer(20072);
  login.gameServers.clear();
  if (logsInByPlatform()) login.gameServers = PlatformInterface::GetGameServerInfoList();
  // The platform's list goes first. The server's own fills in if that one is empty or wasn't asked
  // for.
  if (login.gameServers.empty()) login.gameServers = serversOf(list);
  WebTools::sendPointer(20073);
  // The exchange runs only if there is a notice, so a list that comes before the notice doesn't
  // use up the one popup.
  if (login.notice && !std::exchange(state->noticeShown, true)) login.noticePopsUp = true;
  tellScreens();
}

void LS2U_LoginHistory(const msg::LS2U_LoginHistory& history) {
  state->login.history = history;
  tellScreens();
}

void LS2U_LoginQueueResult(const msg::LS2U_LoginQueueResult& queue) {
  message::holdNobodyUp();
  // After cancel() nothing is chosen, and a late place in the queue must not bring LoadingPanel
  // back.
  if (!state->chosen) return;
  state->login.queue = queue;
  LoadingPanel.Open();
  tellScreens();
}

// The name in the current server list wins, even over the one in the answer: a server listed as
// "Oakham" that answers as "12_Oakham" gives "Oakham". The history is used only if the answer has
// no name.
std::string nameOf(const msg::LS2U_Request_SelGameServer& chosen) {
  for (const auto& server : state->login.gameServers)
    if (server.m_serverID == chosen.m_serverID) return server.m_name;
  for (const auto& server : state->login.history.m_infoList)
    if (server.m_serverid == chosen.m_serverID && chosen.m_name.empty()) return server.m_name;
  return chosen.m_name;
}

// Keeps the server's name on the device, as the server calls itself ("12_Oakham"): features know by it which
// records are about the player's own server.
void keepServer(const msg::LS2U_Request_SelGameServer& chosen) {
  PlayerPrefs::SetInt("ServerID", chosen.m_serverID);
  // The reverse of nameOf(): here the answer's own name goes first, and nameOf() helps out only if
  // it is empty.
  PlayerPrefs::SetString("ServerName", chosen.m_name.empty() ? nameOf(chosen) : chosen.m_name);
  PlayerPrefs::Save();
}

void LS2U_Request_SelGameServer(const msg::LS2U_Request_SelGameServer& server) {
  // erase() returns how many ids it removed, so an abandoned server's answer is dropped and its id
  // forgotten in one step. If the player chose 3 and then 5, the answer about 3 ends here and the
  // one about 5 goes on.
  if (!state->chosen || state->abandonedServers.erase(server.m_serverID)) return;
  state->chosen.reset();
  // Empties the queue and tests what was in it: LoadingPanel is hidden here only if a queue had
  // opened it.
  if (std::exchange(state->login.queue, {})) LoadingPanel.Hide();
  // Without an address there is nothing to connect to, so the name and id aren't saved either.
  if (server.m_ip.empty()) return say("Login_closed", nameOf(server));
  keepServer(server);
  // The connection has to come before the request, which is meant for the game server. Account and
  // identity are those that LS2U_LoginResult stored.
  Networker::ConnectGameServer(server.m_ip, server.m_port);
  send(msg::U2GS_RequestLogin{.m_account = state->login.account, .m_identity = state->login.identity});
}

// The game server

void GS2U_LoginResult(const msg::GS2U_LoginResult& reply) {
  if (reply.m_result) {
    // A refused name must not stay, as enterGame compares it with the characters' names to find
    // the new one.
    state->login.createdName.clear();
    refused(reply.m_result);
    return;
  }
  state->login.players = reply;
  if (!asked<msg::U2GS_requestCreateName>()) {  // this answers the login, not a new character
    state->login.createdName.clear();
    DungeonManager::forgetAccount();  // records about the last account may have come late
    GameStates::LoggedIn();
    AntiAddictionManager::tellAge();
  }
  // An account without characters goes straight to creating one.
  openOnly(reply.m_info.empty() ? createPlayer : selectPlayer);
}

void GS2U_SelPlayerResult(const msg::GS2U_SelPlayerResult& reply) { refused(reply.m_result); }

const Handlers handlers{LS2U_LoginResult,    LS2U_LoginQueueResult,      LS2U_GameServerList,
                        LS2U_LoginHistory,   LS2U_Request_SelGameServer, GS2U_LoginResult,
                        GS2U_SelPlayerResult};

// Called by the host as the login begins and ends

int64_t init() {
  // Resets the progress but not noticeShown, which lies beside it in State.
  state->login = {};
  AntiAddictionManager::forgetPlayer();
  // Also gives up a server choice that is left from before, since openOnly(login) calls cancel()
  // for it.
  openOnly(login);

  auto server = GameConfigManager::LoadFile();
  Networker::SetLoginServer(server.loginIp, server.loginPort);
  PlayerPrefs::SetString("LSIP", server.loginIp);
  PlayerPrefs::SetInt("LSPORT", server.loginPort);
  PlayerPrefs::Save();

  handlers.reg();
  CommonNotice::listenToServer();  // so early, as a game server may refuse the player before they are in
  if (host::Platform() == "IPhonePlayer" && PlatformToGame::getVersionName() == "1.1.1")
    GameConfigManager::SetFeature(4, false);
  return 1;
}

void release() {
  handlers.unreg();
  LoadingPanel.Close();
  for (auto screen : screens) screen->Close();
}

}  // namespace

const LoginProgress& loginProgress() { return state->login; }

void openOnly(LoginScreen panel) {
  for (auto screen : screens)
    if (screen != screens[panel - 1]) screen->Hide();
  screens[panel - 1]->Open();
  // A choice still open is given up on the way back to the login, or its answer would pull the
  // player on to the game server.
  if (panel == login && state->chosen) cancel();
  // The camera is switched off for the login and on for the choice of a character; the other two
  // screens leave it as it is.
  if (panel == login) CameraManager::EnableMainCamera(false);
  if (panel == selectPlayer) CameraManager::EnableMainCamera(true);
}

// Two questions in a row: the "activity" nodes are asked for in the callback of the "login" nodes,
// and the notice is stored only once both have answered. The first node is the default. If the
// platform does the login, a node marked with its id in brackets goes before it: platform 7 looks
// for "[7]".
void askForNotice() {
  WebTools::GetNoticeNodeAsyn("login", [](const WebTools::NodeList& nodes) {
    std::optional<WebTools::NoticeNode> notice;
    if (!nodes.empty()) notice = nodes.front();
    std::string platform = str("[", PlatformInterface::GetPlatformID(), "]");
    if (logsInByPlatform())
      if (auto own = lookUp(nodes, platform, &WebTools::NoticeNode::platformId); own) notice = *own;
    WebTools::GetNoticeNodeAsyn("activity", [notice](const WebTools::NodeList& activities) {
      if (!activities.empty()) MainMenuManager::noteWebNotice();
      state->login.notice = notice;
      tellScreens();
    });
  });
}

void closeNotice() {
  state->login.noticePopsUp = false;
  tellScreens();
}

void requestLogin(std::string account) {
  auto platform =
      logsInByPlatform() ? PlatformInterface::GetAccount() : PlatformInterface::Account{std::move(account)};
  // Stops before any state changes, so neither LoadingPanel nor a request follows an empty
  // account.
  if (platform.m_platformAccount.empty()) return say("Login_noAccount");
  state->login.hasLoggedIn = false;
  // Takes back an earlier cancel(); otherwise the handlers would ignore the answers to this try
  // too.
  state->cancelled = false;
  LoadingPanel.Open();
  auto device = PlatformInterface::GetDevice();
  send(
      msg::U2LS_Login{
          .m_platformAccount = platform.m_platformAccount,
          .m_platformType = platform.m_platformType,
          .m_accessToken = platform.m_accessToken,
          .m_time = static_cast<int64_t>(Clock::Now()),
          .m_deviceId = device.m_deviceId,
          .m_imei = device.m_imei,
          .m_idfa = device.m_idfa,
          .m_mac = device.m_mac,
          .m_versionRes = device.m_versionRes,
          .m_versionExe = device.m_versionExe,
          .m_versionGame = device.m_versionGame,
          .m_versionPro = device.m_versionPro},
      letsTryAgain);
}

void chooseServer(int64_t serverId) {
  if (state->chosen) state->abandonedServers.insert(*state->chosen);
  // Must follow the insert above. If server 5 is chosen twice in a row, 5 goes into the set and
  // comes out again, so its answer still counts.
  state->abandonedServers.erase(serverId);
  state->chosen = serverId;
  send(msg::U2LS_Request_SelGameServer{.m_serverID = serverId});
}

// Gives up the latest step only: with a server chosen, its id moves to abandonedServers and the
// login itself stays valid. Without one, the login's answers are ignored until the next
// requestLogin.
void cancel() {
  state->login.queue.reset();
  if (state->chosen) state->abandonedServers.insert(*std::exchange(state->chosen, {}));
  else state->cancelled = true;
  message::clearcache();  // drops the requests whose answers the player no longer waits for
}

void createCharacter(std::string name, int64_t career) {
  if (name.empty()) return say("Login_noName");
  // The request gets a copy of the name, which is moved away afterwards. It is remembered only if
  // send() reports success.
  if (send(msg::U2GS_requestCreateName{.m_name = name, .m_career = career}))
    state->login.createdName = std::move(name);
}

void enterGame(int64_t playerId) {
  AntiAddictionManager::loginUnlessBarred([playerId] {
    // If another character enters than last time, all that is known of the last one is forgotten.
    if (!send(msg::U2GS_SelPlayerEnterGame{.m_playerID = playerId})) return;
    // An id of 0 means that no character was in before, so there is nothing to forget.
    if (int64_t last = PlayerInfo::me().id; last && last != playerId) DungeonManager::forgetAccount();
    // Comes after forgetAccount(), so that the forgetting can't undo the mark. Both id and name
    // must match: if "Ann" was just created, entering with an older "Bob" leaves it false.
    DungeonManager::marks().showsGameFirst =
        std::ranges::any_of(state->login.players.m_info, [&](const auto& player) {
          return player.m_playerID == playerId && player.m_name == state->login.createdName;
        });
  });
}

}  // namespace LoginState

MODULE("gamestate/LoginState", LoginState, init, release)

}  // namespace layer
