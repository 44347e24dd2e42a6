/*
 * Draws the cells of items. showItem picks the family that an item belongs to, asks it for quality
 * and stars, gets a new or kept cell from placeCell, draws frame and picture, and then lets
 * drawFamily add stars, arrow and texts; an item without a family gets the marks of plain items
 * instead. The table below registers families that the same lookup finds. showOthersPiece draws a
 * server record by a shorter path, without family or arrow, and compareWithWorn decides arrows for
 * a score and a position.
 */
#include "shared/cells/ItemDisplay/CellFamily.h"
#include "host/CellMarks.h"
#include "host/Texts.h"
#include "screens/RowCells.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemKinds.h"
#include "shared/cells/ItemDisplay/Marks.h"
#include "shared/cells/ItemDisplay/OtherPlayers.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/equipment/LordRingManager.h"
#include "shared/equipment/SacredEquipManager.h"
#include "shared/growth/Growth/SpiritGear.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"

namespace layer {

using namespace ScriptCallHost;

namespace ItemDisplay {
namespace {

using Piece = CellFamily::Piece;

std::string plus(int64_t level) { return level > 0 ? str("+", level) : ""; }
std::string levelText(int64_t level) { return level > 0 ? str("Lv.", level) : ""; }

int64_t ownQuality(const ItemCellData& item) { return GetItemPinzhi(item.m_itemId); }
int64_t givenStars(const ItemCellData& item) { return item.m_star.value_or(0); }
int64_t starsOfCard(const ItemCellData& item) { return GetItemUseParam3(item.m_itemId); }

// `better` is how much the piece is better than the one that is worn.
Arrow arrow(int64_t better) { return better > 0 ? Arrow::better : better < 0 ? Arrow::worse : Arrow::none; }

// A score of 0 counts as unknown. The told score comes first, then that of the player's own piece,
// then the base score for this quality and these stars; if that is 0 too, no arrow shows.
Arrow arrowOfEquipment(const Piece& piece) {
  int64_t id = piece.id(), score = piece.item.m_score.value_or(0);
  if (!isForOwnCareer(id)) return Arrow::otherCareer;
  if (!score && piece.item.m_id)
    if (auto held = EquipManager::pieceOf(piece.item.m_id)) score = EquipManager::pieceScore(*held);
  if (!score) score = EquipManager::baseScore(id, piece.quality, piece.stars);
  return score > 0 ? compareWithWorn(id, score, EquipManager::partOf(id)) : Arrow::none;
}
Arrow arrowOfOldEquipment(const Piece& piece) {
  int64_t id = piece.id();
  if (!isForOwnCareer(id)) return Arrow::otherCareer;
  int64_t score = piece.item.m_score.value_or(SacredEquipManager::pieceScore(id));
  return score > 0 ? compareWithWorn(id, score, GetItemDetailedType(id)) : Arrow::none;
}
// A ring without a score counts as 0. With 120 against a worn 100 the difference is 20, so the
// arrow says better; equal scores give none, and an empty place gives better.
Arrow arrowOfRing(const Piece& piece) {
  using namespace LordRingManager;
  auto worn = ringWornAt(ringPlace(piece.id()));
  return worn ? arrow(pieceScore(piece.id()).value_or(0) - pieceScore(worn->m_cfg_id).value_or(0))
              : Arrow::better;
}
// Needs a told score. With nothing worn, the score is compared with 0, so a positive one shows as
// better.
Arrow arrowOfGear(const Piece& piece) {  // of pets, mounts and wings
  if (!piece.item.m_score) return Arrow::none;
  int64_t type = GetItemType(piece.id());
  // Wings can be the remaining case because isCompanionEquipment lets in just these three types.
  auto kind = type == ItemType::petEquipment     ? WhatGrows::Pet
              : type == ItemType::mountEquipment ? WhatGrows::Mount
                                                 : WhatGrows::Wing;
  auto worn = gearOf(kind).wornAt(GetItemDetailedType(piece.id()));
  return arrow(*piece.item.m_score - (worn ? worn->m_score : 0));
}

// Tags a worn piece with the suit to which its place on the body was raised; level 0: none.
void showSuit(Node cell, int64_t suitLevel) {
  // The order is the suit level minus 1: level 2 takes the second pair. A new suit goes at the
  // end, and the check of the range follows the array's length.
  constexpr std::pair<std::string_view, std::string_view> suits[] = {
      {"Atlas19/19_oth_PuTong", "goods_normal"},
      {"Atlas19/19_oth_WanMei", "AutoExport2"},
      {"Atlas19/19_oth_LongShen", "SuitType3"}};
  constexpr Overlay overlay{"Node_Suit", "UI/Prefabs/EquipPanel/ItemClassPrefab_Suit", 20};
  const bool has = 1 <= suitLevel && suitLevel <= std::ssize(suits);
  // A kept cell may still have the tag from an earlier drawing. It is hidden if it is there, and
  // not loaded just to be hidden.
  if (!has && cell.hasChild(overlay.name)) cell.child(overlay.name).setActive(false);
  if (!has) return;
  auto [sprite, text] = suits[suitLevel - 1];
  Node tag = loadOverlay(cell, overlay), suit = tag.child("Suit");
  tag.setActive(true);
  suit.setSprite(sprite);
  suit.child("Text").setText(phrase(text));
}

void writeEquipmentTexts(const Piece& piece) {
  const int64_t uid = piece.item.m_id;
  // Suit and strengthening belong to the place on the body and not to the piece. So a piece that
  // isn't worn gets an empty place, which hides the tag and leaves the level's text empty.
  const bool isOn = uid && EquipManager::isWorn(uid);
  const auto place = (isOn ? EquipManager::positionOf(uid) : nullptr).orEmpty();
  showSuit(piece.cell, place.m_suit_lv);
  piece.say(EquipManager::orderText(EquipManager::orderOf(piece.id())), plus(place.m_add_lv));
}
// The level is written for a worn piece alone, even if the cell's data tell one for a piece in the
// bag.
void writeOldEquipmentTexts(const Piece& piece) {
  bool isOn = piece.item.m_id && SacredEquipManager::isWorn(piece.item.m_id);
  piece.say(EquipManager::orderText(GetItemOrder(piece.id())), isOn ? plus(piece.item.m_level) : "");
}
void writeRuneTexts(const Piece& piece) {
  int64_t stage = piece.item.m_stage;
  piece.say(stage > 0 ? phrase("AutoExport66", stage) : "", levelText(piece.item.m_level));
}
void writeCardTexts(const Piece& piece) {
  piece.say("", "", levelText(GetItemUseParam2(piece.id())));
  markRarity(piece.cell, piece.id());
}
void writeOrder(const Piece& piece) {
  piece.say(EquipManager::orderText(piece.item.m_order.value_or(GetItemOrder(piece.id()))));
}
void writeOrnamentTexts(const Piece& piece) {
  writeOrder(piece);
  // The level takes the spot of the count here; showItem writes the count after the family's
  // texts, so a caller's countText replaces it.
  piece.cell.child("Count").setText(plus(piece.item.m_level));
}
void writeGearTexts(const Piece& piece) {
  piece.say("");
  piece.cell.child("Level").setText(plus(piece.item.m_level));
}
// drawFamily calls `marks` without a check for null, so a family without texts of its own still
// needs a function. This one empties the texts of the overlay.
void clearTexts(const Piece& piece) { piece.say(""); }

int64_t qualityOfEquipment(const ItemCellData& item) {
  return item.quality.value_or(item.m_id ? EquipManager::qualityOf(item.m_id) : 0);
}
int64_t starsOfEquipment(const ItemCellData& item) {
  return item.m_star.value_or(item.m_id ? EquipManager::pieceStars(item.m_id) : 0);
}
int64_t starsOfRing(const ItemCellData& item) { return LordRingManager::ringStars(item.m_itemId); }
int64_t qualityOfRing(const ItemCellData& item) { return LordRingManager::ringQuality(item.m_itemId); }

// clang-format off
constexpr auto noArrow = CellFamily::noArrow;
// An entry must set `marks`; what else it leaves out takes the defaults of Definition, such as
// asTold for the arrow. Where both itemType and `has` are given, both must hold: a talisman has
// the type of souls, but isSoul keeps it out of that family.
const CellFamily families[]{
    {{.itemType = ItemType::equipment, .marks = writeEquipmentTexts, .quality = qualityOfEquipment,
      .stars = starsOfEquipment, .compare = arrowOfEquipment}},
    {{.itemType = ItemType::ornament, .marks = writeOrnamentTexts}},
    {{.itemType = ItemType::starSoul, .marks = writeOrder}},
    {{.itemType = ItemType::holyVein, .marks = writeOrder}},
    {{.itemType = ItemType::darkFlame, .marks = writeOrder}},
    {{.has = isCompanionEquipment, .marks = writeGearTexts, .quality = ownQuality, .stars = CellFamily::noStars,
      .compare = arrowOfGear}},
    {{.itemType = ItemType::lordRing, .marks = clearTexts, .quality = qualityOfRing, .stars = starsOfRing,
      .compare = arrowOfRing}},
    {{.itemType = ItemType::rune, .has = isRune, .marks = writeRuneTexts, .stars = givenStars, .compare = noArrow,
      .kind = Stars::ofRune}},
    {{.itemType = ItemType::soul, .has = isSoul, .marks = writeRuneTexts, .stars = givenStars, .compare = noArrow,
      .kind = Stars::ofRune}},
    {{.has = isStarCard, .marks = writeCardTexts, .stars = starsOfCard, .compare = noArrow,
      .kind = Stars::counted}},
    {{.itemType = ItemType::oldEquipment, .marks = writeOldEquipmentTexts, .stars = CellFamily::noStars,
      .compare = arrowOfOldEquipment}},
};
// clang-format on

// Rewards often tell nothing of a piece but its item. Then these kinds show as any other item.
bool isBare(const ItemCellData& item) {
  // The item is compared with one that has just the same id, lock and m_noWay. Any other field
  // that differs from its default, even a count of 1, makes the piece be drawn by its family.
  return item == ItemCellData{.m_itemId = item.m_itemId, .m_bind = item.m_bind, .m_noWay = item.m_noWay} &&
         (isEquip(item.m_itemId) || isRune(item.m_itemId) || isSoul(item.m_itemId));
}

// Null stands for a plain item. The result points into the registered family, so it must not
// outlive that.
const CellFamily::Definition* familyOf(const ItemCellData& item) {
  const CellFamily* family = CellFamily::of(item.m_itemId);
  return !family || isBare(item) ? nullptr : &family->definition;
}

void drawFamily(const CellFamily::Definition& family, Piece& piece, bool isCompared) {
  if (!family.overlay.name.empty()) {
    // The overlay has to be there before `compare` and `marks` run, as both get the piece with its
    // node.
    piece.marks = loadOverlay(piece.cell, family.overlay);
    // Stars and scaling are done here for the usual overlay alone; a family that brings another
    // one draws such things in its own `marks`.
    if (family.overlay.name == equipmentMarks.name) {
      drawStars(piece.marks, piece.stars, family.kind);
      for (auto node : {"Stars", "Text"}) piece.marks.child(node).setScale(scaleOf(piece.cell));
    }
    // Arrow::none is passed on instead of skipping the call, so that a kept cell loses an arrow
    // from before.
    show(piece.marks.child("Compare"), isCompared ? family.compare(piece) : Arrow::none);
  }
  family.marks(piece);
}

// For the tag on items that run out: below 0: there is time left, above 0: it has run out, 0: it never does.
int64_t timeState(const ItemCellData& item) {
  // A stack that the bag still has knows its end, so it goes before m_timeLimit. The signs of that
  // field are the other way round: 1, it runs out some day, becomes -1, and -1, it has run out,
  // becomes 1.
  if (auto stack = item.m_id ? ItemBags::findStack(item.m_id) : nullptr)
    return ItemBags::secondsPastEnd(*stack);
  if (item.m_timeLimit == 0) return 0;
  return item.m_timeLimit > 0 ? -1 : 1;
}

// The quality is part of both sprite names: 5 gives Atlas00/00_pinitem5 and Atlas00/00_Pinzhi5.
void drawBase(Node cell, int64_t id, int64_t quality) {
  cell.child("Image1").setSprite(str("Atlas00/00_pinitem", quality));
  constexpr int64_t pictureOfBound = 109;
  cell.child("Image2").setItemIcon(
      CurrencyType::asItem(id) == CurrencyItem::boundDiamonds ? pictureOfBound : id);
  cell.child("Image3").setSprite(str("Atlas00/00_Pinzhi", quality));
}

}  // namespace

// A side below 1 is a share of 80, so 0.5 gives 40 by 40, while 60 gives 60 by 60. With 0 or less
// the parent's grid decides, then the parent's own size, and 85 by 85 if neither has a positive
// width and height.
Size sizeIn(Node parent, double side) {
  if (side > 0) return side < 1 ? Size{side * 80, side * 80} : Size{side, side};
  auto fits = [](Size size) { return size.width > 0 && size.height > 0; };
  if (auto grid = parent.grid(); grid && fits(grid->cell)) return grid->cell;
  return fits(parent.size()) ? parent.size() : Size{85, 85};
}

Cell showItem(Node parent, const ItemCellData& item, const Look& look) {
  const int64_t id = item.m_itemId;
  const CellFamily::Definition* family = familyOf(item);
  const bool isCurrency = CurrencyType::is(id);
  // Without a family the quality is that of the item's row, even if the data tell another, and the
  // stars are 0.
  const int64_t quality = (family ? family->quality : ownQuality)(item);
  const int64_t stars = family ? family->stars(item) : 0, time = timeState(item);
  // Families other than star cards don't show the number, since several of them use that spot for
  // a level.
  const bool hasCount = item.m_itemNum && (!family || isStarCard(id)), hasWords = !item.countText.empty();

  // A cell with the same text is kept, so that its effects go on; only what is drawn each time changes on it.
  // So the text names all that is drawn just once, or only on some cells.
  const auto [cell, isNew] = placeCell(
      parent,
      str(id, ' ', item.m_id, ' ', family != nullptr, ' ', quality, ' ', stars, ' ', time, ' ',
          item.m_multiple, ' ', hasCount, hasWords, look.hasEffects, ' ', look.alignment.value_or(-1)));
  const Node frame = cell.child("Image1");
  // A kept cell may still have the listener of its last use; it is taken off so that a tap doesn't
  // run an old action. The caller sets its own on the returned frame.
  if (!isNew) frame.onPress({});
  cell.setSize(sizeIn(parent, look.size));
  drawBase(cell, id, quality);
  cell.child("LockImage").setActive(item.m_bind == 1 && !isCurrency);
  // Effects are added once. On a kept cell they are still running, and a second call would add to
  // them; whatever they depend on must therefore be in the text above.
  if (isNew && look.hasEffects) showEffects(cell, id, quality, !family || family->shinesByStars ? stars : 0);

  if (family) {
    // Piece holds a reference to the item, so it is good for this call and must not be stored.
    Piece piece{.item = item, .cell = cell, .marks = {}, .quality = quality, .stars = stars};
    drawFamily(*family, piece, look.isCompared);
  } else {
    markIfFragment(cell, id);
    markRarity(cell, id);
  }
  // Some families have written a level there, which stays unless the caller has a text for it.
  const Node count = cell.child("Count");
  // The caller's words go before the number. If there is neither, the node is left alone.
  if (hasWords) count.setText(item.countText);
  else if (hasCount) count.setText(GetNumberString(item.m_itemNum));
  if (look.alignment) count.setAlignment(*look.alignment);
  if (time) SetItemTL(cell, time, -6, -6);
  if (item.m_multiple > 1) SetDoubleIcon(cell, item.m_multiple);
  return {cell, frame};
}

Cell showOthersPiece(
    Node parent, const msg::EquipPiece& equip, int64_t suitLevel, int64_t addLevel, const Look& look) {
  // Suit and strengthening are left out of the text because they are written at every drawing. The
  // prefix keeps these cells apart from those of showItem.
  const auto [cell, isNew] = placeCell(
      parent, str("another's ", equip.m_cfg_id, ' ', equip.m_character, ' ', equip.m_star, look.hasEffects));
  if (!isNew) cell.child("Image1").onPress({});
  cell.setSize(sizeIn(parent, look.size));
  drawBase(cell, equip.m_cfg_id, equip.m_character);
  cell.child("LockImage").setActive(equip.m_bind == 1);
  Node marks = loadOverlay(cell, equipmentMarks);
  drawStars(marks, equip.m_star);
  show(marks.child("Compare"), Arrow::none);
  // `say` uses the marks alone, so an empty item will do here.
  Piece{.item = {}, .cell = cell, .marks = marks}.say("", plus(addLevel));
  if (isNew && look.hasEffects) showEffects(cell, equip.m_cfg_id, equip.m_character, equip.m_star);
  showSuit(cell, suitLevel);
  return {cell, cell.child("Image1")};
}

// For equipment, a place whose m_equid is 0 counts as empty, so the new piece is better; if the
// worn piece can't be found, no arrow shows. Other items are compared with what SacredEquipManager
// has at that position. A score of 500 against 450 gives better, 400 gives worse, and 450 gives
// none.
Arrow compareWithWorn(int64_t itemId, int64_t score, int64_t position) {
  if (!isForOwnCareer(itemId)) return Arrow::otherCareer;
  if (isEquip(itemId)) {
    auto worn = EquipManager::onBody(position);
    if (!worn || !worn->m_equid) return Arrow::better;
    auto piece = EquipManager::pieceOf(worn->m_equid);
    return piece ? arrow(score - EquipManager::pieceScore(*piece)) : Arrow::none;
  }
  auto worn = SacredEquipManager::wornAt(position);
  return worn ? arrow(score - SacredEquipManager::pieceScore(worn->m_cfg_id)) : Arrow::better;
}

}  // namespace ItemDisplay

int64_t CellFamily::quality(const ItemCellData& item) {
  return item.quality.value_or(GetItemPinzhi(item.m_itemId));
}
int64_t CellFamily::stars(const ItemCellData& item) {
  return item.m_star.value_or(GetItemDetailedType3(item.m_itemId));
}
CellFamily::Arrow CellFamily::asTold(const Piece& piece) { return ItemDisplay::arrow(piece.item.m_compare); }
// All three texts are written at each call. One that is left out is empty and so clears what its
// node showed before.
void CellFamily::Piece::say(std::string_view text, std::string_view level, std::string_view level2) const {
  marks.child("Text").setText(text);
  marks.child("Level").setText(level);
  marks.child("Level2").setText(level2);
}

// Returns the first family in the order of all() that accepts the item, so families that overlap
// depend on that order. An itemType of 0 and a null `has` each let everything through.
const CellFamily* CellFamily::of(int64_t itemId) {
  const int64_t type = GetItemType(itemId);
  for (const CellFamily* family : all())
    if ((!family->definition.itemType || family->definition.itemType == type) &&
        (!family->definition.has || family->definition.has(itemId)))
      return family;
  return nullptr;
}

}  // namespace layer
