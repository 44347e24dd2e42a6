/*
 * Builds the tips for deep-holy pieces. All ways lead to card(), which turns a piece and its place
 * into a cell, facts and sections of attributes. The piece comes from an item cell, from the text
 * records of a link, or straight from the caller of showTips(); each way also finds the place,
 * because the cast lines belong to the place and not to the piece.
 */
#include "shared/tips/Tips.h"
#include "config/ItemType.h"
#include "core/recordText.h"
#include "core/textAndNumbers.h"
#include "features/deepholies/cast.h"
#include "host/Texts.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/cells/Prefabs/Attributes.h"

namespace layer {

using ScriptCallHost::phrase;

namespace DeepHolyManager {
namespace {

const Screen<PieceTips> DeepHolyTipsPanel{
    .path = PieceTips::screen, .name = "DeepHolyEquipTips", .chain = Chains::tipsScreens, .layer = 3};

// Reads two values, the attribute and its amount, so callers must make sure that both are there.
std::string attributeText(const List<int64_t>& attribute, std::string_view between) {
  return str(
      ItemDisplay::attributeName(attribute[0]), between,
      Prefabs::attributeValueText(attribute[0], attribute[1]));
}
// Rows with fewer than two values are left out, since attributeText() would read past their end.
Section attributeSection(
    std::string_view title, const Rows& attributes, int64_t quality, Section::Mark mark) {
  Section section{.title = phrase(title)};
  for (const auto& attribute : attributes)
    if (attribute.size() > 1)
      section.lines.push_back(
          {.text = Markup::inColourOf(quality, attributeText(attribute, "+")), .mark = mark});
  return section;
}

// An open line without a cast gets a plain text, and a closed one names the rank that opens it. A
// closed line that was cast earlier stays readable but is struck out, because it doesn't count.
Section::Line castText(const WornPlace& spot, const CastLine& line) {
  if (!line.cast)
    return line.isOpen ? Section::Line{phrase("AutoExport1622")}
                       : Section::Line{phrase("DeepHoly_Text36", rankName(line.rank)), "", Section::locked};
  // The colour comes from this range: its quality is found by the rolled value.
  const CastRange range = rangeOf(spot, *line.cast);
  const std::string text =
      str(attributeText({line.cast->m_index, line.cast->m_value}, phrase("：")), line.isOpen ? " (" : "  (",
          range.text(), ")", line.isOpen ? std::string() : " " + phrase("DeepHoly_Text37"));
  return {Markup::inColourOf(range.quality, text), "", line.isOpen ? Section::plain : Section::struck};
}

PieceCard card(const DeepHolyPiece& piece, const WornPlace& spot) {
  const auto row = DeepHolyEquipData.Get(piece.m_cfg_id);
  PieceCard card{.cell = cellOf(piece)};
  // An unknown item gets a card with just its cell, as the rest is read from the row.
  if (!row) return card;
  card.facts = {
      phrase("AutoExport438", placeName(piece.m_pos)), phrase("DeepHoly_Text33", rankName(piece.m_rank)),
      phrase("AutoExport441", piece.m_score)};
  card.battleValue = battleValue(piece);

  card.sections = {{.title = phrase("attribute_base_show")}};
  for (const auto& attribute : row->Attr1)
    if (attribute.size() > 1) card.sections[0].lines.push_back({.text = attributeText(attribute, ":")});
  if (!row->Attr2.empty())
    card.sections.push_back(attributeSection("AutoExport69", row->Attr2, 4, Section::plain));
  if (!row->Attr3.empty())
    card.sections.push_back(attributeSection("AutoExport70", row->Attr3, 5, Section::excellent));
  Section gathers{.title = phrase("DeepHoly_Text34")};
  for (const auto& gather : gathering(piece.m_cfg_id)) {
    if (gather.value.empty()) break;
    gathers.lines.push_back({.text = Markup::inGreen(str(gather.text, "+", gather.value))});
  }
  if (!gathers.lines.empty()) card.sections.push_back(gathers);
  // Without a piece in `spot` there are no lines, and the section is left out.
  if (const auto lines = castLines(spot); !lines.empty()) {
    card.sections.push_back({.title = phrase("DeepHoly_Text25")});
    for (const CastLine& line : lines) card.sections.back().lines.push_back(castText(spot, line));
  }
  if (row->Exp) card.foot = phrase("DeepHoly_Text35", row->Exp);
  return card;
}

const Tips::TipsOfItemType kind{
    ItemType::deepHoly, DeepHolyTipsPanel,
    [](const ItemCellData& cell) {
      // A piece the player holds is shown with its real data; for other cells a preview is made
      // from the item number.
      const auto held = pieces().find(cell.m_id);
      return PieceTips{.piece = card(held ? *held : preview(cell.m_itemId), spotOf(cell.m_id))};
    },
    nullptr,
    [](std::string_view record, std::string_view place) {
      DeepHolyPiece piece;
      msg::DeepHolyLink link;
      msg::DeepHolyLinkPlace where;
      // The same record is read into the piece and into the link's extra data. If that fails, the
      // tips stay empty.
      if (!readNormalized(record, {{DeepHolyPiece::shape, &piece}, {msg::DeepHolyLink::shape, &link}}))
        return PieceTips{};
      WornPlace spot;
      // The place is optional: if it can't be read, the card appears without cast lines.
      if (readNormalized(
              place, {{msg::DeepHolyLinkPlace::shape, &where}, {msg::DeepHolyPlace::shape, &spot.place}})) {
        // Points to the local `piece`, so `spot` must not be kept beyond this call.
        spot.piece = &piece;
        spot.holy = where.m_holy_id;
      }
      PieceTips tips{.piece = card(piece, spot)};
      // A battle value carried by the link replaces the one that card() worked out; 0 leaves that
      // one in place.
      if (link.m_battleValue) tips.piece.battleValue = link.m_battleValue;
      return tips;
    }};

}  // namespace

List<Section::Line> gathering(int64_t itemId) {
  const auto& row = DeepHolyEquipData.Get(itemId).orEmpty();
  List<Section::Line> all;
  // Gives three entries, also for shares of 0, whose value stays empty. The list's size before
  // each addition numbers the texts 1 to 3. Shares are in hundredths of a percent: 1500 becomes
  // "15%".
  for (int64_t share : {row.PercentAttr1, row.PercentAttr2, row.PercentAttr3})
    all.push_back(
        {phrase(str("DeepHoly_Attribute", all.size() + 1)), share ? str(share / 100, "%") : std::string()});
  return all;
}

void showTips(const DeepHolyPiece& piece, const List<TipsButton>& buttons) {
  // For an item without a row the card has little more than a cell, so the buttons are dropped.
  const bool isKnown = bool(DeepHolyEquipData.Get(piece.m_cfg_id));
  DeepHolyTipsPanel.Open(
      {.piece = card(piece, spotOf(piece.m_uid)), .buttons = isKnown ? buttons : List<TipsButton>()});
}

}  // namespace DeepHolyManager
}  // namespace layer
