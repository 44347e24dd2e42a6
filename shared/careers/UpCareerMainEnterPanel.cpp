/*
 * Shows the name and text of the player's next career stage and offers to go there. Btn_Quit only
 * goes back, while Btn_On closes the panel and opens the stage with the same way back.
 */
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/careers/UpCareerManager/UpCareerManager.h"
#include "shared/player/Me.h"

namespace layer {

using namespace UpCareerManager;

namespace {

// Tells the player once for each stage that it can be reached now.
class EnterPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&EnterPanel::Back)},
        {"Name", says([] { return nameOfCareer(PlayerInfo::me().career, nextStage()); })},
        {"Text", says([] { return ScriptCallHost::phrase("UpCareerMainEnterPanel_Text", nextStage()); })},
        {"Btn_On", press([this] {
           // Taken before Close, while this panel is still open, then handed on to openNextStage.
           const Callback<> back = cameFrom(UpCareerMainEnterPanel.name);
           Close();
           openNextStage(back);
         })},
        {"Btn_On/Text", label("UpCareerMainEnterPanel_On")},
    };
  }
  void disable() override { refreshMainButton(); }
};

}  // namespace

SCREEN(UpCareerMainEnterPanel, EnterPanel)

}  // namespace layer
