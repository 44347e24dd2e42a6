/*
 * Shows a text with one button. Show() keeps the content, and agree() decides by leavesMap whether
 * to call DungeonManager::enterOrLeaveMap() or just close the screen.
 */
#include "shared/notices/OneButtonNotice.h"

#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"

namespace layer {
namespace {

class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Text", says([this] { return content_.text; })},
        {"Btn_Sure", press(&Panel::agree)},
        {"Btn_Sure/Text", label("SURE")},
    };
  }
  // Escape does what the button does; merely closing would let the player skip leaving the map.
  bool onEscKeyDown() override {
    agree();
    return true;
  }
  void agree() {
    if (content_.leavesMap) DungeonManager::enterOrLeaveMap();  // the screen goes with the map
    else Close();
  }

  OneButtonNotice::NoticeContent content_;

 public:
  void Show(const OneButtonNotice::NoticeContent& content) { content_ = content; }
};

}  // namespace

SCREEN(OneButtonNotice::OneButtonNoticePanel, Panel)
namespace CommonCancel = OneButtonNotice;  // its name outside the layer
// Registers noticeDialog() alone, so a notice opened through this module has leavesMap false and
// just closes.
MODULE("ui/Common/CommonCancel", CommonCancel, noticeDialog)

}  // namespace layer
