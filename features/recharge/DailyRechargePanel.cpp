/*
 * Lists the daily recharge rewards with their state and progress, counts down to the end of the
 * offer, and leads to the recharge screen. The rows are built anew from RechargeRewardsManager on
 * each call of `rewards`; a claim goes back to it with the row's id, which is the reward's type.
 * Its event `changed` redraws the screen.
 */
#include "core/timer.h"
#include "features/recharge/RechargeManager/RechargeManager.h"
#include "features/recharge/RechargeRewardsManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/gains/Gains.h"
#include "shared/screens/TaskList.h"

namespace layer {

using namespace RechargeRewardsManager;
using ScriptCallHost::phrase;

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Title", label("DayRechargePanel_Title")},
        {"Left", countsDown(
                     "DayRechargePanel_Left", [] { return dailyEnd() - timer::time(); }, Node::Timer::hours)},
        {"Btn_Recharge", label("DayRechargePanel_Recharge"), press([this] {
           // The way back is taken before this screen is left, then handed on so that the recharge
           // screen can return by it.
           const WayBack way = wayBack();
           way.leave();
           RechargeManager::showRechargePanel(way.back);
         })},
    };
  }
  void enable() override { redrawsOn(changed); }

  static List<TaskShown> rewards() {
    List<TaskShown> rewards;
    // Types run from 1 without gaps. Those below `withoutRecharge` need an amount, that one is a
    // gift, and those above it need a number of days.
    for (int64_t type = 1; type <= dailyRewards; ++type) {
      const DailyReward reward = dailyReward(type);
      TaskShown shown{
          .state = reward.isTaken   ? TaskShown::claimed
                   : reward.waits() ? TaskShown::ready
                                    : TaskShown::doing,
          .id = type,
          .text = type < withoutRecharge    ? phrase("DayRechargePanel_Amount", reward.needs)
                  : type == withoutRecharge ? phrase("DayRechargePanel_Gift")
                                            : phrase("DayRechargePanel_Days", reward.needs)};
      // What the player has is capped at the need: 150 of 100 reads 100/100. The gift needs
      // nothing, so it gets no progress.
      if (type != withoutRecharge)
        shown.progress = str(std::min(reward.has, reward.needs), "/", reward.needs);
      // The items come from the server's list by type; a type that isn't in it keeps an empty
      // reward.
      for (const auto& reward : dailyRechargeInfo().m_award_list)
        if (reward.m_type == type) shown.rewards = gains(reward);
      rewards.push_back(std::move(shown));
    }
    return rewards;
  }

  TaskList rewards_{*this, "Rewards", rewards, [](int64_t type) { claim(type); }};
};

}  // namespace

SCREEN(DailyRechargePanel, Panel)

}  // namespace layer
