#include "core/str.h"
#include "features/login/LoginState.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"

namespace layer {
namespace {

class Panel final : public PanelScript, public VisitListener {
  static constexpr int64_t firstCareer = 1004, careers = 4;

  Controls controls() override {
    return {
        {"Title", label("Login_newPlayer")},
        {"Name", typed()},
        {"Careers", rows([] { return careers; }, &Panel::fillCareer)},
        {"Btn_Create", label("Login_create"),
         press([this] { LoginState::createCharacter(child("Name").text(), career_); })},
        {"Btn_Back", label("Login_back"), quits(&Panel::goBack)},
    };
  }

  void gone() override { career_ = firstCareer; }  // the screen begins anew for the next character

  void fillCareer(Node row, int64_t index) {
    row.setText(ScriptCallHost::phrase(str("ChangRoles", index + 1)));
    row.setOn(career_ == firstCareer + index);
    row.onPress(whileHere([=, this] {
      career_ = firstCareer + index;
      redraw();
    }));
  }

  static void goBack() {
    using namespace LoginState;
    openOnly(loginProgress().players.m_info.empty() ? gameServer : selectPlayer);
  }

  int64_t career_ = firstCareer;
};

}  // namespace

SCREEN(LoginState::CreatePlayerPanel, Panel)

}  // namespace layer
