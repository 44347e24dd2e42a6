#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/careers/CareerStageManager/CareerStageManager.h"
#include "shared/player/Me.h"

namespace layer {

using namespace CareerStageManager;

namespace {

// Tells the player, once for each stage of their career, that they can begin to work towards it.
class NewsPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&NewsPanel::Back)},
        {"Name", says([] { return nameOfCareer(PlayerInfo::me().career, nextStage()); })},
        {"Text", says([] { return ScriptCallHost::phrase("UpCareerMainEnterPanel_Text", nextStage()); })},
        {"Btn_On", press([this] {
           const Callback<> back = wayBackFrom(CareerStageNewsPanel.name);
           Close();
           openNextStage(back);
         })},
        {"Btn_On/Text", label("UpCareerMainEnterPanel_On")},
    };
  }
  void disable() override { refreshMainButton(); }
};

}  // namespace

SCREEN(CareerStageNewsPanel, NewsPanel)

}  // namespace layer
