#pragma once
#include <cstdint>
#include <string>

#include "core/List.h"
#include "screens/Screen.h"

// The hints at what would make the player stronger.
namespace layer::StrengthenManager {

// Asks the features again whether the hints of one group, from 1 to 24, are due. Of groups 12 and 14 only the caller
// knows that, and says it with the second argument.
inline constexpr int64_t groups = 24;
void checkGroup(int64_t group, bool shows = false);
void checkAll();   // one group in each frame
void checkSome();  // the next few groups: some hints become due without any event

bool isShowing();  // the button that leads to the hints
bool hasHints();   // any hint is due

struct Hint {
  int64_t id = 0;
  std::string text = {};
  Callback<> go = {};
};
List<Hint> hints();  // those that are due now

inline constexpr std::string_view changed = "StrengthenHintsChanged";  // the event

struct HintsView {
  bool withLeftSide = true;
};
inline const Screen<HintsView> StrengthenMainPanel{
    .path = "ui/StrengthenPanel/StrengthenMainPanel", .chain = 200, .layer = 1};
inline void openScreen(bool withLeftSide = true) { StrengthenMainPanel.Open({withLeftSide}); }

}  // namespace layer::StrengthenManager
