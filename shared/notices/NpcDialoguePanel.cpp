#include "shared/notices/NpcDialoguePanel.h"

#include "core/QuestionMoment.h"
#include "core/print.h"
#include "host/Pattern.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "screens/PanelScript.h"
#include "shared/notices/say.h"

namespace layer {
namespace {

class Panel final : public PanelScript {
  Controls controls() override { return {{"Btn_blue", hidden()}, {"Btn_yellow", hidden()}}; }
  bool onEscKeyDown() override {
    Close();
    return true;
  }
  void enable() override { keep(covering(scene(), 0, "InputControlPanel")); }
  void disable() override {
    if (isCovered()) return;
    Close();
    clearModel();
  }

  void showMainModel(int64_t npcId) {
    auto npc = NpcData.Get(npcId);
    if (!npc) return printError(str("NPC信息是空的:", npcId));
    child("Name").setText(ScriptCallHost::GetStringByName(npc->name));
    model_ = scene().createPattern({Pattern::npc, npcId, npc->modelscal}, child("Model"));
    if (!model_) printError(str("NPC模型加载失败:", npcId));
  }
  void clearModel() {
    if (Node model = std::exchange(model_, {})) scene().releasePattern(model);
  }

  void createButton(const NpcDialogueButton& button) {
    Node node = child(button.color == "yellow" ? "Btn_yellow" : "Btn_blue").clone(child("Buttons"));
    node.child("Text").setText(button.text);
    node.onPress(whileHere([this, answer = button.press] {
      if (child("Content").isTypewriting()) return say("请等待对话结束!");
      const message::Agreeing agreeing(asked_);
      Close();
      answer();
    }));
  }

  Node model_;
  message::QuestionMoment asked_;

 public:
  void Show(const NpcSpeech& speech) {
    asked_ = {};
    clearModel();
    if (speech.npcId) showMainModel(*speech.npcId);
    for (Node button : child("Buttons").children()) button.destroy();
    if (speech.buttons.empty()) createButton({ScriptCallHost::phrase("确定")});
    for (const auto& button : speech.buttons) createButton(button);
    if (speech.atOnce) child("Content").setText(speech.text);
    else child("Content").typewrite(speech.text, 2);
  }
};

}  // namespace

SCREEN(NpcDialoguePanel, Panel)

}  // namespace layer
