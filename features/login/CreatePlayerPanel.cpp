/*
 * Lets the player type a name and choose one of four careers, with a model of the chosen one, and
 * then asks LoginState to create the character. The choice lives in career_: pressing a row
 * changes it and redraws, which updates both the marks in the list and the model.
 */
#include "core/str.h"
#include "features/login/LoginState.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "shared/models/ShownFigures.h"

namespace layer {
namespace {

class Panel final : public PanelScript, public VisitListener {
  // The careers are numbered without gaps from 1004 to 1007, and the rows rely on that.
  static constexpr int64_t firstCareer = 1004, careers = 4;

  Controls controls() override {
    return {
        {"Title", label("Login_newPlayer")},
        {"Name", typed()},
        {"Careers", rows([] { return careers; }, &Panel::fillCareer)},
        {"Model",
         Trait{
             .draw =
                 [this](Node place) {
                   figure_.show(
                       place, Pattern{
                                  .kind = Pattern::player,
                                  .configId = career_,
                                  .scale = 0.6,
                                  .clips = {"show_1", "show_LoopIdle"}});
                 }}},
        {"Btn_Create", label("Login_create"),
         press([this] { LoginState::createCharacter(child("Name").text(), career_); })},
        {"Btn_Back", label("Login_back"), quits(&Panel::goBack)},
    };
  }

  void disable() override { figure_.releaseAll(); }
  void gone() override { career_ = firstCareer; }  // the screen begins anew for the next character

  // Row 2, the third, stands for career 1006 and takes its name from the text "ChangRoles3", as
  // those texts count from 1.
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
    // Without any characters there is nothing to select, so the way back leads to the list of
    // servers.
    openOnly(loginProgress().players.m_info.empty() ? gameServer : selectPlayer);
  }

  int64_t career_ = firstCareer;
  ShownFigures figure_{*this};
};

}  // namespace

SCREEN(LoginState::CreatePlayerPanel, Panel)

}  // namespace layer
