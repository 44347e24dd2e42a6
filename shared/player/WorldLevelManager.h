#pragma once
#include <cstdint>

#include "config/Chains.h"
#include "screens/Screen.h"

// The level of the whole server helps the players who are behind it.
namespace layer::WorldLevelManager {

inline const Screen<Callback<>> WorldLevelPanel{
    .path = "ui/WorldLevelPanel/NewWorldLevelPanel",
    .chain = Chains::forgeScreens + 1,
    .layer = 1,
    .later = true};
void openWorldLevel(Callback<> closed = {});

bool isOpenWorldLevel();
int64_t buffFor(int64_t gap);  // the buff of a player who is `gap` levels behind; 0: none

}  // namespace layer::WorldLevelManager
