#include "features/bosses/BossHuntManagerPrivate.h"
#include "features/bosses/MapsPage.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/activities/PromotionTag.h"
#include "shared/screens/CurrencyBarGroup.h"
#include "shared/screens/TabStrip.h"
#include "shared/start/TimeManager.h"

namespace layer {

using namespace BossHuntManager;
using ScriptCallHost::phrase;

namespace {

// The hub: a tab for each kind of hunt that is open.
class MainPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("TheOmenMainPanel_Title")},
        {"Btn_Quit", press(&MainPanel::Back)},
    };
  }
  void awake() override {
    for (int64_t kind : hubKinds)
      tabs_.addTab(
          {.name = phrase(str("TheOmenMainPanel_Kind", kind)),
           .turned = [this, kind](bool on) { turnPage(kind, on); },
           .shows = [kind] { return isOpen(kind); },
           .redPoint = [kind] { return isRed(kind) || (kind == ElementTrial && isTrialRed()); }});
  }
  void enable() override {
    on(changed, [this] {
      markSeen(kind_);
      tabs_.checkRed();
    });
    on(rewardsUsedUp, [this] { buyRewards(wayBack()); });
    send(msg::U2GS_getDemonsRedPoint{});
    const WayBack around = wayBack();
    PromotionCenterManager::showTag(
        child("PromotionTag"), PromotionCenterManager::bossHunt, around.leave, around.back);
    // The page asks anew for the day's rewards.
    TimeManager::askEachDay("TheOmenMainPanel", whileHere([this] {
                              pageOf(kind_).turnOn(false);
                              pageOf(kind_).turnOn(true);
                            }));
  }

  HubPage& pageOf(int64_t kind) {
    switch (kind) {
      case PersonalBossMaps: return *person_;
      case WorldBoss: return *worldBoss_;
      case ElementTrial: return *trial_;
      default: return maps_;
    }
  }
  void turnPage(int64_t kind, bool on) {
    HubPage& page = pageOf(kind);
    if (!on) {  // several tabs share a page: it stays if the next tab, which may show already, needs it
      if (kind == kind_ || &page != &pageOf(kind_)) page.turnOn(false);
      return;
    }
    kind_ = kind;
    if (&page == &maps_) maps_.turnTo(kind);
    page.turnOn(true);
    if (kind == visit_.kind) page.focus({visit_.mapId, visit_.bossId});
    else if (!page.chosen().mapId) page.focus({});
    visit_.kind = 0;  // from now on the player chooses
    markSeen(kind);
  }

  BossHuntVisit visit_;  // how the screen was opened; kind 0 once that tab has shown
  int64_t kind_ = 0;
  TabStrip tabs_{*this, "Tabs"};
  CurrencyBarGroup bar_{*this, "ComUI_currencyBarGroup"};
  MapsPage maps_{*this, "Maps"};
  std::unique_ptr<HubPage> person_ = personPage(*this), worldBoss_ = worldBossPage(*this),
                           trial_ = elementTrialPage(*this);

 public:
  void Show(const BossHuntVisit& visit) {
    comesBackTo(visit.back);
    visit_ = visit;
    if (!visit_.kind) visit_.kind = DemonMaps;
    const auto tab = std::ranges::find(hubKinds, visit_.kind);
    tabs_.switchTo(tab == std::end(hubKinds) ? 1 : tab - hubKinds + 1);
  }
};

}  // namespace

SCREEN(BossHuntMainPanel, MainPanel)

}  // namespace layer
