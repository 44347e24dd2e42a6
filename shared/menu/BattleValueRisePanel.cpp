#include "shared/player/PlayerInfo/BattleValueRisePanel.h"
#include "core/str.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"

namespace layer {
namespace {

class Panel final : public PanelScript, public VisitListener {
  Controls controls() override {
    return {
        {"BattleValue", says([this] { return values_.now; })},
        {"Gain", says([this] { return str("+", values_.now - values_.before); })},
    };
  }

  void gone() override { values_ = {}; }  // not in disable(): a dialogue may hide it for a while

  PlayerInfo::BattleValues values_;

 public:
  void Show(const PlayerInfo::BattleValues& values) {  // adds up the gains that come while it shows
    values_ = {values_.now == values.before && values_.now ? values_.before : values.before, values.now};
    cancel("hide");
    after(2, &Panel::Hide, "hide");
  }
};

}  // namespace

SCREEN(PlayerInfo::BattleValueRisePanel, Panel)

}  // namespace layer
