#pragma once
#include "features/bosses/BossHuntManagerPrivate.h"

namespace layer {

struct BossMapRow;

namespace BossHuntManager {

// The maps of one kind whose bosses come back, and the bosses of the chosen map. Several tabs share the page.
class MapsPage final : public HubPage {
 public:
  using HubPage::HubPage;
  void turnTo(int64_t kind);
  void focus(BossAt at) override;
  BossAt chosen() const override;

 private:
  Controls controls() override;
  void enable() override;

  int64_t map() const { return chosen().mapId; }
  List<const BossMapRow*> maps() const;
  void drawMap(Node row, const BossMapRow* map);
  void drawBoss(Node row, const MapBoss& boss);
  void enter();

  int64_t kind_ = 0;
  std::map<int64_t, BossAt> chosen_;  // by kind
};

}  // namespace BossHuntManager
}  // namespace layer
