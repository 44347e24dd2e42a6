#pragma once
#include <cstdint>
#include <string>

#include "core/List.h"
#include "screens/Screen.h"

// The hints at what would make the player stronger.
namespace StrengthenManager {

// Asks a group of them anew, 1 to 24. Groups 12 and 14 are told by the caller.
inline constexpr int64_t groups = 24;
void CheckShowPushBtn(int64_t group, bool shows = false);
void checkAll();   // one group in a frame
void checkSome();  // the next few: what is due may come and go without a word

bool IsShowing();    // its button
bool NeedShowBtn();  // anything would

struct Hint {
  int64_t id = 0;
  std::string text = {};
  Callback<> go = {};
};
List<Hint> hints();  // those that would, now

inline constexpr std::string_view changed = "StrengthenHintsChanged";  // the event

struct Shown {
  bool withLeftSide = true;
};
inline const Screen<Shown> StrengthenMainPanel{
    .path = "ui/StrengthenPanel/StrengthenMainPanel", .chain = 200, .layer = 1};
inline void OpenMainPanel(bool withLeftSide = true) { StrengthenMainPanel.Open({withLeftSide}); }

}  // namespace StrengthenManager
