#pragma once
#include "screens/Screen.h"

// For a dialog over another screen: whoever is sent elsewhere leaves both, and comes back to both. Without a back of its
// own they come back to the screen below.
WayBack wayOver(std::string_view below, const WayBack& dialog);
