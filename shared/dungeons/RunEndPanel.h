#pragma once
#include "shared/dungeons/FightEndPanel.h"
#include "shared/dungeons/RunEnd.h"
#include "shared/screens/Effect.h"

namespace layer {

// Shows what a run of a dungeon gave, and leads out of its map. Each feature has a
// card of its own for this screen:
//
//   SCREEN(LayeredResultPanel, RunEndPanel)
class RunEndPanel final : public FightEndPanel {
  Controls controls() override;
  void awake() override;
  bool onEscKeyDown() override;

  RunEnd end_;
  Effect effect_;

 public:
  void Show(const RunEnd& end);
};

}  // namespace layer
