/*
 * Shows the current reward with either its countdown, the button to claim it or the mark that it
 * is claimed. All of it is read from NextDayRewardManager, and the panel redraws when that emits
 * changed.
 */
#include "features/welfare/NextDayRewardManager.h"
#include "schema/NextDayRewardManager.h"
#include "screens/PanelScript.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace NextDayRewardManager;

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Title", label("NextDayAward_Title")},
        {"Award", itemCells([] {
           List<ItemCellData> items;
           // Before the server has told the reward its id is 0; a missing row then counts as an
           // empty one.
           addGoods(items, NextDayAwardData.Get(rewardId()).orEmpty().Item);
           return items;
         })},
        {"Left", showsWhile([] { return secondsLeft() > 0; }),
         countsDown("NextDayAward_Left", secondsLeft, Node::Timer::hours)},
        {"Btn_Take", label("AwardItem_Get"), showsWhile(rewardWaits), redPoint(true),
         press(NextDayRewardManager::takeReward)},
        {"Taken", label("AwardItem_Geted"), showsWhile(isTaken)},
    };
  }
  void enable() override { redrawsOn(changed); }
};

}  // namespace

SCREEN(NextDayRewardPanel, Panel)

}  // namespace layer
