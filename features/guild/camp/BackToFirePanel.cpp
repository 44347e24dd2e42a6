#include "features/guild/camp/GuildCampManager.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/player/DayMarks.h"

namespace layer {
namespace {

// Asks a player who has left the fire whether they go back. After a yes they are led back without a
// question for the rest of the day.
class Panel final : public PanelScript, public QuickTapGuard {
  bool onEscKeyDown() override {
    answer(false);
    return true;
  }
  Controls controls() override {
    return {
        {"Text", label("ConfirmToFire_Text")},
        {"Btn_Back", label("ConfirmToFire_Back"), quits([this] { answer(true); })},
        {"Btn_Stay", label("ConfirmToFire_Stay"), press([this] { answer(false); })},
    };
  }
  void answer(bool goesBack) {
    if (goesBack) {
      ServerValueManager::markToday("ConfirmToFire");
      GuildCampManager::walkToFire();
    }
    Close();
  }
};

}  // namespace

SCREEN(GuildCampManager::BackToFirePanel, Panel)

}  // namespace layer
