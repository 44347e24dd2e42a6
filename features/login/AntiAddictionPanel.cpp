/*
 * Shows the player's age, playing time and monthly payments next to the rules for minors, and
 * offers a way back to the login. The texts are made from the manager's limits whenever the screen
 * is drawn, so nothing is kept here but a counter of seconds that triggers a regular redraw.
 */
#include "features/login/AntiAddictionManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/cells/Markup.h"

namespace layer {
namespace {

using namespace AntiAddictionManager;
using ScriptCallHost::phrase;

class Panel final : public PanelScript, public QuickTapGuard {
  bool onEscKeyDown() override {  // closes only this screen: its button "Cancel" leaves the game
    Close();
    return true;
  }
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Panel/bgBox/title", label("Fcm_text20")},
        {"Panel/bgBox/btnSite/Cancel", quits(&Panel::leaveGame)},
        {"Panel/bgBox/btnSite/Cancel/Text", label("Fcm_text21")},
        {"Title1/L_Text_Title1", label("Fcm_text18")},
        {"Title2/L_Text_Title2", label("Fcm_text19")},
        {"Text_Age", says(&Panel::ageText)},
        {"Text_Time", says(&Panel::timeText)},
        {"Text_Recharge", says(&Panel::rechargeText)},
        {"Scroll/Text_Rule", saysInLine(&Panel::rulesText)},
    };
  }

  void secondUpdate() override {
    // The first redraw comes after 30 seconds. Playing time is counted in whole minutes, so a
    // faster pace would show nothing new.
    if (++seconds_ % 30 == 0) redraw();
  }

  void disable() override { AntiAddictionPanel.Close(); }

  void leaveGame() {
    forgetHeldAction();
    returnToLogin();
  }

  std::string ageText() {
    return phrase("Fcm_text22", knowsAge() ? phrase("Fcm_text23", playersAge()) : phrase("Fcm_text24"));
  }
  std::string timeText() { return phrase("Fcm_text25", limits().useTime, minutesText(limits().maxTime)); }
  std::string rechargeText() {
    // What was paid is capped for display: 250 of 200 appears as 200 of 200. Red means that
    // nothing is left, which also holds while the limits are unknown and both numbers are 0.
    int64_t most = ownAgeGroup().m_maxMonthNum, paid = std::min(limits().monthRecharge, most);
    return phrase(
        "Fcm_text26", (paid < most ? Markup::inGreen : Markup::inRed)(phrase("Fcm_text27", paid, most)));
  }
  std::string rulesText() {
    // The first group is passed over, since payUnlessBarred() refuses those players any payment.
    // Its condition of three groups is the same as here, so the indexes 1 and 2 exist.
    Limits::AgeGroup younger{0, 50, 200}, older{0, 100, 400};  // shown until the server has told the limits
    if (const auto& ages = limits().ages; ages.size() >= 3) {
      younger = ages[1];
      older = ages[2];
    }
    return phrase("Fcm_text30") +
           phrase(
               "Fcm_text31", minutesText(limits().dayLimit), minutesText(limits().holidayLimit),
               curfewText()) +
           phrase(
               "Fcm_text32", younger.m_maxOnceNum, younger.m_maxMonthNum, older.m_maxOnceNum,
               older.m_maxMonthNum);
  }

  int64_t seconds_ = 0;
};

}  // namespace

SCREEN(AntiAddictionPanel, Panel)

}  // namespace layer
