#pragma once
#include "headless/Screens.h"
#include "screens/PanelScript.h"

using namespace layer;

// The way that leads from that screen elsewhere, and back to it.
inline WayBack wayFrom(std::string_view screen) {
  return dynamic_cast<Page&>(*headless::findScreen(screen).script()).wayBack();
}
