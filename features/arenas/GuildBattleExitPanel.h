#pragma once
#include "shared/dungeons/FightEndPanel.h"

namespace layer {

// After a battle of guilds: shows its result, and leads out of its map. Each kind of battle has a screen of its own.
class GuildBattleExitPanel : public FightEndPanel {
 protected:
  // Beside it only these screens show, "One|Other"; without any, the others stay as well.
  explicit GuildBattleExitPanel(const Screen<>& result, std::string_view besides = "")
      : result_(result), besides_(besides) {}

 private:
  Controls controls() override;
  void start() override;
  void enable() override;

  const Screen<>& result_;
  const std::string_view besides_;
};

}  // namespace layer
