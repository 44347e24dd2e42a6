/*
 * Fills picture cells for portraits, item icons and heads. A cell is loaded or used again under a
 * name made from what it shows, the id is looked up in a table, and picture, background and frame
 * colour are set. A missing row is printed and leaves out what depends on it. The functions in
 * `byName` only turn loose arguments into typed ones.
 */
#include "shared/screens/CommonUI/Portraits.h"

#include "core/Module.h"
#include "core/print.h"
#include "schema/Host.h"
#include "schema/MonsterInfo.h"
#include "schema/Prefabs.h"
#include "shared/cells/ItemDisplay/Icons.h"
#include "shared/cells/Prefabs/loadOnce.h"
#include "shared/screens/CommonUI/Cells.h"

namespace layer {
namespace CommonUI {
namespace {

// Hands the result on whether found or not, so that a lookup can be reported and tested in one
// expression.
template <class Row>
LookupResult<Row> orPrintMissing(LookupResult<Row> row, std::string_view table, const Piece& key) {
  if (!row) printError(str(table, "表缺失：", key.text()));
  return row;
}

void showMonster(Node icon, const MonsterBaseRow& monster) {
  icon.setTexture(ItemDisplay::itemTexture(monster.Icon));
}

}  // namespace

Node showPortrait(Node parent, int64_t id, bool isMonster, Portrait looks) {
  constexpr int64_t nothing = -1;
  // An item's id is part of the cell's name, as in item1001, while all monsters share one name. A
  // cell used again may thus have shown another monster, and its picture is set anew.
  const Node cell = Prefabs::loadOnce(
      parent,
      id == nothing ? "empty"
      : isMonster   ? "monster"
                    : str("item", id),
      looks == Portrait::monster ? "UI/Prefabs/CommonUI/Monster_prefabs"
                                 : "UI/Prefabs/CommonUI/Drop_prefabs");
  const Node icon = cell.child("Image"), frame = cell.child("IconBack");
  cell.setPosition({0, 55, 0});
  icon.setActive(id != nothing);
  frame.setActive(id != nothing && !isMonster);
  if (id == nothing) return cell;
  if (isMonster) {
    if (const auto monster = orPrintMissing(MonsterBaseData.Get(id), "Monster", id))
      showMonster(icon, *monster);
  } else if (const auto item = orPrintMissing(ItemData.Get(id), "Item", id)) {
    icon.setItemIcon(id);
    // An item in the monster look keeps the background of its prefab; only its frame takes the
    // colour of the quality.
    if (looks == Portrait::item) cell.setSprite(qualityBackground(item->Character));
    ItemDisplay::colourFrame(frame, item->Character);
  }
  return cell;
}

Node showItemIcon(Node parent, int64_t itemId, std::optional<double> count) {
  const auto item = orPrintMissing(ItemData.Get(itemId), "item", itemId);
  // Tested before anything is loaded, so an unknown item adds no cell to the parent.
  if (!item) return {};
  const Node cell = Prefabs::loadOnce(parent, str("item_", itemId), "UI/Prefabs/CommonUI/Drop_prefabs");
  cell.setSprite(qualityBackground(item->Character));
  cell.child("Image").setItemIcon(itemId);
  ItemDisplay::colourFrame(cell.child("IconBack"), item->Character);
  // Written even without a count, since a cell used again may still show the last one.
  cell.child("Text").setText(count ? shortAmount(*count) : "");
  return cell;
}

Node showHead(Node parent, const HeadCell& head) {
  if (!head.id) return {};
  const Node cell = Prefabs::loadOnce(parent, str("_type_", head.id), "UI/Prefabs/CommonUI/HeroIcon_Prefabs");
  const Node icon = cell.child("icon"), strip = cell.child("star");
  const bool isHero = head.kind == HeadCell::hero, isMonster = !isHero && head.kind != HeadCell::mount;
  // A count of -1 passes through here and is replaced further down, for heroes only.
  int64_t quality = head.quality.value_or(0), stars = head.stars.value_or(isHero ? 0 : 1);
  if (isMonster) {
    if (const auto monster = orPrintMissing(MonsterBaseData.Get(head.id), "Monster", head.id)) {
      showMonster(icon, *monster);
      quality = monster->Character;
    }
  } else if (orPrintMissing(ItemData.Get(head.id), "item", head.id)) {
    icon.setItemIcon(head.id);
    // For hero 12 with quality 3 the keys are 12_3 for the quality and 12_0 for the first stars.
    // The given quality is only part of a key here: the row's `Character` takes its place. For a
    // mount, the given quality wins over the table.
    const std::string grade = str(head.id, '_', quality), first = str(head.id, "_0");
    if (!isHero) quality = head.quality.value_or(MountBaseData.Get(head.id).orEmpty().Character);
    else if (const auto row = orPrintMissing(HeroCharacterData.Get(grade), "HeroCharacter", grade))
      quality = row->Character;
    if (isHero && stars == -1)
      stars = orPrintMissing(HeroStarsData.Get(first), "HeroStars", first).orEmpty().StarIniti;
  }
  cell.setSprite(qualityBackground(quality));
  ItemDisplay::colourFrame(cell.child("character"), quality);
  cell.child("type").setActive(!isMonster);
  strip.setActive(!isMonster);
  // The strip shows stars by its width: 3 stars make it 36 wide.
  strip.setSize({12 * double(stars), 12});
  cell.child("Text_Awaken").setText(head.awakenLevel > 0 ? str("+", head.awakenLevel) : "");
  return cell;
}

namespace byName {
static Node Monster_Init(const Value& /*screen*/, Node parent, int64_t id, int64_t isMonster, int64_t looks) {
  return CommonUI::showPortrait(parent, id, isMonster == 1, Portrait(looks));
}
static Node ItemIcon(const Value& /*screen*/, Node parent, int64_t itemId, const Value& count) {
  // Anything but a number leaves the text of the cell empty.
  return CommonUI::showItemIcon(
      parent, itemId, count.isNumber() ? std::optional(count.real()) : std::nullopt);
}
static Node LoadHead(
    Node parent, int64_t id, std::optional<int64_t> stars, std::optional<int64_t> quality, int64_t kind,
    const Value& /*hidesType*/, int64_t awakenLevel) {
  return CommonUI::showHead(parent, {id, stars, quality, kind, awakenLevel});
}
}  // namespace byName

}  // namespace CommonUI

MODULE("manager/CommonUI", CommonUI, byName::Monster_Init, byName::ItemIcon, byName::LoadHead)

}  // namespace layer
