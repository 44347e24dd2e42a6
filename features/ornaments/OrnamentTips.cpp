/*
 * Builds the tips of an ornament from a held piece, an item cell or a text record. The last two
 * give only some fields, so line.fillIn completes the piece before tipsOf reads it. tipsOf makes
 * the card and may add a second one for comparison; showTips adds the buttons on top.
 */
#include "config/ItemType.h"
#include "core/recordText.h"
#include "features/ornaments/OrnamentManager.h"
#include "host/Texts.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/player/PlayerTabs.h"
#include "shared/tips/Tips.h"

namespace layer {

using ScriptCallHost::phrase;

// The tips of ornaments: what a piece is, and buttons for what the player can do with it.
namespace OrnamentManager {

static PieceTips tipsOf(const LinePiece& piece) {
  auto card = [](const LinePiece& piece) {
    const PropertyList all = attributesOf(piece);
    return PieceCard{
        .cell = cellOf(piece),
        .facts = {nameOfPlace(piece.m_part), qualityText(piece.m_quality)},
        .battleValue = BattleValueManager::battleValue(all),
        .isWorn = piece.m_isEquipOn,
        .sections = {{.lines = Section::attributes(all)}}};
  };
  PieceTips tips{.piece = card(piece)};
  // The uid check keeps a worn piece from being compared with itself.
  if (auto worn = ornamentWornAt(piece.m_part); worn && worn->m_uid != piece.m_uid) tips.worn = card(*worn);
  return tips;
}
static const Tips::TipsOfItemType ofOrnaments{
    ItemType::ornament, OrnamentTips,
    [](const ItemCellData& item) {
      // A held piece comes first, as it has its own full data. Otherwise a piece is made from just
      // the item id and level.
      if (auto held = pieces().find(item.m_id)) return tipsOf(*held);
      LinePiece piece{.m_cfg_id = item.m_itemId, .m_level = item.m_level};
      line.fillIn(piece);
      return tipsOf(piece);
    },
    nullptr,
    [](std::string_view record, std::string_view) {
      LinePiece piece;
      // A record that can't be read gives empty tips.
      if (!readNormalized(record, {{msg::OrnamentEntryShape, &piece}})) return PieceTips{};
      line.fillIn(piece);
      return tipsOf(piece);
    }};

void showTips(const LinePiece& piece) {
  WayBack way{PlayerTabs::leave, PlayerTabs::back(tabOfOrnaments)};
  // The buttons keep a copy of the id, since they may be pressed after the reference to the piece
  // has ended.
  int64_t id = piece.m_uid;
  PieceTips tips = tipsOf(piece);
  if (piece.m_isEquipOn) {
    tips.buttons = {
        {phrase("OrnamentPanel_TakeOff"), [id] { changeWorn(takeOff, id); }},
        {phrase("OrnamentPanel_Strengthen"), [id] { openStrengthening(id); }}};
  } else {
    tips.buttons = {{phrase("OrnamentPanel_Wear"), [id] { tryToWear(id); }}};
    // Only a piece that is not worn and has level 0 gets the market button.
    if (piece.m_level == 0) addMarketButton(tips.buttons, id, piece.m_cfg_id, piece.m_bind == 1, way);
  }
  OrnamentTips.Open(tips);
}

}  // namespace OrnamentManager
}  // namespace layer
