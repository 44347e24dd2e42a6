#pragma once
#include <memory>

#include "config/Chains.h"
#include "screens/Page.h"
#include "screens/Screen.h"

// The hub of the boss hunts, and the pages behind its tabs.
namespace layer::BossHuntManager {

struct BossAt {
  int64_t mapId = 0, bossId = 0;
};
struct HubPage : Page {
  using Page::Page;
  virtual void focus(BossAt at) = 0;  // chooses that map and boss; map 0: the one that fits best
  virtual BossAt chosen() const = 0;
};
// The map that a page shows first: the last one that is open to the player, else the first. 0: there is none.
template <class Row, class IsOpen>
int64_t lastOpen(const List<const Row*>& maps, IsOpen isOpen) {
  int64_t chosen = 0;
  for (const Row* map : maps)
    if (!chosen || isOpen(*map)) chosen = map->ID;
  return chosen;
}

std::unique_ptr<HubPage> personPage(Page& hub), worldBossPage(Page& hub), elementTrialPage(Page& hub);

struct BossHuntVisit {  // the tab on which the hub opens, and what is chosen there; 0: the page chooses
  int64_t kind = 0, mapId = 0, bossId = 0;
  Callback<> back = {};
};
inline const Screen<BossHuntVisit> BossHuntMainPanel{
    .path = "ui/TheOmenPanel/TheOmenMainPanel", .chain = Chains::bossHuntScreens, .layer = 1, .later = true};

}  // namespace layer::BossHuntManager
