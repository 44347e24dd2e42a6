/*
 * Shows how many bounty draws are left and asks the server for one at a press. The press itself
 * changes nothing here: the reply shows what was gained, and the event drawsChanged redraws the
 * count and the button.
 */
#include "core/message.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/gains/Gains.h"
#include "shared/gains/GotItems.h"
#include "shared/notices/say.h"
#include "shared/tasks/TaskManager.h"

namespace layer {

using namespace TaskManager;

namespace {

// If the error code counts as refused, no gains are shown; otherwise they are read from the reply
// itself.
void GS2U_BountyTaskLotteryRet(const msg::GS2U_BountyTaskLotteryRet& reply) {
  if (!refused(reply.m_err_code)) CommonNotice::showGained(gains(reply));
}
const Handlers handlers{GS2U_BountyTaskLotteryRet};

// The draws that finished bounties have earned.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", label("TaskLottery_Title")},
        {"Left", says([] { return ScriptCallHost::phrase("TaskLottery_Left", bountyDraws()); })},
        {"Btn_Draw", label("TaskLottery_Draw"), showsWhile([] { return bountyDraws() > 0; }),
         press([] { send(msg::U2GS_BountyTaskLottery{}); })},
    };
  }
  void enable() override { redrawsOn(drawsChanged); }
};

}  // namespace

SCREEN(BountyDrawPanel, Panel)

}  // namespace layer
