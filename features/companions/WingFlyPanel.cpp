/*
 * Shows what the next level of flying takes and lets the player ask for it: RaisePage reads
 * nextFly and flyAttributes and calls raiseFlyLevel, and the panel redraws on wings.kind.changed.
 */
#include "features/companions/WingManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/screens/GrowthLight.h"
#include "shared/screens/RaisePage.h"

namespace layer {

using namespace WingManager;

namespace {

// Raises the level of flying.
class FlyPanel final : public PanelScript {
  // Shown only below the first flying level: if that is 5, at level 4 but no longer at 5.
  Controls controls() override {
    return {
        {"From", says([] { return ScriptCallHost::phrase("GrowthPanel_FliesFrom", firstFlyingLevel()); }),
         showsWhile([] { return nextFly().level < firstFlyingLevel(); })}};
  }
  void awake() override { page_.turnOn(true); }
  void enable() override { redrawsOn(wings.kind.changed); }

  GrowthLight light_{*this, "Page"};
  RaisePage page_{
      *this,
      "Page",
      {.button = "GrowthPanel_FlyHigher", .next = nextFly, .ask = raiseFlyLevel, .adds = flyAttributes}};
};

}  // namespace

SCREEN(WingFlyPanel, FlyPanel)

}  // namespace layer
