/*
 * Lists the servers to play on, above them those the player used lately, and the login notice
 * while it is to pop up. All of it is read from loginProgress() at each drawing, and the screen
 * draws itself again when LoginState reports a change. A pressed row only hands the server's
 * number to LoginState, which decides what follows.
 */
#include "core/timeText.h"
#include "features/login/LoginState.h"
#include "host/Clock.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"

namespace layer {
namespace {

using LoginState::loginProgress;
using ScriptCallHost::phrase;

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("Login_servers")},
        {"Servers", rows([] { return std::ssize(loginProgress().gameServers); }, &Panel::fillServer)},
        {"Latest", showsWhile([] { return !loginProgress().history.m_infoList.empty(); })},
        {"Latest/Title", label("Login_latest")},
        {"Latest/Servers",
         rows([] { return loginProgress().history.m_infoList.size(); }, &Panel::fillLatest)},
        {"Btn_Back", label("Login_back"), quits([] { LoginState::openOnly(LoginState::login); })},
        {"Notice", showsWhile([] { return loginProgress().noticePopsUp; })},
        {"Notice/Title", says([] { return loginProgress().notice ? loginProgress().notice->text1 : ""; })},
        {"Notice/Text", says([] { return loginProgress().notice ? loginProgress().notice->text2 : ""; })},
        {"Notice/Btn_Quit", label("Login_closeNotice"), quits(&LoginState::closeNotice)},
    };
  }
  void enable() override { redrawsOn(LoginState::changed); }

  // A server has at most one mark. An opening time still to come wins over the other two, and new
  // wins over m_remmond; without any of them the mark is empty.
  static std::string markOf(const PlatformInterface::GameServer& server) {
    if (double opens = static_cast<double>(server.m_begintime); opens > Clock::Now())
      return phrase("Login_opens", dateText("Y-MM-DD hh:mm", opens));
    return server.m_isnew ? phrase("Login_new") : server.m_remmond ? phrase("Login_good") : "";
  }
  void fillServer(Node row, int64_t index) {
    const auto& server = loginProgress().gameServers.at(index);
    row.child("Name").setText(server.m_name);
    row.child("Mark").setText(markOf(server));
    // The handler keeps a copy of the number, not the reference or the index, because the list may
    // have changed by the time the row is pressed.
    row.onPress([id = server.m_serverID] { LoginState::chooseServer(id); });
  }
  // Rows match the history by position. Its entries carry the player's level there and spell the
  // number m_serverid, unlike those of the full list.
  void fillLatest(Node row, int64_t index) {
    const auto& server = loginProgress().history.m_infoList[index];
    row.child("Name").setText(server.m_name);
    row.child("Level").setText(phrase("Login_level", server.m_level));
    row.onPress([id = server.m_serverid] { LoginState::chooseServer(id); });
  }
};

}  // namespace

SCREEN(LoginState::GameServerPanel, Panel)

}  // namespace layer
