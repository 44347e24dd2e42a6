/*
 * Shows fixed texts and a picture, and a toggle that keeps the preview away for the rest of the
 * day; the panel keeps no state itself, as AssistantManager saves the mark.
 */
#include "features/assistant/AssistantManager.h"
#include "screens/PanelScript.h"

namespace layer {

using namespace AssistantManager;

namespace {

// Tells players who haven't bought any time what the assistant does.
class PreviewPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("AssistantPlay_Text003")},
        {"Picture", texture("UI/Sprites/xiaozhushou02")},
        {"About1", label("AssistantPlay_Text010")},
        {"About2", label("AssistantPlay_Text011")},
        {"About3", label("AssistantPlay_Text012")},
        {"About4", label("AssistantPlay_Text013")},
        {"Btn_Quit", press(&PreviewPanel::Close)},
        {"Btn_Quit/Text", label("AssistantPlay_Text004")},
        {"Toggle", toggles([](bool on) {
           // Only ticking has an effect: the mark for today is set at once, and unticking doesn't
           // take it back.
           if (on) hidePreviewToday();
         })},
        {"Toggle/Text", label("AssistantPlay_Text005")},
    };
  }
};

}  // namespace

SCREEN(AssistantPreviewPanel, PreviewPanel)

}  // namespace layer
