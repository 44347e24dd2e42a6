#include "ui/Common/ConfirmDialog.h"
#include "ui/Common/NoticeScreens.h"

namespace {
class Panel final : public ConfirmDialog {
  void End() override { Hide(); }  // it is needed again soon
};
}  // namespace

SCREEN(CommonNotice::NewConfirm, Panel)
