/*
 * Shows the hub's tabs and opens the page of the one that is chosen. Enabling the panel asks the
 * server for the dungeons, and the news of them builds the tabs, so nothing is built before an
 * answer or another change arrives. choose() then hides the pages of the other tabs, records the
 * current tab and opens its page. The tab shown last is remembered, so that building the tabs
 * again doesn't open its page twice.
 */
#include "core/elsewhere.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/Visited.h"
#include "screens/tabs.h"
#include "shared/activities/BenefitManager.h"
#include "shared/bag/ItemBagBaseClass/ItemBagBaseClass.h"
#include "shared/dungeons/hub/AcquireManager/AcquireManagerPrivate.h"
#include "shared/dungeons/sweepTicket.h"
#include "shared/notices/say.h"
#include "shared/screens/CurrencyBarGroup.h"
#include "shared/screens/SharedScreens.h"
#include "shared/screens/TogToggleGroup.h"
#include "shared/start/TimeManager.h"

namespace layer {

using namespace AcquireManager;
using ScriptCallHost::phrase;

namespace {

// The frame of the hub: its tabs, beside which their own screens show.
class HubPanel final : public PanelScript, public Visited {
  Controls controls() override {
    return {
        {"Title",
         says([] { return phrase(GetCopyType() == weekdays ? "Fuben_BaseDesc11" : "Fuben_BaseDesc1"); })},
        {"Btn_Rule", press([] { CommonNotice::ShowHelp(rules()); })},
        {"Btn_Quit", quits(quit)},
    };
  }
  void awake() override { TimeManager::atMidnight("AcquireMainPanel", SendAcquireInfoMsg); }
  void enable() override {
    on(AcquireManager::dungeonsChanged, &HubPanel::build);
    on(redPoints, [this] { tabs_.CheckRedPoint(); });
    on(AcquireManager::togglesFreed, &HubPanel::allow);
    // Benefits can add or remove tabs. The tabs are built again only if their number has changed,
    // and not before a first tab has been shown.
    on(BenefitManager::changed, [this] {
      if (shown_ && GetPanelList().size() != count_) build();
    });
    SendAcquireInfoMsg();
  }
  void gone() override { closeTabs(); }                  // its tabs go with it
  WayBack wayBack() override { return keeping(way()); }  // to the tab that shows now
  static std::string_view rules() {
    switch (GetCurrIndex()) {
      case demonicHunting: return "WalkDemon_Desc1";
      case demonSquare: return "DemonSquare_Desc16";
      default: return "Chongwu_NewDesc8";
    }
  }
  static void quit() {
    CloseAcquirePanel();
    RunCallBack();
    leaveEndedRun();
  }

  void build() {
    const auto tabs = GetPanelList();
    if (tabs.empty()) {
      say("Fuben_BaseDesc12");
      return quit();
    }
    tabs_.Clear();
    // Toggles count from 1. If the current tab is third in the list, this becomes 3; if it isn't
    // in the list, the first tab is taken.
    int64_t first = 1;
    for (const auto& tab : tabs) {
      auto turned = [this, id = tab->id](bool on) {
        if (on) choose(id);
      };
      tabs_.AddToggle(
          {.name = tab->tabName(), .func = turned, .redPoint = [id = tab->id] { return showPoint(id); }});
      if (tab->id == GetCurrIndex()) first = &tab - tabs.begin() + 1;
    }
    // Set before allow(), which goes through the toggles from 1 up to this number.
    count_ = tabs.size();
    redraw();
    allow();
    tabs_.SwitchToggle(first);
  }
  void allow() {
    for (int64_t number = 1; number <= count_; ++number) tabs_.GetToggle(number).setPressable(toggleAble());
  }

  void choose(int64_t id) {
    auto chosen = tab(id);
    const bool opensAgain = id == secret || id == seaOfAbyss;
    // A repeated choice of the tab that already shows is dropped, except for the two whose screens
    // are opened anew each time.
    if (!chosen || chosen->isLock() || (id == shown_ && !opensAgain)) return;
    for (const HubTab* other : HubTab::all())
      if (other->entry.id != id && !other->entry.screen.empty())
        ScriptCallHost::TryHideUIScene(other->entry.screen);
    SetCurrIndex(id);
    shown_ = id;
    // Only these two tabs show a sweep ticket in the currency bar. It depends on the chosen
    // dungeon, and the bar's item is hidden if there is none.
    auto ticket = id == secret || id == demonicHunting ? sweepTicket(chosenDungeon(id)) : std::nullopt;
    if (ticket) bar_.ShowItem(ticket->item);
    else bar_.HideItem();
    const auto screen = chosen->screen.empty() ? AcquireBranchPanel.name : chosen->screen;
    tabs::isTabOf(screen, AcquireMainPanel.name);  // some show later
    // The resource tabs share one page, which is told the tab to show. The other tabs hide that
    // page and open a screen of their own.
    if (isResources(id)) return AcquireBranchPanel.Open({id});
    AcquireBranchPanel.Hide();
    // If the player has moved on to another tab by then, the refusal no longer matters. Otherwise
    // shown_ goes back to 0, or choose() would take the next press for a repeat and drop it.
    auto refused = [this, id] {  // it can be pressed again
      if (shown_ != id) return;
      shown_ = 0;
      tabs_.SetAllToggleOff();
    };
    message::followPress([&] { openScreen(*chosen); }, {.otherwise = whileHere(refused)});
  }

  int64_t shown_ = 0, count_ = 0;
  TogToggleGroup tabs_{*this, "Tabs"};
  CurrencyBarGroup bar_{*this, "ComUI_currencyBarGroup"};
};

}  // namespace

SCREEN(AcquireMainPanel, HubPanel)

}  // namespace layer
