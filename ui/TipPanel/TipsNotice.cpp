/*
 * Shows a text, aligned to an anchor if one is given, until a press or the timer hides it.
 */
#include "CommonClass/PanelScript.h"
#include "ui/Common/NoticeScreens.h"

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {{"Background", press(&Panel::Hide)}, {"Tip/Text", says([this] { return text_; })}};
  }

  std::string text_;

 public:
  void Show(const std::string& text, Node anchor, double seconds) {
    text_ = text;
    if (anchor) child("Tip").alignTo(anchor, 0, 0);
    // A timer left from the previous notice would hide this one early.
    cancel("close");
    if (seconds > 0) after(seconds, &Panel::Hide, "close");
  }
};

}  // namespace

SCREEN(CommonNotice::TipsNotice, Panel)
