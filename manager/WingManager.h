#pragma once
#include "CommonClass/TabHost.h"
#include "manager/Growth/Growth.h"

// Wings, and their companion spirit.
namespace WingManager {

extern Growth wings;
inline constinit TabHost panel{
    .name = "WingMainPanel", .chain = 140, .layer = 1, .redPoints = "CheckWingRedPoint"};
inline const Screen<GrowthVisit> WingDevelopPanel{
    .path = "ui/WingPanel/WingDevelopPanel", .chain = 141, .layer = 1, .later = true};
inline const Screen<> WingSoulPanel{
    .path = "ui/WingPanel/WingSoulPanel", .chain = 142, .layer = 1, .later = true};

// At that record, page and tab; 0 leaves the choice to the screen. What isn't open yet is refused, and said
// so.
void OpenMainPanel(int64_t id = 0, int64_t page = 0, int64_t tab = 0, Callback<> back = {});

}  // namespace WingManager
