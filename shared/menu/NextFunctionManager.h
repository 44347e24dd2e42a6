#pragma once
#include <cstdint>
#include <string>

#include "screens/Screen.h"

// Announces the function that opens next for the player.
namespace layer::NextFunctionManager {

void updateNotices(bool refresh = false);  // anew once the level has changed, or now
void checkFunction(int64_t functionId);    // this one has just opened

// In the order in which they are announced.
enum Kind : int64_t { levelIsClose = 1, worldLevelIsClose, dayIsClose, limitIsMet, level, worldLevel, day };
struct Notice {
  int64_t functionId = 0;  // 0: there is none
  Kind kind = level;
  int64_t needed = 0;   // that level or day
  int64_t first = 0;    // which of two is announced first
  Kind awaits = level;  // what is needed
};
Notice nextNotice();  // the notice that shows

std::string timeLeftText(double seconds);      // left until a day comes
int64_t neededMergeStage(int64_t functionId);  // the stage of merged servers that it needs, or 0

inline const Screen<Callback<>> NextFunctionPanel{
    .path = "ui/FunOpenAdvanceNoticePanel/FunOpenAdvanceNoticePanel",
    .chain = 140,
    .layer = 1,
    .later = true};
inline void openScreen(Callback<> closed = {}) { NextFunctionPanel.Open(std::move(closed)); }

}  // namespace layer::NextFunctionManager
