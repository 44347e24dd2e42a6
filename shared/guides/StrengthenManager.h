#pragma once
#include <cstdint>
#include <string>

#include "core/List.h"
#include "screens/Screen.h"

// Collects the hints at what would make the player stronger (StrengthHint), and lists them on a screen.
namespace layer::StrengthenManager {

// Asks the features again whether the hints of a group, from 1 to 24, are due. For the groups 12 and 14 only
// the caller knows that, and tells it with `shows`.
inline constexpr int64_t groups = 24;
void checkGroup(int64_t group, bool shows = false);
void checkAll();   // one group in each frame
void checkSome();  // the next few groups: some hints become due without any event

bool isShowing();  // the main menu has the button that leads to the hints
bool hasHints();   // any hint is due

struct Hint {
  int64_t id = 0;
  std::string text = {};
  Callback<> go = {};
};
List<Hint> hints();  // those that are due now

inline constexpr std::string_view changed = "StrengthenHintsChanged";  // event: other hints are due now

struct HintsView {
  bool withLeftSide = true;
};
inline const Screen<HintsView> StrengthenMainPanel{
    .path = "ui/StrengthenPanel/StrengthenMainPanel", .chain = 200, .layer = 1};
inline void openScreen(bool withLeftSide = true) { StrengthenMainPanel.Open({withLeftSide}); }

}  // namespace layer::StrengthenManager
