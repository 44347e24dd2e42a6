/*
 * Shows one tab for each kind of hunt and switches between the pages behind them. Show keeps the
 * request in hub_ and switches the tab. The page behind that tab then takes the requested map and
 * boss, once. Most kinds share maps_, while the others have a page of their own, which may be
 * null, and then the tab stays hidden.
 */
#include "features/bosses/MapsPage.h"
#include "features/bosses/TheOmenManager/mine.h"
#include "host/Texts.h"
#include "screens/CurrencyBarGroup.h"
#include "screens/PanelScript.h"
#include "screens/TogToggleGroup.h"

using namespace TheOmenManager;
using ScriptCallHost::String;

namespace {

// The hub: a tab for each kind of hunt that is open.
class HubPanel final : public PanelScript {
  static constexpr int64_t kinds[] = {Translate, VIP, Exorcism, Person, GoldHouse, WorldBoss, ElementTrial};

  Controls controls() override {
    return {
        {"Title", label("TheOmenMainPanel_Title")},
        {"Btn_Quit", press(&HubPanel::Back)},
    };
  }
  void awake() override {
    for (int64_t kind : kinds)
      tabs_.AddToggle(
          {.name = String(str("TheOmenMainPanel_Kind", kind)),
           .func = [this, kind](bool on) { turned(kind, on); },
           .shows = [this, kind] { return isOpen(kind) && pageOf(kind); },
           .redPoint = [kind] { return isRed(kind) || (kind == ElementTrial && CheckReadPoint()); }});
  }
  void enable() override {
    on(changed, [this] { tabs_.CheckRedPoint(); });
    send(msg::U2GS_getDemonsRedPoint{});
  }
  void secondUpdate() override { redraw(); }  // bosses come back

  HubPage* pageOf(int64_t kind) {
    switch (kind) {
      case Person: return person_.get();
      case WorldBoss: return worldBoss_.get();
      case ElementTrial: return trial_.get();
      default: return &maps_;
    }
  }
  void turned(int64_t kind, bool on) {
    HubPage* page = pageOf(kind);
    if (!page) return;
    if (!on) {
      // Tabs that share a page must not hide it from each other. If VIP is turned on before
      // Translate is turned off, kind_ is already VIP and the page stays. If Translate goes off
      // first, the page is hidden and VIP shows it again.
      if (kind == kind_ || page != pageOf(kind_)) page->turn(false);
      return;
    }
    kind_ = kind;
    if (page == &maps_) maps_.turnTo(kind);
    page->turn(true);
    // The exchange clears the request, so the map and boss are used once.
    if (kind == hub_.kind) page->focus(std::exchange(hub_.mapId, 0), std::exchange(hub_.bossId, 0));
    else if (page != &maps_ && !contains(seen_, kind)) page->focus(0, 0);
    hub_.kind = 0;  // from now on the player chooses
    seen_.push_back(kind);
    looked(kind);
  }
  WayBack wayBack() override {
    return TheOmenMainPanel.around({kind_, pageOf(kind_) == &maps_ ? maps_.map() : 0});
  }

  Hub hub_;  // as it was opened
  int64_t kind_ = 0;
  List<int64_t> seen_;
  TogToggleGroup tabs_{*this, "Tabs"};
  CurrencyBarGroup bar_{
      *this, "ComUI_currencyBarGroup", [this] { wayBack().leave(); }, [this] { return wayBack().back; }};
  MapsPage maps_{*this, "Maps"};
  std::unique_ptr<HubPage> person_ = personPage(*this), worldBoss_ = worldBossPage(*this),
                           trial_ = elementTrialPage(*this);

 public:
  void Show(const Hub& hub) {
    comesBackTo(hub.back);
    hub_ = hub;
    if (!hub_.kind) hub_.kind = Translate;
    const auto tab = std::ranges::find(kinds, hub_.kind);
    // Tabs count from 1 in the order of `kinds`: Translate is 1 and VIP is 2. A kind without a tab
    // here opens the first one.
    tabs_.SwitchToggle(tab == std::end(kinds) ? 1 : tab - kinds + 1);
  }
};

}  // namespace

SCREEN(TheOmenMainPanel, HubPanel)
