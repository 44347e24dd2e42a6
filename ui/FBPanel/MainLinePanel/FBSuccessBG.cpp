/*
 * Shows the won title and, when Show was given at least one star, the stars out of three, such as
 * 2/3.
 */
#include "CommonClass/PanelScript.h"
#include "core/str.h"
#include "manager/FBInfo.h"

namespace {

class SuccessBack final : public PanelScript {
  Controls controls() override {
    return {{"Title", label("SettlePanel_Won")},
            {"Stars", showsWhile([this] { return stars_ > 0; }), says([this] { return str(stars_, "/3"); })}};
  }

  int64_t stars_ = 0;

 public:
  void Show(int64_t stars) { stars_ = stars; }
};

}  // namespace

SCREEN(FBInfo::FBSuccessBG, SuccessBack)
