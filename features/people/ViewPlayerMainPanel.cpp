#include "features/people/ViewPlayerManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "screens/tabs.h"
#include "shared/screens/CurrencyBarGroup.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace ViewPlayerManager;

namespace {

// The frame with the title and the quit button; ViewPlayerAttributesPanel shows the other player in it.
class Panel final : public PanelScript, public VisitListener {
  Controls controls() override { return {{"Title", label("ViewPlayer1")}, {"Btn_Quit", quits(quitView)}}; }
  void awake() override {
    tabs_.addTab(
        {.name = ScriptCallHost::phrase("ViewPlayer1"),
         .turned = tabs::opensOrHides(ViewPlayerAttributesPanel, ViewPlayerMainPanel.name)});
  }
  void enable() override {
    if (!tabs_.currentTab()) tabs_.switchTo(1);
  }
  void gone() override { closeView(); }

  TabStrip tabs_{*this, "Tabs"};
  CurrencyBarGroup bar_{*this, "ComUI_currencyBarGroup"};
};

}  // namespace

SCREEN(ViewPlayerMainPanel, Panel)

}  // namespace layer
