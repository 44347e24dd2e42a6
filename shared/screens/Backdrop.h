#pragma once
#include "screens/PanelScript.h"

namespace layer {

// A picture of the engine's that stands behind or beside a screen, as a screen of its own. It shows as long
// as that other screen does, which opens it in enable():
//
//   SCREEN(backdrop, Backdrop)
//   void enable() override { keep(opened(backdrop)); }
class Backdrop final : public PanelScript {
  Controls controls() override { return {}; }
};

[[nodiscard]] inline Subscription opened(const Screen<>& backdrop) {
  backdrop.Open();
  return Subscription{[backdrop] { backdrop.Close(); }};
}

}  // namespace layer
