#pragma once
#include <cstdint>

#include "config/Chains.h"
#include "screens/Screen.h"

// The treasure boxes that digging at home brings. They are locked, and crowbars open them.
namespace layer::HomeBoxManager {

struct Box {
  int64_t quality = 0, crowbars = 0;  // quality counts from 0; so many crowbars the player has now
  double time = 0;                    // when the player got it; it also names the box
  double crowbarTime = 0;             // from then on new crowbars come
};
inline const Screen<Box> HomeBoxPanel{
    .path = "ui/Box/BoxPanel", .name = "OpenBox", .chain = Chains::homeBoxScreens + 2};

}  // namespace layer::HomeBoxManager
