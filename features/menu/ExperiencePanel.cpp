/*
 * Shows the player's own level text and experience; enable() ties redraw() to
 * PlayerInfo::recordChanged, so both are read anew when the player's record changes, and Btn_Quit
 * closes the panel.
 */
#include "features/dungeons/FBProg.h"
#include "features/player/MaxLevelManager.h"
#include "features/player/PlayerInfo.h"
#include "screens/PanelScript.h"

namespace {

class ExperienceBar final : public PanelScript {
  Controls controls() override {
    return {
        {"Level", saysInLine([] { return MaxLevelManager::GetSelfLevelText(); })},
        {"Exp", says([] { return PlayerInfo::me().exp; })},
        {"Btn_Quit", press(&ExperienceBar::Close)},
    };
  }
  void enable() override { on(PlayerInfo::recordChanged, &ExperienceBar::redraw); }
};

}  // namespace

SCREEN(FBProg::ExperiencePanel, ExperienceBar)
