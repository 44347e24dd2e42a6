/*
 * Shows the text MaxLevelManager gives for the player's own level, until a press on the background
 * closes it.
 */
#include "CommonClass/PanelScript.h"
#include "manager/MaxLevelManager.h"
#include "manager/TaskManager.h"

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
