/*
 * Puts the two kinds of boss hunt that servers share onto the world server's screen as two feature
 * tabs. Both tabs open the same screen and hand it a BossHuntVisit, whose kind tells the one
 * MapsPage what to list.
 */
#include "features/bosses/MapsPage.h"
#include "features/wars/WorldServerManager.h"
#include "screens/PanelScript.h"

namespace layer {

using namespace BossHuntManager;

namespace {

constexpr Screen<BossHuntVisit> BossHuntAcrossPage{
    .path = "ui/TheOmenPanel/TheOmenAcrossPanel", .chain = Chains::bossHuntScreens, .layer = 1};

// Boss hunts on maps that players of several servers share: two tabs of the world server's screen.
class AcrossPage final : public PanelScript {
  MapsPage maps_{*this, "Maps"};

 public:
  void Show(const BossHuntVisit& visit) {
    maps_.turnTo(visit.kind);
    maps_.turnOn(true);
    // Without a map in the visit, focus isn't called, and what is chosen stays up to the page.
    if (visit.mapId) maps_.focus({visit.mapId, visit.bossId});
    markSeen(visit.kind);
  }
};

// The callbacks hold a copy of kind, since they outlive this call.
FeatureTab::Definition tabOf(int64_t kind, std::string_view name, int64_t functionId) {
  return {
      .name = name,
      .show = [kind](int64_t mapId, int64_t bossId) { BossHuntAcrossPage.Open({kind, mapId, bossId}); },
      .hide = [] { BossHuntAcrossPage.Close(); },
      .functionId = functionId,
      .shows = WorldServerManager::huntsAcross,
      .redPoint = [kind] { return isRed(kind); }};
}
const FeatureTab tabs[]{
    {WorldServerManager::panel, WorldServerManager::bosses,
     tabOf(DemonMapsAcross, "TheOmenMainPanel_Kind2", WorldServerManager::gate.functionId)},
    {WorldServerManager::panel, WorldServerManager::islands,
     tabOf(PantheonIslandsAcross, "TheOmenMainPanel_Kind8", WorldServerManager::islandsGate.functionId)},
};

}  // namespace

SCREEN(BossHuntAcrossPage, AcrossPage)

}  // namespace layer
