/*
 * Shows a text with one button, and lets that button and the Esc key do the same: agree() asks to
 * enter a map or just closes the screen, depending on what Show() was told.
 */
#include "shared/notices/CommonCancel.h"

#include "screens/Asks.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"

namespace layer {
namespace {

class Panel final : public PanelScript, public Asks {
  Controls controls() override {
    return {
        {"Text", says([this] { return told_.text; })},
        {"Btn_Sure", press(&Panel::agree)},
        {"Btn_Sure/Text", label("SURE")},
    };
  }
  // With leavesMap set, Esc leads out of the map too, instead of only closing the text.
  bool onEscKeyDown() override {
    agree();
    return true;
  }
  void agree() {
    if (told_.leavesMap) DungeonManager::U2GS_RequestEnterMap();  // the screen goes with the map
    else Close();
  }

  CommonCancel::Told told_;

 public:
  void Show(const CommonCancel::Told& told) { told_ = told; }
};

}  // namespace

SCREEN(CommonCancel::screen, Panel)
MODULE("ui/Common/CommonCancel", CommonCancel, noticeDialog)

}  // namespace layer
