/*
 * Shows the player's own level as text, read when the control is drawn, and closes at a press on
 * the background.
 */
#include "screens/PanelScript.h"
#include "shared/player/MaxLevelManager.h"
#include "shared/tasks/TaskManager.h"

namespace layer {
namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"BG", press(&Panel::Close)},
        {"Level", saysInLine([] { return MaxLevelManager::ownLevelText(); })},
    };
  }
};

}  // namespace

SCREEN(TaskManager::PlayerLevelUpPanel, Panel)

}  // namespace layer
