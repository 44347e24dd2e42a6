/*
 * Shows a dungeon message whose single button runs the callback stored in the prompt. The
 * functions at the end choose the text key, the callback and whether the button closes the
 * message, then open the one shared screen.
 */
#include "shared/notices/DungeonPrompt.h"

#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"

namespace layer {
namespace {

class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Text", says([this] { return ScriptCallHost::phrase(prompt_.textKey); })},
        {"Btn_Sure", press(&Panel::agree)},
        {"Btn_Sure/Text", label("确定")},
    };
  }
  // The back key closes the message without running `press`, even where the button would leave it
  // open.
  bool onEscKeyDown() override {
    Close();
    return true;
  }
  void agree() {
    // Closed before the callback runs, so that a prompt opened by `press` isn't closed again here.
    if (prompt_.closes) Close();
    prompt_.press();
  }

  // Its textKey is only a view, so the key must outlive the screen; the callers below pass
  // literals.
  DungeonPrompt::Prompt prompt_;

 public:
  void Show(const DungeonPrompt::Prompt& prompt) { prompt_ = prompt; }
};

void goOnWithStory() {
  DungeonWays::StoryPanel.Hide();
  DungeonWays::StoryChapterPanel.Close();
  DungeonWays::continueStory();
}

}  // namespace

SCREEN(DungeonPrompt::DungeonPromptPanel, Panel)

namespace DungeonPrompt {

void showEnd() { DungeonPromptPanel.Open({"FBTiaozhanDesc", goOnWithStory}); }
void Show(Callback<> press) { DungeonPromptPanel.Open({"FB_tilibuzu", press, false}); }
void showLackOfEnergy(Callback<> press) { DungeonPromptPanel.Open({"FB_tilibuzu", press}); }
void showLackForTreasures(Callback<> press) { showLackOfEnergy(press); }

}  // namespace DungeonPrompt

namespace PromptPanel = DungeonPrompt;  // its name outside the layer
MODULE(
    "ui/Common/PromptPanel", PromptPanel, knownAs("Init", showEnd), Show,
    knownAs("ShowElite", showLackOfEnergy), knownAs("ShowFaBao", showLackForTreasures))

}  // namespace layer
