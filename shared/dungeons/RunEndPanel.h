#pragma once
#include "shared/dungeons/FightEndPanel.h"
#include "shared/dungeons/RunEnd.h"
#include "shared/screens/Effect.h"

namespace layer {

// What a run gave, and the way out of its map. Each feature has a card of its own for it:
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
