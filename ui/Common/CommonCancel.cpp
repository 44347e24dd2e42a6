/*
 * Shows a text with one button. The flag given to Show decides whether a press asks to enter a map
 * and leaves the screen open, or simply closes it.
 */
#include "ui/Common/CommonCancel.h"

#include "CommonClass/PanelScript.h"
#include "manager/FBManager.h"

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Text", says([this] { return text_; })},
        {"Btn_Sure", press(&Panel::Press)},
        {"Btn_Sure/Text", label("SURE")},
    };
  }
  void Press() {
    if (leavesMap_) FBManager::U2GS_RequestEnterMap();  // the screen goes with the map
    else Close();
  }

  std::string text_;
  bool leavesMap_ = false;

 public:
  void Show(const std::string& text, bool leavesMap) {
    text_ = text;
    leavesMap_ = leavesMap;
  }
};

}  // namespace

SCREEN(CommonCancel::screen, Panel)
