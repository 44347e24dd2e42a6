#pragma once
#include "screens/Page.h"
#include "shared/screens/Effect.h"

namespace layer {

// Shines on a part of a screen when what the player raises there has been fed, and when it has risen.
//
//   GrowthLight light_{*this, "Name"};
class GrowthLight final : public Page {
 public:
  GrowthLight(Page& owner, std::string_view path) : Page(owner, path) { turnOn(true); }

  // Events: the server has accepted food; something has a new level, or has reached its next step.
  static constexpr std::string_view fed = "GrowthLight_Fed", risen = "GrowthLight_Risen";

 private:
  void enable() override {
    on(fed, [this] { fed_.play("Prefabs/VFX/UI/Fx_UI_xiantiaosaoguang_1", root()); });
    on(risen, [this] { risen_.play("Prefabs/VFX/UI/Fx_UI_shengjie_success", root()); });
  }
  void disable() override {
    fed_.end();
    risen_.end();
  }

  Effect fed_, risen_;
};

}  // namespace layer
