/*
 * Compares the player's battle value with what a place needs, and shows both on a screen if a
 * warning is due. warn() either runs `go` at once or opens the panel, which keeps the Warning and
 * runs its callbacks from the buttons. Show() is the entry by name for the same path.
 */
#include "shared/notices/BattleValueNotice.h"

#include "host/Setup.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/guides/GuideManager.h"

namespace layer {
namespace {

class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"panel/bttletText", says([this] { return warning_.battleValue; })},
        {"panel/NeedBttletText", says([this] { return warning_.needBattleValue; })},
        {"panel/button_3/Text", label("BattleValueNotice_Stronger")},
        {"panel/button_3", press([this] { warning_.growStronger(); })},
        {"panel/button_4/Text", label("AutoExport1284")},
        {"panel/button_4", press([this] {
           Close();
           warning_.go();
         })},
        {"panel/CloseButton", press(&Panel::Close)},
    };
  }

  BattleValueNotice::Warning warning_;

 public:
  void Show(const BattleValueNotice::Warning& warning) { warning_ = warning; }
};

}  // namespace

SCREEN(BattleValueNotice::BattleValueWarningPanel, Panel)

namespace BattleValueNotice {

void warn(const Warning& warning) {
  constexpr int64_t warnings = 68;
  // showLocked() is asked first: if it is true, the values aren't compared at all.
  if (GuideManager::showLocked(warnings) || !guarded([&] {
        return needsWarning(warning.battleValue, warning.needBattleValue, warning.suppression);
      }))
    return warning.go();
  BattleValueWarningPanel.openAnother("UI/Prefabs/Common/BattleValueNotice", warning);
}

void Show(
    int64_t suppression, int64_t battleValue, int64_t needBattleValue, const Value& /*unused*/, Callback<> go,
    Callback<> growStronger) {
  // The suppression comes first in the arguments but last in Warning.
  warn({battleValue, needBattleValue, go, growStronger, suppression});
}

// The player is warned where a place needs their battle value and a margin on top of it: a share of the
// value, which shrinks as that grows, and `extra` at least.
bool needsWarning(int64_t battleValue, int64_t needBattleValue, int64_t suppression) {
  const auto& row = ScriptCallHost::GetGlobalSetupTextParam2("BattlePointWaringTime")[suppression];
  auto [share, lessens, from, every, extra] =
      std::tuple<double, double, double, double, double>(row[0], row[1], row[2], row[3], row[4]);
  double value = double(battleValue);
  // Take a row of 2000, 100, 10000, 5000, 500. A value of 12500 lies half a step past `from`, so
  // the share is 1950, or 19.5%. From 15000 on it stays at 1900.
  double percent = std::max(share - lessens * (value - from) / every, share - lessens);  // in 1/10000
  // In that example 12500 grows to 14937.5, more than 12500 + 500, so a need of 14938 warns and
  // 14937 doesn't. An exact match warns too.
  return std::max(value * (1 + percent / 10000), value + extra) <= double(needBattleValue);
}

}  // namespace BattleValueNotice

MODULE("ui/Common/BattleValueNotice", BattleValueNotice, Show, knownAs("isWaring", needsWarning))

}  // namespace layer
