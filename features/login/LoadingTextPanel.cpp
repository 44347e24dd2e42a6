/*
 * Shows a single line of text: Show stores it, and the control reads it back from text_ through a
 * callback.
 */
#include "screens/PanelScript.h"
#include "shared/screens/CommonUI/Screens.h"

namespace layer {
namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {{"Text", says([this] { return text_; })}};
  }
  std::string text_;

 public:
  void Show(const std::string& text) { text_ = text; }
};

}  // namespace

SCREEN(CommonUI::LoadingTextPanel, Panel)

}  // namespace layer
