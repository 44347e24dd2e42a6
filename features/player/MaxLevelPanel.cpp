/*
 * Draws the panel that shows the text of the player's own level and is closed through
 * MaxLevelManager.
 */
#include "features/player/MaxLevelManager.h"
#include "screens/PanelScript.h"

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Level", saysInLine([] { return MaxLevelManager::GetSelfLevelText(); })},
        {"Btn_Quit", press(&MaxLevelManager::CloseMaxLevelPanel)},
    };
  }
};

}  // namespace

SCREEN(MaxLevelManager::MaxLevelPanel, Panel)
