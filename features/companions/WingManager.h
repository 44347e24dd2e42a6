#pragma once
#include "shared/growth/Growth/Growth.h"
#include "shared/screens/TabbedScreen.h"

// Wings, and their companion spirit.
namespace layer::WingManager {

// What opens them, their spirit, and the wings that the player flies with.
inline constexpr int64_t functionId = 103, functionOfSpirit = 162, functionOfFlight = 121;

inline constexpr std::string_view changed = "CheckWingRedPoint";

extern Growth wings;
inline constinit TabbedScreen panel{.name = "WingMainPanel", .chain = 140, .layer = 1};
inline const Screen<GrowthVisit> WingGrowthPanel{
    .path = "ui/WingPanel/WingDevelopPanel", .chain = 141, .layer = 1, .later = true};
inline const Screen<int64_t> WingSpiritPanel{
    .path = "ui/WingPanel/WingSoulPanel", .chain = 142, .layer = 1, .later = true};

// The wings that the player flies with: the feathers of all others give them experience.
Raise nextFly();
PropertyList flyAttributes(int64_t level);
int64_t firstFlyingLevel();  // the first level at which they carry the player; 0 without one
void raiseFlyLevel();        // asks for the next level
inline const Screen<> WingFlyPanel{
    .path = "ui/WingPanel/WingFlyPanel", .chain = 143, .layer = 1, .later = true};

// At that record, page and tab; 0 leaves the choice to the screen. What isn't open yet is refused, and said
// so.
void openScreen(int64_t id = 0, int64_t page = 0, int64_t tab = 0, Callback<> back = {});

}  // namespace layer::WingManager
