#pragma once
#include <cstdint>

#include "config/Chains.h"
#include "screens/Screen.h"

// The treasure boxes that digging at home brings. They are locked, and crowbars open them.
namespace layer::HomeBoxManager {

struct Box {
  int64_t quality = 0, crowbars = 0;  // quality counts from 0; crowbars: those that the player has
  double time = 0;                    // when the player got the box; the server knows it by this time
  double crowbarTime = 0;             // since then the player is given new crowbars
};
inline const Screen<Box> HomeBoxPanel{
    .path = "ui/Box/BoxPanel", .name = "OpenBox", .chain = Chains::homeBoxScreens + 2};

}  // namespace layer::HomeBoxManager
