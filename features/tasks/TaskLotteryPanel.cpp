/*
 * Shows the player's current number of bounty draws and can be closed by a button.
 */
#include "features/player/VariantDataSetInfo.h"
#include "features/tasks/TaskManager.h"
#include "screens/PanelScript.h"

namespace {

// Each five bounties give a draw.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Draws", says([] { return VariantDataSetInfo::info().CurrentBountyTaskLotteryNum; })},
    };
  }
  // The count is read again on this event, else the old one would stay on screen.
  void enable() override { on("SetTaskLotteryBtnAble", &Panel::redraw); }
};

}  // namespace

SCREEN(TaskManager::TaskLotteryPanel, Panel)
