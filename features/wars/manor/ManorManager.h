#pragma once
#include <cstdint>
#include <string>

#include "config/Chains.h"
#include "host/Callback.h"
#include "schema/ManorManager.h"
#include "screens/Screen.h"
#include "shared/screens/gates.h"

// Guilds fight each other for manors.
namespace layer::ManorManager {

inline constexpr Gate gate{.functionId = 69};

// Asks the server how the war stands, and opens its screen with the answer. Outside of cities the player
// reads why not. `back` runs once they quit.
void openManors(Callback<> back = {});
const msg::GS2U_GetManorWarInfoRet& war();
void askForBids(int64_t manorWarId);

int64_t daysToWar();    // 0: there is a war today
std::string nextWar();  // the date and hours of the next war, for its screen
bool hasJustBegun();    // for the war's first ten minutes
int64_t ownLevel();     // of the player's own manor; 0: none
// Both enter the war: defend() at the player's own manor, attack() at the given one. Without such a manor
// they enter at the other, which for defend() is the one that the player attacked last.
void defend();
void attack(int64_t manorWarId);

// Rewards of the war: a shop, spoils and a draw. The shop and the spoils have a red
// dot until the player has looked today.
bool shopIsNew();
bool spoilsWait();
int64_t spoilsShop();  // the shop that sells the spoils; 0: there are none
void openShop(const WayBack& way);
void openSpoilsPanel(Callback<> back = {});
void openDraw(Callback<> back);
bool hasOpenedDraw();  // today
const msg::GS2U_MountDrawNotify& draws();

// Screens
inline const Screen<Callback<>> ManorMainPanel{
    .path = "ui/ManorPanel/ManorPanel", .name = "NewManorPanel", .chain = Chains::manorScreens};
inline const Screen<msg::GS2U_GetManorWarBidInfoRet> ManorBidsPanel{
    .path = "ui/ManorPanel/ManorChanllgePanel", .chain = Chains::manorScreens, .layer = 1};
inline const Screen<Callback<>> ManorSpoilsPanel{
    .path = "ui/ManorPanel/SpoilsPanel", .chain = Chains::manorScreens, .layer = 1};
inline const Screen<Callback<>> ManorDrawPanel{
    .path = "ui/ManorPanel/ManorLuckeyDraw", .chain = Chains::manorScreens + 1};
inline const Screen<> ManorReportPanel{
    .path = "ui/ManorPanel/ManorReportPanel", .chain = Chains::manorScreens + 2, .layer = 1};

inline constexpr std::string_view changed = "ManorWarChanged";

}  // namespace layer::ManorManager
