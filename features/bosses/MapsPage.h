#pragma once
#include "features/bosses/HubPage.h"
#include "features/bosses/TheOmenManager/mine.h"

struct BossMapRow;

namespace TheOmenManager {

// The maps of one kind, and the bosses of the one that the player has chosen.
class MapsPage final : public HubPage {
 public:
  using HubPage::HubPage;
  void turnTo(int64_t kind);
  void focus(int64_t mapId, int64_t bossId) override;
  int64_t map() const;

 private:
  Controls controls() override;
  void enable() override;

  List<const BossMapRow*> maps() const;
  void drawMap(Node row, const BossMapRow* map);
  void drawBoss(Node row, const MapBoss& boss);
  void enter();

  int64_t kind_ = 0;
  std::map<int64_t, BossAt> chosen_;  // by kind
};

}  // namespace TheOmenManager
