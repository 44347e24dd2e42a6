#include "features/recharge/RechargeManager/RechargeManagerPrivate.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/notices/PopupManager.h"

namespace layer {

using namespace RechargeManager;

namespace {

// Tells the player that a payment has succeeded. Other popups wait until it is closed.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", quits(&Panel::quit)},
        {"Title", label("RechargeSucess_Title")},
        {"Text", says([this] {
           return paid_.diamonds ? ScriptCallHost::phrase("RechargeSucess_Diamonds", paid_.diamonds)
                                 : ScriptCallHost::phrase("RechargeSucess_Text");
         })},
    };
  }
  void enable() override { PopupManager::makeOthersWaitBehind(scene()); }
  void quit() {
    isRead_ = true;
    markSuccessRead();  // if there was another payment, it shows ahead of all other popups
    Close();
    PopupManager::openNext();
  }
  void destroy() override {
    if (!isRead_) showPaidSoon();
  }

  BoughtDiamonds paid_;
  bool isRead_ = false;

 public:
  void Show(const BoughtDiamonds& paid) { paid_ = paid; }
};

}  // namespace

SCREEN(RechargeSuccessPanel, Panel)

}  // namespace layer
