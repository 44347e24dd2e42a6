#include "features/guild/camp/GuildCampManager.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/player/DayMarks.h"

namespace layer {
namespace {

// The player has left the fire. Once they have gone back, they are led there without a word for that day.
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
