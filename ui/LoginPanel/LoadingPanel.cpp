/*
 * Shows the loading text of the login with a cancel button that hides the panel.
 */
#include "CommonClass/PanelScript.h"
#include "gamestate/LoginState.h"

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Text", label("Login_loading")},
        {"Btn_Quit", label("Login_cancel"), press(&Panel::Hide)},
    };
  }
};

}  // namespace

SCREEN(LoginState::LoadingPanel, Panel)
