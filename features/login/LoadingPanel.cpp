/*
 * Covers the wait during login with a general text or the place in the queue, redrawn whenever
 * LoginState reports a change, and lets the player cancel.
 */
#include "features/login/LoginState.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/start/TimeManager.h"

namespace layer {
namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Text", says(&Panel::waitingText)},
        {"Btn_Quit", label("Login_cancel"), quits(&Panel::cancelLogin)},
    };
  }
  void enable() override { redrawsOn(LoginState::changed); }

  // Cancels the login itself first; hiding the screen alone would let it go on.
  void cancelLogin() {
    LoginState::cancel();
    Hide();
  }
  static std::string waitingText() {
    // The queue is optional: while it is empty, the general loading text stands in for place and
    // waiting time.
    const auto& queue = LoginState::loginProgress().queue;
    if (!queue) return ScriptCallHost::phrase("Login_loading");
    return ScriptCallHost::phrase(
        "Login_queue", queue->m_noid, TimeManager::waitingTimeText(static_cast<double>(queue->m_waitTime)));
  }
};

}  // namespace

SCREEN(LoginState::LoadingPanel, Panel)

}  // namespace layer
