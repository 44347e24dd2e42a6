/*
 * Tells the player that a payment has succeeded and names the diamonds where the item brings some.
 * Show() keeps the item's id from the server's result, and the text is looked up from it when
 * drawn. Closing calls up the next waiting popup.
 */
#include "features/recharge/RechargeManager/RechargeManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/notices/PopupManager.h"

using namespace RechargerManager;

namespace {

// It holds back the popups that wait, as long as it shows.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", quits(&Panel::quit)},
        {"Title", label("RechargeSucess_Title")},
        {"Text", says([this] {
           const int64_t diamonds = promised(item_);
           // An item for which 0 is promised gets the general text.
           return diamonds ? ScriptCallHost::phrase("RechargeSucess_Diamonds", diamonds)
                           : ScriptCallHost::phrase("RechargeSucess_Text");
         })},
    };
  }
  void enable() override { PopupManager::SetLockObj(scene()); }
  void quit() {
    Close();
    PopupManager::CheckNext();
  }

  std::string item_;

 public:
  void Show(const msg::GS2U_NewRechargeResult2& result) { item_ = result.m_itemid; }
};

}  // namespace

SCREEN(RechargeSucess, Panel)
