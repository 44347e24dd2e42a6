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
        {"Title", label("Barlogs_Desc58")},
        {"List", rows([this] { return rewards_.size(); }, &Panel::draw)},
    };
  }
  void enable() override { rewards_ = allRewards(); }

  void draw(Node row, int64_t index) {
    const Award& award = rewards_[index];
    row.child("For").setText(award.whatFor);
    row.child("Box").setActive(award.box);
    if (award.box) row.child("Box").setSprite(str("Atlas36/36_ic_BaoXiang_0", award.box));
    showItemCells(row.child("Items"), award.items);
    row.child("Auction").setActive(!award.auctioned.empty());
    row.child("Auction/Text").setText(ScriptCallHost::phrase("Barlogs_Desc68"));
    showItemCells(row.child("Auction/Items"), award.auctioned);
  }

  List<Award> rewards_;
};

}  // namespace

SCREEN(FlameDemonRewardPanel, Panel)

}  // namespace layer
