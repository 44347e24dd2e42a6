#pragma once
#include "headless/Screens.h"
#include "screens/PanelScript.h"

using namespace layer;

// Elsewhere from that screen, and back.
inline WayBack wayFrom(std::string_view screen) {
  return dynamic_cast<Page&>(*headless::findScreen(screen).script()).wayBack();
}
