#pragma once
#include <cstdint>
#include <string>

#include "config/Chains.h"
#include "host/Callback.h"
#include "schema/ManorManager.h"
#include "screens/Screen.h"
#include "shared/screens/gates.h"

// The war for the manors.
namespace layer::ManorManager {

inline constexpr Gate gate{.functionId = 69};

// Asks the server for the war, whose screen then opens. Only from a city; back runs once the player quits.
void openManors(Callback<> back = {});
const msg::GS2U_GetManorWarInfoRet& war();
void askForBids(int64_t manorWarId);

int64_t daysToWar();    // days until it opens
std::string nextWar();  // when that is
bool hasJustBegun();    // it has just begun
int64_t ownLevel();     // 0: the player has none
// Into the war: to the player's own manor, or to the one that they chose to attack; whichever there is.
void defend();
void attack(int64_t manorWarId);

// What the war brings. Each has a red dot, until the player has looked today.
bool shopIsNew();
bool spoilsWait();
int64_t spoilsShop();  // 0: there are none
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
