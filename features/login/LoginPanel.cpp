/*
 * Takes the account name from the player and hands it to LoginState::requestLogin; the field shows
 * only while the login type is OWN. The last name is kept in PlayerPrefs: awake fills the field
 * from it, and a press on the button saves the new one before the request goes out.
 */
#include "features/login/LoginState.h"
#include "host/GameConfigManager.h"
#include "host/PlayerPrefs.h"
#include "screens/PanelScript.h"

namespace layer {
namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("Login_title")},
        {"Account", typed(), showsWhile([] { return GameConfigManager::loginType() == LOGIN_TYPE::OWN; })},
        {"Btn_Login", label("Login_enter"), press([this] {
           // An account may have been made with a blank behind its name.
           const std::string last = PlayerPrefs::GetString(lastAccount);
           const Node field = child("Account");
           // An untouched field gives back the remembered name exactly, so "ann " keeps its blank;
           // after an edit, text() decides.
           const std::string account = field.textAsTyped() == last ? last : field.text();
           PlayerPrefs::SetString(lastAccount, account);
           LoginState::requestLogin(account);
         })},
    };
  }
  void awake() override {
    child("Account").setText(PlayerPrefs::GetString(lastAccount));
    LoginState::askForNotice();
  }

  static constexpr std::string_view lastAccount = "Account";
};

}  // namespace

SCREEN(LoginState::LoginPanel, Panel)

}  // namespace layer
