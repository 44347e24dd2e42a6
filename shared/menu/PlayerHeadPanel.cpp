/*
 * Shows the player's own head, name, level and battle value, and the PK mode while there is one.
 * The controls read the current values when they are drawn, so a control with a new source of data
 * also needs that source's event in enable().
 */
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/looks/HeadManager.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/player/MaxLevelManager.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/PlayerPanelManager.h"

namespace layer {

using MainMenuManager::pkMode, PlayerInfo::me;

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Player/Head", Trait{.draw = [](Node node) { HeadManager::createSelfHead(node); }},
         press(&PlayerPanelManager::openScreen)},
        {"Player/Name", says([] { return me().name; }), press(&PlayerPanelManager::openScreen)},
        {"Player/Level", saysInLine([] { return MaxLevelManager::ownLevelText(); })},
        {"Player/BattleValue", says([] { return me().battleValue; })},
        {"PkMode", showsWhile([] { return pkMode().has_value(); }),
         says([] { return ScriptCallHost::phrase("PlayerHeadPanel_PkMode", *pkMode()); })},
    };
  }
  // A redraw comes from two sides: from following the player's record, and from the events for the
  // record, the dress collection and the PK mode.
  void enable() override {
    keep(PlayerInfo::followRecord(whileHere(&Panel::redraw)));
    redrawsOn(PlayerInfo::recordChanged, DressCollection::event, MainMenuManager::pkModeChanged);
  }
};

}  // namespace

SCREEN(MainMenuManager::PlayerHeadPanel, Panel)

}  // namespace layer
