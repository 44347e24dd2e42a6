#pragma once
#include "shared/growth/Growth/Growth.h"
#include "shared/screens/TabbedScreen.h"

// Mounts, and their companion spirit.
namespace layer::MountGrowthManager {

// What opens them, and their spirit.
inline constexpr int64_t functionId = 82, functionOfSpirit = 163;

inline constexpr std::string_view changed = "CheckMountRedPoint";

extern Growth mounts;
inline constinit TabbedScreen panel{.name = "MountMainPanel", .chain = 140, .layer = 1};
inline const Screen<GrowthVisit> MountGrowthPanel{
    .path = "ui/MountPanelNew/MountDevelopPanel", .chain = 141, .layer = 1, .later = true};
inline const Screen<int64_t> MountSpiritPanel{
    .path = "ui/MountPanelNew/MountSoulPanel", .chain = 142, .layer = 1, .later = true};

// At that record, page and tab; 0 leaves the choice to the screen. What isn't open yet is refused, and said
// so.
void openScreen(int64_t id = 0, int64_t page = 0, int64_t tab = 0, Callback<> back = {});

}  // namespace layer::MountGrowthManager
