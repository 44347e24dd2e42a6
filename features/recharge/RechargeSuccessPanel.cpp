#include "features/recharge/RechargeManager/RechargeManagerPrivate.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/notices/PopupManager.h"

namespace layer {

using namespace RechargeManager;

namespace {

// It holds back the popups that wait, as long as it shows.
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
    markSuccessRead();  // the next card waits ahead of what others show
    Close();
    PopupManager::openNext();
  }
  void destroy() override {
    if (!isRead_) showPaidSoon();
  }

  BalanceAtPayment paid_;
  bool isRead_ = false;

 public:
  void Show(const BalanceAtPayment& paid) { paid_ = paid; }
};

}  // namespace

SCREEN(RechargeSuccessPanel, Panel)

}  // namespace layer
