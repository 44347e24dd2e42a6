/*
 * Shows the rules handed to Show in a scroll view; it keeps its own copy of the text.
 */
#include "CommonClass/PanelScript.h"
#include "manager/CommonUI/Screens.h"

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {{"Btn_Quit", press(&Panel::Close)}, {"Scroll View/Text", saysInLine([this] { return rules_; })}};
  }
  std::string rules_;

 public:
  void Show(const std::string& rules) { rules_ = rules; }
};

}  // namespace

SCREEN(CommonUI::CreateRulePanel, Panel)
