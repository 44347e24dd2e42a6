/*
 * Shows the player's level text and experience. Nothing is kept here: both are read from their
 * managers when drawn, and the ioc_lbrp event asks for a redraw.
 */
#include "CommonClass/PanelScript.h"
#include "manager/FBProg.h"
#include "manager/MaxLevelManager.h"
#include "manager/PlayerInfo.h"

namespace {

class ExperienceBar final : public PanelScript {
  Controls controls() override {
    return {
        {"Level", saysInLine([] { return MaxLevelManager::GetSelfLevelText(); })},
        {"Exp", says([] { return PlayerInfo::me().exp; })},
        {"Btn_Quit", press(&ExperienceBar::Close)},
    };
  }
  void enable() override { on("ioc_lbrp", &ExperienceBar::redraw); }
};

}  // namespace

SCREEN(FBProg::ExperiencePanel, ExperienceBar)
