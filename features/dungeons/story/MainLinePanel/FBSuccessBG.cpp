/*
 * Shows the title of a win and its stars out of three, such as 2/3; with 0 stars that text stays
 * hidden.
 */
#include "core/str.h"
#include "features/dungeons/FBInfo.h"
#include "screens/PanelScript.h"

namespace {

class SuccessBack final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("SettlePanel_Won")},
        {"Stars", showsWhile([this] { return stars_ > 0; }), says([this] { return str(stars_, "/3"); })}};
  }

  int64_t stars_ = 0;

 public:
  void Show(int64_t stars) { stars_ = stars; }
};

}  // namespace

SCREEN(FBInfo::FBSuccessBG, SuccessBack)
