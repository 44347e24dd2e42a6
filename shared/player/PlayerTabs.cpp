/*
 * Opens the tabbed screen of the player's character from the main menu, from a jump or by a call
 * to Open, and registers its first tab, whose content is a separate screen that the panel shows
 * and hides.
 */
#include "shared/player/PlayerTabs.h"

#include "core/Module.h"
#include "core/eventHub.h"
#include "screens/PanelScript.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/player/PlayerPanelManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace PlayerTabs {

void Open(int64_t tab, Callback<> back, int64_t page, int64_t subpage) {
  panel.Open(tab, std::move(back), page, subpage);
}

void leave() { eventHub::emit(panel.closingEvent); }
Callback<> back(int64_t tab, int64_t page, int64_t subpage) {
  return panel.wayBackTo(tab, page, subpage).back;
}

namespace {

// The panel is constinit, so it is ready before this object is built at startup and handed a
// reference to it.
const FeatureTab myself{
    panel,
    1,
    {.name = "PlayerBasePanel_Hero",
     .show = [] { PlayerPanelManager::OwnPlayerPanel.Open(); },
     .hide = [] { PlayerPanelManager::OwnPlayerPanel.Close(); },
     .redPoint = RedPoint::talismansAreRed}};

const MainMenuEntry entry{
    {.name = "PlayerAttriBtn",
     .area = MainMenuEntry::bottom,
     .red = [] { return panel.hasRedPoint(); },
     .press = [] { Open(); },
     .textKey = "PlayerBasePanel_Hero"}};
// Passes on the way back that came with the request; page and subpage keep their default of 0.
const JumpTarget jump{{182}, [](const JumpRequest& to) { Open(myself.number, to.back); }};

}  // namespace

}  // namespace PlayerTabs

namespace PlayerInfoManager = PlayerTabs;  // its name outside the layer
MODULE("ui/PlayerPanel/PlayerInfoManager", PlayerInfoManager, Open)

}  // namespace layer
