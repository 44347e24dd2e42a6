#include "features/login/LoginState.h"
#include "host/GameConfigManager.h"
#include "screens/PanelScript.h"

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("Login_title")},
        {"Account", typed(), showsWhile([] { return GameConfigManager::loginType() == LOGIN_TYPE::OWN; })},
        {"Btn_Login", label("Login_enter"),
         press([this] { LoginState::requestLogin(child("Account").text()); })},
    };
  }
  void awake() override { LoginState::InitNoticeInfoAsyn(); }
};

}  // namespace

SCREEN(LoginState::LoginPanel, Panel)
