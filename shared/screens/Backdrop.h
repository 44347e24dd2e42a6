#pragma once
#include "screens/PanelScript.h"

namespace layer {

// What stands behind a screen, or beside it, as a screen of its own: a picture that the engine has. It comes and goes
// with that screen, in whose enable() it is kept:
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
