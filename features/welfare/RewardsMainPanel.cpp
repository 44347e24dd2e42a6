/*
 * Lists the kept rewards and sends the player's claims through RewardsManager, redrawing after
 * each claim.
 */
#include "features/welfare/RewardsManager.h"
#include "screens/PanelScript.h"

namespace layer {

using namespace RewardsManager;

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {{"Btn_Quit", press(&Panel::Close)}, {"Title", label("RewardsMainPanel_Title")}};
  }
  void enable() override {
    redrawsOn(taken);
    on(told, &Panel::redrawIfNoneWaits);
  }
  void redrawIfNoneWaits(const Value& waits) {
    // The event carries whether rewards wait; only when none do is the list redrawn here.
    if (!waits.truth()) redraw();  // otherwise it opens anew
  }

  TaskList list_{*this, "Rewards", rewards, U2GS_getRewardsInfo};
};

}  // namespace

SCREEN(RewardsMainPanel, Panel)

}  // namespace layer
