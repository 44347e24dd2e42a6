/*
 * Shows the waiting middleTexts one after the other for 1.5 seconds each and hides once none is
 * left; disable() cancels the pending step, and enable() goes on with the next text.
 */
#include "screens/PanelScript.h"
#include "shared/notices/NoticeQueue.h"
#include "shared/notices/NoticeScreens.h"

namespace layer {
namespace {

class Panel final : public PanelScript {
  void enable() override { showNext(); }
  void disable() override { cancel("next"); }

  void showNext() {
    auto text = middleTexts.take();
    if (!text) return Hide();
    child("Text").setText(*text);
    after(1.5, &Panel::showNext, "next");
  }
};

}  // namespace

SCREEN(CommonNotice::MiddleTextPanel, Panel)

}  // namespace layer
