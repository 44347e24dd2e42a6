/*
 * Lets a new player type a name and pick one of four careers, then hands both to
 * LoginState::CreatePlayer. The pick is kept in career_, which starts at the first career, so one
 * is chosen from the start.
 */
#include "CommonClass/PanelScript.h"
#include "core/str.h"
#include "gamestate/LoginState.h"

namespace {

class Panel final : public PanelScript {
  static constexpr int64_t firstCareer = 1004;

  Controls controls() override {
    Controls controls = {
        {"Title", label("Login_newPlayer")},
        {"Name", typed()},
        {"Btn_Create", label("Login_create"),
         press([this] { LoginState::CreatePlayer(child("Name").text(), career_); })},
    };
    // Paths and careers count from 0, the labels from 1: i = 2 is Careers/2 with the label
    // ChangRoles3 and career 1006.
    for (int64_t i = 0; i < 4; ++i)
      controls.push_back({str("Careers/", i), label(str("ChangRoles", i + 1)),
                          onWhile([=, this] { return career_ == firstCareer + i; }), press([=, this] {
                            career_ = firstCareer + i;
                            redraw();
                          })});
    return controls;
  }

  int64_t career_ = firstCareer;
};
SCREEN(LoginState::CreatePlayerPanel, Panel)

}  // namespace
