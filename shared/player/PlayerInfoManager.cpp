/*
 * Opens the screen of the player's character from the main menu, from a jump or by a call to Open,
 * each time through the one shared panel, and fills its first tab with a screen that has its own
 * open and close calls.
 */
#include "shared/player/PlayerInfoManager.h"

#include "core/Module.h"
#include "core/handler.h"
#include "screens/PanelScript.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/player/PlayerPanelManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace PlayerInfoManager {

void Open(int64_t tab, Callback<> back, int64_t page, int64_t subpage) {
  panel.Open(tab, std::move(back), page, subpage);
}

void leave() { iochandler::emit(panel.leaves); }
// Nothing opens here: the tab and pages are settled now, and the caller runs the returned callback
// when the player should come back.
Callback<> back(int64_t tab, int64_t page, int64_t subpage) { return panel.around(tab, page, subpage).back; }

namespace {

const HostedTab myself{
    panel,
    1,
    {.name = "PlayerBasePanel_Hero",
     .show = [] { PlayerPanelManager::PlayerInfoPanle.Open(); },
     .hide = [] { PlayerPanelManager::PlayerInfoPanle.Close(); },
     .redPoint = RedPoint::talismansAreRed}};

const MainMenuEntry entry{
    {.name = "PlayerAttriBtn",
     .area = MainMenuEntry::bottom,
     .red = [] { return panel.redPoint(); },
     .press = [] { Open(); },
     .textKey = "PlayerBasePanel_Hero"}};
// The jump brings its own way back, which is passed on to the panel.
const JumpTarget jump{{182}, [](const Jumped& to) { Open(myself.number, to.back); }};

}  // namespace

}  // namespace PlayerInfoManager

MODULE("ui/PlayerPanel/PlayerInfoManager", PlayerInfoManager, Open)

}  // namespace layer
