#include "shared/tips/Tips.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "shared/attributes/PropertiesCalculator.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/ItemDisplay/Names.h"
#include "shared/equipment/OlderPieces/OlderPieces.h"
#include "shared/screens/PieceTips.h"

namespace layer {

using namespace ItemDisplay;
using ScriptCallHost::phrase;

namespace {

constexpr int64_t olderEquipmentType = 5;
const Screen<PieceTips> OlderEquipTips{
    .path = PieceTips::screen, .name = "OlderEquipTips", .chain = Chains::tipsScreens, .layer = 3};

// The attributes of a piece, by the tables. Without an id it counts as a new one.
List<Section::Line> attributes(const EquipmentRecord& piece) {
  List<Section::Line> lines;
  for (int64_t type : {1, 2, 3})
    if (double value = piece.m_equipmentID
                           ? PropertiesCalculator::equipmentAttribute(piece, GemTypes::attributeOfGem(type))
                           : PropertiesCalculator::ofNewPiece(piece.m_cfgID, GemTypes::attributeOfGem(type));
        value > 0)
      lines.push_back({GemTypes::attributeText(type), str("+", std::llround(value))});
  if (auto grade = PropertiesCalculator::refiningValue(piece.m_cfgID, piece.m_quality);
      grade && grade->value > 0)
    lines.push_back({grade->name, str("+", grade->text)});
  return lines;
}

PieceCard card(const EquipmentRecord& piece, bool isWorn) {
  int64_t id = piece.m_cfgID;
  return {
      .cell =
          {.m_itemId = id,
           .m_id = piece.m_equipmentID,
           .quality = piece.m_character,
           .m_star = piece.m_star,
           .m_level = piece.m_level},
      .facts =
          {partName(id),
           phrase("OlderEquipTips_Refined", raisedLevelText(id, Raising::refining, piece.m_quality)),
           phrase("OlderEquipTips_Stars", raisedLevelText(id, Raising::stars, piece.m_star)),
           phrase(
               "OlderEquipTips_Awakened",
               raisedLevelText(id, Raising::awakening, std::max<int64_t>(piece.m_chara, 0)))},
      .isWorn = isWorn,
      .sections = {{.lines = attributes(piece)}}};
}

const Tips::TipsOfItemType olderEquipment{
    olderEquipmentType, OlderEquipTips, [](const ItemCellData& item) {
      auto worn = OlderPieces::pieceWornAt(ScriptCallHost::GetItemDetailedType(item.m_itemId));
      LookupResult<EquipmentRecord> held = item.m_id ? OlderPieces::findPiece(item.m_id) : nullptr;
      bool isWorn = held && worn && worn->m_equipmentID == held->m_equipmentID;
      PieceTips tips{.piece = card(held ? *held
                                        : EquipmentRecord{.m_cfgID = item.m_itemId,
                                                          .m_level = 1,
                                                          .m_character = item.quality.value_or(
                                                              ScriptCallHost::GetItemPinzhi(item.m_itemId)),
                                                          .m_star = item.m_star.value_or(0)},
                                   isWorn)};
      if (worn && !isWorn) tips.worn = card(*worn, true);
      return tips;
    }};

}  // namespace
}  // namespace layer
