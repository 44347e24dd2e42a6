#pragma once
#include "shared/growth/Growth/Growth.h"
#include "shared/screens/TabbedScreen.h"

// Wings, and their companion spirit. Mounts, pets and wings grow by the same rules, from levels to skills:
// these are in shared/growth/Growth/Growth.h. WingManager.cpp tells what is special about wings.
namespace layer::WingManager {

// The ids of rows in Openaction that open wings, their spirit, and flying.
inline constexpr int64_t functionId = 103, functionOfSpirit = 162, functionOfFlight = 121;

inline constexpr std::string_view changed = "CheckWingRedPoint";

extern Growth wings;
inline constinit TabbedScreen panel{.name = "WingMainPanel", .chain = 140, .layer = 1};
inline const Screen<GrowthVisit> WingGrowthPanel{
    .path = "ui/WingPanel/WingDevelopPanel", .chain = 141, .layer = 1, .later = true};
inline const Screen<int64_t> WingSpiritPanel{
    .path = "ui/WingPanel/WingSoulPanel", .chain = 142, .layer = 1, .later = true};

// Flying has a level of its own. Its experience comes from the awakening of all the player's wings.
Raise nextFly();
PropertyList flyAttributes(int64_t level);
int64_t firstFlyingLevel();  // from this level on the player can fly; 0: the table has none
void raiseFlyLevel();
inline const Screen<> WingFlyPanel{
    .path = "ui/WingPanel/WingFlyPanel", .chain = 143, .layer = 1, .later = true};

// Opens the screen at these wings, page (GrowthPage) and tab; 0: the screen chooses. If that is still locked,
// the player reads why.
void openScreen(int64_t id = 0, int64_t page = 0, int64_t tab = 0, Callback<> back = {});

}  // namespace layer::WingManager
