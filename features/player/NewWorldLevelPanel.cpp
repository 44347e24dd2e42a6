/*
 * Shows the level of the world beside the player's own and redraws on worldLevelChanged, which
 * VariantDataSetInfo sends only after it has stored the new level, so the redraw reads the new
 * number.
 */
#include "features/player/MaxLevelManager.h"
#include "features/player/VariantDataSetInfo.h"
#include "features/player/WorldLevelManager.h"
#include "screens/PanelScript.h"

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
  void enable() override { on(VariantDataSetInfo::worldLevelChanged, &Panel::redraw); }
};

}  // namespace

SCREEN(WorldLevelManager::NewWorldLevelPanel, Panel)
