/*
 * Builds the strip of tabs and shows the chosen tab's screen beside it. Enabling the panel asks
 * for the dungeons; the event that they have changed rebuilds the strip, and turning a tab on
 * leads to showTab(). That records the choice, hides the other tabs' screens and opens the tab's
 * own. shown_ and count_ tell later events what is on display, with 0 in shown_ for no tab.
 */
#include "core/elsewhere.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "screens/tabs.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManagerPrivate.h"
#include "shared/dungeons/sweepTicket.h"
#include "shared/notices/say.h"
#include "shared/screens/CurrencyBarGroup.h"
#include "shared/screens/SharedScreens.h"
#include "shared/screens/TabStrip.h"
#include "shared/start/TimeManager.h"

namespace layer {

using namespace DungeonHubManager;
using ScriptCallHost::phrase;

namespace {

// The frame of the hub with its tabs. The screen of the chosen tab shows beside them.
class HubPanel final : public PanelScript, public VisitListener {
  Controls controls() override {
    return {
        {"Title",
         says([] { return phrase(shownGroup() == weekdays ? "Fuben_BaseDesc11" : "Fuben_BaseDesc1"); })},
        {"Btn_Rule", press([] { CommonNotice::showHelp(rules()); })},
        {"Btn_Quit", quits(quit)},
    };
  }
  void awake() override { TimeManager::atMidnight("AcquireMainPanel", askForDungeons); }
  void enable() override {
    on(DungeonHubManager::dungeonsChanged, &HubPanel::buildTabs);
    on(redPoints, [this] { tabs_.checkRed(); });
    on(DungeonHubManager::tabsPressableChanged, &HubPanel::updateTabsPressable);
    // A changed switch rebuilds the strip only if the number of tabs differs, so that other
    // switches don't disturb the open tab.
    on(ServerSwitchManager::changed, [this] {
      if (shown_ && shownTabs().size() != count_) buildTabs();
    });
    askForDungeons();
  }
  void gone() override { closeTabs(); }
  WayBack wayBack() override { return keeping(wayToHub()); }  // comes back to the tab that shows now
  static std::string_view rules() {
    switch (chosenTab()) {
      case boneYardTrial: return "WalkDemon_Desc1";
      case demonSquare: return "DemonSquare_Desc16";
      default: return "Chongwu_NewDesc8";
    }
  }
  // leaveEndedRun() acts only while the player still stands on the map of a run that is over, so
  // quitting the hub anywhere else just leads back.
  static void quit() {
    closeHub();
    leadBack();
    leaveEndedRun();
  }

  void buildTabs() {
    const auto tabs = shownTabs();
    if (tabs.empty()) {
      say("Fuben_BaseDesc12");
      return quit();
    }
    tabs_.clear();
    int64_t first = 1;
    for (const auto& tab : tabs) {
      auto turned = [this, id = tab->id](bool on) {
        if (on) showTab(id);
      };
      tabs_.addTab(
          {.name = tab->tabName(), .turned = turned, .redPoint = [id = tab->id] { return isTabRed(id); }});
      // Positions count from 1: the third tab lies 2 after the beginning, which gives 3. It stays
      // 1 if the chosen tab isn't among those shown.
      if (tab->id == chosenTab()) first = &tab - tabs.begin() + 1;
    }
    // Set before updateTabsPressable(), which goes through the tabs up to this number.
    count_ = tabs.size();
    redraw();
    updateTabsPressable();
    tabs_.switchTo(first);
  }
  void updateTabsPressable() {
    for (int64_t number = 1; number <= count_; ++number) tabs_.nodeOf(number).setPressable(canSwitchTabs());
  }

  void showTab(int64_t id) {
    auto chosen = tab(id);
    const bool opensAgain = id == secret || id == seaOfAbyss;
    // Turning on the tab that shows already does nothing, except for the secret and abyss tabs,
    // which open again.
    if (!chosen || chosen->isLocked() || (id == shown_ && !opensAgain)) return;
    for (const HubTab* other : HubTab::all())
      if (other->entry.id != id && !other->entry.screen.empty())
        ScriptCallHost::TryHideUIScene(other->entry.screen);
    chooseTab(id);
    shown_ = id;
    auto ticket = id == secret || id == boneYardTrial ? sweepTicket(chosenDungeon(id)) : std::nullopt;
    if (ticket) bar_.showItem(ticket->item);
    else bar_.hideItem();
    const auto screen = chosen->screen.empty() ? DungeonHubTabPanel.name : chosen->screen;
    tabs::setHost(screen, DungeonHubPanel.name);  // some open later, once the server answers
    if (isResources(id)) return DungeonHubTabPanel.Open({id});
    DungeonHubTabPanel.Hide();
    // The refusal may arrive after the player has gone to another tab, so it counts only if this
    // one still shows. Without the reset to 0, showTab() would take the next press for a repeat
    // and ignore it.
    auto refused = [this, id] {  // it can be pressed again
      if (shown_ != id) return;
      shown_ = 0;
      tabs_.turnAllOff();
    };
    message::followPress([&] { openScreen(*chosen); }, {.otherwise = whileHere(refused)});
  }

  int64_t shown_ = 0, count_ = 0;
  TabStrip tabs_{*this, "Tabs"};
  CurrencyBarGroup bar_{*this, "ComUI_currencyBarGroup"};
};

}  // namespace

SCREEN(DungeonHubPanel, HubPanel)

}  // namespace layer
