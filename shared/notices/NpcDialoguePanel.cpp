/*
 * Shows an NPC's speech above answer buttons that are cloned from two hidden templates. Show()
 * first removes the speaker and buttons of the speech before, then builds the new ones and sets or
 * types the text. A pressed button closes the dialogue before its answer runs, so the answer can
 * open the next one.
 */
#include "shared/notices/NpcDialoguePanel.h"

#include "core/QuestionMoment.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/notices/Speaker.h"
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
    // A dialogue that is merely covered stays open and keeps its speaker; otherwise being disabled
    // ends it.
    if (isCovered()) return;
    Close();
    speaker_.release();
  }

  void createButton(const NpcDialogueButton& button) {
    // A color other than "yellow" gives the blue button.
    Node node = child(button.color == "yellow" ? "Btn_yellow" : "Btn_blue").clone(child("Buttons"));
    node.child("Text").setText(button.text);
    node.onPress(whileHere([this, answer = button.press] {
      // Until the text is typed out, a press only brings up a notice and the dialogue stays.
      if (child("Content").isTypewriting()) return say("请等待对话结束!");
      const message::Agreeing agreeing(asked_);
      Close();
      answer();
    }));
  }

  Speaker speaker_{*this};
  message::QuestionMoment asked_;

 public:
  void Show(const NpcSpeech& speech) {
    // Each speech starts its own moment, which its buttons later answer under.
    asked_ = {};
    speaker_.release();
    if (speech.npcId) speaker_.show(*speech.npcId, "Name", "Model");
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
