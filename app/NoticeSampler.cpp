/*
 * A screen with a button for each sort of notice: floating text, a question with two answers and a
 * countdown, popups and gained amounts, and one to close it. controls binds the buttons to their
 * actions, and SCREEN joins the panel to its card.
 */
#include "screens/PanelScript.h"
#include "shared/gains/GotItems.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"

namespace layer {

// Shows what the game can tell and ask, to whoever opens it: "open NoticeSampler".
namespace {

using namespace CommonNotice;

const Screen<> card{.path = "app/NoticeSampler"};

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Float", says("Float text"), press([] { say("The gates are open"); })},
        {"Btn_Question", says("Question"), press(&Panel::askQuestion)},
        {"Btn_Popups", says("Three popups"), press(&Panel::openPopups)},
        {"Btn_Gains", says("Gains"), press([] { showGainedAmounts({{0, 50}, {11, 20}, {100, 700}}); })},
        {"Btn_Quit", says("Close"), press(&Panel::Close)},
    };
  }

  void askQuestion() {
    // Makes the handler for one answer. It holds its own copy of the text, since it may run after
    // askQuestion has returned.
    auto answers = [](std::string answer) {
      return
          [answer](bool askNoMore) { floatText(askNoMore ? answer + " and won't be asked again" : answer); };
    };
    confirm(
        {.title = "The camp",
         .content = "Wolves howl nearby. Do you stay?",
         .showsToggle = true,
         .countdown = 10,
         .countdownIsOnButton = true,
         .buttons = {{"Stay ({0})", answers("You stay")}, {"Leave", answers("You leave")}}});
  }

  void openPopups() {
    // Requests all three in a row, without waiting for one to be closed.
    for (auto text : {"Read me first", "Then me", "And me last"}) showPopup(text);
  }
};

}  // namespace

SCREEN(card, Panel)

}  // namespace layer
