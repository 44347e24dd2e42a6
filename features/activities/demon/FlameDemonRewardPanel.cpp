/*
 * Lists the rewards of the trial, one row for each entry that allRewards returns. The list is
 * taken once on enable and kept in rewards_, so the row count and draw work on the same entries.
 * Each row shows what the reward is for, an optional box, its items and an optional auction part.
 */
#include "features/activities/demon/FlameDemonManager/FlameDemonManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace FlameDemonManager;

namespace {

// All that the trial gives at the current world level.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", label("Yanmo_Rewards")},
        {"List", rows([this] { return rewards_.size(); }, &Panel::draw)},
    };
  }
  void enable() override { rewards_ = allRewards(); }

  void draw(Node row, int64_t index) {
    const Reward& reward = rewards_[index];
    row.child("For").setText(reward.whatFor);
    row.child("Box").setActive(reward.box);
    // The number of the box ends the sprite's name: 3 gives 36_ic_BaoXiang_03. With 0 there is no
    // box, and the line above has hidden its node.
    if (reward.box) row.child("Box").setSprite(str("Atlas36/36_ic_BaoXiang_0", reward.box));
    showItemCells(row.child("Items"), reward.items);
    row.child("Auction").setActive(!reward.auctioned.empty());
    row.child("Auction/Text").setText(ScriptCallHost::phrase("Yanmo_Auction"));
    showItemCells(row.child("Auction/Items"), reward.auctioned);
  }

  List<Reward> rewards_;
};

}  // namespace

SCREEN(FlameDemonRewardPanel, Panel)

}  // namespace layer
