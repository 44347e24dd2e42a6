#include "features/couples/CPDateManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/screens/CommonUI/Cells.h"

using namespace CPDateManager;

// Two friends on their date. What they do there brings them closer, until their time is over.
namespace {

class HelpPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Text", label("Yuehui_text19")},
        {"Close", label("VipMain_Desc33"), press(&HelpPanel::Close)},
        {"QuitBtn", press(&HelpPanel::Close)},
    };
  }
};

}  // namespace

SCREEN(CPDateManager::DatingHelp, HelpPanel)
