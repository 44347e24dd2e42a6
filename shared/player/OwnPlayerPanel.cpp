/*
 * Shows the local player's name, level, battle value, VIP and guild, with buttons that lead to
 * talismans, artifacts and settings. The values are read at drawing, so the events followed in
 * enable() are what keeps them current. openScreen() shows all this either as a page of the player
 * tabs or as a screen of its own.
 */
#include "core/Module.h"
#include "core/StoredCall.h"
#include "screens/PanelScript.h"
#include "shared/artifacts/ArtifactManager.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/player/MaxLevelManager.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/PlayerPanelManager.h"
#include "shared/player/PlayerTabs.h"
#include "shared/talismans/TalismanManager.h"

namespace layer {

using PlayerInfo::me;

namespace {

// The quit button is hidden while the player tabs are open, so it shows only when this panel
// stands alone.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Name", says([] { return me().name; })},
        {"Level", saysInLine([] { return MaxLevelManager::ownLevelText(); })},
        {"BattleValue", says([] { return me().battleValue; })},
        {"Vip", says(&PlayerInfo::vipColumn), showsWhile([] { return me().vip > 0; })},
        {"Guild", says([] { return me().guildName; }), showsWhile(&PlayerInfo::isInGuild)},
        {"Btn_Talismans", press([this] {
           const WayBack way = wayBack();  // from there the player may be sent elsewhere
           way.leave();
           TalismanManager::openScreen(0, way.back);
         }),
         redPoint(RedPoint::talismansAreRed)},
        {"Btn_Talismans/Text", label("Talisman_Title")},
        {"Btn_Artifacts", press([] { ArtifactManager::WornArtifactsPanel.Open(); })},
        {"Btn_Artifacts/Text", label("ArtifactPanel_Title")},
        {"Btn_Settings", press([this] {
           // The settings are called by name, so the way back goes through asValue() to travel
           // among the arguments. This page leaves before the call is made.
           const WayBack way = wayBack();
           way.leave();
           callFeature("GameSettingNewManager.Open", {1, asValue(way.back)});
         })},
        {"Btn_Settings/Text", label("GameSetting_Title")},
        {"Btn_Quit", press(&Panel::Close), showsWhile([] { return !PlayerTabs::panel.isOpen(); })},
    };
  }
  // Talisman changes are followed as well, because the talisman button carries a red point that
  // depends on them.
  void enable() override { redrawsOn(PlayerInfo::recordChanged, TalismanManager::changed); }
};

}  // namespace

void PlayerPanelManager::openScreen() {
  // If the screen with these tabs is hidden, as a way has led out of it, this page would hide with it.
  if (ScriptCallHost::FindUISceneByName(PlayerTabs::panel.name)) PlayerTabs::panel.turnTo(1);
  else OwnPlayerPanel.Open();
}

SCREEN(PlayerPanelManager::OwnPlayerPanel, Panel)
namespace PlayerPanleManager = PlayerPanelManager;  // its name outside the layer
MODULE("manager/PlayerPanleManager", PlayerPanleManager, knownAs("openPanel", openScreen))

}  // namespace layer
