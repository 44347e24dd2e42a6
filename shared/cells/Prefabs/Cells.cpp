#include "shared/cells/Prefabs/Cells.h"

#include "core/str.h"
#include "shared/cells/Prefabs/loadOnce.h"

namespace Prefabs {
namespace {

Node add(std::string_view prefab, Node grid, int64_t itemId) {
  Node cell = loadOnce(grid, str(prefab, "(Clone)"), str("UI/Prefabs/CommonPrefabs/", prefab));
  cell.child("RawImage_Icon").setItemIcon(itemId);
  cell.child("Image_Character").setActive(true);
  return cell;
}
void showPlus(Node text, int64_t level) {
  text.setActive(level > 0);
  text.setText(str("+", level));
}

}  // namespace

Node addFullHero(Node grid, int64_t heroId, int64_t stars, int64_t awakenLevel) {
  Node cell = add("FullHeroItem", grid, heroId);
  cell.child("Image_Star").setSize({28.0 * double(stars), 30});
  showPlus(cell.child("Text_Awaken"), awakenLevel);
  return cell;
}

Node addFullMount(Node grid, int64_t mountId, int64_t stars, int64_t awakenLevel) {
  constexpr double star = 21;
  constexpr int64_t ofFirstStrip = 5;
  Node cell = add("FullMountItem", grid, mountId), more = cell.child("Image_Star_2");
  cell.child("Image_Star").setSize({star * double(std::min(stars, ofFirstStrip)), star});
  more.setActive(stars > ofFirstStrip);
  if (stars > ofFirstStrip) more.setSize({star * double(stars - ofFirstStrip), star});
  cell.child("Image_Battle").setActive(false);
  showPlus(cell.child("WakenLv"), awakenLevel);
  return cell;
}

}  // namespace Prefabs
