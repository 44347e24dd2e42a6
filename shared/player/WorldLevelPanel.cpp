/*
 * Shows the world level, the player's own level and the buff that comes from the gap between them.
 * It stores nothing: each text is worked out anew when drawn, and a change of the world level sets
 * off a redraw.
 */
#include "host/Skills.h"
#include "screens/PanelScript.h"
#include "shared/player/MaxLevelManager.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"
#include "shared/player/WorldLevelManager.h"

namespace layer {
namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"WorldLevel",
         saysInLine([] { return MaxLevelManager::levelText(ServerValueManager::info().worldLevel); })},
        {"Level", saysInLine([] { return MaxLevelManager::ownLevelText(); })},
        {"Buff", showsWhile(&Panel::buff),
         says([this] { return ScriptCallHost::GetBuffInfoString(buff()); })},
        {"Btn_Quit", press(&Panel::Back)},
    };
  }
  void enable() override { redrawsOn(ServerValueManager::worldLevelChanged); }

  // World level 60 and own level 55 give a gap of 5. A result of 0 hides the whole "Buff" control.
  int64_t buff() const {  // that the player gets for being behind
    return WorldLevelManager::buffFor(ServerValueManager::info().worldLevel - PlayerInfo::myLevel());
  }
};

}  // namespace

SCREEN(WorldLevelManager::WorldLevelPanel, Panel)

}  // namespace layer
