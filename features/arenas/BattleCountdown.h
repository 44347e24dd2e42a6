#pragma once
#include "screens/PanelScript.h"

// After a battle of guilds: leads out of its map, at once if the player likes. Each kind of battle has a screen of
// its own.
class BattleCountdown : public PanelScript {
 protected:
  // Beside it only these screens show, "One|Other"; without any, the others stay as well.
  explicit BattleCountdown(const Screen<>& card, std::string_view besides = "")
      : card_(card), besides_(besides) {}

 private:
  Controls controls() override;
  void start() override;
  void enable() override;
  void leave();

  const Screen<>& card_;
  const std::string_view besides_;
  double end_ = 0;
};
