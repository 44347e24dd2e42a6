/*
 * Draws the title, help, quit button and tab strip around two daily screens. The number of the
 * shown tab lives in DailyScreenManager, and title, help and strip all read it there, so it must
 * be stored before anything is redrawn.
 */
#include "features/daily/DailyScreenManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/tabs.h"
#include "shared/screens/CommonUI/CurrencyBars.h"
#include "shared/screens/SharedScreens.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace DailyScreenManager;
using ScriptCallHost::phrase;

namespace {

// The frame around the daily screens.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", says([] { return phrase(tab(shownTab()).name); })},
        {"Btn_Help", press([] { CommonNotice::showHelp(tab(shownTab()).help); }),
         showsWhile([] { return !tab(shownTab()).help.empty(); })},
        {"Btn_Quit", quits(DailyScreenManager::goBack)},
        {"ComUI_currencyBar", CommonUI::topCoinBar([this] { return wayBack(); })},
    };
  }
  void awake() override {
    for (int64_t number : {DailyTask, RetrieveResources}) {
      tabs::setHost(tab(number).screen, DailyMainPanel.name);
      tabs_.addTab(
          {.name = phrase(tab(number).name),
           .turned = [=, this](bool on) { turn(number, on); },
           .shows = [number] { return tab(number).isOpen(); },
           .redPoint = tab(number).redPoint});
    }
  }
  // The manager already holds the tab at this point: openScreen sets it before it opens the frame.
  void enable() override { tabs_.switchTo(shownTab()); }

  // The tab turned off only closes its screen. The one turned on stores its number before
  // redraw(), or title and help would still be those of the old tab.
  void turn(int64_t number, bool on) {
    if (!on) return tab(number).close();
    setShownTab(number);
    tab(number).open();
    redraw();
  }

  TabStrip tabs_{*this, "Tabs"};
};

}  // namespace

SCREEN(DailyMainPanel, Panel)

}  // namespace layer
