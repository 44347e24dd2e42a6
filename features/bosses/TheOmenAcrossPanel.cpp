/*
 * Opens the maps across servers under two tabs of the world server's screen, using one MapsPage
 * for both. The tabs call show, which opens AcrossPanel with its kind, and Show then turns the
 * page to that kind. The way back leads to the world server's screen, with the current tab and
 * map.
 */
#include "features/bosses/MapsPage.h"
#include "screens/PanelScript.h"
#include "shared/activities/WorldServer.h"

using namespace TheOmenManager;

namespace {

constexpr Screen<Hub> AcrossPanel{
    .path = "ui/TheOmenPanel/TheOmenAcrossPanel", .chain = UISceneChainDef::TripleHeavenChain, .layer = 1};

// The maps that players of several servers hunt on, as tabs of the world server's screen.
class Panel final : public PanelScript {
  void awake() override { maps_.turn(true); }
  void secondUpdate() override { redraw(); }
  WayBack wayBack() override { return WorldServerManager::panel.around(tab_, maps_.map()); }

  int64_t tab_ = 0;
  MapsPage maps_{*this, "Maps"};

 public:
  void Show(const Hub& hub) {
    // A kind other than Expedition counts as the islands' tab.
    tab_ = hub.kind == Expedition ? steppe : islands;
    // The kind has to be set before the map, because focus stores its choice under the current
    // kind and drops a map of another one.
    maps_.turnTo(hub.kind);
    if (hub.mapId) maps_.focus(hub.mapId, hub.bossId);
  }
  static constexpr int64_t steppe = 2, islands = 9;
};

// The kind is a template argument, so each tab gets a plain function that takes just the map and
// the boss.
template <int64_t kind>
void show(int64_t mapId, int64_t bossId) {
  AcrossPanel.Open({kind, mapId, bossId});
}
const HostedTab tabs[]{
    {WorldServerManager::panel,
     Panel::steppe,
     {.name = "TheOmenMainPanel_Kind2",
      .show = show<Expedition>,
      .hide = [] { AcrossPanel.Close(); },
      .functionId = 266,
      .shows = WorldServerManager::huntsAcross}},
    {WorldServerManager::panel,
     Panel::islands,
     {.name = "TheOmenMainPanel_Kind8",
      .show = show<WorldGoldHouse>,
      .hide = [] { AcrossPanel.Close(); },
      .functionId = 274,
      .shows = WorldServerManager::huntsAcross}},
};

}  // namespace

SCREEN(AcrossPanel, Panel)
