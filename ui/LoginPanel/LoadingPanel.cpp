#include "CommonClass/PanelScript.h"
#include "gamestate/LoginState.h"

namespace {

class Panel final : public PanelScript {
  Controls controls() override { return {{"Text", label("Login_loading")}}; }
};
SCREEN(LoginState::LoadingPanel, Panel)

}  // namespace
