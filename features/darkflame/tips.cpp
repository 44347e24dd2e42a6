/*
 * Turns the player's forge masters and single pieces into content for panels, and a piece into the
 * text of a chat link. The tips of a piece go through tipsOf, which completes the record, picks
 * the forged attributes to show and has card() build the sections. It is reached from showTips,
 * and from the handlers registered in `kind`, for an item cell or for a link. chatLink writes a
 * link record and, for a worn piece, the record of its place; the link handler reads those two
 * back.
 */
#include "shared/tips/Tips.h"
#include "config/ItemType.h"
#include "config/columns.h"
#include "core/recordText.h"
#include "features/darkflame/DarkFlameManagerPrivate.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/cells/Prefabs/Attributes.h"

namespace layer {

using ScriptCallHost::phrase;

// The screen of the forge masters, and the tips of a piece, also for links in the chat.
namespace DarkFlameManager {
namespace {
Section::Line lineWithPlus(int64_t attribute, int64_t value) {
  return {ItemDisplay::attributeName(attribute), "+" + Prefabs::attributeValueText(attribute, value)};
}
// Each row is read as an attribute id and its value. No rows give an empty list, which
// openForgeMasters and suitSection take to mean that there is no bonus.
List<Section::Line> lineWithPlus(const Rows& attributes) {
  List<Section::Line> lines;
  for (const auto& [id, value] : rowsOf<2>(attributes)) lines.push_back(lineWithPlus(id, value));
  return lines;
}
}  // namespace

void openForgeMasters() {
  // A level without a row gives an empty list through orEmpty(). That is how the code below finds
  // that there is no next level.
  auto lines = [](int64_t type, int64_t level) {
    auto lines = lineWithPlus(AnyanEquipWashAwardData.Get(key(type, level)).orEmpty().WaskAwarkAttri);
    for (auto& line : lines) line.value = Markup::inBrightGreen(line.value);
    return lines;
  };
  auto count = [](int64_t type, int64_t level) {
    return AnyanEquipWashAwardData.Get(key(type, level)).orEmpty().WaskNum;
  };
  Sections all{.title = phrase("FLMZText036")};
  for (int64_t type : {1, 2}) {
    const auto& mine = master(type);
    // The number is joined to the key as text: type 1 gives "FLMZText054" and type 2
    // "FLMZText055".
    const std::string name = phrase(str("FLMZText05", 3 + type));
    auto done = [&](int64_t times, int64_t needed) {
      return phrase("{0}{1}", name, phrase("FLMZText029", times, needed));
    };
    // Level 0 has no bonus yet, so its row isn't looked up and the section shows FLMZText032
    // instead of a count.
    const auto now = mine.m_level > 0 ? lines(type, mine.m_level) : List<Section::Line>();
    const auto next = lines(type, mine.m_level + 1);
    // The count that the present level needed. It is passed as both numbers, so a reached level
    // reads as complete, whatever m_times is now.
    const int64_t reached = count(type, mine.m_level);
    all.sections.push_back({.title = name + phrase("FLMZText034", mine.m_level)});
    all.sections.push_back(
        {phrase("FLMZText030"), now.empty() ? phrase("FLMZText032") : Markup::inGreen(done(reached, reached)),
         now});
    if (next.empty()) all.sections.push_back({.title = phrase("FLMZText028")});
    else
      all.sections.push_back(
          {phrase("FLMZText031"), Markup::inRed(done(mine.m_times, count(type, mine.m_level + 1))), next});
  }
  DarkFlameMasterPanel.Open(all);
}

// ---- a piece ----

std::string chatLink(int64_t uid) {
  // A uid that isn't among the player's pieces gives an empty text instead of a link.
  const auto piece = pieces().find(uid);
  if (!piece) return "";
  PropertyList all = attributes(*piece);
  const auto& place = forged(placeOf(*piece));
  // Forged attributes belong to the place and not to the piece, so they count towards the battle
  // value only while the piece is worn.
  if (piece->m_isEquipOn) add(all, place.m_forge);
  const msg::DarkFlameLink link{
      .m_uid = uid,
      .m_cfg_id = piece->m_cfg_id,
      .m_bind = piece->m_bind,
      .m_isEquip = true,
      .m_isEquipOn = piece->m_isEquipOn,
      .m_best_attr = piece->m_rand_prop,
      .m_exc_attr = piece->m_beyond_prop,
      .m_battleValue = BattleValueManager::battleValue(all),
      .m_score = piece->m_score};
  // "return " stands before the first record only. A worn piece adds the record of its place after
  // a comma, from which the reader gets the forged attributes.
  std::string text = normalizedText(msg::DarkFlameLink::shape, &link, "return ");
  if (piece->m_isEquipOn) text += "," + normalizedText(msg::DarkFlamePlace::shape, &place);
  return text;
}

namespace {

Section randomAttributes(
    std::string_view title, const List<int64_t>& ids, const LinePiece& piece, Section::Mark mark) {
  Section section{.title = phrase(title)};
  for (const auto& prop : line.props(ids, piece.m_order)) {
    std::string text = Markup::inColourOf(
        prop.m_character, str(ItemDisplay::attributeName(prop.m_index), " +",
                              Prefabs::attributeValueText(prop.m_index, prop.m_value)));
    // Without a uid this is an item and not a piece, and its ids come from the preview columns
    // (see tipsOf). The two phrases around the text set such attributes apart from those that a
    // piece really has.
    if (!piece.m_uid) text = Markup::inBrightGreen(phrase("AutoExport450") + text + phrase("AutoExport451"));
    section.lines.push_back({.text = text, .mark = mark});
  }
  return section;
}

List<Section::Line> coloured(const Markup::Colour& colour, List<Section::Line> lines) {
  for (auto& line : lines) {
    line.text = colour(line.text);
    line.value = colour(line.value);
  }
  return lines;
}

// The suit of the piece's order, with the player's worn pieces that count for it. `isMine`: false for another
// player's piece, and for an item that is only previewed. For these none counts.
Section suitSection(const LinePiece& piece, bool isMine) {
  const PlaceKind& kind = kindOf(piece.m_part);
  int64_t count = 0;
  std::string names;
  for (int64_t place = kind.first; place <= kind.last; ++place) {
    // With isMine false nothing counts as held. The count then stays 0, and only the place of the
    // piece itself gets the brown name.
    const auto held = isMine ? worn(place) : nullptr;
    // A worn piece of a higher order counts for a lower suit too. For a piece of order 5, worn
    // pieces of orders 4, 5 and 7 give a count of 2.
    const bool counts = held && held->m_order >= piece.m_order;
    count += counts;
    // Brown marks the places that count. The piece's own place is brown too while nothing is worn
    // there, but grey if a piece of a lower order is.
    names +=
        str(names.empty() ? "" : "  ",
            (counts || (!held && place == piece.m_part) ? Markup::inTipBrown
                                                        : Markup::inTipGrey)(placeName(place)));
  }
  Section section{
      phrase("FLMZText026"),
      Markup::inBrightGreen(str(suitName(piece.m_order, kind), " (", count, "/", kind.pieces(), ")")),
      {{.text = names}}};
  const auto bonus = lineWithPlus(suitAttributes(piece.m_order, kind));
  if (bonus.empty()) return section;
  // The bonus is lit only for the full suit; with fewer pieces it shows in grey.
  const auto& colour = count >= kind.pieces() ? Markup::inTipBrightGreen : Markup::inTipGrey;
  section.lines.push_back({.text = colour(phrase("AutoExport54", kind.pieces()))});
  for (const auto& line : coloured(colour, bonus)) section.lines.push_back(line);
  return section;
}

PieceCard card(const LinePiece& piece, bool isRemote, const List<msg::ForgeAttr>& forged) {
  const int64_t value = AnyanEquipBaseData.Get(piece.m_cfg_id).orEmpty().AnyanAttri;
  // The forged attributes are added before the battle value is calculated, so the number agrees
  // with the forged section below. An empty list leaves out both.
  PropertyList all = attributes(piece);
  add(all, forged);
  PieceCard card{
      .cell = cellOf(piece),
      .facts =
          {phrase("AutoExport438", placeName(piece.m_part)), phrase("FLMZText024"),
           phrase("Wing_text5", piece.m_order), phrase("AutoExport2365", piece.m_score)},
      .battleValue = BattleValueManager::battleValue(all),
      .isWorn = piece.m_isEquipOn,
      .isTradable = piece.m_uid && !piece.m_bind && !ItemData.Get(piece.m_cfg_id).orEmpty().PriceType.empty(),
      .sections = {
          {phrase("FLMZText025"), "", {{str(phrase("AnyanAttriName"), ":", value)}}},
          {phrase("attribute_base_show"), "",
           coloured(Markup::inTipBrown, Section::attributes(baseAttributes(piece)))}}};
  if (!forged.empty()) {
    List<Section::Line> lines;
    for (const auto& attribute : forged) lines.push_back(lineWithPlus(attribute.m_key, attribute.m_value));
    card.sections.push_back({phrase("FLMZText011"), "", coloured(Markup::inTipBrown, lines)});
  }
  if (!piece.m_rand_prop.empty())
    card.sections.push_back(randomAttributes("AutoExport69", piece.m_rand_prop, piece, Section::plain));
  if (!piece.m_beyond_prop.empty())
    card.sections.push_back(randomAttributes("AutoExport70", piece.m_beyond_prop, piece, Section::excellent));
  card.sections.push_back(suitSection(piece, piece.m_uid && !isRemote));
  return card;
}

// A worn piece shows with the forged attributes of its place. `isRemote`: another player's piece, which isn't
// compared with those that this player wears.
PieceTips tipsOf(
    LinePiece piece, bool compares, bool isRemote, const List<msg::ForgeAttr>& remoteForging = {}) {
  if (!piece.m_uid) {  // no piece but its item: it shows with the attributes that it can have
    const auto& row = AnyanEquipBaseData.Get(piece.m_cfg_id).orEmpty();
    piece.m_rand_prop = row.PreviewAttribute;
    piece.m_beyond_prop = row.PreviewAttribute2;
  }
  line.fillIn(piece);  // a link only has a part of the record
  const auto wornPiece = worn(piece.m_part);
  // The piece's own place supplies the forged attributes only for a worn piece of this player that
  // isn't being compared. Otherwise remoteForging is used, which is empty unless the link handler
  // passes one.
  const bool isForged = piece.m_isEquipOn && !compares && !isRemote;
  PieceTips tips{.piece = card(piece, isRemote, isForged ? forged(placeOf(piece)).m_forge : remoteForging)};
  // A piece isn't compared with itself, nor another player's piece with this player's. The worn
  // piece on the other side does show the forged attributes of its place.
  if (compares && !isRemote && wornPiece && wornPiece->m_uid != piece.m_uid)
    tips.worn = card(*wornPiece, false, forged(placeOf(*wornPiece)).m_forge);
  return tips;
}
const Tips::TipsOfItemType kind{
    ItemType::darkFlame, DarkFlameTipsPanel,
    [](const ItemCellData& cell) {
      // A cell whose id is among the player's pieces shows that piece alone. Any other cell
      // becomes a bare item with just its config id, and is compared with the piece worn in the
      // same part.
      const auto held = pieces().find(cell.m_id);
      return tipsOf(held ? *held : LinePiece{.m_cfg_id = cell.m_itemId}, !held, false);
    },
    nullptr,
    [](std::string_view record, std::string_view place) {
      LinePiece piece;
      msg::DarkFlameLink link;
      msg::DarkFlamePlace where;
      // One record is read through two shapes: one fills the piece, the other the link, which also
      // carries the sender's battle value. If it can't be read, the tips stay empty.
      if (!readNormalized(
              record, {{msg::DarkFlameEquipRecordShape, &piece}, {msg::DarkFlameLink::shape, &link}}))
        return PieceTips{};
      // A link of a piece that isn't worn has no second record. Its place is then empty and no
      // forged section shows.
      if (!readNormalized(place, {{msg::DarkFlamePlace::shape, &where}})) where = {};
      PieceTips tips = tipsOf(piece, false, true, where.m_forge);
      // The sender's number replaces the one calculated here; 0 means that the link brought none.
      if (link.m_battleValue) tips.piece.battleValue = link.m_battleValue;
      return tips;
    }};

}  // namespace

void showTips(const LinePiece& piece, const List<TipsButton>& buttons, bool compares) {
  // The piece is taken as the player's own, so isRemote is false and its forged attributes come
  // from the place where it is worn.
  PieceTips tips = tipsOf(piece, compares, false);
  tips.buttons = buttons;
  DarkFlameTipsPanel.Open(tips);
}

}  // namespace DarkFlameManager
}  // namespace layer
