#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/guides/FeatureWays.h"
#include "shared/screens/CommonUI/Screens.h"

namespace layer {
namespace {

// After a defeat in a dungeon: shows what would make the player stronger, and leads out of the map.
class FailurePanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("SettlePanel_Lost")},
        {"Stronger"},
        {"Btn_Quit", label("SettlePanel_Leave"), quits(&FailurePanel::leaveMap)}};
  }
  Callback<> reopening() const {
    return [lost = lost_] { CommonUI::showFailure(lost); };
  }
  void leaveMap() {
    auto stays = reopening();
    Close();
    if (!DungeonManager::isMainCity()) DungeonManager::goOn([] { DungeonManager::enterOrLeaveMap(); }, stays);
  }

  CommonUI::DungeonFailure lost_;

 public:
  void Show(const CommonUI::DungeonFailure& lost) {
    lost_ = lost;
    FeatureWays::addStrongerLinks(child("Stronger"), whileHere(&FailurePanel::Close), reopening());
  }
};

}  // namespace

SCREEN(CommonUI::DungeonFailurePanel, FailurePanel)

}  // namespace layer
