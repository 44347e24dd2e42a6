#include "features/vip/VipScreenManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/player/VipManager.h"
#include "shared/start/TimeManager.h"

namespace layer {

using CommonNotice::VipPower;
using ScriptCallHost::phrase;

namespace {

// Tells from which VIP level on the player gets more of something, and leads to the VIP screen.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", label("VipPowerPanel_Title")},
        {"Text", says(&Panel::text)},
        {"Btn_Go", label("VipPowerPanel_Go"), press(&Panel::go)},
    };
  }
  void awake() override { on(TimeManager::newDay, &Panel::Close); }  // there may be more of it by now
  std::string text() const {
    if (power_.refineLevel) return phrase("VipPowerPanel_Level", power_.refineLevel);
    const auto next = VipManager::nextBetterLevel(power_.vipFunction);
    return next ? phrase("VipPowerPanel_Next", next->vipLevel, next->value) : phrase("VipPowerPanel_Most");
  }
  void go() {
    const WayBack way = leavingAll(power_.way);
    Close();
    way.leave();
    VipScreenManager::openVipPage(VipScreenManager::VipPage::VipWelfare, way.back);
  }

  VipPower power_;

 public:
  void Show(const VipPower& power) { power_ = power; }
};

}  // namespace

SCREEN(CommonNotice::VipPowerPanel, Panel)

}  // namespace layer
