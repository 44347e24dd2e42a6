#pragma once
#include "screens/PanelScript.h"
#include "shared/dungeons/RunEnd.h"
#include "shared/screens/Effect.h"

// What a run gave, and the way out of its map, which the player takes after a while anyway. Each feature has
// a card of its own for it:
//
//   SCREEN(LayeredEndResultPanel, RunEndPanel)
class RunEndPanel final : public PanelScript {
  Controls controls() override;
  void awake() override;
  bool onEscKeyDown() override;
  void leave();

  RunEnd end_;
  Effect effect_;

 public:
  void Show(const RunEnd& end) { end_ = end; }
};
