/*
 * Chooses the tab and place for the growth screen, and builds the tips of souls. openGrowth and
 * openGrowthBy both end in openGrowthAt. All tips come from tipsOf, whether the soul is held,
 * known only by its item id, or read from a chat or market record; showTips adds the buttons.
 * linkOf writes the record that the last function of `kind` reads, so the two must be changed
 * together.
 */
#include "config/ItemType.h"
#include "core/recordText.h"
#include "features/constellations/StarSouls.h"
#include "host/Texts.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/tips/Tips.h"

namespace layer {

using ScriptCallHost::phrase;

namespace ConstellationManager {
namespace {

void openGrowthAt(Improvement improvement, const Place& place) {
  if (!place.constellationId || !isOpen()) return;
  StarSoulGrowthPanel.Open({improvement, place});
}

// Of the two blessings, the one that is open and that the player can pay.
Improvement blessingLine(const Place& place) {
  // While one blessing is closed, costs don't matter: the other is taken, or `bless` if both are
  // closed. With both open, blessPro is chosen only if a soul is worn, `bless` can't be paid and
  // blessPro can.
  if (!isOpen(Improvement::blessPro)) return Improvement::bless;
  if (!isOpen(Improvement::bless)) return Improvement::blessPro;
  auto isPaid = [&](Improvement improvement) {
    const auto costs = nextRaise(improvement, place).costs;
    // all_of is true for an empty list, so a raise without costs has to be ruled out first.
    return !costs.empty() && std::ranges::all_of(costs, &Cost::enough);
  };
  return worn(place) && !isPaid(Improvement::bless) && isPaid(Improvement::blessPro) ? Improvement::blessPro
                                                                                     : Improvement::bless;
}

// The first place of the constellation where something can be done, and what.
SoulGrowthVisit firstChoice(int64_t constellationId) {
  // The order of this list is the priority: a soul to wear at place 9 comes before a level to
  // strengthen at place 1.
  for (Improvement improvement : {Improvement::wear, Improvement::strengthen, Improvement::awaken})
    if (const auto place = firstToImprove(improvement, constellationId)) return {improvement, *place};
  // The blessings compete by position. If `bless` is possible at place 6 and blessPro at place 2,
  // place 2 is taken, and blessingLine then picks the tab for it. If neither is possible, the tab
  // for wearing opens at position 1.
  auto place = firstToImprove(Improvement::bless, constellationId);
  const auto proPlace = firstToImprove(Improvement::blessPro, constellationId);
  if (!place || (proPlace && proPlace->position < place->position)) place = proPlace;
  return place ? SoulGrowthVisit{blessingLine(*place), *place}
               : SoulGrowthVisit{Improvement::wear, {constellationId}};
}

// A level of 0 gets no line, so the section may be empty; the card then leaves it out.
Section growthSection(const msg::StarSoulSlot& slot) {  // for the tips of the soul worn there
  Section section{.title = partName(slot.m_position)};
  for (Improvement improvement : growths)
    if (const int64_t level = levelOf(improvement, slot))
      section.lines.push_back({phrase(nameKey(improvement)), str("+", level)});
  return section;
}

// `at` is where the piece itself is worn and gives its levels, while constellationId says with
// whose soul it is compared and whose bonds are listed. A part has the same number as its
// position, so m_part finds the rival. The uid check keeps a worn soul from being compared with
// itself.
PieceTips tipsOf(const LinePiece& piece, int64_t constellationId, const WornAt& at) {
  auto card = [constellationId](const LinePiece& piece, const WornAt& at) {
    const PropertyList all = attributes(piece, at);
    PieceCard card{
        .cell = cellOf(piece),
        .facts =
            {str(partName(piece.m_part), " ", attackOrDefence(kindOf(piece.m_part))),
             phrase("AutoExport2365", piece.m_score)},
        .battleValue = BattleValueManager::battleValue(all),
        .isWorn = piece.m_isEquipOn,
        .sections = {{.lines = Section::attributes(all)}}};
    if (Section place = growthSection(at.slot); !place.lines.empty()) card.sections.push_back(place);
    for (const Section& section : sectionsOf(bondsOf(piece, constellationId)))
      card.sections.push_back(section);
    return card;
  };
  PieceTips tips{.piece = card(piece, at)};
  if (const auto rival = worn({constellationId, piece.m_part}); rival && rival->m_uid != piece.m_uid)
    tips.worn = card(*rival, wornAt(rival->m_uid));
  return tips;
}

std::string linkOf(const LinePiece& piece) {
  // Gives each attribute id its values at this piece's order. Our own reader takes just the ids
  // back and leaves the rest to fillIn.
  auto withValues = [&](const List<int64_t>& ids) {
    List<msg::StarSoulProp> props;
    for (int64_t id : ids)
      for (const auto& prop : soulLine.props({id}, piece.m_order))
        props.push_back({prop.m_index, prop.m_value, prop.m_character, prop.m_p_index, id});
    return props;
  };
  const WornAt at = wornAt(piece.m_uid);
  // Some names differ from those of the piece: m_character holds the quality, and m_isAtk holds
  // the kind, 1 for attack and 2 for defence.
  const msg::StarSoulLink link{
      .m_id = piece.m_uid,
      .m_instanceID = piece.m_uid,
      .m_cfg_id = piece.m_cfg_id,
      .m_bind = piece.m_bind,
      .m_amount = piece.m_amount,
      .m_score = piece.m_score,
      .m_order = piece.m_order,
      .m_character = piece.m_quality,
      .m_part = piece.m_part,
      .m_isAtk = kindOf(piece.m_part),
      .m_rand_props = withValues(piece.m_rand_prop),
      .m_beyond_props = withValues(piece.m_beyond_prop),
      .m_xz_id = at.constellationId,
      .m_isActive = find(at.constellationId).orEmpty().isActive,
      .m_soul_up = {at.slot}};
  return normalizedText(msg::StarSoulLink::shape, &link, "return ");
}

const Tips::TipsOfItemType kind{
    ItemType::starSoul, StarSoulTips,
    [](const ItemCellData& cell) {
      // A held soul shows its own attributes and the levels of its place. Any other cell is known
      // only by its item id, so the preview attributes of its row are taken.
      if (const auto held = souls().find(cell.m_id)) {
        const WornAt at = wornAt(held->m_uid);
        return tipsOf(*held, at.constellationId, at);
      }
      LinePiece piece{.m_cfg_id = cell.m_itemId};
      if (const auto row = ConstellationEquipData.Get(cell.m_itemId)) {
        piece.m_rand_prop = row->PreviewAttribute;
        piece.m_beyond_prop = row->PreviewAttribute2;
      }
      soulLine.fillIn(piece);
      return tipsOf(piece, 0, {});
    },
    [](int64_t itemId) { return bool(ConstellationEquipData.Get(itemId)); },
    [](std::string_view record, std::string_view) {
      LinePiece piece;
      // A chat link has a StarSoulLink, the market has the server's record: only one of the two is filled.
      msg::StarSoulLink link;
      // A record that fits neither shape gives empty tips.
      if (!readNormalized(record, {{msg::StarSoulEntryShape, &piece}, {msg::StarSoulLink::shape, &link}}))
        return PieceTips{};
      // For the server's record `link` is still empty and these loops do nothing; for a chat link
      // they bring the ids into the piece, before fillIn uses it.
      for (const auto& prop : link.m_rand_props) piece.m_rand_prop.push_back(prop.m_attrId);
      for (const auto& prop : link.m_beyond_props) piece.m_beyond_prop.push_back(prop.m_attrId);
      soulLine.fillIn(piece);
      return tipsOf(piece, 0, {link.m_xz_id, link.m_soul_up});
    }};

}  // namespace

// The uid goes into m_id, by which the tips and the break-down screen find the piece again.
ItemCellData cellOf(const LinePiece& piece) {
  ItemCellData cell{.m_itemId = piece.m_cfg_id, .m_id = piece.m_uid, .m_bind = piece.m_bind};
  if (isSoul(piece)) {
    cell.quality = piece.m_quality;
    cell.m_order = piece.m_order;
    cell.m_score = piece.m_score;
  } else {
    cell.m_itemNum = piece.m_amount;
  }
  return cell;
}

void showTips(const LinePiece& piece, int64_t constellationId) {
  const WayBack way = wayBackTo(constellationId);
  PieceTips tips = tipsOf(piece, constellationId, wornAt(piece.m_uid));
  const int64_t uid = piece.m_uid;
  if (!souls().find(uid)) return StarSoulTips.Open(tips);  // it belongs to another player
  if (const Place place = placeOf(uid); place.constellationId)
    tips.buttons = {
        {phrase("goods_unload"), [place] { takeOff(place); }},
        {phrase("OrnamentPanel_Strengthen"),
         [place] { openGrowth(place.constellationId, place.position, int64_t(Improvement::strengthen)); }}};
  else
    tips.buttons = {{phrase("Talisman_text23"), [=] {
                       // Looks the soul up when the button is pressed, as it may have left the
                       // store since the tips opened; then nothing happens.
                       if (const auto held = souls().find(uid)) wear(constellationId, *held);
                     }}};
  tips.buttons.push_back(chatButton(uid, piece.m_cfg_id, linkOf(piece), way));
  if (!piece.m_isEquipOn) addMarketButton(tips.buttons, uid, piece.m_cfg_id, piece.m_bind == 1, way);
  StarSoulTips.Open(tips);
}

// The first choice is worked out in any case, and given values then replace parts of it. With a
// position but no tab, the tab is still the one found for the first choice, not one worked out for
// that position.
void openGrowth(int64_t constellationId, int64_t position, int64_t improvement) {
  if (!constellationId) constellationId = firstListed();
  SoulGrowthVisit first = firstChoice(constellationId);
  if (position) first.place.position = position;
  if (improvement) first.improvement = Improvement(improvement);
  openGrowthAt(first.improvement, first.place);
}

// Searches all active constellations. If nothing can be done, the tab opens at position 1 of the
// first listed one.
void openGrowthBy(int64_t improvement) {
  openGrowthAt(
      Improvement(improvement), firstToImprove(Improvement(improvement)).value_or(Place{firstListed()}));
}

void openSouls(int64_t constellationId) {
  if (find(constellationId)) StarSoulPanel.Open(constellationId);
}

}  // namespace ConstellationManager
}  // namespace layer
