/*
 * Turns pieces and their attributes into titled sections for the shared screens. Both ways to a
 * piece's tips, showTips() and the entry for the item type, go through tipsOf(), which completes
 * the record, builds a card from it and, if asked, a second card for the worn piece to compare
 * with. chatLink() writes a piece as text, and the last callback of the item type reads such text
 * back with the same shape, so the two have to stay in step.
 */
#include "shared/tips/Tips.h"
#include "config/ItemType.h"
#include "core/recordText.h"
#include "features/dragonfire/DragonFireEquipManagerPrivate.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "shared/attributes/BattleValueManager.h"

namespace layer {

using ScriptCallHost::phrase;

// The texts on the shared screens for all attributes and for a single piece, and in links of the chat.
namespace DragonFireEquipManager {

void openAttributes() {
  Sections all{
      .title = phrase("DragonFire_AllAttributes"),
      .none = phrase("DragonFire_GivesNothing"),
      .battleValue = ScriptCallHost::GetNumberString(battleValue())};
  // Worn pieces get a section only if they give something.
  if (const PropertyList base = wornAttributes(); !base.empty())
    all.sections.push_back({phrase("DragonFire_Pieces"), "", Section::attributes(base)});
  const auto suits = activeSuits();
  // The heading is a section of its own without lines, added only if at least one suit follows it.
  if (!suits.empty()) all.sections.push_back({.title = phrase("DragonFire_Suits")});
  for (const Suit& suit : suits) {
    PropertyList gives;
    gives.addRows(suit.attributes);
    const std::string name = phrase("{0}{1}", phrase(str("Character", suit.quality)), kindName(suit.kind)) +
                             dragonName(suit.dragon);
    all.sections.push_back({phrase("DragonFire_Suit", name, suit.number), "", Section::attributes(gives)});
  }
  DragonFireAttributesPanel.Open(all);
}

// Gives an empty text if the player doesn't hold the piece.
std::string chatLink(int64_t uid) {
  const auto piece = pieces().find(uid);
  if (!piece) return "";
  const Fit fit = fitOf(piece->m_cfg_id);
  // Kind, star and whether it can be collected travel beside the piece itself.
  const msg::DragonFireEquipRecord record{*piece, fit.kind, fit.star, canCollect(*piece)};
  return normalizedText(msg::DragonFireEquipRecord::shape, &record, "return ");
}

namespace {

// Expects a completed record, as the score and the attributes are read straight from it.
PieceCard card(const LinePiece& piece) {
  const Fit fit = fitOf(piece.m_cfg_id);
  const auto& base = LongyanEquipBaseData.Get(piece.m_cfg_id).orEmpty();
  PieceCard card{
      .cell = cellOf(piece),
      .facts = {kindName(fit.kind) + dragonName(fit.dragon), phrase("AutoExport2365", piece.m_score)},
      .battleValue = BattleValueManager::battleValue(attributes(piece)),
      .isWorn = isWorn(piece.m_uid),
      .isTradable = piece.m_uid && !piece.m_bind && !ItemData.Get(piece.m_cfg_id).orEmpty().PriceType.empty(),
      .sections = {{phrase("attribute_base_show"), "", Section::attributes(attributes(piece))}}};
  if (canCollect(piece))
    card.sections.push_back(
        {phrase("DragonFire_CollectionGives"), "", Section::attributes(collectionAttributes(piece))});
  for (int64_t effect : base.SpecialEffects)
    if (const auto row = LongyanEquipEffectsData.Get(effect))
      card.sections.push_back({.title = row->EffectDesc1, .lines = {{.text = row->EffectDesc2}}});
  return card;
}
// Takes its own copy of the piece, as it fills in fields. Without a uid it is no real piece but
// only an item, so the preview attributes of its table row stand in for rolled ones.
PieceTips tipsOf(LinePiece piece, bool compares) {
  if (!piece.m_uid) {
    const auto& base = LongyanEquipBaseData.Get(piece.m_cfg_id).orEmpty();
    piece.m_rand_prop = base.PreviewAttribute;
    piece.m_beyond_prop = base.PreviewAttribute2;
  }
  line.fillIn(piece);  // the record of another player's piece leaves out what follows from its item
  PieceTips tips{.piece = card(piece)};
  const Fit fit = fitOf(piece.m_cfg_id);
  // A piece that fits no particular dragon is compared with what the dragon of the present visit
  // wears.
  const int64_t dragon = fit.dragon ? fit.dragon : visit().dragon;
  // The uid is checked so that a worn piece isn't compared with itself.
  if (const auto worn = heldAt({EquipOn, dragon, fit.kind, fit.place});
      compares && worn && worn->m_uid != piece.m_uid)
    tips.worn = card(*worn);
  return tips;
}
const Tips::TipsOfItemType kind{
    ItemType::dragonFire, DragonFireTipsPanel,
    [](const ItemCellData& cell) {
      // A cell that matches no held piece becomes one with only an item id, and so shows the
      // preview attributes.
      const auto held = pieces().find(cell.m_id);
      return tipsOf(held ? *held : LinePiece{.m_cfg_id = cell.m_itemId}, true);
    },
    nullptr,
    [](std::string_view record, std::string_view) {
      msg::DragonFireEquipRecord piece;
      // Text that can't be read gives empty tips.
      if (!readNormalized(record, {{msg::DragonFireEquipRecord::shape, &piece}})) return PieceTips{};
      return tipsOf(piece, true);
    }};

}  // namespace

// A remote piece is never compared, whatever the caller asks for.
void showTips(const LinePiece& piece, const List<TipsButton>& buttons, bool compares, bool isRemote) {
  PieceTips tips = tipsOf(piece, compares && !isRemote);
  tips.buttons = buttons;
  DragonFireTipsPanel.Open(tips);
}

}  // namespace DragonFireEquipManager
}  // namespace layer
