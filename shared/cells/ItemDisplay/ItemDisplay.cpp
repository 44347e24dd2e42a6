/*
 * Turns the server's records of bag stacks and pieces of equipment into the ItemCellData that
 * showItem draws, and colours frames by quality. At its end it binds functions of the layer to the
 * names under which the module offers them.
 */
#include "shared/cells/ItemDisplay/ItemDisplay.h"

#include "core/Module.h"
#include "core/str.h"
#include "schema/GainsManager.h"
#include "schema/ItemBags.h"
#include "shared/cells/ItemDisplay/Icons.h"
#include "shared/cells/ItemDisplay/ItemKinds.h"
#include "shared/cells/ItemDisplay/Names.h"

namespace layer {
namespace ItemDisplay {

// The comparison gives 1 for a stack with an end and 0 for one without.
ItemCellData cell(const msg::BagItemRecord& stack) {
  return {
      .m_itemId = stack.m_cfg_id,
      .m_itemNum = stack.m_amount,
      .m_id = stack.m_id,
      .m_bind = stack.m_bind,
      .m_timeLimit = stack.m_expire_time != 0};
}

// Tells neither count nor score: no number shows, and an arrow has to find the score through m_id.
ItemCellData cell(const msg::EquipPiece& piece) {
  return {
      .m_itemId = piece.m_cfg_id,
      .m_id = piece.m_equid,
      .m_bind = piece.m_bind,
      .quality = piece.m_character,
      .m_star = piece.m_star};
}

void colourFrame(Node frame, int64_t quality) {
  frame.setActive(quality >= 0);
  if (quality >= 0) frame.setSprite(str("Atlas00/00_Pinzhi", quality));
}

namespace byName {
// `items` is a list of (item, count). Returns those that aren't heroes, mounts, wings or talismans;
// nothing if there are none.
static Value CheckOutMountAndHero(const Value& items) {
  Value::Values others = items.list();
  // The id is the first element of an entry, so an entry must not be empty.
  erase_if(others, [](const Value& item) { return growsByItself(item.list()[0].whole()); });
  return others.empty() ? Value() : Value(others);
}
}  // namespace byName

}  // namespace ItemDisplay

namespace GetIconSprite = ItemDisplay;  // its name outside the layer
// The names in quotes are what callers outside use; they must stay when a C++ function is renamed.
MODULE(
    "manager/GetIconSprite", GetIconSprite, knownAs("GetItemName", itemName), byName::CheckOutMountAndHero,
    knownAs("GetBwStr", orNothing<basicPartName>), knownAs("GetOccupationText", orNothing<occupationName>),
    knownAs("GetInfluenceText", orNothing<influenceName>), knownAs("GetCampStr", orNothing<campName>),
    knownAs("GetCampStrFull", orNothing<fullCampName>), knownAs("GetArtiTypeString", partOfArtifact),
    knownAs("GetPercentF1", toOneDecimal), knownAs("GetPercentF2", toTwoDecimals),
    knownAs("GetPlayerHead", orNothing<fateHead>))

}  // namespace layer
