#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/player/MaxLevelManager.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"

namespace layer {
namespace {

class ExperienceBar final : public PanelScript {
  Controls controls() override {
    return {
        {"Level", saysInLine([] { return MaxLevelManager::ownLevelText(); })},
        {"Exp", says([] { return PlayerInfo::record().exp; })},
        {"Btn_Quit", press(&ExperienceBar::fold)},
    };
  }
  void enable() override { redrawsOn(PlayerInfo::recordChanged); }
  bool onEscKeyDown() override {
    fold();
    return true;
  }
  void fold() { Close(); }  // not Back: it stands beside the main menu, and no other screen waits for it
};

}  // namespace

SCREEN(DungeonWays::ExperiencePanel, ExperienceBar)

}  // namespace layer
