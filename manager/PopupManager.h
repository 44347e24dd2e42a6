#pragma once
#include <cstdint>

#include "host/UIScene.h"

// Screens that wait to be put before the player. They show one at a time, the lowest type first.
namespace PopupManager {

enum PopType : int64_t { EOldLvUp = 1, EStarUp, EGotAndHide, EItemGot, ELvUp, EGuide, ECustom2 };

void PushWindow(PopType type, Callback<> open, Callback<> dropped = {});  // dropped: it will never open
void SetLockObj(UIScene shown);                                           // the others wait while it shows
void CheckPush();
void ClearAll();  // what waits will never open, and the next one waits for nothing

}  // namespace PopupManager
