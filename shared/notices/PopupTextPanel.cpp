#include "core/ModuleState.h"
#include "screens/PanelScript.h"
#include "shared/notices/NoticeQueue.h"
#include "shared/notices/NoticeScreens.h"

namespace layer {
namespace {

ModuleState<int64_t> textCount;

// One text; it lies below those that came before.
class Panel final : public PanelScript {
  Controls controls() override { return {{"Panel", press(&Panel::Close)}}; }
  bool onEscKeyDown() override {
    Close();
    return true;
  }
  void awake() override { scene().moveBack(); }
  void start() override {
    auto text = popupTexts.take();
    constexpr int64_t most = 50;  // nobody reads what a server sends beyond that
    if (!text || text->empty() || *textCount >= most) return Close();
    ++*textCount;
    counted_ = true;
    child("Panel/Text").setText(*text);
  }
  void destroy() override {
    if (counted_) --*textCount;
  }

  bool counted_ = false;
};

}  // namespace

SCREEN(CommonNotice::PopupTextPanel, Panel)

}  // namespace layer
