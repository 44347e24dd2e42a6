#include "CommonClass/PanelScript.h"
#include "manager/BenefitManager.h"
#include "manager/MainMenuManager.h"
#include "ui/AntiAddictionSysPanel/AntiAddictionSysManager.h"

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_AntiAddiction", label("Fcm_text20"), press(&AntiAddictionSysManager::OpenMainPanel),
         showsWhile([] { return BenefitManager::ActivityIsOpen(AntiAddictionSysManager::func); })},
    };
  }
  void enable() override { on("RefreshAntiAddictionBtn", &Panel::redraw); }
};

}  // namespace

SCREEN(MainMenuManager::MainMenuPanel, Panel)
