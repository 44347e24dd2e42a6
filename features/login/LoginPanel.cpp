#include "features/login/LoginState.h"
#include "host/GameConfigManager.h"
#include "host/PlayerPrefs.h"
#include "screens/PanelScript.h"

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("Login_title")},
        {"Account", typed(), showsWhile([] { return GameConfigManager::loginType() == LOGIN_TYPE::OWN; })},
        {"Btn_Login", label("Login_enter"), press([this] {
           const std::string account = child("Account").text();
           PlayerPrefs::SetString(lastAccount, account);
           LoginState::requestLogin(account);
         })},
    };
  }
  void awake() override {
    child("Account").setText(PlayerPrefs::GetString(lastAccount));
    LoginState::InitNoticeInfoAsyn();
  }

  static constexpr std::string_view lastAccount = "Account";
};

}  // namespace

SCREEN(LoginState::LoginPanel, Panel)
