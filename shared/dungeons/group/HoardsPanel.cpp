/*
 * Each time the frame is enabled it asks which hoard is open and fills its cleared tab strip with
 * a single tab for it, whose screen shows within the frame. After that, news of changed runs only
 * checks the tab's red dot again.
 */
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "screens/tabs.h"
#include "shared/dungeons/group/HoardManager.h"
#include "shared/screens/CurrencyBarGroup.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace HoardManager;

namespace {

// The frame around the screen of the treasure dungeon that is open today.
class FramePanel final : public PanelScript, public VisitListener {
  Controls controls() override {
    return {{"Text_Title", label("DemonSquare_Desc76")}, {"Btn_Close", press(&FramePanel::Back)}};
  }
  void enable() override {
    on(runsChanged, [this] { tabs_.checkRed(); });
    // The panel can be enabled more than once, so the tab of the last visit has to go before a new
    // one is added. If no hoard is open, the strip stays empty.
    tabs_.clear();
    const int64_t open = whichIsOpen();
    if (open == none) return;
    tabs_.addTab(
        {.name = ScriptCallHost::phrase(open == dwarf ? "AiRenDesc20" : "JingLingDesc01"),
         .turned = tabs::opensOrHides(open == dwarf ? DwarfHoardPanel : ElfHoardPanel, HoardsPanel.name),
         .redPoint = [open] { return hoardOf(open).runs.today.left() > 0; }});
    tabs_.switchTo(1);
  }
  void gone() override { closeHoards(); }

  TabStrip tabs_{*this, "Tabs"};
  CurrencyBarGroup bar_{*this, "ComUI_currencyBarGroup"};
};

}  // namespace

SCREEN(HoardManager::HoardsPanel, FramePanel)

}  // namespace layer
