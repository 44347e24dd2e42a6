#pragma once
#include <cstdint>
#include <string>

#include "screens/Screen.h"

// Announces on the main menu which function opens next for the player, and what is missing for it.
namespace layer::NextFunctionManager {

void updateNotices(bool refresh = false);  // if the player's level has changed; refresh: in any case
void checkFunction(int64_t functionId);    // for a function that has just opened

// Why a function is announced. Those with a smaller number come first.
enum Kind : int64_t { levelIsClose = 1, worldLevelIsClose, dayIsClose, limitIsMet, level, worldLevel, day };
struct Notice {
  int64_t functionId = 0;  // 0: there is none
  Kind kind = level;
  int64_t needed = 0;   // the level, world level or day at which it opens
  int64_t first = 0;    // among equal ones the smaller comes first
  Kind awaits = level;  // level, worldLevel or day: the meaning of `needed`
};
Notice nextNotice();  // the one to show

std::string timeLeftText(double seconds);      // in days and hours, hours, or minutes
int64_t neededMergeStage(int64_t functionId);  // how far servers must have merged for it; 0: not at all

inline const Screen<Callback<>> NextFunctionPanel{
    .path = "ui/FunOpenAdvanceNoticePanel/FunOpenAdvanceNoticePanel",
    .chain = 140,
    .layer = 1,
    .later = true};
inline void openScreen(Callback<> closed = {}) { NextFunctionPanel.Open(std::move(closed)); }

}  // namespace layer::NextFunctionManager
