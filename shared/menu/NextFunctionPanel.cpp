/*
 * Shows what the player unlocks next: its picture, its name, what it still waits for and, where
 * there is one, a number of servers. The panel keeps no state of its own, as the controls ask
 * nextNotice() for the current answer. A functionId of 0 means that nothing is left to come, and
 * the node None then stands in for Function.
 */
#include "core/timer.h"
#include "host/Texts.h"
#include "schema/GuideManager.h"
#include "screens/PanelScript.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/NextFunctionManager.h"

namespace layer {

using namespace NextFunctionManager;
using ScriptCallHost::phrase;

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"None", label("MainMenu_NothingNext"), showsWhile([] { return nextNotice().functionId == 0; })},
        {"Function", showsWhile([] { return nextNotice().functionId != 0; })},
        {"Function/Icon", sprite([] { return function().photo; })},
        {"Function/Name", says([] { return function().Name; })},
        {"Function/When", live(says(when))},
        {"Function/Servers", showsWhile([] { return servers() != 0; }),
         says([] { return phrase("MainMenu_NextServers", servers()); })},
    };
  }

  void enable() override { redrawsOn(GuideManager::opened); }  // then another function is the next

  // The row is dereferenced unchecked, so functionId has to be one that OpenactionData holds.
  static const OpenactionRow& function() { return *OpenactionData.Get(nextNotice().functionId); }
  static int64_t servers() { return neededMergeStage(nextNotice().functionId); }
  static std::string when() {
    const Notice next = nextNotice();
    if (next.awaits == day) {
      // needed counts days here. With needed = 3 and 200000 seconds since the opening, 259200 -
      // 200000 leaves 59200 seconds to show.
      const std::string left = timeLeftText(double(next.needed) * 86400 - timer::secondsSinceOpening());
      return left.empty() ? "" : phrase("MainMenu_NextDay", left);
    }
    return phrase(next.awaits == worldLevel ? "MainMenu_NextWorldLevel" : "MainMenu_NextLevel", next.needed);
  }

 public:
  void Show(const Callback<>& closed) { comesBackTo(closed); }
};

}  // namespace

SCREEN(NextFunctionPanel, Panel)

}  // namespace layer
