/*
 * Shows a title and a long text of rules that Show() has copied in; both controls read that copy
 * when they are drawn, and the quit button hides the panel.
 */
#include "screens/PanelScript.h"
#include "shared/screens/SharedScreens.h"

namespace layer {
namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Hide)},
        {"Title", says([this] { return rules_.title; })},
        {"Scroll View/Text", says([this] { return rules_.text; })},
    };
  }

  CommonNotice::HelpText rules_;

 public:
  void Show(const CommonNotice::HelpText& rules) { rules_ = rules; }
};

}  // namespace

SCREEN(CommonNotice::HelpPanel, Panel)

}  // namespace layer
