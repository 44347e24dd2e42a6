/*
 * Shows a short text in a bubble, beside an anchor if one is given, until the background is
 * pressed or the given seconds are over.
 */
#include "screens/PanelScript.h"
#include "shared/notices/NoticeScreens.h"

namespace layer {
namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {{"Background", press(&Panel::Hide)}, {"Tip/Text", says([this] { return text_; })}};
  }

  std::string text_;

 public:
  void Show(const CommonNotice::TextBubble& tip) {
    text_ = tip.text;
    redraw();
    child("Tip").layOut();  // it is as large as its text
    if (tip.anchor) child("Tip").alignTo(tip.anchor, 0, 0);
    // A timer left from the bubble before would hide this one too early.
    cancel("close");
    if (tip.seconds > 0) after(tip.seconds, &Panel::Hide, "close");
  }
};

}  // namespace

SCREEN(CommonNotice::TextBubblePanel, Panel)

}  // namespace layer
