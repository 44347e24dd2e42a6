#include "shared/cells/Prefabs/Cells.h"

#include "core/str.h"
#include "shared/cells/GetIconSprite/Icons.h"
#include "shared/cells/Prefabs/loadOnce.h"

namespace Prefabs {
namespace {

Node add(std::string_view prefab, Node grid, std::string_view folder = "CommonPrefabs") {
  return loadOnce(grid, str(prefab, "(Clone)"), str("UI/Prefabs/", folder, '/', prefab));
}
Node picture(Node cell, int64_t itemId) {
  cell.child("RawImage_Icon").setItemIcon(itemId);
  cell.child("Image_Character").setActive(true);
  return cell;
}
void showMountStars(Node cell, int64_t stars) {
  constexpr double star = 21;
  constexpr int64_t ofFirstStrip = 5;
  const Node more = cell.child("Image_Star_2");
  cell.child("Image_Star").setSize({star * double(std::min(stars, ofFirstStrip)), star});
  more.setActive(stars > ofFirstStrip);
  if (stars > ofFirstStrip) more.setSize({star * double(stars - ofFirstStrip), star});
}
void showPlus(Node text, int64_t level) {
  text.setActive(level > 0);
  text.setText(str("+", level));
}

}  // namespace

Node addFullHero(Node grid, int64_t heroId, int64_t stars, int64_t awakenLevel) {
  const Node cell = picture(add("FullHeroItem", grid), heroId);
  cell.child("Image_Star").setSize({28.0 * double(stars), 30});
  showPlus(cell.child("Text_Awaken"), awakenLevel);
  return cell;
}

Node addFullMount(Node grid, int64_t mountId, int64_t stars, int64_t awakenLevel) {
  const Node cell = picture(add("FullMountItem", grid), mountId);
  showMountStars(cell, stars);
  cell.child("Image_Battle").setActive(false);
  showPlus(cell.child("WakenLv"), awakenLevel);
  return cell;
}

Node addFetterMount(Node grid, int64_t mountId, int64_t stars, bool isInBattle) {
  const Node cell = picture(add("FetterMountItem", grid, "MountPanels"), mountId);
  showMountStars(cell, stars);
  cell.child("Image_Battle").setActive(isInBattle);
  return cell;
}

Node addBuff(Node parent, int64_t buffId) {
  const Node cell = add("ItemPrefabCommom", parent);
  cell.child("Image_Icon").setTexture(GetIconSprite::GetBuffTexture(buffId));
  return cell;
}

Node addResultName(Node parent, std::string_view name, int64_t battleValue) {
  const Node cell = add("ResultPlayerNamePrefab", parent);
  cell.setText(name);
  cell.child("BattleText").setText(battleValue);
  return cell;
}

void setHeroUnCharacter(Node cell, int64_t heroId, std::string_view name) {
  for (auto mark : {"Image_Character", "Image_Star", "Image_Piece"}) cell.child(mark).setActive(false);
  cell.child("Image_BG").setSprite("GongYongUI/GY_fangtouxkk");
  cell.child("RawImage_Icon").setItemIcon(heroId);
  cell.child("Text_Name").setText(name);
}

void setSex(Node image, int64_t sex) {
  constexpr int64_t untold = 2;
  image.setActive(sex != untold);
  if (sex == untold) return;
  image.setSprite(sex == 1 ? "Atlas65/65_ic_woman" : "Atlas65/65_ic_man");
  image.setNativeSize();
}

}  // namespace Prefabs
