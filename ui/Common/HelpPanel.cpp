/*
 * Shows a title and a longer text, both kept from the last Show. The quit button hides the screen
 * rather than closing it.
 */
#include "CommonClass/PanelScript.h"
#include "ui/Common/SharedScreens.h"

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Hide)},
        {"Title", says([this] { return title_; })},
        {"Scroll View/Text", says([this] { return text_; })},
    };
  }

  std::string title_, text_;

 public:
  void Show(const std::string& title, const std::string& text) {
    title_ = title;
    text_ = text;
  }
};

}  // namespace

SCREEN(CommonNotice::HelpPanel, Panel)
