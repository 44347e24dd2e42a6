#pragma once
#include "shared/growth/Growth/Growth.h"
#include "shared/screens/TabbedScreen.h"

// Mounts, and their companion spirit. Mounts, pets and wings grow by the same rules, from levels to skills:
// these are in shared/growth/Growth/Growth.h. MountGrowthManager.cpp tells what is special about mounts.
namespace layer::MountGrowthManager {

// The ids of rows in Openaction that open mounts and their spirit.
inline constexpr int64_t functionId = 82, functionOfSpirit = 163;

inline constexpr std::string_view changed = "CheckMountRedPoint";

extern Growth mounts;
inline constinit TabbedScreen panel{.name = "MountMainPanel", .chain = 140, .layer = 1};
inline const Screen<GrowthVisit> MountGrowthPanel{
    .path = "ui/MountPanelNew/MountDevelopPanel", .chain = 141, .layer = 1, .later = true};
inline const Screen<int64_t> MountSpiritPanel{
    .path = "ui/MountPanelNew/MountSoulPanel", .chain = 142, .layer = 1, .later = true};

// Opens the screen at that mount, page (GrowthPage) and tab; 0: the screen chooses. If that is still locked,
// the player reads why.
void openScreen(int64_t id = 0, int64_t page = 0, int64_t tab = 0, Callback<> back = {});

}  // namespace layer::MountGrowthManager
