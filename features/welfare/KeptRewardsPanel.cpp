#include "features/welfare/KeptRewardsManager.h"
#include "screens/PanelScript.h"

namespace layer {

using namespace KeptRewardsManager;

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {{"Btn_Quit", press(&Panel::Close)}, {"Title", label("RewardsMainPanel_Title")}};
  }
  void enable() override {
    redrawsOn(taken);
    on(keptRewardsChanged, &Panel::redrawIfNoneWaits);
  }
  void redrawIfNoneWaits(const Value& waits) {
    if (!waits.truth()) redraw();  // else the manager opens this screen anew once it knows them
  }

  TaskList list_{*this, "Rewards", rewards, takeReward};
};

}  // namespace

SCREEN(KeptRewardsPanel, Panel)

}  // namespace layer
