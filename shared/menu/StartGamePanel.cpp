#include "screens/PanelScript.h"
#include "shared/guides/GuideTask.h"

namespace layer {
namespace {

// The first screen that a new player sees. Its button begins the story.
class Panel final : public PanelScript {
  Controls controls() override {
    return {{"Btn_Start", press(&Panel::startGame)}, {"Btn_Start/Text", label("StartGamePanel_Start")}};
  }
  void enable() override { keep(covering(scene(), 20)); }
  void startGame() {
    Close();
    GuideTask::beginStory();
  }
  bool onEscKeyDown() override {
    startGame();
    return true;
  }
};

}  // namespace

SCREEN(GuideTask::StartGamePanel, Panel)

}  // namespace layer
