/*
 * Shows all spots and redraws them at each change of the run. A spot with a tower opens that
 * tower's panel, a free one leads through stepOnto() to the choice of towers.
 */
#include "features/trials/boneyard/BoneYardManager.h"
#include "screens/PanelScript.h"

namespace layer {

using namespace BoneYardManager;

namespace {

// The map with all spots: which have a tower, and where one can be built.
class MapPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Close", press(&MapPanel::Close)},
        {"Text_Desc", label("BaiGuiBaseDesc10")},
        {"Soul", says(soulsLeft)},
        {"Spots", rows(spots, &MapPanel::draw)},
    };
  }
  void enable() override { redrawsOn(runChanged); }

  void draw(Node row, int64_t index) {
    const int64_t spot = index + 1;
    auto built = towerAt(spot);
    Node there = row.child("Tower"), build = row.child("Btn_Build");
    there.setActive(bool(built));
    // Building is offered as soon as the souls cover kind 1; the build panel checks the price of
    // the kind chosen there.
    build.setActive(!built && soulsLeft() >= towerRow(1)->Consume);
    build.onPress([spot] { stepOnto(spot); });
    if (!built) return;
    there.child("Name").setText(towerRow(built->m_id, built->m_lv)->Name);
    there.child("CanGrow").setActive(canGrow(*built));
    there.onPress([spot] {
      // Looks the tower up again at the press, so the panel gets its latest level and nothing
      // opens if it is gone.
      if (auto built = towerAt(spot)) BoneYardTowerPanel.Open(*built);
    });
  }
};

}  // namespace

SCREEN(BoneYardManager::BoneYardMapPanel, MapPanel)

}  // namespace layer
