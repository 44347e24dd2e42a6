#include "CommonClass/PanelScript.h"
#include "ui/Common/NoticeQueue.h"
#include "ui/Common/NoticeScreens.h"

namespace {

// One text; it lies below those that came before.
class Panel final : public PanelScript {
  Controls controls() override { return {{"Panel", press(&Panel::Close)}}; }
  void awake() override { scene().moveBack(); }
  void start() override {
    auto text = PopupNoticeData.take();
    if (!text || text->empty()) return Close();
    child("Panel/Text").setText(*text);
  }
};

}  // namespace

SCREEN(CommonNotice::PopupUI, Panel)
