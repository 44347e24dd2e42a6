#pragma once
#include "shared/dungeons/FightEndPanel.h"

namespace layer {

// After a battle of guilds: shows its result, and leads out of its map. Each kind of battle derives
// its own screen.
class GuildBattleExitPanel : public FightEndPanel {
 protected:
  // `besides` names the screens that may stay open, "One|Other"; the others hide. If it is empty, none hides.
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
