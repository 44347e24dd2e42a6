/*
 * Shows the number of draws that VariantDataSetInfo holds; the panel keeps no count, so the
 * SetTaskLotteryBtnAble event redraws it to pick up a new one.
 */
#include "CommonClass/PanelScript.h"
#include "manager/TaskManager.h"
#include "manager/VariantDataSetInfo.h"

namespace {

// Each five bounties give a draw.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Draws", says([] { return VariantDataSetInfo::info().CurrentBountyTaskLotteryNum; })},
    };
  }
  void enable() override { on("SetTaskLotteryBtnAble", &Panel::redraw); }
};

}  // namespace

SCREEN(TaskManager::TaskLotteryPanel, Panel)
