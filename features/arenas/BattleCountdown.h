#pragma once
#include "shared/dungeons/FightEndPanel.h"

// After a battle of guilds: leads out of its map. Each kind of battle has a screen of its own.
class BattleCountdown : public FightEndPanel {
 protected:
  // Beside it only these screens show, "One|Other"; without any, the others stay as well.
  explicit BattleCountdown(std::string_view besides = "") : besides_(besides) {}

 private:
  Controls controls() override;
  void start() override;
  void enable() override;

  const std::string_view besides_;
};
