/*
 * Lists the account's characters from loginProgress() and enters the game with the one whose row
 * is pressed. The two buttons go through openOnly, to the creation of a character or back to the
 * servers.
 */
#include "features/login/LoginState.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"

namespace layer {
namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("Login_players")},
        {"Players", rows([] { return LoginState::loginProgress().players.m_info.size(); }, &Panel::fillRow)},
        {"Btn_Create", label("Login_newPlayer"),
         press([] { LoginState::openOnly(LoginState::createPlayer); })},
        {"Btn_Back", label("Login_back"), quits([] { LoginState::openOnly(LoginState::gameServer); })},
    };
  }

  void fillRow(Node row, int64_t index) {
    const auto& player = LoginState::loginProgress().players.m_info[index];
    row.child("Name").setText(player.m_name);
    row.child("Level").setText(ScriptCallHost::phrase("Login_level", player.m_level));
    // The id is copied, because the reference to the player ends when a new login reply replaces
    // the list.
    row.onPress([id = player.m_playerID] { LoginState::enterGame(id); });
  }
};

}  // namespace

SCREEN(LoginState::SelectPlayerPanel, Panel)

}  // namespace layer
