/*
 * Draws an item onto the nodes of a cell. paint first works out the quality, since wings and
 * talismans can replace the given one, and drawBase then chooses background and border by it.
 * After that it sets the marks, hiding those that the item lacks, because the same nodes may have
 * shown another item before. paintIcon and showPlainItem use the same drawBase for smaller
 * displays.
 */
#include "shared/cells/ItemDisplay/Painter.h"

#include "host/Texts.h"
#include "schema/ItemDisplay.h"
#include "schema/Prefabs.h"
#include "schema/TalismanManager.h"
#include "shared/cells/ItemDisplay/Icons.h"
#include "shared/cells/ItemDisplay/ItemKinds.h"
#include "shared/cells/ItemDisplay/Marks.h"
#include "shared/cells/Prefabs/loadOnce.h"

namespace layer {

using namespace ScriptCallHost;

namespace ItemDisplay {
namespace {

constexpr double starSize = 12;  // the host repeats a star as often as it fits into the strip
// Three stars make a strip 36 wide. A count of 0 or below hides it, so callers may pass a
// difference without checking it.
void showStars(Node strip, int64_t count) {
  strip.setActive(count > 0);
  strip.setSize({starSize * double(count), starSize});
}

// What a cell shows of wings and talismans. A fragment has the class of what is
// made of it, but its own quality.
struct Grown {
  std::string tier = {}, element = {};  // element: the path of its picture
  // Empty means that paint keeps the quality it has from the item.
  std::optional<int64_t> quality = {};
  int64_t stars = 0;
};
Grown grownOf(const ItemCellData& item) {
  // Talismans share their types with souls and runes. Which items are talismans is told by their own table.
  constexpr int64_t talisman = ItemType::soul, talismanFragment = ItemType::rune;
  int64_t id = item.m_itemId, type = GetItemType(id);
  bool isFragment = type == ItemType::wingFragment || type == talismanFragment;
  // A fragment's first use parameter is the id of what it makes. Fragments have no stars; a whole
  // wing or talisman without a given number counts as having 1.
  int64_t made = isFragment ? GetItemUseParam1(id) : id, stars = isFragment ? 0 : item.m_star.value_or(1);
  auto qualityOf = [isFragment](const auto& look) {
    return look && !isFragment ? std::optional<int64_t>(look->Character) : std::nullopt;
  };
  if (type == ItemType::wing || type == ItemType::wingFragment) {
    if (auto base = WingBaseData.Get(made))
      return {
          .tier = ScriptCallHost::phrase("{0}阶", base->Class),
          .quality = qualityOf(WingStarData.Get(key(made, stars))),
          .stars = stars};
  } else if (type == talisman || type == talismanFragment) {
    if (auto base = TalismanBaseData.Get(made))
      return {
          .tier = ScriptCallHost::phrase("{0}阶", base->Class),
          .element = talismanIcon(made),
          .quality = qualityOf(TalismanStarData.Get(key(made, stars))),
          .stars = stars};
  }
  // Also reached by souls and runes that aren't in the talisman table: they get no class, element
  // or stars.
  return {};
}

// The stars that a hero or mount begins with.
int64_t firstStars(int64_t id) {
  // Pets take the number from their star table's row for 0 stars, and mounts have 1. Items that
  // count as heroes carry it in their second use parameter.
  if (isOfType(id, ItemType::pet)) return HeroStarsData.Get(key(id, 0)).orEmpty().StarIniti;
  if (isOfType(id, ItemType::mount) || isUsedFor(id, forMount)) return 1;
  return isHero(id) ? GetItemUseParam2(id) : 0;
}

// The quality is part of both sprite names: 5 asks for "00_pinitem5" behind the icon and
// "00_Pinzhi5" around it.
void drawBase(const CellParts& parts, int64_t itemId, int64_t quality) {
  parts.background.setSprite(str("Atlas00/00_pinitem", quality));
  parts.icon.setItemIcon(itemId);
  parts.border.setSprite(str("Atlas00/00_Pinzhi", quality));
}

// Marks fragments: by the flag that cells have, or by one on the border if the screen has no whole cell.
void showFragment(const CellParts& parts, int64_t itemType) {
  const bool isFragment = isFragmentType(itemType);
  // A cell with its own flag never gets one on the border. Without it, the last branch hides a
  // flag that markAsFragment put there for an earlier item.
  if (const Node flag = parts.cell.child("RawImage")) flag.setActive(isFragment);
  else if (isFragment) markAsFragment(parts.border);
  else parts.border.child("fragmentflag").setActive(false);
}

}  // namespace

// Levels 1 to 5 are green marks; from 6 on, one to five blue marks lie in front of them.
void showStrengthening(Node green, int64_t level) {
  constexpr int64_t each = 5;
  // Level 7 gives two blue marks, 44 wide, over five green ones, 110 wide. Level 10 gives five
  // blue marks, and at 11 they begin again with one.
  int64_t blue = level > each ? (level - 1) % each + 1 : 0;
  green.setSize({22 * double(std::clamp<int64_t>(level, 0, each)), 28});
  green.setPosition({0, -4, 0});
  green.child("Image").setSize({22 * double(blue), 28});
}

// Ties the parts to the child names in the prefab. Mind that "Star" is the text for the equipment
// level, while the strips of stars are "StarGrid" and "AddStar".
CellParts CellParts::of(Node cell) {
  return {
      .cell = cell,
      .background = cell.child("Image1"),
      .icon = cell.child("Image2"),
      .border = cell.child("Image3"),
      .count = cell.child("Count"),
      .level = cell.child("Level"),
      .equipLevel = cell.child("Star"),
      .stars = cell.child("StarGrid"),
      .moreStars = cell.child("AddStar"),
      .piece = cell.child("Piece")};
}

void paint(const CellParts& parts, const ItemCellData& item, bool shines) {
  const Node cell = parts.cell;
  int64_t id = item.m_itemId, type = GetItemType(id);
  Grown grown = grownOf(item);
  int64_t quality = item.quality.value_or(GetItemPinzhi(id));
  // The quality that belongs to the stars wins even over one given with the item, so this must
  // come before drawBase.
  if (grown.quality) quality = *grown.quality;
  drawBase(parts, id, quality);
  // A number of 0 shows countText instead.
  parts.count.setText(item.m_itemNum ? GetNumberString(item.m_itemNum) : item.countText);
  cell.child("LockImage").setActive(item.m_bind == 1);

  parts.level.setText(grown.tier);
  cell.child("Tali").setActive(!grown.element.empty());
  cell.child("Tali").setSprite(grown.element);
  Node wingStars = cell.child("WingsStarGrid");
  wingStars.setActive(grown.stars > 0);
  // The first row holds five stars: 7 are split into 5 and 2. With 3, the second row gets -2 and
  // is hidden.
  showStars(wingStars.child("WingsStarGrid1"), std::min<int64_t>(grown.stars, 5));
  showStars(wingStars.child("WingsStarGrid2"), grown.stars - 5);

  // Items used for heroes, but not heroes themselves, and those used for mounts show their second
  // use parameter as stars in the second strip.
  bool addsStars = (isUsedFor(id, forHero) && !isHero(id)) || isUsedFor(id, forMount);
  showStars(parts.stars, firstStars(id));
  showStars(parts.moreStars, addsStars ? GetItemUseParam2(id) : 0);
  showFragment(parts, type);
  parts.piece.setActive(
      isHero(id) || isMount(id) || type == ItemType::petFragment || type == ItemType::mountFragment);
  bool isCloak = isUsedFor(id, forCloak) && GetItemUseType(id) == 14;
  // Other items pass an empty text, which hides the level of a cloak drawn here before.
  markCloak(parts.border, isCloak ? str("Lv.", GetItemUseParam1(id)) : std::string());
  int64_t equipLevel = ItemData.Get(id).orEmpty().EquipLevel;
  parts.equipLevel.setText(equipLevel ? str(equipLevel) : "");
  showStrengthening(cell.child("UpGrid"), item.m_level);
  // Uses the quality worked out above, not the one passed in. With `shines` false, the effects
  // aren't touched, so ones already playing aren't stopped here.
  if (shines && cell) showEffects(cell, id, quality, item.m_star.value_or(0));
}

void paintIcon(const CellParts& parts, int64_t itemId, std::optional<int64_t> quality, Node name) {
  // Checked before the first node changes, so an unknown item leaves the former one whole. Below,
  // frame and name fall back to the same quality and so match in colour.
  if (!ExistItem(itemId)) return;
  drawBase(parts, itemId, quality.value_or(GetItemPinzhi(itemId)));
  name.setText(itemName(itemId, quality));
  showFragment(parts, GetItemType(itemId));
}

Cell showPlainItem(Node parent, int64_t itemId, const SimpleLook& look) {
  const Node icon = Prefabs::loadOnce(parent, "SimpleIcon", "SimpleIcon");
  const auto parts = CellParts::of(icon);
  drawBase(parts, itemId, look.quality.value_or(GetItemPinzhi(itemId)));
  // Set in both directions, since the cell is kept and may be grey from the last call.
  for (Node picture : {parts.background, parts.icon, parts.border}) picture.setGrey(look.isGrey);
  if (look.hasEffects) showEffects(icon, itemId, GetItemPinzhi(itemId), 0);
  return {icon, parts.border};
}

}  // namespace ItemDisplay
}  // namespace layer
