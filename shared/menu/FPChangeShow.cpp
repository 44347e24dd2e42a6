/*
 * Shows the new battle value and its gain, such as "+30" for 100 to 130, and hides by itself.
 */
#include "shared/player/PlayerInfo/FPChangeShow.h"
#include "core/str.h"
#include "screens/PanelScript.h"

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"BattleValue", says([this] { return values_.now; })},
        {"Gain", says([this] { return str("+", values_.now - values_.before); })},
    };
  }

  PlayerInfo::BattleValues values_;

 public:
  void Show(const PlayerInfo::BattleValues& values) {
    values_ = values;
    // Without this the timer of an earlier Show() would hide the newer values too soon.
    cancel("hide");
    after(2, &Panel::Hide, "hide");
  }
};

}  // namespace

SCREEN(PlayerInfo::FPChangeShow, Panel)
