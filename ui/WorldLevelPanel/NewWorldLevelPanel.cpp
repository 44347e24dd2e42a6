/*
 * Shows the world level and the player's own as texts from MaxLevelManager, and redraws on
 * worldLevelHaveChange. The quit button calls WorldLevelManager, not the panel's own Close.
 */
#include "CommonClass/PanelScript.h"
#include "manager/MaxLevelManager.h"
#include "manager/VariantDataSetInfo.h"
#include "manager/WorldLevelManager.h"

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"WorldLevel",
         saysInLine([] { return MaxLevelManager::GetLevelText(VariantDataSetInfo::info().worldLevel); })},
        {"Level", saysInLine([] { return MaxLevelManager::GetSelfLevelText(); })},
        {"Btn_Quit", press(&WorldLevelManager::CloseWorldLevelPanel)},
    };
  }
  void enable() override { on("worldLevelHaveChange", &Panel::redraw); }
};

}  // namespace

SCREEN(WorldLevelManager::NewWorldLevelPanel, Panel)
