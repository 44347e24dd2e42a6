#pragma once
#include <memory>

#include "config/Chains.h"
#include "screens/Page.h"
#include "screens/Screen.h"

// The hub's screen, and its tabs that have a class of their own.
namespace layer::BossHuntManager {

struct BossAt {
  int64_t mapId = 0, bossId = 0;
};
struct HubPage : Page {
  using Page::Page;
  virtual void focus(BossAt at) = 0;  // 0: the page chooses
  virtual BossAt chosen() const = 0;
};
// What a page chooses: the last map that is open to the player, else the first one. 0: it has none.
template <class Row, class IsOpen>
int64_t lastOpen(const List<const Row*>& maps, IsOpen isOpen) {
  int64_t chosen = 0;
  for (const Row* map : maps)
    if (!chosen || isOpen(*map)) chosen = map->ID;
  return chosen;
}

std::unique_ptr<HubPage> personPage(Page& hub), worldBossPage(Page& hub), elementTrialPage(Page& hub);

struct BossHuntVisit {  // where it opens
  int64_t kind = 0, mapId = 0, bossId = 0;
  Callback<> back = {};
};
inline const Screen<BossHuntVisit> BossHuntMainPanel{
    .path = "ui/TheOmenPanel/TheOmenMainPanel", .chain = Chains::bossHuntScreens, .layer = 1, .later = true};

}  // namespace layer::BossHuntManager
