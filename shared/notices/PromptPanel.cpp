/*
 * Shows a phrase with one button that runs the caller's call. The functions at the end all open
 * this same screen and differ in the text key, the call and whether the screen closes first.
 * Escape closes it without running the call.
 */
#include "shared/notices/PromptPanel.h"

#include "host/Texts.h"
#include "screens/Asks.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"

namespace layer {
namespace {

class Panel final : public PanelScript, public Asks {
  Controls controls() override {
    return {
        {"Text", says([this] { return ScriptCallHost::phrase(prompt_.textKey); })},
        {"Btn_Sure", press(&Panel::agree)},
        {"Btn_Sure/Text", label("确定")},
    };
  }
  bool onEscKeyDown() override {
    Close();
    return true;
  }
  void agree() {
    // Closing comes first, so a prompt that the call opens on this screen isn't closed again.
    if (prompt_.closes) Close();
    prompt_.press();
  }

  PromptPanel::Prompt prompt_;

 public:
  void Show(const PromptPanel::Prompt& prompt) { prompt_ = prompt; }
};

// The button of showEnd(): both dungeon panels go away before the story continues.
void goOn() {
  DungeonWays::PlotMainPanel.Hide();
  DungeonWays::MainLineMainPanel.Close();
  DungeonWays::continueStory();
}

}  // namespace

SCREEN(PromptPanel::screen, Panel)

namespace PromptPanel {

void showEnd() { screen.Open({"FBTiaozhanDesc", goOn}); }
// Has the text of showLackOfEnergy(), but stays open when pressed unless the call closes it.
void Show(Callback<> press) { screen.Open({"FB_tilibuzu", press, false}); }
void showLackOfEnergy(Callback<> press) { screen.Open({"FB_tilibuzu", press}); }
void showLackForTreasures(Callback<> press) { showLackOfEnergy(press); }

}  // namespace PromptPanel

// The names outside differ from those here: Init is showEnd(), ShowElite is showLackOfEnergy() and
// ShowFaBao is showLackForTreasures().
MODULE(
    "ui/Common/PromptPanel", PromptPanel, knownAs("Init", showEnd), Show,
    knownAs("ShowElite", showLackOfEnergy), knownAs("ShowFaBao", showLackForTreasures))

}  // namespace layer
