/*
 * Shows the player's level as a line of text, on a screen that closes when its background is
 * pressed.
 */
#include "features/player/MaxLevelManager.h"
#include "features/tasks/TaskManager.h"
#include "screens/PanelScript.h"

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"BG", press(&Panel::Close)},
        {"Level", saysInLine([] { return MaxLevelManager::GetSelfLevelText(); })},
    };
  }
};

}  // namespace

SCREEN(TaskManager::PlayerLevelUpPanel, Panel)
